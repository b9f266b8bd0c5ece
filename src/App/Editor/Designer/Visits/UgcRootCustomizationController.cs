using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>Where a visit of the designer begins and ends.</summary>
public sealed class UgcRootCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
