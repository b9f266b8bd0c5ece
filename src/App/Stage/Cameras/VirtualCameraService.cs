/*
 * Builds the stage's virtual views and the two controllers that choose among them. Make puts one
 * animated view and one focus view per row of focusPoints under a common node, then hands them to
 * the controllers, and OnCreated initializes both. The controllers drive the same output camera
 * and hold the same objects for the first two views, so what one does to those shows in the other.
 */
using System.Numerics;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>Has the catalogues of the stage's views. They share the view that clips move, and that of the whole body.</summary>
public sealed class VirtualCameraService : Component
{
    /// <summary>What each view shows of somebody who stands at ease, and from where.</summary>
    private static readonly (MoxarisVirtualCameraCatalog View, Vector3 Center, float Height, Vector3 From)[] focusPoints =
    [
        (MoxarisVirtualCameraCatalog.FullBodyFocusCamera, new(0, 0.9f, 0), 1.8f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LeftSideBelowKneeFocusCamera, new(-0.1f, 0.3f, 0), 0.61f, new(0.15f, 0, 1)),
        (MoxarisVirtualCameraCatalog.LeftSideCalfFocusCamera, new(-0.1f, 0.36f, 0), 0.56f, new(-0.65f, 0, -0.75f)),
        (MoxarisVirtualCameraCatalog.LeftTopForearmFocusCamera, new(-0.3f, 1, 0), 0.6f, new(-1, 0.09f, -0.2f)),
        (MoxarisVirtualCameraCatalog.LeftTopOuterArmFocusCamera, new(-0.24f, 1.27f, 0), 0.64f, new(-0.9f, 0.2f, -0.35f)),
        (MoxarisVirtualCameraCatalog.LowerBackFocusCamera, new(0, 1, 0), 0.76f, -Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LowerStomachFocusCamera, new(0, 1.02f, 0), 0.73f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.RightSideAboveTheKneeFocusCamera, new(0.1f, 0.61f, 0), 0.61f, new(1, 0, 0.05f)),
        (MoxarisVirtualCameraCatalog.RightSideThighFocusCamera, new(0.12f, 0.72f, 0), 0.63f, new(0.9f, 0, -0.4f)),
        (MoxarisVirtualCameraCatalog.UpperBodyFocusCamera, new(0, 1.3f, 0), 1, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.HeadFrontFocusCamera, new(0, 1.6f, 0), 0.61f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.LowerBodyFocusCamera, new(0, 0.5f, 0), 1, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.CloseUpFullBodyFocusCamera, new(0, 0.9f, 0), 1.44f, Vector3.UnitZ),
        (MoxarisVirtualCameraCatalog.FrontFeetFocusCamera, new(0, 0.13f, 0.05f), 0.62f, new(0, 0.28f, 1)),
    ];

    /// <summary>How much farther away than would fill the screen the two views of a point stand, in shares of the distance.</summary>
    private const float Near = 0.03f, Far = 0.15f;

    [Authored] public VirtualCameraController<MoxarisVirtualCameraCatalog> CameraController { get; private set; } = null!;

    [Authored] public VirtualCameraController<AnimationVirtualCameraCatalog> AnimationCameraController { get; private set; } = null!;

    [Authored] public AnimatedCameraState AnimatedCameraState { get; private set; } = null!;

    /// <param name="outputCamera">The one that shows the stage.</param>
    public static VirtualCameraService Make(Node? parent, Camera outputCamera)
    {
        var root = new Node("Views", parent);
        var animated = new MoxarisVirtualCamera(VirtualCameraType.AnimatedCamera, new Node("AnimatedCamera", root).Add<VirtualCamera>());
        animated.VirtualCamera.Node.Add<AnimatedCameraController>();
        // Initialize pairs this array with the sorted catalogue values by place. So the animated
        // view, value 0, comes first, and the rows of focusPoints have to keep the order of the
        // enum, or a value would show another's view.
        MoxarisVirtualCamera[] cameras = [animated,
            .. focusPoints.Select(point => MakeFocus(root, $"{point.View}", new(Box(point.Center, point.Height), point.From),
                needsArms: point.View == MoxarisVirtualCameraCatalog.LeftTopForearmFocusCamera))];
        return root.Add<VirtualCameraService>(service =>
        {
            service.AnimatedCameraState = animated.VirtualCamera.Node.Add<AnimatedCameraState>();
            service.CameraController = new(outputCamera, null, cameras);
            // The first two, animated and full body, match the two values of
            // AnimationVirtualCameraCatalog.
            service.AnimationCameraController = new(outputCamera, null, cameras[..2]);
        });
    }

    protected override void OnCreated()
    {
        CameraController.Initialize();
        AnimationCameraController.Initialize();
    }

    /// <summary>
    /// Handler and controller sit on the node of the MixingCamera because both ends look there: the
    /// handler gets its mixer from its own node, and CameraTypeScript gets the controller from the
    /// view's.
    /// </summary>
    private static MoxarisVirtualCamera MakeFocus(Node root, string name, CameraFocusPoint point, bool needsArms)
    {
        var node = new Node(name, root);
        var view = node.Add<MixingCamera>();
        // Near comes before Far, as in InitialOffsets below.
        new Node("Near", node).Add<VirtualCamera>();
        new Node("Far", node).Add<VirtualCamera>();
        node.Add<FocusCameraModeHandler>();
        node.Add<FocusCameraController>(focus =>
        {
            // Sized for the middle between both distances, 1 + (0.03 + 0.15) / 2 = 1.09 times the
            // height, after the division by FreeShare.
            var shown = point.Bounds.Size.Y / FocusCameraController.FreeShare * (1 + (Near + Far) / 2);
            // Normalized since the directions in the table aren't of length 1. If 2 metres are
            // shown, the distance is 1.7 + 1.4 * 2 = 4.5, the lens has about 25 degrees, and the
            // offsets are 0.135 and 0.675 metres long.
            var away = point.ViewDirection.Normalized() * ViewDistance.Of(shown);
            (focus.CameraFocusPoint, focus.FieldOfView, focus.InitialOffsets) = (point, ViewDistance.AngleOf(shown), [Near * away, Far * away]);
            focus.NeedsArms = needsArms;
        });
        return new(VirtualCameraType.FocusCamera, view);
    }

    /// <summary>
    /// A cube, as wide and deep as it is high: a center at 0.9 with height 1.8 reaches from 0 to
    /// 1.8 in Y.
    /// </summary>
    private static Bounds Box(Vector3 center, float height) => new(center - new Vector3(height / 2), center + new Vector3(height / 2));
}
