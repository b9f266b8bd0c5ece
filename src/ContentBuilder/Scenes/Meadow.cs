/*
 * Builds an open landscape around the origin, where the avatar stands. HeightAt alone decides the
 * shape of the land: the grass sheet takes its points from it through Ground, and trees, flowers
 * and tufts take their feet from it through Foot, so a change there moves them all together. Build
 * fills the sculptures one after the other, and the variety comes from Noise with fixed seeds and
 * the index of each plant. AddFlower changes the Place of the shared sculpture and has to restore
 * it.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>A meadow with flowers in the morning haze, before trees and hills that fade into the sky.</summary>
internal static class Meadow
{
    private const int Haze = 0xFFDCC4, Trunk = 0x8A5A44;

    /// <summary>
    /// Trees name their crown by its index here, so a new order recolours them. AddFlower compares
    /// with the yellow among the petals by value.
    /// </summary>
    private static readonly int[] crowns = [0x6FB36B, 0x8CC56A, 0x57A07A, 0xE9A15B, 0xF0B9A0], petals = [0xFFFFFF, 0xFF8FB0, 0xFFD25A, 0xB79BFF, 0xFF7A6B];

    public static Scenery Build()
    {
        var scene = new Scenery("scenes-0005-meadow_skin0000") { Collection = "Places", Mood = Mood.Meadow };
        scene.AddSky(Sky());
        // Squaring v packs the rows near the avatar: the first of 40 is about 0.016 wide and the
        // last about 1.28. The texture is laid by position instead, once every 3 units, so the
        // uneven rows don't stretch it.
        scene.Painted("Grass", Grass(), smoothness: 0.05f).Sheet(72, 40, (u, v) => Ground(u, v * v * 26),
            (u, v) => Ground(u, v * v * 26) is var at ? new(at.X / 3, at.Z / 3) : default);

        var trees = scene.Solid("Trees");
        foreach (var (x, z, size, crown) in (ReadOnlySpan<(float, float, float, int)>)
        [
            (1.15f, -3.6f, 1, 0), (-1.5f, -4.6f, 1.25f, 3), (2.6f, -5.5f, 1.3f, 1), (-3.4f, -6.5f, 1.5f, 2),
            (0.5f, -8, 1.3f, 2), (-0.9f, -9.5f, 1.6f, 1), (1.9f, -10.5f, 1.8f, 0), (-2.6f, -11.5f, 1.9f, 4),
            (4.4f, -8, 1.5f, 3), (-5.2f, -9, 1.6f, 0), (4, 4.5f, 1.4f, 1), (-4, 5.5f, 1.5f, 2), (0.6f, 8, 1.6f, 0), (-6, 0, 1.6f, 1), (6, -1, 1.7f, 4),
        ]) AddTree(trees, Foot(x, z), size, crowns[crown]);

        var flowers = scene.Solid("Flowers");
        // Golden-angle steps spread the flowers around, and none is nearer than 0.62 to the
        // middle. The power of 1.6 draws them inwards: a hash of 0.5 gives a distance of about
        // 1.68 instead of 2.22.
        for (var i = 0; i < 130; i++)
        {
            // Thicker to the sides, where nobody stands before them.
            var ((sin, cos), out1) = (MathF.SinCos(i * 2.39996f), 0.62f + 3.2f * MathF.Pow(Noise.Hash(i, 3, 1), 1.6f));
            // The remainder guards the end of the range: a hash of 1 would give index 5, one past
            // the last petal colour, and wraps to 0.
            AddFlower(flowers, Foot(out1 * sin, out1 * cos), 0.12f + 0.2f * Noise.Hash(i, 5, 1),
                petals[(int)(Noise.Hash(i, 7, 1) * petals.Length) % petals.Length], i);
        }
        AddTufts(scene.Backdrop("Tufts"));
        return scene;
    }

    /// <summary>Flat where the avatar stands, then hills that grow with the distance.</summary>
    private static float HeightAt(float x, float z)
    {
        // Up to 2.2 from the middle this is 0, which makes both terms below 0 and the ground
        // exactly level.
        var away = MathF.Max(0, new Vector2(x, z).Length() - 2.2f);
        // Gentle bumps fade in over 6 units, and a rise with the square of the distance takes over
        // farther out. With away at 10 and both noises at 0.5, the bumps give 0.07 and the rise
        // 0.87.
        return MathF.Min(1, away / 6) * (0.9f * (Noise.Layered(new(x * 0.16f, 3, z * 0.16f), 2) - 0.42f))
            + 0.0105f * away * away * (0.45f + 0.75f * Noise.At(new(x * 0.1f, 9, z * 0.1f)));
    }

    private static Vector3 Foot(float x, float z) => new(x, HeightAt(x, z), z);

    private static Vector3 Ground(float u, float away) => MathF.SinCos(MathF.Tau * u) is var (sin, cos) ? Foot(away * sin, away * cos) : default;

    private static void AddTree(Sculpture trees, Vector3 foot, float size, int color)
    {
        // The trunk starts 0.1 below the ground, so that no gap shows on a slope.
        trees.Turned(foot - new Vector3(0, 0.1f, 0), Trunk, 10, new Vector2(0.1f, 0) * size,
            new Vector2(0.065f, 0.25f) * size, new Vector2(0.05f, 1.1f) * size);
        // Moves each tree to another part of the noise, so that trees at different x have
        // different lumps. The five balls of one tree share it.
        var seed = (int)(foot.X * 100);
        foreach (var (place, radius) in (ReadOnlySpan<(Vector3, float)>)[
            (new(0, 1.55f, 0), 0.5f), (new(0.32f, 1.25f, 0.1f), 0.36f), (new(-0.33f, 1.3f, 0.08f), 0.38f),
            (new(0.05f, 1.2f, -0.3f), 0.36f), (new(0.1f, 1.9f, 0.05f), 0.34f),
        ])
        {
            var middle = foot + place * size;
            trees.Sheet(30, 18, color, (u, v) =>
            {
                // A ball: u goes around, v from the lowest point to the highest. The noise is read
                // by direction, so the first and last columns get the same radius and the ball
                // closes without a seam.
                var ((sin, cos), (up, flat)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(MathF.PI * (v - 0.5f)));
                var way = new Vector3(cos * flat, up, sin * flat);
                return middle + way * radius * size * (0.9f + 0.22f * Noise.At(way * 2.6f + new Vector3(seed)));
            });
        }
    }

    private static void AddFlower(Sculpture flowers, Vector3 foot, float height, int color, int seed)
    {
        var lean = new Vector3(Noise.Hash(seed, 1, 9) - 0.5f, 0, Noise.Hash(seed, 2, 9) - 0.5f) * 0.12f;
        var head = foot + lean + new Vector3(0, height, 0);
        // The stem is built in the scene's coordinates, so it has to come before Place is set. Its
        // middle point has 60 percent of the height but 30 percent of the lean, which bends it
        // near the top.
        flowers.Tube(0x5E9C55, _ => 0.004f, 4, foot, foot + lean * 0.3f + new Vector3(0, height * 0.6f, 0), head);
        // They look up and towards the camera.
        flowers.Place = Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(38, (Noise.Hash(seed, 4, 9) - 0.5f) * 90, 0)) * Matrix4x4.CreateTranslation(head);
        // Neighbouring petals are about 0.027 apart and 0.034 wide, so they overlap; the eye
        // covers the gap of 0.006 left in the middle.
        for (var petal = 0; petal < 5; petal++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * petal / 5);
            flowers.Ball(new(sin * 0.023f, 0.002f, cos * 0.023f), new(0.017f, 0.006f, 0.017f), color, 8);
        }
        // Yellow petals get an orange eye, since the usual yellow one would hardly show on them.
        flowers.Ball(new(0, 0.006f, 0), new(0.012f), color == 0xFFD25A ? 0xD9822B : 0xFFC83D, 8);
        // Without this the next flower's stem would be turned and moved along with this head.
        flowers.Place = Matrix4x4.Identity;
    }

    private static void AddTufts(Sculpture tufts)
    {
        for (var i = 0; i < 900; i++)
        {
            // Distances are spread evenly from 0.5 to 6, so the tufts are densest near the avatar,
            // where a ring of the same breadth has less area.
            var ((sin, cos), out1) = (MathF.SinCos(i * 2.39996f), 0.5f + 5.5f * Noise.Hash(i, 3, 2));
            var foot = Foot(out1 * sin, out1 * cos);
            var tip = foot + new Vector3((Noise.Hash(i, 4, 2) - 0.5f) * 0.09f, 0.06f + 0.08f * Noise.Hash(i, 5, 2), (Noise.Hash(i, 6, 2) - 0.5f) * 0.09f);
            tufts.Tube(i % 3 == 0 ? 0x97C566 : 0x7DB45C, v => 0.007f * (1 - v) + 0.0005f, 3, foot, tip);
        }
    }

    private static Texture Grass() => TexturePainter.Paint("", 512, 512, (x, y) =>
    {
        // Both noises tile, because the picture repeats across the meadow and its edges must meet.
        var (patch, blade) = (Noise.Tiled(x / 512f, y / 512f, 7, 2), Noise.Tiled(x / 512f, y / 512f, 90, 4));
        return Color.Lerp(Color.FromRgb(0x6FA953), Color.FromRgb(0xA3CB6C), 0.6f * patch + 0.4f * blade);
    });

    private static Texture Sky() => TexturePainter.Paint("", 1024, 512, (x, y) =>
    {
        var (u, v) = (x / 1024f, y / 512f);
        // Everything below v = 0.12 is plain haze, which has given way to the pink and blue by up
        // = 0.2, at v of about 0.3.
        var up = Math.Clamp((v - 0.12f) / 0.88f, 0, 1);
        var sky = Color.Lerp(Color.FromRgb(Haze), Color.Lerp(Color.FromRgb(0xF9C6C9), Color.FromRgb(0x9CC3EE), (up - 0.12f) * 2.6f), up * 5);
        // Behind the avatar's shoulder; the camera looks to where u is a half.
        var from = new Vector2((u - 0.535f) * 6.2f, (v - 0.27f) * 1.78f);
        // A disc with a soft edge, full within 0.074 and gone at 0.085, plus a wide glow. The glow
        // has practically vanished at the picture's left and right edges, so it leaves no seam
        // there.
        var sun = Math.Clamp((0.085f - from.Length()) * 90, 0, 1) + 0.55f * MathF.Exp(-from.Length() * 5);
        // The noise is read along a circle, by the sine and cosine of u, so that the clouds meet
        // where the picture closes behind the camera.
        var cloud = Math.Clamp((Noise.Layered(new(MathF.Sin(u * MathF.Tau) * 2.2f, v * 13, MathF.Cos(u * MathF.Tau) * 2.2f), 4) - 0.55f) * 5, 0, 0.75f)
            * Math.Clamp((v - 0.2f) * 6, 0, 1);
        return Color.Lerp(Color.Lerp(sky, Color.FromRgb(0xFFF1E6), cloud), Color.FromRgb(0xFFF6DC), sun);
    });
}
