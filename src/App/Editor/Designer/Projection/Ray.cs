using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>From a place in the world into a direction of any length.</summary>
public readonly record struct Ray(Vector3 Org, Vector3 Dir);
