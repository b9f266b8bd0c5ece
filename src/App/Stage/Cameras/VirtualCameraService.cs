using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Cameras;

/// <summary>Has the catalogues of the stage's views. They share the view that clips move, and that of the whole body.</summary>
public sealed class VirtualCameraService : Component
{
    /// <summary>What each view shows of somebody of average height who stands at ease, and from where.</summary>
    private static readonly (MoxarisVirtualCameraCatalog View, Vector3 Center, float Height, Vector3 From)[] focusPoints =
    [
        (MoxarisVirtualCameraCatalog.FullBodyFocusCamera, new(0, 0.88f, 0), 1.8f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LeftSideBelowKneeFocusCamera, new(-0.1f, 0.3f, 0), 0.5f, new(-1, 0, 0.3f)),
        (MoxarisVirtualCameraCatalog.LeftSideCalfFocusCamera, new(-0.1f, 0.32f, 0), 0.5f, new(-0.8f, 0, -0.6f)),
        (MoxarisVirtualCameraCatalog.LeftTopForearmFocusCamera, new(-0.3f, 1, 0.05f), 0.45f, new(-0.6f, 0.1f, 0.8f)),
        (MoxarisVirtualCameraCatalog.LeftTopOuterArmFocusCamera, new(-0.24f, 1.25f, 0), 0.45f, new(-1, 0, 0.2f)),
        (MoxarisVirtualCameraCatalog.LowerBackFocusCamera, new(0, 1.06f, 0), 0.5f, -Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LowerStomachFocusCamera, new(0, 1.02f, 0), 0.5f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.RightSideAboveTheKneeFocusCamera, new(0.1f, 0.62f, 0), 0.45f, new(1, 0, 0.3f)),
        (MoxarisVirtualCameraCatalog.RightSideThighFocusCamera, new(0.12f, 0.78f, 0), 0.45f, new(1, 0, 0.3f)),
        (MoxarisVirtualCameraCatalog.UpperBodyFocusCamera, new(0, 1.34f, 0), 0.95f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.HeadFrontFocusCamera, new(0, 1.58f, 0), 0.55f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LowerBodyFocusCamera, new(0, 0.5f, 0), 1.1f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.CloseUpFullBodyFocusCamera, new(0, 0.95f, 0), 1.5f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.FrontFeetFocusCamera, new(0, 0.12f, 0.05f), 0.5f, new(0, 0.35f, 1)),
    ];

    [Authored] public VirtualCameraController<MoxarisVirtualCameraCatalog> CameraController { get; private set; } = null!;

    [Authored] public VirtualCameraController<AnimationVirtualCameraCatalog> AnimationCameraController { get; private set; } = null!;

    [Authored] public AnimatedCameraState AnimatedCameraState { get; private set; } = null!;

    /// <param name="outputCamera">The one that shows the stage.</param>
    public static VirtualCameraService Make(Node? parent, Camera outputCamera)
    {
        var root = new Node("Views", parent);
        var animated = new MoxarisVirtualCamera(VirtualCameraType.AnimatedCamera, new Node("AnimatedCamera", root).Add<VirtualCamera>());
        animated.VirtualCamera.Node.Add<AnimatedCameraController>();
        MoxarisVirtualCamera[] cameras = [animated, .. focusPoints.Select(point => MakeFocus(root, $"{point.View}", new(point.Center, point.Height, point.From)))];
        return root.Add<VirtualCameraService>(service =>
        {
            service.AnimatedCameraState = animated.VirtualCamera.Node.Add<AnimatedCameraState>();
            service.CameraController = new(outputCamera, null, cameras);
            service.AnimationCameraController = new(outputCamera, null, cameras[..2]);
        });
    }

    protected override void OnCreated()
    {
        CameraController.Initialize();
        AnimationCameraController.Initialize();
    }

    private static MoxarisVirtualCamera MakeFocus(Node root, string name, CameraFocusPoint point)
    {
        var node = new Node(name, root);
        var view = node.Add<MixingCamera>();
        new Node("Near", node).Add<VirtualCamera>();
        new Node("Far", node).Add<VirtualCamera>();
        node.Add<FocusCameraController>(focus => focus.CameraFocusPoint = point);
        return new(VirtualCameraType.FocusCamera, view);
    }

    /// <summary>A fixed place on the stage.</summary>
    private sealed record CameraFocusPoint(Vector3 Center, float Height, Vector3 TargetViewDirection) : IFocusable
    {
        public Bounds GetBounds() => new(Center - new Vector3(Height / 2), Center + new Vector3(Height / 2));
    }
}
