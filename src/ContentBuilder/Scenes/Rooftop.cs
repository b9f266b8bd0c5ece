/*
 * Builds a terrace with its floor at y = 0 and a ring of towers around it that start below that
 * level. Build makes the sculptures and shares two of them: the terrace takes the walls, plants,
 * posts and wires, while Lamps takes just what glows, so AddLampStrings and AddHeart need both.
 * AddCity picks one of two window textures for each tower and leaves the walls to AddTower, whose
 * grid of cells has to agree with the one that Windows paints. Variety comes from Noise with fixed
 * seeds and running indices.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>A roof terrace at night, under strings of lamps and a neon heart, above the lit windows of a city.</summary>
internal static class Rooftop
{
    /// <summary>
    /// The z of the parapet's inner face. The parapet is 0.2 thick and centred 0.1 behind it; the
    /// planters, posts and heart are placed relative to it.
    /// </summary>
    private const float Edge = -1.9f;

    private const int Stone = 0x5B4F86, DarkStone = 0x3D3563, Metal = 0x2A2546, Leaf = 0x2F7F72;

    public static Scenery Build()
    {
        var scene = new Scenery("scenes-0006-rooftop_skin0000") { Collection = "Places", Mood = Mood.Rooftop };
        scene.AddSky(Sky());
        scene.Painted("Tiles", Tiles(), smoothness: 0.55f).Sheet(36, 36, (u, v) => new((0.5f - u) * 7, 0, float.Lerp(5, Edge, v)), (u, v) => new(u * 5, v * 5));

        var terrace = scene.Solid("Terrace");
        // The walls start 0.4 below the floor, so no gap shows at their foot. This one ends at
        // 0.6, and the coping on it starts at 0.58 to hide the joint.
        terrace.Box(new(0, -0.4f, Edge - 0.1f), new(7.2f, 1.0f, 0.2f), Stone);
        terrace.Box(new(0, 0.58f, Edge - 0.1f), new(7.3f, 0.07f, 0.3f), 0x7466A6);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1]) terrace.Box(new(side * 3.5f, -0.4f, 1.5f), new(0.2f, 1.0f, 7), Stone);
        scene.FrontWall(5).Box(new(0, -0.4f, 5), new(7.2f, 3.4f, 0.2f), DarkStone);
        // The last argument seeds the leaves, so that the two planters don't look alike.
        AddPlanter(terrace, new(0.78f, 0, Edge + 0.3f), 1);
        AddPlanter(terrace, new(-0.84f, 0, Edge + 0.32f), 2);
        var lamps = scene.Shining("Lamps");
        AddLampStrings(terrace, lamps);
        AddHeart(terrace, lamps, new(-0.66f, 1.98f, Edge - 0.05f));
        AddCity(scene);
        return scene;
    }

    private static void AddPlanter(Sculpture terrace, Vector3 foot, int seed)
    {
        terrace.Box(foot, new(0.34f, 0.34f, 0.34f), 0xD9799F, 0.03f);
        for (var i = 0; i < 26; i++)
        {
            var ((sin, cos), lean) = (MathF.SinCos(i * 2.4f), 0.06f + 0.28f * Noise.Hash(i, seed, 3));
            var start = foot + new Vector3(sin * 0.08f, 0.32f, cos * 0.08f);
            var tip = start + new Vector3(sin * lean, 0.28f + 0.42f * Noise.Hash(i, seed, 4), cos * lean);
            // The radius grows from about 0.006 to 0.017 and ends near 0.0005. The sine's argument
            // stays between 0.12 and 0.99 of pi, so the radius is always above 0. The tip sinks by
            // a quarter of the lean, so the leaves that reach out farthest droop most.
            terrace.Tube(i % 3 == 0 ? 0x4FB79A : Leaf, v => 0.017f * MathF.Sin(MathF.PI * (0.12f + 0.87f * v)), 5,
                start, Vector3.Lerp(start, tip, 0.5f) + new Vector3(0, 0.05f, 0), tip - new Vector3(0, lean * 0.25f, 0));
        }
    }

    private static void AddLampStrings(Sculpture terrace, Sculpture lamps)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            terrace.Turned(new(side * 1.85f, 0, Edge + 0.05f), Metal, 12, new(0.03f, 0), new(0.022f, 2.95f), new(0, 2.95f));
        foreach (var (from, to, sag) in (ReadOnlySpan<(Vector3, Vector3, float)>)
        [
            (new(1.85f, 2.9f, Edge + 0.05f), new(-1.85f, 2.75f, Edge + 0.05f), 0.42f),
            (new(1.85f, 2.9f, Edge + 0.05f), new(-2.2f, 3.1f, 1.2f), 0.45f), (new(-1.85f, 2.9f, Edge + 0.05f), new(2.2f, 3.1f, 1.2f), 0.4f),
        ])
        {
            var (start, end, deep) = (from, to, sag);
            // The factor 4 makes deep the exact sag at the middle, as t * (1 - t) is 0.25 there.
            // The first string hangs at 2.825 - 0.42 = 2.405 halfway.
            Vector3 Hang(float t) => Vector3.Lerp(start, end, t) - new Vector3(0, 4 * deep * t * (1 - t), 0);
            terrace.Tube(Metal, 0.005f, [.. Enumerable.Range(0, 25).Select(i => Hang(i / 24f))]);
            // Leaves out both ends, where the wire is tied, so each string has 14 bulbs.
            for (var i = 1; i < 15; i++)
            {
                var place = Hang(i / 15f);
                terrace.Turned(place - new Vector3(0, 0.035f, 0), Metal, 8, new(0.012f, 0), new(0.012f, 0.035f));
                // The bulb's top is 0.03 below the wire and the socket ends at 0.035, so the bulb
                // sits slightly inside it.
                lamps.Ball(place - new Vector3(0, 0.066f, 0), new(0.03f, 0.036f, 0.03f), 0xFFE0A0, 12);
            }
        }
    }

    private static void AddHeart(Sculpture terrace, Sculpture lamps, Vector3 middle)
    {
        // A heart curve about the middle. The notch, at t = 0, is 5/16 of size above it and the
        // tip, at t = pi, 17/16 below. The 65th point falls on the first one again, which closes
        // the tube.
        Vector3[] Outline(float size) => [.. Enumerable.Range(0, 65).Select(i => MathF.Tau * i / 64).Select(t => middle + size * new Vector3(
            MathF.Pow(MathF.Sin(t), 3), (13 * MathF.Cos(t) - 5 * MathF.Cos(2 * t) - 2 * MathF.Cos(3 * t) - MathF.Cos(4 * t)) / 16, 0))];
        lamps.Tube(0xFF5FB0, 0.013f, Outline(0.27f));
        lamps.Tube(0xFFB3DA, 0.008f, Outline(0.19f));
        // Two rods rise from the parapet, 0.03 behind the neon, and end 0.1 below the heart's
        // middle. That is above the lower part of the outer outline, so they seem to hold it.
        foreach (var side in (ReadOnlySpan<float>)[-0.1f, 0.1f])
            terrace.Turned(new(middle.X + side, 0.6f, middle.Z - 0.03f), Metal, 8, new(0.012f, 0), new(0.012f, middle.Y - 0.7f));
    }

    private static void AddCity(Scenery scene)
    {
        // Two kinds of walls, and the farther the paler.
        var walls = (Sculpture[])[scene.Painted("Near", Windows(0x241C4A, 1), isLit: false), scene.Painted("Far", Windows(0x43316F, 2), isLit: false)];
        // Even towers stand near and odd ones far, so the far ones fill the gaps. The shift within
        // a slot is at most 0.6 of it for a hash up to 1, so towers keep their order around the
        // circle.
        for (var i = 0; i < 64; i++)
        {
            var isFar = i % 2;
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.6f * Noise.Hash(i, 1, 6)) / 64);
            var away = isFar == 0 ? 9 + 3 * Noise.Hash(i, 2, 6) : 16 + 5 * Noise.Hash(i, 2, 6);
            var (width, height) = (1.1f + 1.1f * Noise.Hash(i, 3, 6), (isFar == 0 ? 2.1f : 4) + (isFar == 0 ? 2.4f : 4.6f) * Noise.Hash(i, 4, 6));
            // The foot is 4 below the terrace, and the same 4 is added to the size, so height is
            // how far the tower rises above the terrace floor.
            AddTower(walls[isFar], new(sin * away, -4, cos * away), new(width, height + 4, width), i);
        }
    }

    private static void AddTower(Sculpture walls, Vector3 foot, Vector3 size, int seed)
    {
        const float Window = 0.26f, Cells = 16;
        // Shifts the texture by whole cells, so that towers show different windows without cutting
        // any: seed 1 starts 3 columns and 5 rows further on.
        var shift = new Vector2(seed * 3 % 16, seed * 5 % 16) / Cells;
        for (var side = 0; side < 4; side++)
        {
            // Walls only, without a roof. Both the breadth and the distance of a wall come from
            // size.X, so the tower's plan has to be square.
            var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
            Vector3 across = new(cos, 0, -sin), out1 = new(-sin, 0, -cos);
            // Rounding to whole windows keeps panes from being cut at the corners; a width of 1.1
            // gets 4 windows, each a little wider than 0.26. Tall towers pass the 16 rows of the
            // texture and need it to repeat.
            var wide = MathF.Round(size.X / Window);
            walls.Sheet(1, 1, (u, v) => foot + across * (u - 0.5f) * size.X + out1 * size.X / 2 + new Vector3(0, v * size.Y, 0),
                (u, v) => new Vector2(u * wide, v * MathF.Round(size.Y / Window)) / Cells + shift);
        }
    }

    private static Texture Windows(int wall, int seed) => TexturePainter.Paint("", 256, 256, (x, y) =>
    {
        int[] lights = [0xFFD58A, 0xFFE9B8, 0xFFB877, 0xFF9FC4, 0x9FD0FF];
        // 256 pixels in cells of 16 give the 16 columns and rows that AddTower counts with. The
        // hash takes the cell and not the pixel, so a pane has one colour.
        var (column, row) = (x / 16, y / 16);
        var isPane = x % 16 is > 3 and < 12 && y % 16 is > 3 and < 13;
        var chance = Noise.Hash(column, row, seed);
        if (!isPane) return Color.FromRgb(wall);
        // The same number that lights a window also picks its colour: 0.7 gives 683, and the
        // remainder by 5 is 3, the pink. Swapping row and column draws another number for the
        // brightness.
        return chance > 0.62f
            ? Color.Lerp(Color.FromRgb(wall), Color.FromRgb(lights[(int)(chance * 977) % lights.Length]), 0.55f + 0.45f * Noise.Hash(row, column, seed))
            : Color.Lerp(Color.FromRgb(wall), Color.FromRgb(0x6A5AA8), 0.3f);
    });

    private static Texture Tiles() => TexturePainter.Paint("", 256, 256, (x, y) =>
    {
        // Each picture holds two by two tiles. It repeats 5 times over the floor's width of 7, so
        // a tile is 0.7 wide.
        var isGap = x % 128 < 2 || y % 128 < 2;
        var tone = 0.25f * Noise.Hash(x / 128, y / 128, 3) + 0.35f * Noise.Tiled(x / 256f, y / 256f, 24, 5);
        return isGap ? Color.FromRgb(0x2E2850) : Color.Lerp(Color.FromRgb(0x584C86), Color.FromRgb(0x776AAB), tone);
    });

    private static Texture Sky() => TexturePainter.Paint("", 1024, 512, (x, y) =>
    {
        var (u, v) = (x / 1024f, y / 512f);
        var up = Math.Clamp((v - 0.1f) / 0.9f, 0, 1);
        var sky = Color.Lerp(Color.Lerp(Color.FromRgb(0xC4569A), Color.FromRgb(0x5B3A9E), up * 5), Color.FromRgb(0x140F38), (up - 0.08f) * 2.2f);
        // Few pixels pass the threshold, and each becomes a star with a brightness of its own.
        // Stars fade towards the horizon and are at full strength from up = 0.25.
        var star = Noise.Hash(x, y, 11) > 0.9985f ? Noise.Hash(x, y, 12) * Math.Clamp(up * 4, 0, 1) : 0;
        // The whole moon, with its seas.
        var from = new Vector2((u - 0.548f) * 6.2f, (v - 0.315f) * 1.78f);
        var disc = Math.Clamp((0.062f - from.Length()) * 130, 0, 1);
        var seas = 1 - 0.18f * Math.Clamp((Noise.Layered(new(from.X * 30, from.Y * 30, 2), 3) - 0.45f) * 5, 0, 1);
        var glow = 0.3f * MathF.Exp(-from.Length() * 9);
        // The disc is laid on last, so no star shines through the moon. Taking the greater of star
        // and glow keeps the two from adding up.
        return Color.Lerp(Color.Lerp(sky, Color.FromRgb(0xE8DCFF), MathF.Max(star, glow)), new(seas, 0.96f * seas, 0.86f * seas), disc);
    });
}
