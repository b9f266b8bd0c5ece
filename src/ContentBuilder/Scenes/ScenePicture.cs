/*
 * Renders a thumbnail by casting rays. The constructor merges the scene's meshes into one list of
 * corners and builds two trees, one with everything that is seen and one with what casts shadows.
 * Take then sends four rays through each pixel, and Look turns each into a colour: it finds the
 * triangle, blends its corners' values, adds the lamps that aren't blocked, and applies fog. Light
 * is summed in linear values, and only the finished average is converted for display.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Physics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>A small picture of a scene in its own light, as the camera of the stage sees it. Rays find what is in it.</summary>
internal sealed class ScenePicture
{
    private const int Size = 256, Samples = 2;
    private const float Far = 200;

    /// <summary>
    /// First is where this surface's corners begin in the merged list. Normals and Shades keep the
    /// mesh's own numbering, so First is subtracted before they are read.
    /// </summary>
    private readonly record struct Surface(Vector3[] Normals, uint[] Shades, Texture? Picture, bool IsLit, int First);

    private readonly List<Surface> surfaces = [];
    /// <summary>
    /// The index of the surface for each merged triangle. It must grow in step with the triangles,
    /// because a hit's number is looked up here.
    /// </summary>
    private readonly List<int> owners = [];
    private readonly TriangleTree all, solid;
    private readonly SceneLighting lighting;

    private ScenePicture(Template scene, SceneLighting lighting)
    {
        this.lighting = lighting;
        var (seen, casting) = (new Mesh(), new Mesh());
        var (positions, uvs, triangles, shadows) = (new List<Vector3>(), new List<Vector2>(), new List<int>(), new List<int>());
        foreach (var renderer in scene.Root.GetAllBelow<MeshRenderer>(includeInactive: true))
        {
            // A wall that the camera looks through isn't there.
            if (renderer.Mesh is not { } mesh || renderer.Get<SeeThroughController>() != null) continue;
            var material = renderer.SharedMaterial!;
            // Must run before this mesh's positions are added, as the count so far is its offset:
            // after a mesh of 100 corners, corner 7 becomes 107. The surface's First relies on the
            // same count. Only the first submesh is read.
            var corners = mesh.Submeshes[0].Select(corner => corner + positions.Count).ToArray();
            owners.AddRange(Enumerable.Repeat(surfaces.Count, corners.Length / 3));
            surfaces.Add(new(mesh.Normals, mesh.Colors, material.MainTexture, material.Shader.Name != "Engine/Unlit", positions.Count));
            positions.AddRange(mesh.Positions.Select(position => position + renderer.Node.LocalPosition));
            uvs.AddRange(mesh.Uv);
            triangles.AddRange(corners);
            if (renderer.CastsShadows) shadows.AddRange(corners);
        }
        (seen.Positions, seen.Uv) = ([.. positions], [.. uvs]);
        // The shadow mesh shares all positions, so its corner numbers stay valid although it holds
        // fewer triangles.
        casting.Positions = seen.Positions;
        seen.Submeshes.Add([.. triangles]);
        casting.Submeshes.Add([.. shadows]);
        (all, solid) = (new(seen), new(casting));
    }

    public static Texture Take(Template scene, SceneLighting lighting, string name)
    {
        var picture = new ScenePicture(scene, lighting);
        return TexturePainter.Paint(name, Size, Size, (x, y) =>
        {
            var sum = Vector3.Zero;
            for (var i = 0; i < Samples * Samples; i++)
            {
                // Splits the pixel into two by two parts and aims at their middles, at 0.25 and
                // 0.75. The result runs from -0.5 to 0.5 across the picture.
                var at = new Vector2(x + (i % Samples + 0.5f) / Samples, y + (i / Samples + 0.5f) / Samples) / Size - new Vector2(0.5f);
                // The ray passes through the plane z = 0, where the picture covers
                // SceneThumbnail.Height in both directions. x is negated because greater x is to
                // the left in the view.
                sum += picture.Look(new Vector3(-at.X * SceneThumbnail.Height, at.Y * SceneThumbnail.Height, -SceneThumbnail.Eye.Z).Normalized(),
                    Noise.Hash(x, y, i), Noise.Hash(y, x, i));
            }
            sum /= Samples * Samples;
            return new Color(sum.X, sum.Y, sum.Z).ToDisplay() is var seen ? new(MathF.Min(1, seen.R), MathF.Min(1, seen.G), MathF.Min(1, seen.B)) : default;
        });
    }

    /// <summary>
    /// The two random numbers turn each lamp by up to 1.5 degrees either way; the average over a
    /// pixel's rays makes the soft edge. Cast is expected to leave the hit's distance in its ref
    /// argument, from which the hit point and the fog are worked out. A ray that hits nothing is
    /// white.
    /// </summary>
    private Vector3 Look(Vector3 way, float random, float other)
    {
        var distance = Far;
        var hit = all.Cast(SceneThumbnail.Eye, way, ref distance, out var weights);
        if (hit < 0) return Vector3.One;
        var surface = surfaces[owners[hit]];
        var (a, b, c) = (all.Corners[hit * 3], all.Corners[hit * 3 + 1], all.Corners[hit * 3 + 2]);
        // The weights of a triangle's corners add up to 1, so the first follows from the others:
        // 0.2 and 0.3 leave 0.5.
        var first = 1 - weights.X - weights.Y;
        var uv = all.Uvs[a] * first + all.Uvs[b] * weights.X + all.Uvs[c] * weights.Y;
        var color = surface.Picture is { } picture ? Linear(picture.Sample(uv.X - 0.5f / picture.Width, uv.Y - 0.5f / picture.Height)) : Vector3.One;
        // Unlit surfaces leave here with their painted colour, without lamps, fog or the softening
        // of highlights.
        if (!surface.IsLit) return color;

        Vector3 Normal(int corner) => surface.Normals[corner - surface.First];
        // Only the lowest byte of a corner's colour counts, as a factor: 255 leaves the surface as
        // it is and 128 halves it.
        float Shade(int corner) => (surface.Shades[corner - surface.First] & 255) / 255f;
        var normal = (Normal(a) * first + Normal(b) * weights.X + Normal(c) * weights.Y).Normalized();
        color *= Shade(a) * first + Shade(b) * weights.X + Shade(c) * weights.Y;
        var light = Ambient(normal);
        foreach (var lamp in lighting.SceneLights.Where(lamp =>
            lamp is { IsEnabled: true, LightType: SceneLight.SceneLightType.Directional, CullingMask: not SceneLight.LightCullingMask.Avatar }))
        {
            // Slightly to another side each time, for soft edges.
            var from = -Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(lamp.LocalRotationAngle + new Vector3(random - 0.5f, other - 0.5f, 0) * 3));
            var facing = Vector3.Dot(from, normal);
            // Shadows are looked for within 8 units. It is set anew for each lamp, because Cast
            // takes it by reference.
            var free = 8f;
            // Surfaces turned away are skipped before the costly cast. The start is lifted 0.01
            // off the surface, which would otherwise shadow itself.
            if (facing <= 0 || (lamp.CastShadows && solid.Cast(SceneThumbnail.Eye + way * distance + normal * 0.01f, from, ref free, out _) >= 0)) continue;
            light += Linear(lamp.Color) * lamp.Intensity * facing;
        }
        color *= light;
        // The share of colour that remains falls evenly between start and end: with fog from 10 to
        // 50, a hit at 30 keeps half.
        if (lighting.Fog is { FogEnabled: true } fog)
            color = Vector3.Lerp(Linear(fog.FogColor), color, Math.Clamp((fog.FogEndDistance - distance) / (fog.FogEndDistance - fog.FogStartDistance), 0, 1));
        // Values up to 0.6 stay as they are, and brighter ones are bent so that they approach 1
        // without passing it: 1 becomes about 0.85. Both parts have the same slope at 0.6, so no
        // edge shows.
        return Vector3.Min(color, new(0.6f)) + 0.4f * (Vector3.One - Vector3.Exp(-Vector3.Max(color - new Vector3(0.6f), Vector3.Zero) / 0.4f));
    }

    private Vector3 Ambient(Vector3 normal)
    {
        var ambient = lighting.EnvironmentLighting!;
        // A level normal takes the equator's colour alone, one straight up or down that of the sky
        // or the ground, and those between a blend by the size of Y.
        return Vector3.Lerp(Linear(ambient.AmbientEquatorColor),
            Linear(normal.Y > 0 ? ambient.AmbientSkyColor : ambient.AmbientGroundColor), MathF.Abs(normal.Y));
    }

    private static Vector3 Linear(Color color) => color.ToLinear() is var light ? new(light.R, light.G, light.B) : default;
}
