using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>The pieces of the garment, and the forms that each can have.</summary>
public sealed class UgcSplitsCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
