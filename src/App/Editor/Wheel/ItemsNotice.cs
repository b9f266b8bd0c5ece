using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Stands in the place of items that are still on their way, or can't be had. When they come, the worn one is in view.</summary>
public sealed class ItemsNotice : WheelPanelListener
{
    [Authored] public Node Spinner = null!;
    [Authored] public Image Icon = null!;
    [Authored] public Text Words = null!;
    [Authored] public MoxarisButton Again = null!;

    private IWheelSubcategory? shown;

    protected override void OnCreated()
    {
        base.OnCreated();
        Again.onClick.Add(() => Watch(shown).Forget());
        Tell();
    }

    protected override void OnSwitchedCategory(WheelCategory category) => Watch(null).Forget();

    protected override void OnSwitchedSubcategory(IWheelSubcategory subcategory) => Watch(subcategory).Forget();

    protected override void OnSwitchedSubItems(IWheelSubcategory subcategory, int? index) =>
        Watch(index == null ? subcategory : (subcategory as IAssetsWheelSubcategory)?.ColorSubcategory).Forget();

    private async Task Watch(IWheelSubcategory? subcategory)
    {
        shown = subcategory;
        Tell();
        if (subcategory is not IAssetsWheelSubcategory assets) return;
        var loading = assets.Load();
        if (!loading.IsCompleted)
        {
            Tell(isLoading: true);
            // A failure is reported by whoever loads.
            await loading.Settled();
            if (shown != subcategory || !this.IsAlive()) return;
            if (loading.IsCompletedSuccessfully) wheelPanel!.FocusViewIndex(subcategory.FocusedViewIndex, smoothTransition: false);
        }
        // There is something of every kind, and what can't be had is left out.
        Tell(hasFailed: loading is not { IsCompletedSuccessfully: true, Result: > 0 });
    }

    private void Tell(bool isLoading = false, bool hasFailed = false)
    {
        Icon.Sprite = (shown as IAssetsWheelSubcategory)?.Subcategory.Icon;
        (Spinner.IsActive, Icon.Node.IsActive, Words.Node.IsActive, Again.Node.IsActive) = (isLoading, hasFailed, hasFailed, hasFailed);
    }
}
