/*
 * Builds the cloud island scene from computed surfaces, with no model files. Build adds the sky,
 * the rainbow, the island with its clouds, and the balloons to one Scenery, and the helpers each
 * add their sheets to the Sculpture they are given. Places and sizes come from Noise.Hash of the
 * loop counters.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>An island of clouds in a pink sky, with a rainbow and balloons.</summary>
internal static class Clouds
{
    /// <summary>
    /// The rainbow's colours run from the outside in; the balloon colours are picked by index in
    /// Build.
    /// </summary>
    private static readonly int[] bands = [0xFF8FA3, 0xFFB98A, 0xFFE08A, 0xA8E6B0, 0x9CC8FF, 0xC6A8FF], balloons = [0xFF6F91, 0xFFC75F, 0x845EC2, 0x5FC9C4];

    public static Scenery Build()
    {
        var scene = new Scenery("scenes-0007-clouds_skin0000") { Collection = "Places", Mood = Mood.Clouds };
        scene.AddSky(Sky(), lowest: -73);
        AddRainbow(scene.Backdrop("Rainbow"));
        var island = scene.Backdrop("Island");
        // Flat where the avatar stands.
        island.Sheet(48, 16, 0xF6E6F2, (u, v) => MathF.SinCos(MathF.Tau * u) is var (sin, cos) && v * 1.35f is var away
            ? new(away * sin, -0.9f * MathF.Pow(MathF.Max(0, away - 0.75f), 1.5f), away * cos) : default);
        // The puffs hide the island's rim at 1.35. Each may shift by up to half a step of 10.6
        // degrees, so they stay in order around it.
        for (var i = 0; i < 34; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f * Noise.Hash(i, 1, 4)) / 34);
            var (away, size) = (1.2f + 0.35f * Noise.Hash(i, 2, 4), 0.2f + 0.22f * Noise.Hash(i, 3, 4));
            Puff(island, new(away * sin, -0.12f - 0.1f * size, away * cos), size, i);
        }
        for (var cloud = 0; cloud < 16; cloud++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (cloud + 0.5f * Noise.Hash(cloud, 5, 4)) / 16);
            var middle = new Vector3(sin, 0, cos) * (3.6f + 4 * Noise.Hash(cloud, 6, 4)) + new Vector3(0, -1.1f + 2.1f * Noise.Hash(cloud, 7, 4), 0);
            // The six puffs lie in a row at right angles to the line from the centre, so a cloud
            // shows its broad side. They swell from 0.37 at the ends to 0.54 in the middle.
            for (var i = 0; i < 6; i++)
                Puff(island, middle + new Vector3(cos, 0, -sin) * (i - 2.5f) * 0.38f + new Vector3(0, 0.13f * Noise.Hash(i, cloud, 8), 0),
                    0.3f + 0.25f * MathF.Sin(MathF.PI * (i + 0.5f) / 6), cloud * 7 + i);
        }
        // Nobody sees where the rainbow ends.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            for (var i = 0; i < 5; i++) Puff(island, new(side * (1.95f + 0.42f * (i - 2)), 0.12f + 0.16f * (i % 2), -4.05f), 0.42f, i + 90);
        var things = scene.Backdrop("Balloons");
        foreach (var (place, color) in (ReadOnlySpan<(Vector3, int)>)[
            (new(0.5f, 2.27f, -1.5f), 0), (new(0.7f, 1.98f, -1.62f), 1), (new(0.56f, 1.68f, -1.7f), 2), (new(-0.66f, 2.2f, -2), 3),
            (new(-0.84f, 1.86f, -2.1f), 0),
        ])
            AddBalloon(things, place, balloons[color], place.X > 0 ? new(0.72f, -0.3f, -1.35f) : new(-0.8f, -0.3f, -1.5f));
        return scene;
    }

    private static void Puff(Sculpture clouds, Vector3 middle, float radius, int seed) => clouds.Sheet(28, 16, 0xF8EAF4, (u, v) =>
    {
        var ((sin, cos), (up, flat)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(MathF.PI * (v - 0.5f)));
        var way = new Vector3(cos * flat, up * 0.8f, sin * flat);
        // The noise is read at the point on the ball and not at u and v, so the surface meets
        // where u wraps round. The seed shifts it to give each puff its own bumps.
        return middle + way * radius * (0.9f + 0.2f * Noise.At(way * 2.2f + new Vector3(seed)));
    });

    private static void AddRainbow(Sculpture rainbow)
    {
        for (var band = 0; band < bands.Length; band++)
        {
            // The step equals the width of a band, 0.13, so neighbours touch without a gap, from
            // 2.35 in to 1.7.
            var radius = 2.35f - band * 0.13f;
            rainbow.Sheet(1, 48, bands[band], (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * v);
                return new Vector3(0, 0.25f, -4.2f) + new Vector3(-cos, sin, 0) * (radius + (u - 0.5f) * 0.13f);
            });
        }
    }

    private static void AddBalloon(Sculpture things, Vector3 middle, int color, Vector3 hand)
    {
        things.Turned(middle - new Vector3(0, 0.2f, 0), color, 12, new(0.02f, -0.02f), new(0.008f, 0.005f));
        things.Sheet(32, 20, color, (u, v) =>
        {
            // The lowest point is 1.6 * 0.133 - 0.02 = 0.19 below the middle, where the nozzle
            // begins.
            var ((sin, cos), (up, out1)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(MathF.PI * (v - 0.5f)));
            // Round above, drawn out below.
            return middle + new Vector3(cos * out1, up < 0 ? 1.6f * up : up, sin * out1) * (0.145f + 0.012f * MathF.Min(0, up)) + new Vector3(0, 0.02f, 0);
        });
        var knot = middle - new Vector3(0, 0.22f, 0);
        // The sway is zero at both ends, through the sine at t = 0 and through 1 - t at t = 1, so
        // the string meets knot and hand exactly.
        things.Tube(0xFFF6EC, _ => 0.0025f, 4,
            [.. Enumerable.Range(0, 9).Select(i => i / 8f).Select(t => Vector3.Lerp(knot, hand, t) + new Vector3(0.03f * MathF.Sin(t * 7), 0, 0) * (1 - t))]);
    }

    private static Texture Sky() => TexturePainter.Paint("", 64, 512, (_, y) =>
    {
        // Dividing by 511 makes the last of the 512 rows exactly 1.
        var up = y / 511f;
        return Color.Lerp(Color.Lerp(Color.FromRgb(0xFFC3D2), Color.FromRgb(0xFFDDE0), up * 2.4f),
            Color.Lerp(Color.FromRgb(0xE3C2F2), Color.FromRgb(0x9DB7F2), (up - 0.6f) * 3.2f), (up - 0.42f) * 5);
    });
}
