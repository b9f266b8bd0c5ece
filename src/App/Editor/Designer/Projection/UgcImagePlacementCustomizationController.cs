using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>Puts a picture onto the cloth, where the user wants it.</summary>
public sealed class UgcImagePlacementCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
