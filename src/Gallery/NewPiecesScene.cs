/*
 * Opens the screen for newly available items with three pieces from the catalogue. ShowAsync sets
 * up what that screen works with, in order: the content, the app state holding the new items, the
 * availability service, and the screen and flow services. The transition comes last, when all of
 * these are registered.
 */
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Behaviours;
using Moxaris.UI.Screens;

namespace Moxaris.Gallery;

/// <summary>Three pieces that somebody has just bought.</summary>
public sealed class NewPiecesScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    /// <summary>
    /// The names rely on the sorting by DisplayName below: the drag moves from the first piece to
    /// the second.
    /// </summary>
    public override string Steps => """
        see Name Backpack, lilac
        drag 330,400 60,400 0.1
        see Name Biker jacket, sand
        """;

    public override void Build(Canvas canvas)
    {
        Loading = ShowAsync();

        async Task ShowAsync()
        {
            await BuiltContent.OpenItemsAsync();
            var states = new MoxarisAppStateManager();
            ServiceManager.RegisterSelf(states);
            var pieces = await ServiceManager.Need<IAvatarPresetWearableMetadataProvider>().GetAllAvailableAndOwnedAssetsAsync(showNonOwnedNfts: true);
            var template = new AvatarUgcWearableTemplateMetadata { AssetAddress = "hat-0001_template" };
            // Keeps only pieces of the NFT domain and takes the first three by name; fewer matches
            // give a shorter list. They all share the one template.
            states.SetState<List<NewItemAvailableMetadata>>(StateNames.NewNFTItems,
                [.. pieces.Where(piece => piece.Domain == CmsAssetDomain.NFT).OrderBy(piece => piece.DisplayName)
                    .Take(3).Select(piece => new NewItemAvailableMetadata(piece, template))]);
            ServiceManager.RegisterSelf(ServiceManager.Make<NewNftAvailabilityService>());
            var screens = new ScreenService(new(new() { Configs = [AppScreens.Add<NewItemsAvailableScreen>()] }, canvas, null));
            // The screen service is initialized before it is registered and asked for a
            // transition.
            screens.InitializeScreenService();
            ServiceManager.RegisterSelf(screens).As<IScreenService>();
            ServiceManager.RegisterSelf(new UIFlowService(screens)).As<IUIFlowService>();
            await screens.TransitionTo<NewItemsAvailableScreen>();
        }
    }
}
