/*
 * Builds whole scenes through small helpers, captures them with a camera and checks chosen pixels
 * for colour, light, shadow and fog. The helpers make a node each and place it in the world; the
 * meshes are shared by all tests, while materials are made anew. The pixel places in the tests
 * follow from the camera's place, angle and picture size, so a change to one of these calls for
 * new places.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Graphics;

public class SceneTests : PictureTest
{
    private static readonly Mesh cube = Mesh.CreateCube(), sphere = Mesh.CreateSphere();

    private static MeshRenderer Add(Mesh mesh, Material material, Vector3 position, Vector3? scale = null)
    {
        var node = new Node(mesh.Name) { LocalPosition = position, LocalScale = scale ?? Vector3.One };
        return node.Add<MeshRenderer>(renderer =>
        {
            renderer.SetMesh(mesh);
            renderer.SharedMaterial = material;
        });
    }

    private static Camera AddCamera(Vector3 position, Vector3 lookAt, float fieldOfView = 40)
    {
        var camera = new Node("Camera").Add<Camera>(camera => camera.FieldOfView = fieldOfView);
        camera.Node.SetPlacement(position, Rotation.Look(lookAt - position));
        return camera;
    }

    private static Light AddLight(LightKind kind, Vector3 from, Vector3 to, float intensity, ShadowKind shadows = ShadowKind.None, Color? color = null)
    {
        var light = new Node("Light").Add<Light>(light =>
            (light.Kind, light.Intensity, light.Shadows, light.Color) = (kind, intensity, shadows, color ?? Color.White));
        // For a directional light only the direction from one point to the other counts; spot and
        // point lights also shine from the first point.
        light.Node.SetPlacement(from, Rotation.Look(to - from));
        return light;
    }

    private static Material Lit(Color color, float smoothness = 0.3f, float metallic = 0)
    {
        var material = new Material(Shader.Get("Engine/Lit"));
        material.SetColor("_Color", color);
        material.SetFloat("_Smoothness", smoothness);
        material.SetFloat("_Metallic", metallic);
        return material;
    }

    [Fact]
    public void An_unlit_colour_reads_back_as_it_was_set()
    {
        var color = Color.FromRgb(0x6C3BFF);
        var material = new Material(Shader.Get("Engine/Unlit"));
        material.SetColor("_Color", color);
        Add(cube, material, new(0, 0, 3));
        // The cube's front is 2.5 away, where 60 degrees show 1.44 to either side. It spans about
        // pixels 10 to 22 of 32, so (1, 1) sees past it.
        var picture = AddCamera(Vector3.Zero, Vector3.UnitZ, 60).Capture(32, 32, Color.Clear);

        AssertColor(color, picture.GetPixel(16, 16));
        AssertColor(Color.Clear, picture.GetPixel(1, 1));
    }

    [Fact]
    public void Soft_edges_before_a_clear_background_keep_the_colour_of_the_thing()
    {
        var color = Color.FromRgb(0xFF4F9A);
        var material = new Material(Shader.Get("Engine/Unlit"));
        material.SetColor("_Color", color);
        Add(sphere, material, new(0, 0, 3));
        var picture = AddCamera(Vector3.Zero, Vector3.UnitZ, 30).Capture(32, 32, Color.Clear);

        var edge = Enumerable.Range(0, 32 * 32).Select(i => picture.GetPixel(i % 32, i / 32)).Where(pixel => pixel.A is > 0 and < 1).ToArray();
        Assert.NotEmpty(edge);
        // Pixels partly covered must carry the full colour and hold the coverage in alpha alone.
        // Had the clear background been mixed into the colour, a half covered pixel would be half
        // as bright.
        foreach (var pixel in edge) AssertColor(color, pixel.WithAlpha(1), 4f / 255);
    }

    [Fact]
    public void Things_are_bright_where_the_light_is_and_dark_in_the_shadow()
    {
        // With no ambient light, what the one light does not reach is nearly black, which the
        // limit of 0.05 relies on.
        Atmosphere.SetAmbient(Color.Black);
        Add(cube, Lit(Color.White), new(0, -0.5f, 0), new(8, 1, 8));
        Add(sphere, Lit(Color.White), new(0, 0.6f, 0));
        // Shines from the left at 45 degrees. The ball's centre, 0.6 high, throws its shadow 0.6
        // to the right on the floor.
        AddLight(LightKind.Directional, new(-2, 2, 0), Vector3.Zero, 1, ShadowKind.Hard);
        var picture = AddCamera(new(0, 1.5f, -5), new(0, 0.4f, 0)).Capture(96, 96, Color.Clear);
        Keep(picture, "shadow");

        // Amounts of light can be compared as ratios only in linear values, not in display
        // colours.
        float At(int x, int y) => picture.GetPixel(x, y).ToLinear().R;
        Assert.True(At(38, 56) > 4 * At(58, 48), $"left {At(38, 56)}, right {At(58, 48)}");
        Assert.True(At(20, 40) > 0.3f, $"floor {At(20, 40)}");
        Assert.True(At(66, 38) < 0.05f, $"shadow {At(66, 38)}");
        var (color, white) = (picture.GetPixel(38, 56), picture.GetPixel(20, 40));
        // Compared exactly: any tint, however small, fails.
        Assert.True(color.R == color.B && white.R == white.B, "White light on white things leaves no colour.");
    }

    [Fact]
    public void A_scene_of_five_lights_with_soft_shadows_and_fog()
    {
        Atmosphere.SetAmbient(Color.FromRgb(0x8A86A8) * 0.7f);
        (Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd) = (FogKind.Linear, Color.FromRgb(0xE9E2F7), 6, 16);
        Add(cube, Lit(Color.FromRgb(0xEDE8F5)), new(0, -0.5f, 0), new(40, 1, 40));
        Add(sphere, Lit(Color.FromRgb(0xFF4F9A), 0.6f), new(-0.9f, 0.5f, 0.2f));
        Add(sphere, Lit(Color.FromRgb(0xF2C078), 0.8f, 1), new(0.5f, 0.5f, -0.3f));
        Add(sphere, Lit(Color.FromRgb(0x12B886), 0.1f), new(0.1f, 0.35f, 1.3f), new(0.7f));
        var box = Add(cube, Lit(Color.FromRgb(0x6C3BFF), 0.5f), new(1.5f, 0.4f, 0.9f), new(0.8f));
        box.Node.LocalEuler = new(0, 30, 0);
        // Five pillars at x −6, −3, 0, 3 and 6. They are 12.2 deep from the camera, where linear
        // fog from 6 to 16 covers about 0.6 of them.
        for (var i = 0; i < 5; i++) Add(cube, Lit(Color.FromRgb(0xB9B4C9)), new(-6 + i * 3, 1.5f, 7), new(0.5f, 3, 0.5f));
        AddLight(LightKind.Directional, new(-2, 3.2f, -2.5f), Vector3.Zero, 0.75f, ShadowKind.Soft, Color.FromRgb(0xFFF1DE));
        AddLight(LightKind.Directional, new(3, 2, -2), Vector3.Zero, 0.18f, ShadowKind.None, Color.FromRgb(0xCBD8FF));
        AddLight(LightKind.Spot, new(1.5f, 3, 3), new(0, 0.4f, 0), 12, ShadowKind.Soft, Color.FromRgb(0xFFD7F0)).OuterAngle = 50;
        AddLight(LightKind.Point, new(-2, 0.6f, -0.8f), Vector3.Zero, 0.5f, ShadowKind.None, Color.FromRgb(0x6C3BFF));
        AddLight(LightKind.Area, new(0, 2.5f, -2), new(0, 0.3f, 0), 1, ShadowKind.None, Color.White);
        var camera = AddCamera(new(0.3f, 1.7f, -5.2f), new(0.15f, 0.55f, 0));
        // The background takes the fog's colour, so the far end of the floor fades into it without
        // a visible edge.
        var picture = camera.Capture(600, 450, Atmosphere.FogColor);
        Keep(picture, "lights");

        AssertColor(Atmosphere.FogColor, picture.GetPixel(145, 360), 0.2f);
        // The soft edge of the spot light's shadow runs over many pixels, none of them far from the next.
        var edge = Enumerable.Range(15, 110).Select(y => picture.GetPixel(310, y).ToLinear().R).ToArray();
        // The limits work as a pair: over 110 pixels the light must change by more than 0.04, yet
        // by less than that between neighbours. A missing shadow fails the first, an edge of one
        // jump the second.
        Assert.True(edge.Max() - edge.Min() > 0.04f, "There is no shadow.");
        Assert.True(edge.Zip(edge.Skip(1), (a, b) => Math.Abs(a - b)).Max() < 0.04f, "The shadow's edge is hard.");
    }
}
