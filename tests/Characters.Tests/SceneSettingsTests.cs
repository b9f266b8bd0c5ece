/*
 * Checks the scene settings that are stored as JSON and the component that hides walls from the
 * camera. Lights are written out, read back and put on another node; other settings are read from
 * an empty object to see their defaults. Each test gets new nodes for world, camera and avatar,
 * and the frame loop is reset after it.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Characters.Tests;

public sealed class SceneSettingsTests : IDisposable
{
    private readonly Node world = new("World"), eye = new("Camera"), avatar = new("Avatar");

    /// <summary>
    /// Goes the whole way from light to text to settings to a second light, which starts without a
    /// parent and must end up under the avatar. The angle -90 is stored as 270. Hard shadows are
    /// the exception to the round trip: they come back soft.
    /// </summary>
    [Fact]
    public void A_light_comes_back_from_its_settings()
    {
        var light = new Node("Rim", avatar) { LocalPosition = new(1, 2, 3), LocalEuler = new(-90, 20, 0) }.Add<Light>();
        light.Kind = LightKind.Spot;
        light.Color = Color.FromRgb(0xFF8040);
        light.Intensity = 2;
        light.Range = 7;
        light.InnerAngle = 12;
        light.OuterAngle = 34;
        (light.Shadows, light.Mask, light.Enabled) = (ShadowKind.Hard, 1 << Layers.Avatar, false);

        var text = JsonConvert.SerializeObject(SceneLight.FromLight(light, world, avatar));
        Assert.Contains("\"Color\":\"#FF8040FF\"", text);
        Assert.Contains("\"LocalPosition\":{\"x\":1.0,\"y\":2.0,\"z\":3.0}", text);
        var settings = JsonConvert.DeserializeObject<SceneLight>(text)!;
        Assert.Equal(270, settings.LocalRotationAngle.X, 0.01f);
        var copy = new Node("Copy").Add<Light>();
        copy.SetWithSceneLight(settings, world, eye, avatar);

        Assert.Equal(avatar, copy.Node.Parent);
        Assert.Equal((light.Kind, light.Color, light.Intensity, light.Range, light.InnerAngle, light.OuterAngle, light.Mask, light.Enabled),
            (copy.Kind, copy.Color, copy.Intensity, copy.Range, copy.InnerAngle, copy.OuterAngle, copy.Mask, copy.Enabled));
        Assert.Equal(ShadowKind.Soft, copy.Shadows);
        // Compares directions instead of angles, because at a tilt of 90 degrees different angles
        // can describe the same rotation.
        Assert.True(Vector3.Distance(light.Node.Forward, copy.Node.Forward) < 0.001f);
    }

    /// <summary>
    /// Masks are reduced to three choices, so the way back needn't give the same number. Bit 8
    /// alone (256) means the avatar. The mask 255 lacks that bit and counts as background, which
    /// returns as all bits but that one: -257.
    /// </summary>
    [Theory]
    [InlineData(-1, SceneLight.LightCullingMask.Everything, -1)]
    [InlineData(256, SceneLight.LightCullingMask.Avatar, 256)]
    [InlineData(255, SceneLight.LightCullingMask.Background, -257)]
    public void Lights_shine_on_all_on_the_avatar_or_on_all_else(int layers, SceneLight.LightCullingMask mask, int back)
    {
        Assert.Equal(mask, SceneLight.CullingMaskToSceneLightCullingMask(layers));
        Assert.Equal(back, SceneLight.LightCullingMaskToCullingMask(mask));
    }

    /// <summary>
    /// Values absent from the text must come from the types themselves. The list of lights is
    /// empty, not null, while the optional groups are null.
    /// </summary>
    [Fact]
    public void What_the_texts_leave_out_has_its_default()
    {
        var finish = JsonConvert.DeserializeObject<ScenePostProcessing>("{}")!;
        Assert.True(finish is { UseMobilePpPackageData: true, BlurAmount: 1, BloomAmount: 1, VignetteSoftness: 0.001f, Bloom: false });
        Assert.True(
            JsonConvert.DeserializeObject<SceneLighting>("{}") is { SceneLights.Count: 0, Fog: null, EnvironmentLighting: null, SpotLightSmoothing: null });
    }

    /// <summary>The camera stands so far from the measured object, and looks along a way.</summary>
    [Theory]
    [InlineData(CameraDirection.Above, 0, 3, 0, 90, 0, false)]
    [InlineData(CameraDirection.Above, 0, 3, 0, -90, 0, true)]
    [InlineData(CameraDirection.Above, 0, 10, 0, 90, 0, true)]
    [InlineData(CameraDirection.Left, -3, 0, 0, 0, -90, false)]
    [InlineData(CameraDirection.Left, -3, 0, 0, 0, 90, true)]
    [InlineData(CameraDirection.Behind, 0, 0, -3, 0, 180, false)]
    [InlineData(CameraDirection.Behind, 0, 0, 0, 0, 180, true)]
    public void A_wall_hides_from_the_camera_that_looks_in(CameraDirection side, float x, float y, float z, float down, float turn, bool isSeen)
    {
        eye.SetPlacement(new(x, y, z), Rotation.FromEuler(down, turn, 0));
        // The controller is never handed a camera, so it depends on this one being marked as the
        // main one.
        eye.Add<Camera>().IsMain = true;
        var wall = world.Add<MeshRenderer>();
        // The values are set in the callback of Add, and the check follows without a step of the
        // loop, so the component must have decided by the time Add returns.
        world.Add<SeeThroughController>(set => (set.UseCameraPosition, set.CameraDirection, set.MinCameraDistance, set.MaxCameraDistance) =
            (true, side, side == CameraDirection.Behind ? 0 : 1, 5));
        Assert.Equal(isSeen, wall.Enabled);
    }

    public void Dispose() => FrameLoop.Reset();
}
