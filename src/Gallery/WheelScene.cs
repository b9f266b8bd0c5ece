/*
 * Shows a dressable avatar with the asset wheel over it. Build lays out the stage, the avatar
 * view, the hidden wheel and the row of chips at once, then leaves the slow part to ShowAsync and
 * keeps its task in Loading. ShowAsync opens the content, registers the providers and the user
 * with ServiceManager, loads the user, and only then shows and fills the wheel. Both work on one
 * list of categories, so the category that a chip finds is the same object that the wheel was
 * given.
 */
using Moxaris.ColorPresets;
using Moxaris.AddressableColorPresets;
using Moxaris.ColorPresetManager;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.FacePresets;
using Moxaris.MakeupPresets;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.TattooPresets;
using Moxaris.UI;
using Moxaris.UI.WheelPanelComponents;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;

namespace Moxaris.Gallery;

/// <summary>The customisation wheel and the avatar that it changes. Pull it up, or tap "Customize". The chips hold it at one category.</summary>
public sealed class WheelScene : GalleryScene
{
    public override float PictureAfter => 1;

    public override string Steps => """
        tap Customize
        tap SkinMaterialData_skin0003
        drag 200,690 200,480 0.4
        tap SkinMaterialData_skin0010
        tap Headers/Face
        tap Headers/Eyes
        tap Only/Tops
        see Headers/Hoodies
        tap Only/All
        """;

    public override void Build(Canvas canvas)
    {
        var stage = LookStage.Make(StyleSheet.Light.Raised);
        var view = new Node("AvatarView", canvas.Node).Add<RectTransform>();
        view.Fill(0, StyleSheet.TopInset, 0, StyleSheet.Gap);
        var wheel = new Area(canvas.Node, StyleSheet.Light).Wheel("Wheel", view);
        // Hidden until ShowAsync has loaded the user, as the wheel has no categories before that.
        wheel.Node.IsActive = false;
        stage.VirtualCameraService.CameraController.UpdateViewportInFocusCameras(view);
        var categories = WheelContents.Make();
        // "All" gets no ToggleName, which is how the handler below tells it from the chips of
        // categories.
        ToggleConfig[] choices = [new() { Label = "All", Icon = Icon.ToSprite("styler") },
            .. categories.Select(category => new ToggleConfig { ToggleName = category.Name, Label = category.Name, Icon = category.Icon })];
        var only = Area.Overlay(canvas.Node, StyleSheet.Light).ChipRow("Only", choices);
        only.OnButtonClicked.Add(chip =>
        {
            // The chip "Tops" finds the category of that name and locks the wheel on it. "All"
            // matches no category and so unlocks it.
            if (categories.Find(category => category.Name == chip.ToggleName) is { } category) wheel.LockOnCategory(category);
            else wheel.UnlockPanel();
        });
        Loading = ShowAsync(wheel, categories);
    }

    private static async Task ShowAsync(AssetsWheelPanel wheel, List<Category> categories)
    {
        await BuiltContent.OpenItemsAsync();
        // The providers need the opened content behind them and are registered before the user is
        // made, so whatever looks them up while the user loads finds them.
        ServiceManager.RegisterSelf<IColorPresetProvider>(ServiceManager.Make<AddressableColorPresetFromCmsProvider>());
        ServiceManager.RegisterSelf<IFaceBlendShapesProvider>(ServiceManager.Make<FaceBlendshapesAddressableFromCmsProvider>());
        ServiceManager.RegisterSelf<IMakeupPresetsProvider>(ServiceManager.Make<AddressableMakeupPresetProvider>());
        ServiceManager.RegisterSelf<ITattooPresetsProvider>(ServiceManager.Make<AddressableTattooPresetProvider>());
        ServiceManager.RegisterSelf(new WardrobeAssetManager(ServiceManager.Make<MoxarisCmsWardrobeAssetProvider>(), new NoDesigns()));
        IUserUnifiedMoxari user = ServiceManager.Make<UserUnifiedMoxari>(new OnePerson());
        ServiceManager.RegisterSelf(user);
        await user.LoadAsync(filterNonPersistentAttributes: false);
        user.SetVisible(true);
        // Avatar is taken to be set once LoadAsync has ended. Were it null, the task would fail
        // here and the wheel would stay hidden.
        user.Avatar!.ToggleInteraction(true);
        wheel.Node.IsActive = true;
        wheel.LoadCategories(categories);
    }

    private sealed class NoDesigns : IUgcWardrobeAssetProvider
    {
        /// <summary>
        /// Whatever presets are passed in, the answer is a finished task with a new, empty list.
        /// </summary>
        public Task<List<WardrobeAsset>> GetAvailableWardrobeAssets(List<WardrobeAsset> availablePresetAssets) => Task.FromResult<List<WardrobeAsset>>([]);
    }
}
