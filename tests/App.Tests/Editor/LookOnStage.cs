using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Cameras;
using Moxaris.Looks;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Editor;

/// <summary>The live look, for the editor of whole looks.</summary>
internal sealed class LookOnStage
{
    private readonly VirtualCameraService cameras;

    public LookOnStage()
    {
        LooksViewFactory.Register();
        cameras = LookStage.Make(Color.Black).VirtualCameraService;
    }

    public UnifiedMoxariController Avatar => Look.AvatarController.Controller;

    /// <summary>What is saved with the look.</summary>
    public (string? Pose, string? Scene) Set => (Look.AnimationController.StoredCollection, Look.SceneController.StoredScene);

    public bool IsPlaying => Avatar.Moxari.Animator!.Controller is OverrideController;

    /// <summary>What the stage's camera looks at.</summary>
    public string View => cameras.Node.GetAllBelow<VirtualView>(includeInactive: true).Single(view => view.IsLive).Node.Name;

    private static IRealtimeLookView Look => SingleRealtimeLook.RealtimeLookView!;

    /// <summary>The avatar stands still and can be changed, as when the editor opens.</summary>
    public async Task ShowAsync(LookData look)
    {
        await SingleRealtimeLook.CreateAndEnable(look);
        SingleRealtimeLook.ToggleAnimationPlayback(isLocked: true);
        SingleRealtimeLook.FocusOnAvatar(cameras.CameraController);
        CustomizationContext.SetVirtualCameraController(cameras.CameraController);
        SingleRealtimeLook.RegisterToCustomizableRegistry();
    }
}
