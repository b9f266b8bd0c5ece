/*
 * Runs the editor of looks on built content and local data. Build makes the stage, the editor and
 * a label, then ShowAsync does the rest in a fixed order: open the content, register the
 * providers, create the look, fill CustomizationContext, start the editor. The providers are
 * registered with ServiceManager by the type of their items. The label tells whether the avatar
 * differs from how it began, and Steps reads it to check picking and undoing.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Services.Model;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Drafts;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Scenes;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;

namespace Moxaris.Gallery;

/// <summary>The whole editor of looks, with everything that the content offers.</summary>
public sealed class LookEditorScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    /// <summary>
    /// The lines that see "Avatar" read the label made in Build, not the figure. The smoky make-up
    /// is tapped twice after its undo: once to pick it, and once more to reach its colours. The
    /// later steps make a skin colour of one's own, save it, then delete it and expect the first
    /// skin to be selected again.
    /// </summary>
    public override string Steps => $"""
        see Outfit
        tap Outfit
        {PickAndUndo("Shirts", "shirt-0001-tee_skin0001")}
        tap Content/Back
        tap Make-up
        {PickAndUndo("Eyes", "eyeMakeup-0002-smoky")}
        tap eyeMakeup-0002-smoky
        see Avatar Changed
        tap eyeMakeup-0002-smoky
        see Shadow_11_MaterialDataMakeupColor
        tap Continue
        tap Undo
        see Avatar As it was
        tap Content/Back
        {PickAndUndo("Skin", "SkinMaterialData_skin0010")}
        tap CreateNew
        see CustomizeColor/Content/Title Customize
        drag 207,330 320,250 0.3
        tap Save
        see Avatar Changed
        hold Beside/Selected 1.3
        tap ColorButtons/Delete
        see SkinMaterialData_skin0001/Selected
        tap Body
        tap Shape
        step 0.7
        drag 207,790 300,790 0.5
        see Height
        """;

    public override void Build(Canvas canvas)
    {
        new Node("Input").Add<InputProvider>();
        var cameras = LookStage.Make(StyleSheet.Light.Tint).VirtualCameraService.CameraController;
        // Hands out the camera of the stage that was just made, so the stage has to come first.
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(cameras.OutputCamera));
        var area = new Area(canvas.Node, StyleSheet.Light);
        var editor = area.DrawerEditor("Editor");
        area.StageWindow("Window");
        var told = area.Label("Avatar", "As it was", StyleSheet.Caption, align: HorizontalAlign.Center);
        (told.Rect.AnchorMin, told.Rect.AnchorMax, told.Rect.SizeDelta, told.Rect.AnchoredPosition) = (new(0, 1), new(1, 1), new(0, 16), new(0, -36));
        // The task is kept in Loading so that it can be waited for, and also set going without an
        // await, as Build itself isn't async.
        Loading = ShowAsync();
        Loading.Forget();

        async Task ShowAsync()
        {
            await BuiltContent.OpenItemsAsync();
            // Has to finish before the look is created, because it also replaces the avatars
            // context, and before the editor starts, which lists what is registered here.
            await OfferAsync();
            // Person 1 is on the stage, while the drafts in OfferAsync are of persons 0 and 2, so
            // opening a draft visibly changes the avatar.
            await SingleRealtimeLook.CreateAndEnable(SingleRealtimeLook.DefaultLook with { AvatarDefinition = People.All[1].SerializeDefinition() });
            // Read only after CreateAndEnable has completed, which is why it is taken to be
            // present.
            var look = SingleRealtimeLook.RealtimeLookView!;
            cameras.UpdateViewportInFocusCameras(editor.View.StageArea);
            cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
            SingleRealtimeLook.ToggleAvatarInteraction(true);
            var avatar = look.AvatarController.Controller;
            // The context is shared, static state. All of it is set before StartCustomization, so
            // that the editor starts with this look, its avatar and its cameras.
            CustomizationContext.SetVirtualCameraController(cameras);
            CustomizationContext.SetRealtimeLookView(look);
            CustomizationContext.SetCustomizableAvatar(avatar, look.AvatarController.Focusable);
            CustomizationContext.SetAnimationController(look.AnimationController);
            CustomizationContext.SetSceneController(look.SceneController);
            // Taken before the editor can change anything. Each update compares with this first
            // definition, not with the last one, so undoing back to the start brings "As it was"
            // again.
            var before = avatar.GetDefinition();
            avatar.Updated += () => told.Content = avatar.GetDefinition() == before ? "As it was" : "Changed";
            await CustomizationContext.UpdateEquippedColorIds();
            await editor.StartCustomization(LookEditor.MakeLookGraph());
        }
    }

    /// <summary>What the app's services would list for somebody without designs, and two drafts.</summary>
    private static async Task OfferAsync()
    {
        Offer<FacePresetUiDataProvider, FacePresetUiData>();
        Offer<BlendShapeUiDataProvider, BlendShapeUiData>();
        Offer<MakeupUiDataProvider, MakeupUiData>();
        Offer<TattooUiDataProvider, TattooUiData>();
        Offer<ColorPresetUiDataProvider, ColorPresetUiData>();
        // Awaited in between, since it clears stored colours before it registers the providers for
        // hair and skin.
        await OfferOwnColorsAsync();
        Offer<AnimationUiDataProviderFromAssetService, AnimationUiData>();
        Offer<SceneUiDataProvider, SceneUiData>();
        // Joins the preset outfits with a source of own designs that is empty, so only the presets
        // are listed.
        ServiceManager.RegisterSelf<IUserOutfitUiDataProvider>(new UserOutfitUiDataProvider(ServiceManager.Make<PresetOutfitAssetUiDataProvider>(), new NoDesigns()));
        var looks = new LooksService(null, null, isLocal: true);
        ServiceManager.RegisterSelf<ILooksService>(looks);
        // Looks left from an earlier run are deleted first, so the two made below are the only
        // drafts. Without this they would add up with each run.
        foreach (var known in await looks.GetAllLooksAsync()) await looks.DeleteLookAsync(known.Id!);
        foreach (var person in (int[])[0, 2]) await looks.CreateLookAsync(new LookData(People.All[person].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId }, (byte[]?)null, null);
        // Uses the same service that holds the two looks, so the drafts it lists are those.
        ServiceManager.RegisterSelf<IAssetUiDataProvider<DraftUiData>>(new DraftUiDataProvider(looks, new()));
    }

    /// <summary>They stay on this machine, and go with the scene.</summary>
    private static async Task OfferOwnColorsAsync()
    {
        // Both overrides are set before the colour services are made from the feature manager.
        FeatureManager.SetFeatureFlagOverride(SharedFeatureFlags.CustomHair, () => true);
        FeatureManager.SetFeatureFlagOverride(SharedFeatureFlags.CustomSkin, () => true);
        // The two functions read and write the id of a colour, so the repository can handle ids
        // without knowing the type. The names keep this data apart from other repositories.
        var hairColors = new LocalDiskDataRepository<CustomHairColorData>("GalleryHairColors", color => color.Id, (color, id) => color.Id = id);
        var skinColors = new LocalDiskDataRepository<SkinColorData>("GallerySkinColors", color => color.Id, (color, id) => color.Id = id);
        // Empties both, so that each run starts without own colours. It is awaited before the
        // services get the repositories.
        await Task.WhenAll(hairColors.DeleteAllAsync(), skinColors.DeleteAllAsync());
        // These three must be registered by now, as a missing one isn't handled here; ShowAsync
        // opens the content before it comes to this.
        var (flags, assets) = (ServiceManager.Get<FeatureManager>()!, ServiceManager.Get<IAssetsService>()!);
        var records = ServiceManager.Get<IAvatarDnaAssetMetadataProvider>()!;
        var (hair, skin) = (new HairColorService(flags, MoxarisShaders.PluroHair!, assets, hairColors, records), new SkinColorService(flags, assets, skinColors, records));
        ServiceManager.RegisterSelf(hair);
        ServiceManager.RegisterSelf(skin);
        // The loaders get the very services that are registered above. A colour that the editor
        // saves through them is therefore known to the avatar that wears it.
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, new AvatarUgcMaterialLoader(hair, assets), new AvatarUgcSkinColorLoader(skin));
        Offer<HairColorUiDataProvider, HairColorUiData>();
        Offer<SkinColorUiDataProvider, SkinColorUiData>();
    }

    /// <summary>
    /// Registers the provider under the interface for its items, not under its own type, so it is
    /// found by asking for the kind of item. A second one for the same item type would compete for
    /// the same key.
    /// </summary>
    private static void Offer<TProvider, TItem>() where TProvider : class, IAssetUiDataProvider<TItem> where TItem : IAssetUiData =>
        ServiceManager.RegisterSelf<IAssetUiDataProvider<TItem>>(ServiceManager.Make<TProvider>());

    /// <summary>
    /// Picks one thing, expects a change, undoes it and expects the first state, so the steps that
    /// follow begin from an unchanged avatar. The text has no indentation of its own, so it fits
    /// into Steps as plain lines.
    /// </summary>
    private static string PickAndUndo(string page, string thing) => $"""
        tap {page}
        tap {thing}
        see Avatar Changed
        tap Undo
        see Avatar As it was
        """;

    /// <summary>
    /// Stands for somebody who has designed nothing: no categories, and null for any id.
    /// UserOutfitUiDataProvider gets it in place of a source with real designs.
    /// </summary>
    private sealed class NoDesigns : AssetUiDataProviderBase<UgcWearableOutfitAssetUiData>
    {
        protected override Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync() => Task.FromResult(new OrderedDictionary<string, List<string>>());

        protected override Task<UgcWearableOutfitAssetUiData?> LoadDataAsync(string id) => Task.FromResult<UgcWearableOutfitAssetUiData?>(null);
    }
}
