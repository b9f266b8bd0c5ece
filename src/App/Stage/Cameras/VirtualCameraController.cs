using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>The views of the stage.</summary>
public enum MoxarisVirtualCameraCatalog
{
    AnimatedCamera = 0,
    FullBodyFocusCamera = 1,
    LeftSideBelowKneeFocusCamera = 2,
    LeftSideCalfFocusCamera = 3,
    LeftTopForearmFocusCamera = 4,
    LeftTopOuterArmFocusCamera = 5,
    LowerBackFocusCamera = 6,
    LowerStomachFocusCamera = 7,
    RightSideAboveTheKneeFocusCamera = 8,
    RightSideThighFocusCamera = 9,
    UpperBodyFocusCamera = 10,
    HeadFrontFocusCamera = 11,
    LowerBodyFocusCamera = 12,
    CloseUpFullBodyFocusCamera = 13,
    FrontFeetFocusCamera = 14,
}

/// <summary>The views of looks that play.</summary>
public enum AnimationVirtualCameraCatalog { AnimatedCamera = 0, FullBodyFocusCamera = 1 }

public enum VirtualCameraType { NONE = 0, AnimatedCamera = 1, FocusCamera = 2 }

/// <summary>What a virtual camera does by itself.</summary>
public interface ICameraType
{
    void ConfigureVirtualCamera();

    void TriggerBehaviour(bool value);
}

public sealed record MoxarisVirtualCamera(VirtualCameraType CameraType, VirtualView VirtualCamera)
{
    /// <summary>Stands beside the camera. Null when it just stands there.</summary>
    public ICameraType? CameraTypeScript => field ??= VirtualCamera.Get<ICameraType>();
}

/// <summary>Has the stage's camera show one view of a catalogue at a time.</summary>
/// <param name="outputCamera">The real one.</param>
/// <param name="cameras">Each belongs to the value of the catalogue at its place.</param>
public sealed class VirtualCameraController<TCatalog>(Camera outputCamera, CameraBlends? blends, params MoxarisVirtualCamera[] cameras)
    where TCatalog : struct, Enum
{
    private const int LivePriority = 20;

    private readonly Dictionary<TCatalog, MoxarisVirtualCamera> views = [];
    private MoxarisVirtualCamera? active;
    private float focalLength;
    private Vector2 sensorSize;
    private SharedSwitch? fullScreen;

    public Camera OutputCamera => outputCamera;

    public void Initialize()
    {
        foreach (var (value, camera) in Enum.GetValues<TCatalog>().Zip(cameras)) views[value] = camera;
        var brain = outputCamera.Get<CameraBrain>() ?? outputCamera.Node.Add<CameraBrain>();
        if (blends != null) brain.CustomBlends = blends;
        (focalLength, sensorSize) = (outputCamera.FocalLength, outputCamera.SensorSize);
        foreach (var camera in cameras) camera.CameraTypeScript?.ConfigureVirtualCamera();
    }

    /// <summary>Blends to that view. One that shows already stays as it is.</summary>
    public void ActivateVirtualCamera(TCatalog value)
    {
        if (views.TryGetValue(value, out var next)) Activate(next);
    }

    /// <summary>The same, and whoever has come nearer sees all of it again.</summary>
    public void LookFrom(TCatalog value)
    {
        ActivateVirtualCamera(value);
        StandBack();
    }

    /// <inheritdoc cref="FocusCameraController.StandBack"/>
    public void StandBack() => (active?.CameraTypeScript as FocusCameraController)?.StandBack();

    /// <inheritdoc cref="FocusCameraController.ComeNearer"/>
    public void ComeNearer(float times, Vector2 place) => (active?.CameraTypeScript as FocusCameraController)?.ComeNearer(times, place);

    public void DeactivateAllVirtualCameras()
    {
        foreach (var camera in cameras)
        {
            camera.CameraTypeScript?.TriggerBehaviour(false);
            camera.VirtualCamera.Priority = 0;
        }
        active = null;
    }

    /// <summary>Takes back what animated cameras did to the lens.</summary>
    public void ResetOutputCamera() => (outputCamera.FocalLength, outputCamera.SensorSize) = (focalLength, sensorSize);

    /// <summary>The views fill all of the screen, whatever part of it was named, until the last one who holds them so has let go.</summary>
    public Ref HoldFullScreen() => (fullScreen ??= new(SetFullScreenModeInFocusCameras)).Hold();

    /// <summary>Cameras of movements do as the focus cameras. Others may want it otherwise: whoever needs it for a while holds it.</summary>
    public void SetFullScreenModeInFocusCameras(bool isFullScreen)
    {
        ForEach<FocusCameraController>(VirtualCameraType.FocusCamera, camera => camera.SetFullScreen(isFullScreen));
        ForEach<AnimatedCameraController>(VirtualCameraType.AnimatedCamera, animated => animated.IsFullScreen = isFullScreen);
    }

    /// <param name="viewport">The part of the screen that the target fills.</param>
    public void UpdateViewportInFocusCameras(RectTransform viewport) =>
        ForEach<FocusCameraController>(VirtualCameraType.FocusCamera, camera => camera.SetTargetViewport(viewport));

    /// <param name="person">Whose parts the focus cameras show: they are higher on tall people. Cameras of movements have room for those, too.</param>
    public void SetPersonInFocusCameras(Animator? person)
    {
        ForEach<FocusCameraController>(VirtualCameraType.FocusCamera, camera => camera.Person = person);
        ForEach<AnimatedCameraController>(VirtualCameraType.AnimatedCamera, animated => animated.Stature = new(person));
    }

    /// <summary>Also for a view that doesn't show now.</summary>
    public void SetFocusableInFocusCamera(TCatalog value, Moxaris.Stage.IFocusable? focusable)
    {
        if (views.TryGetValue(value, out var camera) && camera is { CameraType: VirtualCameraType.FocusCamera, CameraTypeScript: FocusCameraController focus })
            focus.SetTargetFocusable(focusable);
    }

    /// <param name="camera">Moves as clips say; the animated views follow it. Null for none.</param>
    public void SetAnimatedCamera(Camera? camera) =>
        ForEach<AnimatedCameraController>(VirtualCameraType.AnimatedCamera, animated => animated.SetAnimatedCamera(camera));

    /// <param name="viewport">The part of the screen that shows what the clips' camera sees; null for all of it.</param>
    public void SetViewportInAnimatedCameras(RectTransform? viewport) =>
        ForEach<AnimatedCameraController>(VirtualCameraType.AnimatedCamera, animated => animated.Viewport = viewport);

    private void Activate(MoxarisVirtualCamera next)
    {
        if (next == active && next.VirtualCamera.IsLive) return;
        DeactivateAllVirtualCameras();
        active = next;
        next.CameraTypeScript?.ConfigureVirtualCamera();
        next.CameraTypeScript?.TriggerBehaviour(true);
        next.VirtualCamera.Priority = LivePriority;
    }

    private void ForEach<T>(VirtualCameraType type, Action<T> change) where T : class, ICameraType
    {
        foreach (var camera in cameras)
            if (camera.CameraType == type && camera.CameraTypeScript is T script) change(script);
    }
}
