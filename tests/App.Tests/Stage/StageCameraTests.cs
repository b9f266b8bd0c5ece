/*
 * Tests where cameras stand and what they show: the focus views, the view that clips move, the
 * camera that keeps a target in a rectangle, and small helpers for crops and named poses. The view
 * tests make a VirtualCameraService around the one output camera, activate a view, step frames so
 * that it takes effect, and then read the view's state or project points onto the screen. Part
 * builds the screen rectangles that targets have to fill. Expected values come from plain
 * geometry, with a margin where framing leaves air.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Cameras;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class StageCameraTests : AppTest
{
    private readonly Camera camera;

    public StageCameraTests() => camera = new Node("Camera").Add<Camera>(camera => camera.IsMain = true);

    /// <summary>
    /// The target is 2 high with its middle at 1. If it fills half of the screen, the screen shows
    /// 4, and its centre lies a quarter of that, 1, away from the target's middle: above it when
    /// the target is in the lower half, below it when it is in the upper.
    /// </summary>
    [Theory]
    // The part of the screen that the target fills, from below, and how much higher than its middle the camera looks.
    [InlineData(0, 1, 0)]
    [InlineData(0, 0.5f, 1)]
    [InlineData(0.5f, 0.5f, -1)]
    public void A_focus_camera_fills_its_part_of_the_screen_with_the_target(float from, float share, float lift)
    {
        var service = VirtualCameraService.Make(null, camera);
        service.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        service.CameraController.SetFocusableInFocusCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera,
            new CameraFocusPoint(new(new(-1, 0, -1), new(1, 2, 1)), Vector3.UnitZ));
        service.CameraController.UpdateViewportInFocusCameras(Part(from, share));
        Step();

        var near = service.Node.Find("FullBodyFocusCamera")!.Get<MixingCamera>()!.GetChild(0)!.State;
        Assert.Equal((0, 1 + lift), (near.FinalPosition.X, near.FinalPosition.Y));
        // A little air is left around it.
        var shown = 2 * near.FinalPosition.Z * MathF.Tan(float.DegreesToRadians(near.Lens.FieldOfView) / 2);
        // The height visible at the target's distance is twice the distance times the tangent of
        // half the field of view. For half a screen it must lie between 4 and 4.4.
        Assert.InRange(shown, 2 / share, 2 / share * 1.1f);
    }

    /// <summary>
    /// Perspective distorts a face that is seen from close by, so it is the distance that is
    /// bounded and not the field of view. No person or target is set, so these are the distances
    /// the views have by themselves.
    /// </summary>
    [Theory]
    [InlineData(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera, 2.2f, 3), InlineData(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, 4.5f, 5.5f)]
    public void People_are_seen_from_where_their_faces_look_right(MoxarisVirtualCameraCatalog view, float nearest, float farthest)
    {
        var service = VirtualCameraService.Make(null, camera);
        service.CameraController.ActivateVirtualCamera(view);
        Step();
        Assert.InRange(service.Node.Find($"{view}")!.Get<MixingCamera>()!.State.FinalPosition.Z, nearest, farthest);
    }

    /// <summary>
    /// The last number is how far the camera rises once the legs are scaled. Smaller people lower
    /// the head view, but the view of the whole body stays where it was and only rises for the
    /// tall.
    /// </summary>
    [Theory]
    [InlineData(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera, 0.93f, -0.09f)]
    [InlineData(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, 0.93f, 0)]
    [InlineData(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, 1.1f, 0.09f)] // The tall are seen whole, too.
    public void A_head_is_looked_at_where_it_is_and_whole_people_stand_on_the_ground(MoxarisVirtualCameraCatalog view, float size, float higher)
    {
        var person = new Node("Person").Add<Animator>(animator => animator.Rig = new(new([new(HumanBone.Hips, "Hips")])));
        var legs = new Node("Legs", person.Node);
        // The hips hang below the scaled node while the person's own node keeps its scale, so the
        // size can only be read further down.
        _ = new Node("Hips", legs);
        var service = VirtualCameraService.Make(null, camera);
        service.CameraController.SetPersonInFocusCameras(person);
        service.CameraController.ActivateVirtualCamera(view);
        Step();
        // Taken before scaling, so the rows need only the difference and not the height itself.
        var usual = Height();
        legs.LocalScale = new(size);
        Step();
        Assert.Equal(usual + higher, Height(), 0.005f);

        float Height() => service.Node.Find($"{view}")!.Get<MixingCamera>()!.State.FinalPosition.Y;
    }

    [Fact]
    public void The_face_of_somebody_who_leans_is_in_the_middle()
    {
        var person = new Node("Person").Add<Animator>(animator => animator.Rig = new(new([new(HumanBone.Head, "Head")])));
        // Only the sideways shift of 0.04 is checked; the view has to follow the head bone and not
        // the middle of the person.
        _ = new Node("Head", person.Node) { Position = new(0.04f, 1.6f, 0) };
        var service = VirtualCameraService.Make(null, camera);
        service.CameraController.SetPersonInFocusCameras(person);
        service.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera);
        Step();
        Assert.Equal(0.04f, service.Node.Find("HeadFrontFocusCamera")!.Get<MixingCamera>()!.State.FinalPosition.X, 0.001f);
    }

    [Fact]
    public void Whoever_has_come_nearer_sees_all_of_a_view_that_opens_once_more()
    {
        var service = VirtualCameraService.Make(null, camera);
        var (views, shown) = (service.CameraController, service.Node.Find("FullBodyFocusCamera")!.Get<MixingCamera>()!);
        views.LookFrom(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        Step();
        var whole = shown.State.Lens.FieldOfView;
        // Coming nearer narrows the field of view and leaves the view active. The steps after it
        // give the change time to settle.
        views.ComeNearer(3, VirtualScreen.Size / 2);
        Step(100);
        Assert.InRange(shown.State.Lens.FieldOfView, 1, whole * 0.8f);
        // This view is already the active one, yet choosing it again must undo the zoom.
        views.LookFrom(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        Step(100);
        Assert.Equal(whole, shown.State.Lens.FieldOfView, 0.1f);
    }

    [Theory]
    // From below and from the left, how much of the screen there is.
    [InlineData(0, 1, 0, 1), InlineData(0.45f, 0.5f, 0, 1), InlineData(0.1f, 0.2f, 0.5f, 0.5f)]
    public void A_thing_in_a_part_of_the_screen_just_fits_there(float from, float height, float left, float width)
    {
        var viewport = Part(from, height);
        // Part is as wide as the screen, so it is narrowed here and moved. Its pivot is in the
        // middle, which puts a right half at 0.5 + 0.25 = 0.75 of the width.
        viewport.SetSize(0, VirtualScreen.Width * width);
        viewport.Node.Position = viewport.Node.Position with { X = VirtualScreen.Width * (left + width / 2) };
        var thing = new Node("Thing") { Position = new(3, 1, 2) };
        var controller = new Node("Controller").Add<CameraViewportController>(set =>
        {
            set.Camera = camera;
            set.Target = thing;
            set.Viewport = viewport;
            set.TargetRadius = 0.4f;
            set.ShootingAngle = Rotation.FromEuler(10, 370, 0);
        });
        Step();
        // No frame is run after the cut, so the camera must stand in its final place at once.
        controller.Cut();
        // The angle of 370 that was set reads as 10.
        Assert.Equal((10, 10, 0), (MathF.Round(controller.ShootingAngleEuler.X),
            MathF.Round(controller.ShootingAngleEuler.Y), MathF.Round(controller.ShootingAngleEuler.Z)));
        // Straight on, a ball is seen under the same angle to all sides.
        Span<Vector3> corners = stackalloc Vector3[4];
        viewport.GetWorldCorners(corners);
        var (toCenter, distance) = (Vector3.Normalize(thing.Position - camera.Node.Position), Vector3.Distance(thing.Position, camera.Node.Position));
        var middle = (corners[0] + corners[2]) / 2;
        // Angles from the thing's centre to the middle of the left edge and of the top edge. The
        // smaller one is the limit for a ball.
        var (side, top) = (Angle(new(corners[0].X, middle.Y)), Angle(new(middle.X, corners[1].Y)));
        // The arcsine of radius over distance is half the angle under which a ball is seen. A
        // ratio of 1 touches the nearer edge exactly.
        Assert.InRange(MathF.Asin(0.4f / distance) / Math.Min(side, top), 0.93f, 1.01f);

        float Angle(Vector2 pixel) => MathF.Acos(Vector3.Dot(toCenter, camera.Ray(pixel).Direction));
    }

    /// <summary>
    /// Two controllers switch the same set of views. The head view was the last one chosen through
    /// the first controller, but the other has since taken over, so asking for it again mustn't be
    /// skipped as already done.
    /// </summary>
    [Fact]
    public void Both_catalogues_can_always_bring_their_views_back()
    {
        var service = VirtualCameraService.Make(null, camera);
        var head = service.Node.Find("HeadFrontFocusCamera")!.Get<VirtualView>()!;
        service.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera);
        service.AnimationCameraController.ActivateVirtualCamera(AnimationVirtualCameraCatalog.FullBodyFocusCamera);
        Assert.False(head.IsLive);
        service.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera);
        Assert.True(head.IsLive);
        // However often the controllers take turns, just one view may hold the priority of 20.
        Assert.Single(service.Node.GetAllBelow<VirtualView>(), view => view.Priority == 20);
    }

    [Fact]
    public void A_camera_without_views_follows_another_while_a_movement_plays()
    {
        var state = camera.Node.Add<AnimatedCameraState>();
        // The proxy is disabled, as only its place and lens are wanted and not its picture.
        var proxy = new Node("Proxy") { Position = new(1, 2, 3) }.Add<Camera>(proxy => (proxy.Enabled, proxy.FocalLength) = (false, 80));
        camera.Node.Add<UpdateByProxyCamera>(follow => follow.ProxyCamera = proxy);
        // Kept from before the movement, to check that the default scene gives back both the place
        // and the field of view.
        var (place, fieldOfView) = (camera.Node.Position, camera.FieldOfView);
        Step();
        state.OnSceneSwitched("Groove");
        Step();
        Assert.Equal((proxy.Node.Position, 80), (camera.Node.Position, camera.FocalLength));
        state.OnSceneSwitched(AnimatedCameraState.DefaultSceneId);
        Step();
        Assert.Equal((place, fieldOfView), (camera.Node.Position, camera.FieldOfView));
    }

    [Fact]
    public void An_animated_view_sees_as_the_camera_that_clips_move_does()
    {
        var service = VirtualCameraService.Make(null, camera);
        // Remembered because the animated view changes the lens of the output camera, and
        // ResetOutputCamera has to restore it at the end.
        var (focalLength, sensor) = (camera.FocalLength, camera.SensorSize);
        var moved = new Node("Moved") { Position = new(1, 2, 3) }.Add<Camera>(moved => (moved.Enabled, moved.FocalLength) = (false, 50));
        service.AnimationCameraController.SetAnimatedCamera(moved);
        service.AnimationCameraController.ActivateVirtualCamera(AnimationVirtualCameraCatalog.AnimatedCamera);
        service.AnimatedCameraState.OnSceneSwitched("Groove");
        Step(2);
        // Twice the arctangent of 12.5 / 50 is 28.07 degrees: half a sensor height of 25 over the
        // focal length of 50.
        Assert.Equal(28.07f, service.Node.Find("AnimatedCamera")!.Get<VirtualCamera>()!.Lens.FieldOfView, 0.01f);
        Assert.True(camera.IsPhysical && camera.Node.Position.IsNear(moved.Node.Position));
        // People go to the middle of the part that is left for them. In the clips' picture they have words below them.
        var above = (2 * LookFraming.From + LookFraming.Share - 1) * LookFraming.VideoShape * 25 / 2 / 50;
        // A point one unit in front of the camera, so its height is a tangent: half the sensor
        // over the focal length, 12.5 / 50, scaled by how far the middle of the framed part lies
        // from the picture's centre.
        var person = moved.Node.Position + moved.Node.Forward + above * Vector3.UnitY;
        service.CameraController.SetViewportInAnimatedCameras(Part(0.5f, 0.5f));
        Step();
        // The upper half of the screen has its middle at 0.5 + 0.25 = 0.75.
        Assert.Equal(0.75f, camera.WorldToScreen(person).Y / VirtualScreen.Height, 0.001f);
        // In the small window they have the whole screen, as long as anybody needs it.
        var holds = new[] { service.CameraController.HoldFullScreen(), service.CameraController.HoldFullScreen() };
        // Both holds are taken before either is given back. In the second round one is already
        // gone, and the whole screen must still be in use; only after the last does the part apply
        // again.
        foreach (var hold in holds)
        {
            Step();
            Assert.Equal(0.5f, camera.WorldToScreen(person).Y / VirtualScreen.Height, 0.001f);
            hold.Dispose();
        }
        Step();
        Assert.Equal(0.75f, camera.WorldToScreen(person).Y / VirtualScreen.Height, 0.001f);
        service.CameraController.SetViewportInAnimatedCameras(null);

        service.AnimatedCameraState.OnSceneSwitched(AnimatedCameraState.DefaultSceneId);
        Step(2);
        service.AnimationCameraController.ResetOutputCamera();
        Assert.Equal((false, focalLength, sensor), (camera.IsPhysical, camera.FocalLength, camera.SensorSize));
    }

    /// <summary>
    /// Shares of a target that is 2 high: 0.5 to 1 covers heights 1 to 2, with the middle at 1.5.
    /// Values beyond the target are clamped, so -3 counts as 0 and the middle of the lower half is
    /// 0.5.
    /// </summary>
    [Theory]
    // The part of the target that is framed, and where its middle is then.
    [InlineData(0, 1, 1), InlineData(0.5f, 1, 1.5f), InlineData(-3, 0.5f, 0.5f)]
    public void The_stage_camera_keeps_a_target_in_its_rectangle(float from, float to, float middle)
    {
        VirtualCameraService.Make(null, camera);
        // Starts a little to the side, so the target has to be centred as well as framed.
        camera.Node.SetPlacement(new(0.3f, 1, 9), Rotation.FromEuler(0, 180, 0));
        var controller = camera.Node.Add<MoxariScreenSpaceCameraController>();
        (controller.DampMovement, controller.Padding, controller.RecenterThreshold) = (false, Vector2.Zero, 0);
        controller.SetTargetFocusableObject(new CameraFocusPoint(new(new(-0.1f, 0, -0.1f), new(0.1f, 2, 0.1f)), new(0, 1, 1)));
        var part = Part(0.25f, 0.5f);
        controller.SetScreenSpaceTargetRect(part);
        controller.SetAvatarFocusRegion(new(from, to), immediate: true);
        Step(20);

        // The pivot of the rectangle shows the middle, and its height is that of the framed part.
        var shown = camera.WorldToScreen(new(0, middle, 0));
        Assert.Equal(part.Node.Position.Xy(), shown.Xy(), (a, b) => (a - b).Length() < 3);
        var height = (Math.Clamp(to, 0, 1) - Math.Clamp(from, 0, 1)) * 2;
        // Going up by the height of the framed part must cover half the screen, which is the
        // height of the rectangle, give or take 3 pixels.
        Assert.Equal(VirtualScreen.Height / 2f, camera.WorldToScreen(new(0, middle + height, 0)).Y - shown.Y, 3f);
    }

    /// <summary>
    /// The camera begins at the target's side, 4 away and at ground level. It ends at the same
    /// distance in front of it, at the height of its middle, 1. The controller keeps its own
    /// settings here, hence the many frames.
    /// </summary>
    [Fact]
    public void The_stage_camera_goes_around_a_new_target_and_up_to_its_height()
    {
        camera.Node.SetPlacement(new(4, 0, 0), Rotation.Look(-Vector3.UnitX));
        var controller = camera.Node.Add<MoxariScreenSpaceCameraController>();
        controller.SetTargetFocusableObject(new CameraFocusPoint(new(new(-1, 0, -1), new(1, 2, 1)), Vector3.UnitZ));
        Step(600);
        Assert.Equal(new Vector3(0, 1, 4), camera.Node.Position, (a, b) => (a - b).Length() < 0.1f);
        Assert.True(Vector3.Dot(camera.Node.Forward, -Vector3.UnitZ) > 0.99f);
    }

    /// <summary>
    /// The direction takes the angle around the circle, so 370 is seen from 10. ViewAngle itself
    /// jumps to the other end of its range: above 360 it becomes 0, below 0 it becomes 360.
    /// </summary>
    [Theory]
    [InlineData(90, 90, 90), InlineData(370, 10, 0), InlineData(-10, 350, 360)]
    public void Things_are_seen_from_the_angle_they_ask_for(float angle, float seenFrom, float left)
    {
        var thing = new Node("Thing") { Position = new(0, 3, 0) }.Add<FocusableComponent>();
        (thing.GetBoundsFromChildRenderers, thing.Bounds) = (false, new(Vector3.Zero, Vector3.One));
        Step();
        thing.ViewAngle = angle;
        Step();
        // The direction carries the node's height in Y, so that is taken out before it is turned
        // into an angle.
        Assert.Equal(seenFrom, Rotation.Look(thing.TargetViewDirection with { Y = 0 }).ToEuler().Y, 0.1f);
        Assert.Equal((3, left), (MathF.Round(thing.TargetViewDirection.Y, 3), thing.ViewAngle));
        Assert.Equal(new Bounds(new(-0.5f, 2.5f, -0.5f), new(0.5f, 3.5f, 0.5f)), thing.GetBounds());
    }

    /// <summary>
    /// The side that is too long is cut and the rest is halved, rounding down: 1080 * 9 / 16 =
    /// 607.5 gives 607, and (1920 - 607) / 2 = 656.5 gives 656. The tall screen keeps its width and
    /// 828 * 16 / 9 = 1472 of its height, with 160 left below.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 607, 1080, 656, 0), InlineData(1080, 1920, 1080, 1920, 0, 0), InlineData(828, 1792, 828, 1472, 0, 160)]
    public void The_part_of_9_to_16_lies_in_the_middle_of_any_screen(int screenWidth, int screenHeight, int width, int height, int x, int y) =>
        Assert.Equal(((width, height), (x, y)), CropCalculator.Get16_9(screenWidth, screenHeight));

    [Fact]
    public void A_named_view_is_found_again()
    {
        var states = new CameraFocusStates();
        var hands = new CameraPose(Vector3.UnitY, Quaternion.Identity);
        states.Add("hands", CameraPose.Identity);
        states.UpdateCameraPoseWithFocusTarget("hands", hands);
        // An update changes only names that were added before; this one is ignored.
        states.UpdateCameraPoseWithFocusTarget("feet", hands);
        Assert.True(states.TryGetCameraFocusPose("hands", out var found) && found == hands);
        // Both halves must be false: the name isn't found, and the out value is then the identity
        // pose.
        Assert.False(states.TryGetCameraFocusPose("feet", out found) || found != CameraPose.Identity);
    }

    /// <summary>As wide as the screen, and so much of its height.</summary>
    private static RectTransform Part(float from, float share)
    {
        var part = new Node("Part").Add<RectTransform>();
        (part.SizeDelta, part.Pivot) = (new(VirtualScreen.Width, VirtualScreen.Height * share), new(0.5f));
        // The pivot is in the middle, so the position is the centre: from 0.25 with a share of 0.5
        // lies at half the height.
        part.Node.Position = new(VirtualScreen.Width / 2f, VirtualScreen.Height * (from + share / 2), 0);
        return part;
    }
}
