/*
 * Checks what one camera draws besides or instead of the plain scene: extra features, layers left
 * out, lights of its own and post processing. The constructor puts a cube 3 units before a camera
 * at the origin, so pixel (16, 16) shows the cube and pixels near the corners show the background.
 * Each test changes one setting, renders again into the same target and compares those pixels.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Graphics;

public class RenderFeatureTests : PictureTest
{
    private readonly Camera camera;
    private readonly MeshRenderer cube;
    private readonly RenderTexture target = new(32, 32);

    public RenderFeatureTests()
    {
        // The camera gets a setup of its own, because a test adds a feature to it.
        camera = new Node("Camera").Add<Camera>(camera =>
            (camera.Target, camera.Background, camera.Setup) = (target, new(0.5f, 0.5f, 0.5f), new RenderSetup()));
        cube = new Node("Cube") { LocalPosition = new(0, 0, 3), Layer = Layers.Avatar }.Add<MeshRenderer>(renderer =>
        {
            renderer.SetMesh(Mesh.CreateCube());
            renderer.SharedMaterial = new(Shader.Get("Engine/Unlit"));
        });
    }

    private sealed class Silhouette : RenderFeature
    {
        public RenderTexture Output { get; } = new(32, 32);

        public Material White { get; } = new(Shader.Get("Engine/Unlit"));

        /// <summary>
        /// Draws with White in place of the things' own materials and into Output, so the cube can
        /// be white here and black in the camera's target.
        /// </summary>
        protected override void Draw(CameraView view) => view.DrawAllWith(White, Output);
    }

    [Fact]
    public void A_feature_draws_all_things_once_more_while_it_is_on()
    {
        cube.SharedMaterial!.SetColor("_Color", Color.Black);
        var silhouette = new Silhouette();
        camera.Setup.Features.Add(silhouette);
        camera.Render();
        AssertColor(Color.White, silhouette.Output.ToTexture().GetPixel(16, 16));
        AssertColor(Color.Clear, silhouette.Output.ToTexture().GetPixel(2, 2));
        AssertColor(Color.Black, target.ToTexture().GetPixel(16, 16));

        // Without this the white of the first render would still be there, and a feature that is
        // off could not be told from one that is on.
        silhouette.Output.Clear(Color.Clear);
        silhouette.IsOn = false;
        camera.Render();
        AssertColor(Color.Clear, silhouette.Output.ToTexture().GetPixel(16, 16));
    }

    [Fact]
    public void Cameras_see_the_layers_of_their_mask()
    {
        Step();
        AssertColor(Color.White, target.ToTexture().GetPixel(16, 16));
        // Clears the one bit of the cube's layer and leaves the others set, so just the background
        // remains at the middle.
        camera.CullingMask = ~(1 << Layers.Avatar);
        Step();
        AssertColor(camera.Background, target.ToTexture().GetPixel(16, 16));
    }

    [Fact]
    public void Lights_switched_for_one_camera_count_for_it_alone()
    {
        Atmosphere.SetAmbient(Color.Black);
        cube.SharedMaterial = new(Shader.Get("Engine/Lit"));
        var light = new Node("Light").Add<Light>();
        light.Enabled = false;
        // Runs before each camera's rendering and turns the light on for the one camera, off for
        // the other. Both stand at the origin and see the same cube, so only the light can make
        // them differ.
        void Before(Camera rendered) => light.Enabled = rendered == camera;
        Camera.BeforeRendering += Before;
        var other = new Node("Other").Add<Camera>(other => other.Target = new(32, 32));
        Step();
        // The event is static and would keep calling Before after the test.
        Camera.BeforeRendering -= Before;
        Assert.True(target.ToTexture().GetPixel(16, 16).R > 0.7f);
        Assert.True(other.Target!.ToTexture().GetPixel(16, 16).R < 0.1f);
    }

    [Fact]
    public void Post_processing_works_while_its_volume_is_active()
    {
        camera.HasPostProcessing = true;
        camera.Render();
        // Post processing is on but has no volume yet, so this is the measure for both later
        // pictures.
        var plain = target.ToTexture();
        var volume = new Node("Volume").Add<PostVolume>();
        volume.Settings = new() { Vignette = true, VignetteAmount = 1, VignetteSoftness = 0.1f, Bloom = true, BloomThreshold = 0.8f };
        camera.Render();
        var finished = target.ToTexture();
        Keep(finished, "finished");
        AssertColor(plain.GetPixel(16, 16), finished.GetPixel(16, 16), 3f / 255);
        Assert.True(finished.GetPixel(0, 0).R < 0.05f, "The corner is not dark.");
        // The white cube is above the threshold of 0.8 and the grey background of 0.5 below it, so
        // light added at (16, 22) comes from the cube.
        Assert.True(finished.GetPixel(16, 22).R > plain.GetPixel(16, 22).R + 0.02f, "Nothing glows beside the white cube.");

        volume.Node.IsActive = false;
        camera.Render();
        Assert.Equal(plain.Pixels, target.ToTexture().Pixels);
    }
}
