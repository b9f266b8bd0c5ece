using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>The areas of a piece, and the surface of each; and the pictures to put on it.</summary>
public sealed class UgcRegionsCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
