namespace Moxaris.Customization.Designer;

/// <summary>The designer within the closet: what is saved lies there, and the avatar stands as before.</summary>
public sealed class MyClosetUgcRootCustomizationController : DesignerRoot
{
    public override async Task<bool> OnCreateAsync() =>
        await OnFinishEditingAsync(await AskAsync("Ugc-Save", VisitTemplates.ClosetQuestion) ? PopupAction.SaveToCloset : PopupAction.Cancel);
}
