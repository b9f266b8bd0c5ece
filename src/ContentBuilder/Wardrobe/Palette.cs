/*
 * Unpacks an RGB integer through Color into a Vector3 for painting.
 */
using System.Numerics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe;

internal static class Palette
{
    public static Vector3 Of(int rgb) => Color.FromRgb(rgb) is var color ? new(color.R, color.G, color.B) : default;
}
