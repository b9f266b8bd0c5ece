/*
 * Sets up a small 3D scene in code: a camera, the ambient colours and fog, some solids on a floor,
 * and five lights. Build places everything through two helpers, Solid and Lamp, which return what
 * they made so that the caller can set what only some of them need. Nothing moves afterwards.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Five lights, soft shadows and fog on plain shapes.</summary>
public sealed class LightsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var camera = new Node("Camera") { Position = new(0, 2.2f, -7.5f) };
        camera.Rotation = Rotation.FromEuler(12, 0, 0);
        camera.Add<Camera>(set =>
        {
            set.IsMain = true;
            set.FieldOfView = 50;
            // The fog below has the same colour, so things near FogEnd melt into the background
            // instead of ending at a visible edge.
            set.Background = Color.FromRgb(0x2A2440);
        });
        Atmosphere.Sky = Color.FromRgb(0x4A4768);
        Atmosphere.Equator = Color.FromRgb(0x3A3550);
        Atmosphere.Ground = Color.FromRgb(0x1E1A2C);
        (Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd) = (FogKind.Linear, Color.FromRgb(0x2A2440), 6, 16);

        // The centre is half the height below zero, which puts the top of the floor at y = 0. The
        // other solids stand on it because their y is half their height, such as 0.7 for the ball
        // of 1.4; keep the two in step when changing a size.
        Solid("Floor", Mesh.CreateCube(), new(0, -0.5f, 4), new(14, 1, 24), 0xD9D2E8, 0.2f);
        Solid("Ball", Mesh.CreateSphere(64), new(-0.9f, 0.7f, 0), new(1.4f), 0xFF4F9A, 0.75f);
        Solid("Box", Mesh.CreateCube(), new(0.95f, 0.55f, 0.6f), new(1.1f), 0x6C3BFF, 0.4f).LocalEuler = new(0, 32, 0);
        Solid("Pearl", Mesh.CreateSphere(48), new(0.3f, 0.28f, -1.1f), new(0.56f), 0xF4F0FF, 0.9f);
        // The posts go from x = -2.4 to 2.4 and from z = 4 to 8. Seen from the camera at z = -7.5
        // that is a depth of roughly 11.5 to 15.5, so each is deeper in the fog, which ends at 16.
        for (var i = 0; i < 5; i++) Solid("Post", Mesh.CreateCube(), new(-2.4f + i * 1.2f, 1, 4 + i), new(0.25f, 2, 0.25f), 0xF59F00, 0.3f);

        // A directional light has no use for a position, only for its turn, hence the default.
        Lamp("Key", LightKind.Directional, default, new(42, 35, 0), 0xFFF3E2, 1.1f).Shadows = ShadowKind.Soft;
        Lamp("Fill", LightKind.Directional, default, new(20, -60, 0), 0x8FA8FF, 0.3f);
        var spot = Lamp("Spot", LightKind.Spot, new(-2.5f, 4, -1), new(60, 60, 0), 0xFF8ABF, 7);
        (spot.Shadows, spot.InnerAngle, spot.OuterAngle) = (ShadowKind.Soft, 30, 55);
        Lamp("Point", LightKind.Point, new(2, 1.6f, -0.8f), default, 0x7BE0FF, 3).Range = 6;
        Lamp("Back", LightKind.Point, new(0, 2.5f, 5), default, 0xFFC36B, 6).Range = 9;
    }

    /// <summary>
    /// Makes a new material for each solid, so its colour and smoothness don't spread to the
    /// others, though the shader is the same.
    /// </summary>
    private static Node Solid(string name, Mesh mesh, Vector3 position, Vector3 scale, int color, float smoothness)
    {
        var node = new Node(name) { Position = position, LocalScale = scale };
        var renderer = node.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        var material = new Material(Shader.Get("Engine/Lit"));
        material.SetColor("_Color", Color.FromRgb(color));
        material.SetFloat("_Smoothness", smoothness);
        renderer.SharedMaterial = material;
        return node;
    }

    /// <summary>
    /// Sets only what all five lights have in common. Shadows, range and the angles of the cone are
    /// left to the caller, on the light that is returned.
    /// </summary>
    private static Light Lamp(string name, LightKind kind, Vector3 position, Vector3 turn, int color, float intensity)
    {
        var node = new Node(name) { Position = position, LocalEuler = turn };
        return node.Add<Light>(light => (light.Kind, light.Color, light.Intensity) = (kind, Color.FromRgb(color), intensity));
    }
}
