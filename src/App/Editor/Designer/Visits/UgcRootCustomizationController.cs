namespace Moxaris.Customization.Designer;

/// <summary>The designer within the look editor: what is saved is worn.</summary>
public sealed class UgcRootCustomizationController : DesignerRoot
{
    public override Task<bool> OnCreateAsync() => OnFinishEditingAsync(PopupAction.SaveAndWear);
}
