/*
 * Opens the drawer editor on an avatar and lets library pictures be placed on a garment made from
 * a template. Build makes the stage, the editor and two rows of choices; Studio.OpenAsync then
 * registers services, dresses the avatar, starts the preview, and loads templates and pictures.
 * DesignAsync makes a garment from a template and ends in PlaceAsync, which restarts the editor
 * with the chosen picture. Taps in the rows come back to these two methods. The garment and the
 * chosen picture's id live in the static CustomizationContext, not in Studio.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI;
using Moxaris.UI.Widgets;
using Moxaris.Customization.Framework.Navigation;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Gallery;

/// <summary>Pictures of the library, put on clothes that somebody designs. Above are all templates and pictures.</summary>
public sealed class PicturePlacementScene : GalleryScene
{
    public override float PictureAfter => 2;

    public override string Steps => """
        see PutOn
        fingers
        tap PutOn
        step 1
        tap Undo
        tap Redo
        tap Continue
        """;

    public override void Build(Canvas canvas)
    {
        var cameras = EditorStage.Make();
        var area = new Area(canvas.Node, StyleSheet.Light);
        var editor = area.DrawerEditor("Editor");
        var rows = area.Column("Rows", 4, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset + (int)StyleSheet.Touch, 0));
        (rows.Rect.AnchorMin, rows.Rect.AnchorMax, rows.Rect.Pivot, rows.Rect.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), new(0, 200));
        // The scene's Loading holds the whole opening, up to the first garment with its first
        // picture in the editor.
        Loading = new Studio(editor, new(rows, "Templates"), new(rows, "Pictures")).OpenAsync(cameras);
    }

    private sealed class Studio(Customizer editor, DesignRow templateRow, DesignRow pictureRow)
    {
        /// <summary>
        /// Made once in OpenAsync and put into a new graph by each PlaceAsync.
        /// </summary>
        private NavigationNode step = null!;
        private DefaultWearableCreator designs = null!;
        private (string Id, string? Subcategory, Texture? Icon)[] templates = [];
        private (string Id, Texture? Icon)[] pictures = [];

        /// <summary>
        /// Looked up in the context at every use, so no copy is kept here that could go out of
        /// date.
        /// </summary>
        private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

        public async Task OpenAsync(VirtualCameraController<MoxarisVirtualCameraCatalog> cameras)
        {
            await BuiltContent.OpenItemsAsync();
            var assets = ServiceManager.Need<IAssetsService>();
            var data = new UgcTemplateDataService(assets);
            var (templateLoader, elements) = (new UgcTemplateLoader(assets, data), new UgcElementLoader(assets, data));
            designs = new(templateLoader);
            var store = new ProjectedTexturesProvider(new KeptPictures());
            var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), store);
            // The same store goes to the material builder and to the registered services, so an id
            // that was given out on one side can be found on the other.
            ServiceManager.RegisterSelf(store);
            var states = new MoxarisAppStateManager();
            // The hint would lie below the rows.
            states.SetPermanentState("hasSeenImagePlacementHint", true);
            ServiceManager.RegisterSelf(states);
            step = Page("Picture", "sticker", New<UgcImagePlacementCustomizationController>(), 112)
                .Offering(ActionBarFlags.Undo | ActionBarFlags.Redo | ActionBarFlags.Submit | ActionBarFlags.Exit);
            // Both loaders are registered as the same instances that the creator and the renderer
            // use.
            ServiceManager.RegisterSelf<IAssetLoader<UgcTemplateAsset>>(templateLoader);
            ServiceManager.RegisterSelf<IAssetLoader<UgcElementAsset>>(elements);
            // Nobody asks what else can be chosen.
            ServiceManager.RegisterSelf<ICustomWearableService>(new CustomWearableService(null!, null!, new WearableRenderer(elements, cloth), cloth, assets));

            // The avatar has to exist first, because the context below takes its controller, its
            // focus and its outfit from the view that this creates.
            await SingleRealtimeLook.CreateAndEnable(SingleRealtimeLook.DefaultLook with { AvatarDefinition = People.All[0].SerializeDefinition() });
            var look = SingleRealtimeLook.RealtimeLookView!;
            cameras.UpdateViewportInFocusCameras(editor.View.MoxariEditingRect);
            cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
            SingleRealtimeLook.ToggleAvatarInteraction(true);
            CustomizationContext.SetVirtualCameraController(cameras);
            CustomizationContext.SetCustomizableAvatar(look.AvatarController.Controller, look.AvatarController.Focusable);
            CustomizationContext.SetAnimationController(look.AnimationController);
            // Must come before DesignAsync, which applies the garment to PreviewWearableRender
            // without a check for null.
            await CustomizationContext.StartPreviewWearableRender(look.AvatarController.Controller, look.AvatarController.Controller.Outfit!);
            // Each change of the design is put on the avatar without waiting for it. DesignAsync
            // replaces only the Wearable inside this object, so one subscription holds for all
            // templates as long as the context keeps the object.
            Design.WearableUpdated += () => CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(Design.Wearable).Forget();

            templates = [.. (await assets.LoadTemplatesAsync(editor.Node)).Select(template => (template.AssetId!, template.Subcategory, template.Icon))];
            // The decals are loaded side by side, and WhenAll returns them in the order of the
            // library, so pictures[0] is the library's first.
            var decals = await Task.WhenAll((await ServiceManager.Need<IAvatarImageLibraryAssetMetadataProvider>()
                .GetImageLibraryAssetsForAssetType(ImageLibraryAssetType.decal))
                .Select(decal => assets.LoadAssetAsync<DecalTemplate>(decal.AssetAddress!)));
            // Hands the Refs to the editor's node, because the textures taken from them in the
            // next line stay in use in the row and on the cloth.
            editor.Node.Borrow(decals.Select(decal => (Ref)decal));
            pictures = [.. decals.Select(decal => (decal.Item!.Name, decal.Item.AlbedoTransparency))];
            // Chosen before the first design, since DesignAsync ends by placing whatever picture
            // the context names. Both lists need at least one entry here.
            CustomizationContext.CurrentSelectedImagePlacementAssetId = pictures[0].Id;
            await DesignAsync(templates[0].Id);
        }

        /// <summary>
        /// Changes the garment but keeps the chosen picture: it makes the template's default
        /// wearable, puts it on the avatar and then places the current picture anew.
        /// </summary>
        private async Task DesignAsync(string templateId)
        {
            // Editing has to end before the wearable below it is exchanged.
            await editor.StopCustomization();
            Design.Wearable = await designs.CreateAsync(templateId);
            // First throws if the id is unknown, so only ids out of templates may be passed; the
            // row and OpenAsync keep to that.
            Design.CurrentSubcategory = templates.First(template => template.Id == templateId).Subcategory;
            await CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(Design.Wearable);
            await PlaceAsync(CustomizationContext.CurrentSelectedImagePlacementAssetId!);
            // The row is filled anew each time, so that the mark moves to the template whose id
            // was passed.
            templateRow.Show(templates.Select(template => new DesignChoice(template.Id, template.Icon,
                StyleSheet.Light.Raised, template.Id == templateId, () => DesignAsync(template.Id).Forget())));
        }

        /// <summary>
        /// Restarts the editor for one picture on the present garment. It is reached from a tap on
        /// a picture and at the end of DesignAsync, and so stops the editor itself, even if
        /// DesignAsync has just done so.
        /// </summary>
        private async Task PlaceAsync(string pictureId)
        {
            await editor.StopCustomization();
            // Written to the context before the editor starts again, and read back by DesignAsync
            // when another template is tapped.
            CustomizationContext.CurrentSelectedImagePlacementAssetId = pictureId;
            pictureRow.Show(pictures.Select(picture => new DesignChoice(picture.Id, picture.Icon,
                StyleSheet.Light.Raised, picture.Id == pictureId, () => PlaceAsync(picture.Id).Forget())));
            step.isStackable = true;
            await editor.StartCustomization(Graph("Design", null, step));
            // The graph has to be started before the editor can go to a step in it.
            editor.GoToNode(step, isGoingBack: false);
        }
    }

    /// <summary>Stores pictures as long as the scene is there.</summary>
    internal sealed class KeptPictures : IProjectedTextureService
    {
        /// <summary>
        /// Nothing is ever removed, which is what keeps the ids below unique.
        /// </summary>
        private readonly Dictionary<string, Texture> pictures = [];

        public async Task<ProjectedTexture?> CreateProjectedTextureAsync(Texture? newProjection)
        {
            // The number of pictures so far is the next id: with "0" and "1" stored, the third
            // gets "2".
            var id = $"{pictures.Count}";
            // The pixels are cloned, so later changes to the source leave the stored picture as it
            // was. A null projection throws here.
            pictures[id] = new(newProjection!.Width, newProjection.Height, (byte[])newProjection.Pixels.Clone(), id)
            {
                HasMips = true, Filter = FilterMode.Trilinear,
            };
            // The picture is already stored before this wait, so it can be loaded as soon as the
            // caller has its id.
            await Waits.Seconds(0.2f);
            // There is no remote place for it, so the id serves as the address too; loading goes
            // by ProjectionId alone.
            return new() { ProjectionId = id, ProjectionRemoteUrl = id };
        }

        /// <summary>
        /// Throws for an id that this store has not given out.
        /// </summary>
        public Task<Ref<Texture>> LoadProjectedTextureAsync(ProjectedTexture? projection) =>
            Task.FromResult(CreateRef.FromAny(pictures[projection!.ProjectionId!]));
    }
}
