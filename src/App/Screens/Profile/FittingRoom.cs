using Moxaris.Thrifting;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Where the designs of a grid are tried on: a tap puts one on the user's own avatar, the next tap on it ends that.</summary>
public sealed class FittingRoom
{
    private readonly UserProfileDesignsGridLayout designs;
    private readonly StageView? mirror;
    private TryOn? current;

    /// <inheritdoc cref="TryOn"/>
    public FittingRoom(UserProfileDesignsGridLayout designs, StageView? mirror = null)
    {
        (this.designs, this.mirror) = (designs, mirror);
        mirror?.Notice.AgainButton.onClick.Add(Enter);
        designs.ItemClicked += (design, _) => Toggle(design);
    }

    /// <summary>Makes the avatar ready, so that the first design shows at once.</summary>
    public void Enter() => (current ??= new(mirror)).GetReady().Forget();

    public void PutOn(string? wearableId)
    {
        designs.Selected = wearableId;
        Wear(wearableId).Forget();
    }

    /// <summary>Before the next screen comes in: the avatar may be tried on there, too.</summary>
    public void Leave()
    {
        designs.Selected = null;
        current?.Dispose();
        current = null;
    }

    private void Toggle(ThriftedItemData design)
    {
        if (designs.Selected != design.WearableId)
        {
            PutOn(design.WearableId);
            return;
        }
        designs.Selected = null;
        current?.Close();
    }

    private async Task Wear(string? wearableId)
    {
        var tryOn = current ??= new(mirror);
        var isWorn = await PassingNotice.UnlessDone("This design can't be tried on right now. Please try again.", () => tryOn.Wear(wearableId), IsWanted);
        if (!IsWanted()) return;
        if (isWorn)
        {
            designs.ShowWorn();
            return;
        }
        designs.Selected = null;
        tryOn.Close();

        bool IsWanted() => tryOn == current && designs.Selected == wearableId;
    }
}
