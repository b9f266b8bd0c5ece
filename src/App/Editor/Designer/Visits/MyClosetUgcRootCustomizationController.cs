using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.CustomWearables.Service;

namespace Moxaris.Customization.Designer;

/// <summary>The designer within the closet: what is saved lies there, and the avatar stands as before.</summary>
public sealed class MyClosetUgcRootCustomizationController(IWearableService wearables, IAccountService? account = null, Lazy<DesignSupplies>? supplies = null)
    : DesignerRoot(wearables, account, supplies)
{
    public override async Task<bool> OnCreateAsync() =>
        await OnFinishEditingAsync(await AskAsync("Ugc-Save", VisitTemplates.ClosetQuestion) ? PopupAction.SaveToCloset : PopupAction.Cancel);
}
