using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>The dice: each throw gives the whole garment a new look.</summary>
public sealed class UgcRandomizerCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
