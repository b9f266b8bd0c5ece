/*
 * Shows the user's avatar in a scene picked from a menu. Build makes the stage and the menu and
 * fits the cameras to the room above it. ShowAsync then opens the content, loads and registers the
 * avatar, fills the menu and selects the living room; a click on a scene has it built.
 */
using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.OwnAvatar;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The scenes that people choose from for their home, and the avatar in the chosen one.</summary>
public sealed class HomeScene : GalleryScene
{
    public override float PictureAfter => 4;

    public override string Steps => """
        see Menu/Scenes/Scene/Picture/Avatar
        tap 330,720
        step 1
        tap 330,720
        """;

    public override void Build(Canvas canvas)
    {
        var stage = LookStage.Make(StyleSheet.Light.Raised);
        var view = new Area(canvas.Node, StyleSheet.Light).Free("AvatarView").Rect;
        // Leaves out the height of the menu; the cameras get this area as their viewport, so the
        // menu doesn't cover the avatar.
        view.Fill(0, StyleSheet.TopInset, 0, ScenesMenuView.Height);
        stage.VirtualCameraService.CameraController.UpdateViewportInFocusCameras(view);
        var menu = ScenesMenuView.Make(new(canvas.Node, StyleSheet.Light), "Menu");
        Loading = ShowAsync(menu);
    }

    private static async Task ShowAsync(ScenesMenuView menu)
    {
        await BuiltContent.OpenStageAsync();
        IUserUnifiedMoxari user = ServiceManager.Make<UserUnifiedMoxari>(new OnePerson());
        // Registered before a scene can be chosen, so that whoever asks for the user's avatar by
        // then finds this one.
        ServiceManager.RegisterSelf(user);
        await user.LoadAsync(filterNonPersistentAttributes: false);
        user.SetVisible(true);
        var scenes = new SceneTemplateRepository();
        menu.SceneClicked += scene => ServiceManager.Need<SceneTemplateController>().BuildScene(scene).Forget();
        menu.Show();
        // The items have to be there before one of them can be selected.
        menu.BuildSceneItems(scenes.GetOrderedScenesList());
        menu.Select(scenes.GetSceneById("LivingRoom")!);
    }
}
