using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.CustomWearables.Service;

namespace Moxaris.Customization.Designer;

/// <summary>The designer within the look editor: what is saved is worn.</summary>
public sealed class UgcRootCustomizationController(IWearableService wearables, IAccountService? account = null, Lazy<DesignSupplies>? supplies = null)
    : DesignerRoot(wearables, account, supplies)
{
    public override Task<bool> OnCreateAsync() => OnFinishEditingAsync(PopupAction.SaveAndWear);
}
