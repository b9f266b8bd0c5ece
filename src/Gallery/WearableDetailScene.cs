/*
 * Shows the detail view of one design and answers its two buttons. Build makes the view and
 * attaches the handlers first, then hands the loading of the picture to Loading, so the buttons
 * respond while the picture is still on its way.
 */
using Moxaris.Components.DI;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.WardrobeAssets;

namespace Moxaris.Gallery;

/// <summary>Somebody's design, large.</summary>
public sealed class WearableDetailScene : GalleryScene
{
    public override float PictureAfter => 1;

    public override string Steps => """
        tap TryOn
        see Answer You try it on
        tap Thrift
        see Thrift Remove from closet
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light);
        var answer = page.Label("Answer", "Nothing pressed yet", StyleSheet.Caption, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        var view = WearableDetailView.Make(page);
        var isThrifted = false;
        view.OnTryButtonClick += () => answer.Content = "You try it on";
        // The state lives in the captured local: the first press turns it to true and shows the
        // design as kept, the next one turns it back.
        view.OnThriftButtonClick += () => view.ShowThrifted(isThrifted = !isThrifted);
        Loading = ShowAsync();

        async Task ShowAsync()
        {
            // The content is registered before the thumbnail is asked for by its address.
            ServiceManager.RegisterSelf(await BuiltContent.OpenAsync());
            var picture = await new WardrobeAssetFromPresetAssetMetadata(new() { AssetAddress = "jacket-0001-biker_skin0002" },
                isNft: false).LoadThumbnailAsync();
            // The view goes on showing the picture after this method ends, so its node takes the
            // handle before the item is used.
            view.Node.Borrow((Ref)picture);
            view.SetData(new("design", null, "Desert rider", null, "casimir"), picture.Item, profileIcon: null);
            view._usernameText.Content = "@casimir";
        }
    }
}
