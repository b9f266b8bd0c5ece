/*
 * Opens the app's clothes designer on a living avatar, with one template garment, and serves as
 * the base of other designer scenes. Build sets up cameras, gestures and the editor and starts
 * ShowAsync, which opens the content, calls OfferDesigning to register the services, makes the
 * avatar and hands it to the static CustomizationContext. BeginAsync then starts the editor's
 * graph. A derived scene changes the garment through Template or the starting point through
 * BeginAsync, and by then services and context are ready for it.
 */
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Styles;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.Utils;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Gallery;

/// <summary>The steps in which clothes are designed, with a tee on a living avatar.</summary>
public class DesignerScene : GalleryScene
{
    /// <summary>
    /// Names the garment: it is the key of the template, the TemplateId of the wearable and the
    /// source of its category.
    /// </summary>
    protected virtual string Template => "shirt-0001_template";

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        tap Areas
        see surface-0004-knit
        tap surface-0004-knit
        see surface-0004-knit/Selected
        tap surface-0004-knit
        tap Pages/Pattern
        see pattern-0001-daisies
        fingers
        see StyleView/Tools/Options
        step 0.5
        tap StyleView/Tools/Options
        tap Save This Style
        see Message New style was saved.
        step 0.5
        tap StyleView/Tools/Options
        tap Apply Saved Style
        see Bar/Title Your styles
        step 1
        fingers
        tap Bar/Submit
        step 0.5
        gone Bar/Title
        tap StyleView/Tools/Options
        step 0.5
        tap Cancel
        """;

    public override void Build(Canvas canvas)
    {
        var cameras = EditorStage.Make();
        ServiceManager.RegisterSelf(new Node("Gestures").Add<GestureTracker>());
        var area = new Area(canvas.Node, StyleSheet.Light);
        var editor = area.DrawerEditor("Editor");
        area.StageWindow("Window");
        Loading = ShowAsync();

        async Task ShowAsync()
        {
            await BuiltContent.OpenItemsAsync();
            // Follows OpenItemsAsync because it asks ServiceManager for IAssetsService, which it
            // doesn't register itself.
            OfferDesigning();
            // The with expression makes a copy, so DefaultLook itself keeps its avatar.
            // RealtimeLookView is read after this has ended.
            await SingleRealtimeLook.CreateAndEnable(SingleRealtimeLook.DefaultLook with { AvatarDefinition = People.All[0].SerializeDefinition() });
            var look = SingleRealtimeLook.RealtimeLookView!;
            cameras.UpdateViewportInFocusCameras(editor.View.MoxariEditingRect);
            cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.UpperBodyFocusCamera);
            SingleRealtimeLook.ToggleAvatarInteraction(true);
            var avatar = look.AvatarController.Controller;
            // This static state is shared with the editor's steps, so it is filled before
            // BeginAsync starts the graph.
            CustomizationContext.SetVirtualCameraController(cameras);
            CustomizationContext.SetRealtimeLookView(look);
            CustomizationContext.SetCustomizableAvatar(avatar, look.AvatarController.Focusable);
            CustomizationContext.SetAnimationController(look.AnimationController);
            CustomizationContext.SetSceneController(look.SceneController);

            await BeginAsync(editor, avatar);
        }
    }

    /// <summary>With a garment, at its first step.</summary>
    protected virtual async Task BeginAsync(Customizer editor, UnifiedMoxariController avatar)
    {
        var design = CustomizationContext.CurrentCustomizableWearable;
        var services = ServiceManager.Need<ICustomWearableService>();
        var template = (await UgcWearableTemplateFactory.GetWearableTemplateAsync(Template))!;
        var wearable = new Wearable { TemplateId = Template };
        // The new wearable was given nothing but its TemplateId, so it goes through the validator,
        // sub-models included, before the design opens.
        services.Validator.ValidateWearable(wearable, template, validateSubModels: true);
        design.Open(wearable, template, null);
        design.CurrentSubcategory = WearableService.GetCategoryFromId(Template);
        GarmentCamera.Make(editor.View);
        // Must end before the first update, as the handler below counts on PreviewWearableRender
        // being there.
        await CustomizationContext.StartPreviewWearableRender(avatar, avatar.Outfit!);
        // Later edits reach the avatar through this event, and the handler doesn't wait for the
        // render.
        design.WearableUpdated += () => CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(design.Wearable).Forget();
        // Nothing has changed yet, but this makes the handler draw the garment a first time, so it
        // comes after the subscription.
        design.NotifyWearableUpdate();
        // MakeNode wants a root controller, but the graph starts at the node's EditItemNode, one
        // step further in. That is why AnyStep can do nothing.
        await editor.StartCustomization(Graph("Design", null, (BaseNavigationNode)WearableDesigner.MakeNode(new AnyStep()).EditItemNode!.GetEvaluatedNode()!));
    }

    /// <summary>What the app's installers bring for designing, for somebody who isn't signed in.</summary>
    internal static void OfferDesigning()
    {
        // The order counts from here on: Need and Make look up what was registered earlier, so a
        // service has to stand above those that use it. The state manager, for instance, comes
        // before the style repository.
        ServiceManager.RegisterSelf<IAvatarMaterialAssetMetadataProvider>(
            new AvatarMaterialAssetMetadataFromApi(new CmsApiService(new BuiltContent.RowFiles()), []));
        ServiceManager.RegisterSelf(new MoxarisAppStateManager());
        ServiceManager.RegisterSelf<IImageImportingService>(new ImageImportingService());
        ServiceManager.RegisterSelf<ICustomPatternService>(new CustomPatternLocalLoaderService(new()));
        ServiceManager.RegisterSelf<IDataRepository<Style>>(new DiskStyleDataRepository(StyleServiceStates.CustomStyle,
            ServiceManager.Need<MoxarisAppStateManager>()));
        var assets = ServiceManager.Need<IAssetsService>();
        // One instance serves ServiceManager, the thumbnails and the material builder, so all see
        // the same patterns.
        var patterns = new UgcPatternsProvider(ServiceManager.Need<ICustomPatternService>(), StyleTextures.Patterns(assets));
        ServiceManager.RegisterSelf(patterns);
        var pictures = new ProjectedTexturesProvider(new PicturePlacementScene.KeptPictures());
        ServiceManager.RegisterSelf(pictures);
        ServiceManager.RegisterSelf(new SurfaceTextureIconRenderer());
        ServiceManager.RegisterSelf(new StyleThumbnailRenderer(StyleTextures.Materials(assets), patterns));
        // UgcTemplateLoader and UgcElementLoader take this service and the assets, so it is
        // registered before they are made.
        ServiceManager.RegisterSelf<IUgcTemplateDataService>(new UgcTemplateDataService(assets));
        ServiceManager.RegisterSelf<IAssetLoader<UgcTemplateAsset>>(ServiceManager.Make<UgcTemplateLoader>());
        ServiceManager.RegisterSelf<IAssetLoader<UgcElementAsset>>(ServiceManager.Make<UgcElementLoader>());
        // Built by hand, since it takes surfaces that aren't registered here as a service. It
        // needs the element loader from just above, and WearableRenderer below needs both.
        ServiceManager.RegisterSelf<IPluroMaterialBuilder>(new PluroMaterialBuilder(ServiceManager.Need<IAssetLoader<UgcElementAsset>>(),
            StyleTextures.Materials(assets), patterns, pictures));
        ServiceManager.RegisterSelf<IStyleAssetsService>(ServiceManager.Make<StyleAssetsService>());
        ServiceManager.RegisterSelf<ITemplateService>(ServiceManager.Make<TemplateService>());
        ServiceManager.RegisterSelf<IWearableRenderer>(ServiceManager.Make<WearableRenderer>());
        ServiceManager.RegisterSelf<ICustomWearableService>(ServiceManager.Make<CustomWearableService>());
        ServiceManager.RegisterSelf<IAssetUiDataProvider<UgcSplitElementAssetUiData>>(ServiceManager.Make<UgcSplitElementAssetUiDataProvider>());
        ServiceManager.RegisterSelf(ServiceManager.Make<PatternUiDataProviderFromAssetService>());
        ServiceManager.RegisterSelf<IAssetUiDataProvider<ImageLibraryUiData>>(ServiceManager.Make<ImageLibraryUiDataProvider>());
    }

    /// <summary>
    /// Lets BeginAsync call MakeNode and says yes to starting, with no work of its own.
    /// </summary>
    private sealed class AnyStep : CustomizationControllerBase
    {
        public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(true);

        public override void StartCustomization() { }

        public override void StopCustomization() { }

        public override void Dispose() { }
    }
}
