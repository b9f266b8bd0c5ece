using System.Numerics;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>A round platform in soft light: where avatars stand when nothing else is asked for.</summary>
public static class PlainStage
{
    private const int Sides = 96;

    /// <summary>The platform from the middle outwards and down, and how bright it is: less light reaches the floor between the feet.</summary>
    private static readonly (float Radius, float Height, byte Light)[] profile =
    [
        (0, 0, 205), (0.08f, 0, 208), (0.16f, 0, 222), (0.25f, 0, 240), (0.36f, 0, 252), (0.60f, 0, 255),
        (0.625f, -0.004f, 255), (0.64f, -0.016f, 255), (0.645f, -0.034f, 255), (0.645f, -0.09f, 255),
    ];

    /// <summary>All stages share it.</summary>
    private static readonly Mesh platformMesh = Turned();

    public static SceneLighting Lighting { get; } = new()
    {
        SceneLights =
        [
            Lamp("Key", new(32, 208, 0), 0xFFF1E0, 1.35f, castsShadows: true),
            Lamp("Fill", new(8, 140, 0), 0xC4D2FF, 0.4f),
            Lamp("Rim", new(28, -28, 0), 0xFFFFFF, 0.9f),
            new(), new(),
        ],
        SpotLightSmoothing = new(),
        EnvironmentLighting = new()
        {
            AmbientSkyColor = Color.FromRgb(0xA6A8C8),
            AmbientEquatorColor = Color.FromRgb(0x9C93A6),
            AmbientGroundColor = Color.FromRgb(0x9A8078),
        },
        Fog = new(),
    };

    /// <summary>A stage of its own, with a camera before it, for pictures that the app's one stage has no part in.</summary>
    /// <param name="middle">How high above the floor the middle of the picture is.</param>
    /// <param name="height">How much it shows there, in metres.</param>
    /// <inheritdoc cref="ViewDistance.Show"/>
    /// <returns>The place of the avatar. Camera, lights and platform go with its parent.</returns>
    public static Node Make(float middle, float height, Color background, Node? parent = null, float tilt = 0)
    {
        var stage = new Node("Stage", parent);
        var camera = new Node("Camera", stage).Add<Camera>(set => (set.IsMain, set.Background) = (true, background));
        camera.Show(new(0, middle, 0), height, tilt);
        SceneLightingController.Make(stage, camera.Node).ApplySceneLighting(Lighting);
        AddPlatform(stage, background);
        return new("Place", stage);
    }

    /// <summary>Has the app's stage lit like this one, without effects.</summary>
    internal static void ApplyLight(LooksDependencies stage)
    {
        stage.SceneLightingController.ApplySceneLighting(Lighting);
        stage.PostProcessingController.Clear();
    }

    internal static void AddPlatform(Node stage, Color background)
    {
        var platform = new Node("Platform", stage).Add<MeshRenderer>();
        platform.SetMesh(platformMesh);
        platform.SharedMaterial = new(Shader.Get("Custom/Scene")) { Name = "Platform" };
        platform.SharedMaterial.SetColor("_Color", new(background.R * 0.82f, background.G * 0.82f, background.B * 0.84f));
    }

    private static SceneLight Lamp(string name, Vector3 turn, int color, float intensity, bool castsShadows = false) => new()
    {
        LightName = name, IsEnabled = true, Locality = SceneLight.LightLocality.World, CullingMask = SceneLight.LightCullingMask.Everything,
        LocalRotationAngle = turn, Color = Color.FromRgb(color), Intensity = intensity, CastShadows = castsShadows,
    };

    private static Mesh Turned()
    {
        var points = new Vector3[profile.Length * (Sides + 1)];
        var colors = new uint[points.Length];
        var triangles = new List<int>();
        for (var ring = 0; ring < profile.Length; ring++)
            for (var side = 0; side <= Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / Sides);
                var at = ring * (Sides + 1) + side;
                var (radius, height, light) = profile[ring];
                points[at] = new(radius * sin, height, radius * cos);
                colors[at] = Color.FromBytes(light, light, light).ToRgba32();
                if (ring > 0 && side > 0) triangles.AddRange([at, at - Sides - 2, at - 1, at, at - Sides - 1, at - Sides - 2]);
            }
        var mesh = new Mesh { Name = "Platform", Positions = points, Colors = colors, Uv = new Vector2[points.Length], Submeshes = { triangles.ToArray() } };
        mesh.RecalculateNormals();
        mesh.Apply();
        return mesh;
    }
}
