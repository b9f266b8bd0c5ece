/*
 * Checks the arithmetic of cameras: points between screen and world, lenses, and the blending of
 * virtual cameras. The first tests work on a Camera directly. In the blending test a CameraBrain
 * moves the camera as FrameLoop.Step passes time, while the last two read a CameraState without
 * stepping at all. The size of the display is shared, so the test that widens it has to put it
 * back.
 */
using System.Numerics;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Cameras;

public class CameraTests : EngineTest
{
    [Fact]
    public void Points_of_the_world_and_of_the_screen_lead_to_each_other()
    {
        var camera = new Node("Camera") { LocalPosition = new(1, 2, 3), LocalEuler = new(10, 100, 0) }.Add<Camera>(camera => camera.FieldOfView = 40);
        // The third number is the distance ahead of the camera, so the middle of the screen at 5
        // is the point 5 straight in front of it.
        var middle = camera.ScreenToWorld((VirtualScreen.Size / 2).WithZ(5));
        Assert.True(middle.IsNear(camera.Node.ToWorldPoint(new(0, 0, 5))));

        var pixel = new Vector3(100, 1500, 4);
        Assert.True((camera.WorldToScreen(camera.ScreenToWorld(pixel)) - pixel).Length() < 0.01f);

        // The projection that things are drawn with agrees.
        var drawn = Vector4.Transform(new Vector4(camera.ScreenToWorld(pixel), 1), camera.View * camera.Projection);
        // Pixels from 0 to the full width become -1 to 1 once divided by W: 100 of 828 gives about
        // -0.758.
        Assert.Equal(pixel.X / VirtualScreen.Width * 2 - 1, drawn.X / drawn.W, 0.0001);
        Assert.Equal(pixel.Y / VirtualScreen.Height * 2 - 1, drawn.Y / drawn.W, 0.0001);
    }

    [Fact]
    public void In_a_wide_window_the_main_camera_sees_more_to_both_sides_and_everything_stays_where_it_is()
    {
        var camera = new Node("Camera").Add<Camera>(camera => camera.IsMain = true);
        // The place is worked out in the narrow window, before the display changes, so that it can
        // be looked for in the wide one.
        var (pixel, place) = (new Vector3(100, 1500, 4), camera.ScreenToWorld(new(100, 1500, 4)));
        Display.Fit(1656, 1792, hasSides: true);
        try
        {
            Assert.True((camera.WorldToScreen(place) - pixel).Length() < 0.01f);
            var drawn = Vector4.Transform(new Vector4(place, 1), camera.View * camera.Projection);
            // The window is twice as wide, 1656 for 828, so the same place lies half as far from
            // the middle, and doubling brings it back.
            Assert.Equal(pixel.X / VirtualScreen.Width * 2 - 1, 2 * drawn.X / drawn.W, 0.0001);
            Assert.Equal(pixel.Y / VirtualScreen.Height * 2 - 1, drawn.Y / drawn.W, 0.0001);
        }
        finally
        {
            // Also when an assertion fails, or later tests would run with the wide window.
            Display.Fit(828, 1792);
        }
    }

    /// <summary>
    /// The vertical fit gives 2 * atan(25 / (2 * 50)) = 28.07 degrees. With overscan the sensor's
    /// width fills the narrow screen, and the height grows by 1792 / 828: 2 * atan(0.25 * 2.164) =
    /// 56.83.
    /// </summary>
    [Theory]
    [InlineData(GateFit.Vertical, 28.07)]
    [InlineData(GateFit.Overscan, 56.83)]
    public void A_physical_lens_sees_what_its_sensor_does(GateFit fit, double expected)
    {
        var camera = new Node("Camera").Add<Camera>(camera =>
            (camera.IsPhysical, camera.SensorSize, camera.FocalLength, camera.GateFit) = (true, new(25), 50, fit));
        Assert.Equal(expected, camera.FieldOfView, 0.01);
    }

    [Fact]
    public void The_view_of_the_highest_priority_is_shown_and_changes_are_blended()
    {
        var camera = new Node("Camera").Add<Camera>();
        camera.Node.Add<CameraBrain>();
        VirtualCamera Add(string name, float x) => new Node(name) { LocalPosition = new(x, 0, 0) }.Add<VirtualCamera>();
        var (first, second) = (Add("First", 1), Add("Second", 11));
        first.Priority = 20;
        second.Lens = new(20) { IsPhysical = true, SensorSize = new(25), GateFit = GateFit.Overscan };
        FrameLoop.Step(0.1f);
        // The first view is taken at once, as there is nothing to blend from.
        Assert.Equal(1, camera.Node.Position.X);

        // Both stand at 20 now: the one that was raised last wins.
        second.Priority = 20;
        FrameLoop.Step(0.3f);
        // Halfway between 1 and 11 after 0.3 seconds, so the whole blend takes 0.6.
        Assert.Equal(6, camera.Node.Position.X, 0.001);
        // The picture shows nearly as much through both lenses, and so it does on the way.
        Assert.InRange(camera.FieldOfView, 40, 42);
        FrameLoop.Step(0.3f);
        Assert.Equal(11, camera.Node.Position.X);
        Assert.True(camera.IsPhysical);

        second.Priority = 0;
        FrameLoop.Step(0.6f);
        // The way back ends with the plain lens of the first camera, and nothing of the physical
        // one stays behind.
        Assert.Equal((1f, false, 40f), (camera.Node.Position.X, camera.IsPhysical, camera.FieldOfView));
    }

    [Fact]
    public void From_the_front_to_the_back_the_view_goes_around()
    {
        // A view from the height of the target, looking at it from the front for a positive z and
        // from the back for a negative one.
        CameraState From(float z) => new(new(0, 1, z), Rotation.Look(new(0, 0, -z)), new(40)) { Target = Vector3.UnitY };
        // Eighths are exact as floats, so the loop really reaches 1.
        for (var t = 0f; t <= 1; t += 0.125f)
        {
            var state = CameraState.Lerp(From(3), From(-5), t);
            // The distance goes evenly from 3 to 5. On a straight line z would be 3 - 8 * t, which
            // runs right through the target at t = 0.375.
            Assert.Equal(3 + 2 * t, Vector3.Distance(state.FinalPosition, Vector3.UnitY), 0.001f);
            Assert.Equal(1, state.FinalPosition.Y, 0.001f);
        }
    }

    [Fact]
    public void A_mixing_camera_stands_between_its_children_who_follow_their_targets()
    {
        var target = new Node("Target") { LocalPosition = new(0, 1, 0) };
        var mixing = new Node("Mixing").Add<MixingCamera>();
        foreach (var distance in (float[])[2, 4])
        {
            var child = new Node("Child", mixing.Node).Add<VirtualCamera>();
            (child.FollowTarget, child.LookAtTarget, child.Body, child.Aim) = (target, target, CameraBody.Framing, CameraAim.LookAtTarget);
            child.TrackedOffset = new(0, 0, distance);
        }
        var state = mixing.State;
        // Both children count equally at first, so the distances 2 and 4 give 3.
        Assert.True(state.FinalPosition.IsNear(new(0, 1, 3)));
        Assert.True(Vector3.Transform(Vector3.UnitZ, state.FinalRotation).IsNear(-Vector3.UnitZ));
        mixing.SetWeight(0, 1);
        mixing.SetWeight(1, 0);
        target.LocalPosition = Vector3.Zero;
        // Only the first child counts now. No frame was stepped since the target moved, so the
        // state must be worked out when it is asked for.
        Assert.True(mixing.State.FinalPosition.IsNear(new(0, 0, 2)));
        // No damping runs, so a child is where its state says.
        Assert.Equal(mixing.GetChild(0)!.Node.Position, mixing.GetChild(0)!.State.FinalPosition);
    }
}
