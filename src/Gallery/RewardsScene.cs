/*
 * Fills a grid with numbered rewards and links it to a page of details and to the flight of a
 * claimed piece. Build makes the three views and joins them by events: a click in the grid opens
 * the details with that reward, and a claim there sends its icon flying. ShowAsync then loads the
 * content, registers the outfit provider and hands the grid all its rewards in one go.
 */
using Moxaris.Components.DI;
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Screens;
using Moxaris.Service.Rewards;
using Moxaris.UI;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>Two hundred things that can be won, by finger, wheel and keys from the first to the last.</summary>
public sealed class RewardsScene : GalleryScene
{
    /// <summary>
    /// Steps jumps to the end and expects "Reward 200" there, so both have to change together.
    /// </summary>
    private const int Count = 200;

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Words/Title Reward 1
        tap 207,450
        see Details/Title Reward 1
        step 0.5
        drag 207,500 207,800 0.3
        gone Details
        scroll Rewards -1
        step 0.5
        tap 207,450
        see Details/Title Reward 2
        step 0.5
        tap Close
        gone Details
        key Down
        step 0.5
        tap 207,450
        see Details/Title Reward 3
        step 0.5
        tap Close
        gone Details
        key End
        step 1
        tap 207,450
        see Details/Title Reward 200
        step 0.5
        tap Claim
        see Claim/Piece
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, StyleSheet.Gap);
        page.Label("Title", "Rate looks, win clothes", StyleSheet.Headline);
        var rewards = UnlockablesGridView.Make(page, "Rewards");
        var over = new Area(canvas.Node, StyleSheet.Light);
        var details = UnlockableDetailsPage.Make(over, "Details");
        var flight = UnlockableClaimTransition.Make(over, "Claim");
        rewards.ItemClicked += reward =>
        {
            details.Open();
            details.SetData(reward);
        };
        // Only the sprite of the icon is used. The handler starts the flight and leaves the
        // reward's data as it is.
        details.ClaimClick += (_, icon) => flight.Run(icon.Sprite, null!).Forget();
        Loading = ShowAsync(rewards);
    }

    private static async Task ShowAsync(UnlockablesGridView rewards)
    {
        await BuiltContent.OpenItemsAsync();
        var designs = new UgcWearableOutfitUiDataProvider(new ImageLoader(), new LocalWearableService(new MoxarisLocalS3Service()),
            ServiceManager.Need<IAvatarUgcWearableTemplateMetadataProvider>());
        // Registered before the grid gets its items, so that it is in place by the time they are
        // shown.
        ServiceManager.RegisterSelf(new UserOutfitUiDataProvider(ServiceManager.Make<PresetOutfitAssetUiDataProvider>(), designs));
        // At least one piece must pass the filter, because the remainder by pieces.Count below
        // would otherwise divide by zero.
        var pieces = (await ServiceManager.Need<IAvatarPresetWearableMetadataProvider>().GetAllAvailableAndOwnedAssetsAsync(showNonOwnedNfts: true))
            .FindAll(piece =>
                piece.Subcategory is WardrobeSubcategory.jacket or WardrobeSubcategory.dress or WardrobeSubcategory.shoes or WardrobeSubcategory.bag);
        // Pieces repeat when they run out: with 30 of them, index 30 shows the first again. Index
        // 0 has 4 of 10 tasks done, index 1 has all done and is claimed, index 2 has all done and
        // is unclaimed. The last one, index 199, is also done and unclaimed (199 % 3 is 1, 199 % 5
        // is 4), which the claim at the end of Steps relies on.
        rewards.AddNewItems(Enumerable.Range(0, Count).Select(index => new UnlockableData(index)
        {
            RewardItemId = pieces[index % pieces.Count].Guid!, Title = $"Reward {index + 1}", DesignedBy = "quillforge",
            Description = "Worn by those who have an eye for looks.", TotalTaskItems = 10,
            CompletedTaskItems = index % 3 == 0 ? 4 : 10, Claimed = index % 5 == 1,
        }));
    }
}
