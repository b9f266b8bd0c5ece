/*
 * Renders one person's look to pictures and lays them out in a grid. Build puts up the page and
 * title at once and leaves the rest to TakeAsync, whose task goes to Loading. TakeAsync opens the
 * stage content first, then makes a single look view and reuses it: once without a scene and once
 * with the meadow, each taken with the profile rig and then the full-body rig, so four pictures
 * result.
 */
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The pictures that people share of their looks, with and without a scene.</summary>
public sealed class LookPicturesScene : GalleryScene
{
    /// <summary>
    /// Floats keep the ratio exact: 179 * 1228 / 818 gives a height of about 268.7.
    /// </summary>
    private const float Width = 179, Height = Width * 1228 / 818;

    public override float PictureAfter => 0.3f;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Pictures to share", StyleSheet.Headline);
        Loading = TakeAsync(page);
    }

    private static async Task TakeAsync(Area page)
    {
        await BuiltContent.OpenStageAsync();
        var stage = LookStage.Make(StyleSheet.Dark.Background);
        var exports = ServiceManager.Need<ProfileExportManager>();
        var look = new LookData(People.All[2].SerializeDefinition());
        var view = await LooksViewFactory.CreateRealtimeLook(look, stage);
        var pictures = page.Grid("Pictures", Width, Height, 16);
        foreach (var scene in (string?[])[null, "scenes-0005-meadow_skin0000"])
        {
            // Awaited before rendering, since both rigs take the same view and must find this
            // scene in it.
            await view.SetDefinition(look with { SceneId = scene });
            foreach (var rig in (ImageRenderRig[])[exports.ProfileRig, exports.FullBodyRig])
            {
                var export = (await exports.RenderTextures(rig, view.AvatarController, view.SceneController, isPreview: true))!;
                // Only Export is shown below, so the transparent texture is destroyed as soon as
                // it arrives.
                export.TransparentExport.Destroy();
                pictures.Free("Picture").Node
                    .Add<RawImage>(picture => (picture.Texture, picture.Fit, picture.CornerRadius) = (export.Export, PictureFit.Cover, StyleSheet.CardCorner));
            }
        }
        view.Clean();
    }
}
