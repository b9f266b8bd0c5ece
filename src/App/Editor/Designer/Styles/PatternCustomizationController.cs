using Moxaris.Customization.Framework;

namespace Moxaris.Customization.Designer;

/// <summary>Size, place and colours of a pattern.</summary>
public sealed class PatternCustomizationController : CustomizationControllerBase
{
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}
