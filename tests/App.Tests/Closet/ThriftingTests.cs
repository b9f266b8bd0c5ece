/*
 * Taps pieces in the thrifting panel faster than they can be expected to load and checks what the
 * avatar wears in the end. The constructor registers the looks view and makes the stage before the
 * panel; the test then advances the frames with Until and Step.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Looks;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.Thrifting;

namespace Moxaris.App.Tests.Closet;

/// <summary>The main person of the seed tries on what a look is made of.</summary>
public sealed class ThriftingTests : WholeAppTest
{
    private readonly ThriftingWidget panel;

    public ThriftingTests()
    {
        LooksViewFactory.Register();
        LookStage.Make(StyleSheet.Light.Raised);
        panel = ThriftingWidget.Make(new(Canvas.Make("Screen").Node, StyleSheet.Light), "Thrifting");
    }

    private static string[] Worn => [.. SingleRealtimeLook.RealtimeLookView!.AvatarController.Controller.Outfit!.EquippedAssetIds];

    private UserProfileDesignGridObject[] Cells => [.. panel.Node.GetAllBelow<UserProfileDesignGridObject>()];

    [Fact]
    public void Of_many_pieces_tapped_quickly_the_last_is_worn_and_nothing_stays_once_the_panel_is_closed()
    {
        panel.ShowAsync().Forget();
        panel.LoadWearables(Run(ServiceManager.Need<IWearableService>().GetAllOwnedWearablesAsync())).Forget();
        Until(() => Cells.Length > 3 && SingleRealtimeLook.IsValid());
        var own = Worn;
        // Pieces already worn are left out, so each tap on a fresh cell adds something.
        var cells = Cells.Where(cell => !own.Contains(cell.Item!.WearableId)).ToArray();
        var last = "";
        // Cells are tapped again while earlier taps may still be at work. The row ends with 2, so
        // cells[2] must be worn.
        foreach (var i in (int[])[0, 1, 2, 0, 2, 1, 0, 1, 0, 2])
        {
            last = cells[i].Item!.WearableId!;
            cells[i].button.Clicked.Invoke();
            Step(18);
        }
        Until(() => Worn.Contains(last));
        // The extra frames give a late piece time to appear wrongly.
        Step(60);
        Assert.Single(Worn.Except(own));
        // Tapping the worn piece again takes it off and restores the first outfit.
        cells[2].button.Clicked.Invoke();
        Until(() => Worn.ToHashSet().SetEquals(own));
        panel.HideImmediate();
        Step(5);
        Assert.Null(ServiceManager.Need<LookStage>().Performer);
    }
}
