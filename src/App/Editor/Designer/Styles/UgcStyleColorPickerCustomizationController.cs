using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>Any colour for an area.</summary>
public sealed class UgcStyleColorPickerCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
