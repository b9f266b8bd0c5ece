/*
 * Builds a furnished room from code alone. Build makes one Scenery, asks it for sculptures and
 * hands these to the Add methods, which put their shapes into them. They share one space: the
 * floor lies at y = 0, the back wall at z = Back, and greater x is to the left of who faces that
 * wall. A sculpture's Place moves what is added after it is set, so AddCushion puts it back to the
 * identity before others use the same sculpture. Planks, Rug and View paint their textures pixel
 * by pixel from coordinates and noise with fixed seeds.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>A cosy room with a sofa before the window. The camera looks in through its front wall.</summary>
internal static class LivingRoom
{
    /// <summary>
    /// Side is half the width, so the room spans x = -2.3 to 2.3, while Front - Back gives its
    /// depth of 4.8. Dado is the height at which the wall's lower colour gives way to the upper
    /// one.
    /// </summary>
    private const float Side = 2.3f, Back = -2.1f, Front = 2.7f, Height = 2.8f, Dado = 0.95f;

    private const int Cream = 0xFFF4E6, Wall = 0xF2B8A8, Panel = 0xF9E3D5, Wood = 0xB9794B, DarkWood = 0x8A5634,
        Leaf = 0x4E9B6B, YoungLeaf = 0x78BF83, Sofa = 0x3F8F8B, Mustard = 0xF4B740, Pink = 0xF07C9B;

    public static Scenery Build()
    {
        var scene = new Scenery("scenes-0004-livingRoom_skin0000") { Collection = "Places", Mood = Mood.LivingRoom };
        var floor = scene.Painted("Floor", Planks(), smoothness: 0.45f);
        // The directions of u and v decide which way a sheet faces. Here u runs towards smaller x
        // and v towards the back, so the face is up; the ceiling runs v the other way and faces
        // down.
        floor.Sheet(36, 36, (u, v) => new((0.5f - u) * 2 * Side, 0, float.Lerp(Front, Back, v)), (u, v) => new(u * 2.5f, v * 2.5f));
        // In wide windows it is seen beside what covers the lower part of the phone.
        floor.Sheet(12, 12, (u, v) => new((0.5f - u) * 2 * Side, 0, float.Lerp(2 * Front - Back, Front, v)), (u, v) => new(u * 2.5f, v * 2.5f));
        var walls = scene.Backdrop("Walls");
        AddWall(walls, new(Side, 0, Back), new(-Side, 0, Back));
        AddWall(walls, new(Side, 0, Front), new(Side, 0, Back));
        AddWall(walls, new(-Side, 0, Back), new(-Side, 0, Front));
        walls.Sheet(12, 12, Cream, (u, v) => new((0.5f - u) * 2 * Side, Height, float.Lerp(Back, Front, v)));
        AddWall(scene.FrontWall(Front), new(-Side, 0, Front), new(Side, 0, Front));

        var things = scene.Solid("Furniture");
        AddSofa(things);
        AddPlant(things, new(0.84f, 0, -1.12f));
        AddShelves(things);
        AddWindow(scene, things);
        AddLamp(scene, things, new(-0.98f, 0, -1.1f));
        AddBunting(things);
        // The rug lies 0.008 above the floor so that the two surfaces don't fight. Its rim, 1.12
        // from the middle, takes the picture at 0.49 from the picture's middle, so the square's
        // corners are never shown.
        scene.Painted("Rug", Rug(), smoothness: 0.05f).Sheet(32, 6, (u, v) => Ring(u, v * 1.12f, 0.008f),
            (u, v) => Ring(u, v * 0.49f, 0) is var at ? new(0.5f + at.X, 0.5f + at.Z) : default);
        return scene;
    }

    /// <summary>
    /// A point on a level circle; u from 0 to 1 goes around once, starting at +z. The var pattern
    /// only names the two results inside an expression. It always matches, so default is never
    /// returned, and the same holds where this form is used below.
    /// </summary>
    private static Vector3 Ring(float u, float radius, float height) =>
        MathF.SinCos(MathF.Tau * u) is var (sin, cos) ? new(radius * sin, height, radius * cos) : default;

    /// <summary>From the left to the right of who looks at it.</summary>
    private static void AddWall(Sculpture walls, Vector3 left, Vector3 right)
    {
        var inwards = Vector3.Cross(Vector3.UnitY, right - left).Normalized();
        walls.Sheet(24, 5, Panel, (u, v) => Vector3.Lerp(left, right, u) + new Vector3(0, v * Dado, 0));
        walls.Sheet(24, 10, Wall, (u, v) => Vector3.Lerp(left, right, u) + new Vector3(0, float.Lerp(Dado, Height, v), 0));
        // Skirting, dado rail and cornice, each as the height of its underside, then how far it
        // stands out and how tall it is. The cornice starts at Height - 0.05 and is 0.05 tall, so
        // it ends exactly at the ceiling.
        foreach (var (foot, size) in (ReadOnlySpan<(float, Vector2)>)[
            (0, new(0.022f, 0.11f)), (Dado - 0.02f, new(0.03f, 0.045f)), (Height - 0.05f, new(0.035f, 0.05f)),
        ])
        {
            // A wall along x differs by 4.6 between its ends and a side wall by 0, so 0.1 tells
            // them apart. The rails take their length from the room's constants, not from left and
            // right; a wall that is slanted or shorter than the room would get rails that don't
            // fit.
            var (middle, along) = ((left + right) / 2 + new Vector3(0, foot, 0), MathF.Abs(right.X - left.X) > 0.1f);
            // The box is centred on the wall's plane, so half of its depth is hidden. Doubling
            // size.X leaves just that much standing out into the room.
            walls.Box(middle, along ? new(2 * Side, size.Y, 2 * size.X) : new(2 * size.X, size.Y, Front - Back), Cream, 0.008f);
        }
    }

    private static void AddSofa(Sculpture things)
    {
        // The back rest is the rearmost part and ends at Z - 0.4 = -2.02, which leaves 0.08 to the
        // wall at -2.1, more than the rails stand out.
        const float Z = -1.62f;
        things.Box(new(0, 0.1f, Z), new(1.78f, 0.22f, 0.78f), Sofa, 0.05f);
        things.Box(new(0, 0.18f, Z - 0.3f), new(1.78f, 0.66f, 0.2f), Sofa, 0.09f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            things.Box(new(side * 0.9f, 0.1f, Z), new(0.2f, 0.5f, 0.8f), Sofa, 0.09f);
            // A seat cushion starts at 0.3 while the base ends at 0.32; the overlap hides the
            // joint. The feet likewise reach 0.01 into the base.
            things.Box(new(side * 0.4f, 0.3f, Z + 0.05f), new(0.78f, 0.17f, 0.66f), 0x4FA39E, 0.07f);
            things.Turned(new(side * 0.8f, 0, Z + 0.28f), DarkWood, 12, new(0.018f, 0), new(0.026f, 0.11f));
        }
        AddCushion(things, new(0.62f, 0.62f, Z - 0.06f), Mustard, -14);
        AddCushion(things, new(-0.64f, 0.62f, Z - 0.06f), Pink, 12);
        AddCushion(things, new(-0.4f, 0.57f, Z + 0.04f), Cream, -8);
    }

    private static void AddCushion(Sculpture things, Vector3 middle, int color, float turn)
    {
        // Vectors are multiplied from the left, so the cushion first turns about its own middle
        // and is then moved to its place. The other order would swing it around the room's origin.
        things.Place = Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(-16, turn, turn)) * Matrix4x4.CreateTranslation(middle);
        // Square from the front, thin at its seam.
        things.Sheet(32, 12, color, (u, v) =>
        {
            // u goes around the outline and v from one face to the other. At v = 0.5, flat is 1
            // and up is 0: that is the seam, with full width and no thickness. At both ends flat
            // is 0 and the outline shrinks to a point.
            var ((sin, cos), (up, flat)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(MathF.PI * (v - 0.5f)));
            // The fifth powers turn the circle into a square with round corners. Along an axis the
            // radius is 0.19; at 45 degrees it is about 0.234, which puts the corner at 0.165 on
            // both axes, where a circle would have 0.134. Sine and cosine are never both 0, so the
            // negative power is always finite.
            var edge = 0.19f * MathF.Pow(MathF.Pow(MathF.Abs(cos), 5) + MathF.Pow(MathF.Abs(sin), 5), -0.2f);
            // The minus keeps the sheet facing outwards; without it the shape would be mirrored
            // and inside out.
            return new(cos * flat * edge, sin * flat * edge, -up * 0.075f);
        });
        things.Place = Matrix4x4.Identity;
    }

    private static void AddPlant(Sculpture things, Vector3 foot)
    {
        // The profile is given as radius and height. It climbs the outside, crosses the rim and
        // goes down inside to 0.3, where the soil's disc of the same radius closes the pot.
        things.Turned(foot, 0xF7F1EA, 24, new(0, 0), new(0.11f, 0), new(0.155f, 0.3f),
            new(0.165f, 0.3f), new(0.165f, 0.34f), new(0.14f, 0.34f), new(0.135f, 0.3f));
        things.Turned(foot + new Vector3(0, 0.3f, 0), 0x5A3F30, 24, new(0.135f, 0), new(0, 0.01f));
        for (var i = 0; i < 11; i++)
        {
            // 2.4 radians is close to the golden angle, about 137.5 degrees, so that successive
            // stems spread around the pot without lining up.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (height, out1) = (0.75f + 0.75f * Noise.Hash(i, 1, 7), 0.16f + 0.2f * Noise.Hash(i, 2, 7));
            var tip = foot + new Vector3(out1 * sin, height, out1 * cos);
            // The stem's middle point is only 30 percent of the way out but already high. With a
            // height of 1 it is at 0.7, where a straight stem would be at 0.51, so the stem rises
            // first and then bends outwards.
            var stem = (Vector3[])[foot + new Vector3(0, 0.3f, 0), foot + new Vector3(out1 * sin * 0.3f, 0.3f + height * 0.4f, out1 * cos * 0.3f), tip];
            things.Tube(Leaf, 0.007f, stem);
            AddLeaf(things, tip, new(sin, 0.35f, cos), 0.3f, 0.13f, i % 3 == 0 ? YoungLeaf : Leaf);
        }
    }

    /// <summary>A broad leaf that hangs a little; both of its sides are seen.</summary>
    private static void AddLeaf(Sculpture things, Vector3 start, Vector3 way, float length, float width, int color)
    {
        way = way.Normalized();
        // Needs a way that isn't vertical, or the cross product would have no length to normalize.
        // AddPlant's ways have a level part of length 1 before they are normalized.
        var side = Vector3.Cross(way, Vector3.UnitY).Normalized();
        foreach (var face in (ReadOnlySpan<float>)[1, -1])
            things.Sheet(4, 8, color, (u, v) =>
            {
                // For the second face, across runs backwards, which turns the sheet over. The two
                // are also moved 0.0015 apart from the middle, the lower one facing down, so that
                // they don't flicker through each other.
                var across = (u - 0.5f) * 2 * face;
                // width is half the leaf's breadth. The clamp stops at 0.999 because the sine of
                // the rounded pi is slightly below 0, and a fractional power of that isn't a
                // number. The leaf starts at about 23 percent of its breadth and ends almost in a
                // point, sunk by half its length.
                return start + way * length * v + side * across * width * MathF.Pow(MathF.Sin(MathF.PI * Math.Clamp(0.04f + v * 0.96f, 0, 0.999f)), 0.7f)
                    + new Vector3(0, -0.5f * length * v * v + 0.05f * MathF.Abs(across) - face * 0.0015f, 0);
            });
    }

    private static void AddShelves(Sculpture things)
    {
        int[] colors = [Pink, Mustard, 0x5B7BD5, Cream, Sofa, 0xE26D4F, 0x8E6BD0];
        for (var row = 0; row < 2; row++)
        {
            var height = 1.5f + row * 0.44f;
            things.Box(new(-0.98f, height, Back + 0.11f), new(0.84f, 0.03f, 0.2f), Wood);
            var x = -1.36f;
            // Books are placed until x passes the limit, so their number follows from their
            // widths. The rest of the board is left for the vase or the ball.
            for (var i = 0; x < -0.86f + row * 0.1f; i++)
            {
                var (width, tall) = (0.026f + 0.022f * Noise.Hash(i, row, 3), 0.19f + 0.09f * Noise.Hash(i, row, 4));
                // Steps of 3 through 7 colours share no factor, so each colour comes once before
                // any returns: 0, 3, 6, 2, 5, 1, 4. The second row starts one colour later.
                things.Box(new(x + width / 2, height + 0.03f, Back + 0.1f), new(width, tall, 0.14f), colors[(i * 3 + row) % colors.Length], 0.004f);
                x += width + 0.002f;
            }
        }
        things.Turned(new(-0.68f, 1.53f, Back + 0.11f), 0x8E6BD0, 20, new(0, 0), new(0.045f, 0),
            new(0.065f, 0.06f), new(0.05f, 0.12f), new(0.022f, 0.16f), new(0.03f, 0.19f));
        things.Ball(new(-0.66f, 2.05f, Back + 0.12f), new(0.075f), Mustard);
    }

    private static void AddWindow(Scenery scene, Sculpture things)
    {
        var (middle, size) = (new Vector3(0.98f, 1.78f, Back), new Vector2(0.86f, 1.24f));
        // Unlit, so the landscape keeps its painted brightness whatever the room's lamps do. It
        // stands 0.012 before the wall, which has no opening.
        scene.Painted("View", View(), isLit: false).Sheet(1, 1,
            (u, v) => middle + new Vector3((0.5f - u) * size.X, (v - 0.5f) * size.Y, 0.012f), (u, v) => new(u, v));
        // One pass sets an upright and a crossbar at each edge and through the middle, which makes
        // four panes.
        foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0, 0.5f])
        {
            things.Box(middle + new Vector3(side * size.X, -size.Y / 2, 0.02f), new(0.045f, size.Y, 0.05f), Cream, 0.008f);
            things.Box(middle + new Vector3(0, side * size.Y - 0.02f, 0.02f), new(size.X + 0.045f, 0.045f, 0.05f), Cream, 0.008f);
        }
        things.Box(middle + new Vector3(0, -size.Y / 2 - 0.05f, 0.07f), new(size.X + 0.14f, 0.035f, 0.17f), Cream);
        things.Tube(DarkWood, 0.011f, middle + new Vector3(-0.62f, 0.73f, 0.11f), middle + new Vector3(0.62f, 0.73f, 0.11f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            things.Sheet(40, 8, 0xFFF6EA, (u, v) => middle + new Vector3(
                side * 0.5f + (0.5f - u) * (0.2f + 0.05f * (1 - v)), float.Lerp(-0.86f, 0.73f, v), 0.1f + 0.022f * MathF.Sin(u * MathF.Tau * 4)));
    }

    private static void AddLamp(Scenery scene, Sculpture things, Vector3 foot)
    {
        things.Turned(foot, DarkWood, 24, new(0, 0), new(0.13f, 0), new(0.13f, 0.018f), new(0.012f, 0.03f), new(0.009f, 1.28f), new(0, 1.28f));
        // The shade is open at both ends and starts at 1.2, below the pole's end at 1.28, so it
        // surrounds the tip.
        scene.Shining("Lampshade").Turned(foot + new Vector3(0, 1.2f, 0), 0xFFE2A8, 32, new(0.175f, 0), new(0.12f, 0.24f));
    }

    private static void AddBunting(Sculpture things)
    {
        int[] colors = [Pink, Mustard, Sofa, Cream, 0x8E6BD0];
        // A parabola that stands in for a hanging string: the ends are at 2.74 and the middle, at
        // t = 0.5, is 0.175 lower.
        Vector3 Hang(float t) => new(float.Lerp(1.7f, -1.7f, t), 2.74f - 0.7f * t * (1 - t), Back + 0.06f);
        things.Tube(Cream, 0.004f, [.. Enumerable.Range(0, 25).Select(i => Hang(i / 24f))]);
        for (var i = 0; i < 19; i++)
        {
            // A pennant takes the middle 70 percent of its share of the string, which leaves gaps
            // between neighbours. At v = 0 the sheet shrinks to one point 0.15 below the string,
            // so it becomes a triangle.
            var (left, right) = (Hang((i + 0.15f) / 19), Hang((i + 0.85f) / 19));
            things.Sheet(2, 2, colors[i % colors.Length],
                (u, v) => Vector3.Lerp(Vector3.Lerp(left, right, 0.5f) - new Vector3(0, 0.15f, 0), Vector3.Lerp(left, right, u), v));
        }
    }

    private static Texture Planks() => TexturePainter.Paint("", 512, 512, (x, y) =>
    {
        const int Width = 64, Length = 256;
        var plank = x / Width;
        // Shifts each column of boards by another 97 pixels, so that joints don't meet: column 0
        // has them at y = 0 and 256, column 1 at 159 and 415. The remainder lets the boards run on
        // across the tile's edge.
        var along = (y + plank * 97) % 512;
        // One value for a whole board. It also shifts the grain, so that neighbouring boards don't
        // continue each other's pattern.
        var tone = Noise.Hash(plank, along / Length, 5);
        var grain = Noise.Tiled(x / 512f, y / 512f * 0.06f + tone, 96, 3) * 0.6f + Noise.Tiled(x / 512f, y / 512f * 0.25f, 40, 8) * 0.4f;
        var gap = x % Width < 1 || along % Length < 1 ? 0.72f : 1;
        return Color.Lerp(Color.FromRgb(0xC58B5C), Color.FromRgb(0xE2B184), 0.55f * tone + 0.45f * grain) is var wood
            ? new(wood.R * gap, wood.G * gap, wood.B * gap)
            : default;
    });

    private static Texture Rug() => TexturePainter.Paint("", 512, 512, (x, y) =>
    {
        var at = new Vector2(x - 255.5f, y - 255.5f) / 256;
        var (out1, angle) = (at.Length(), MathF.Atan2(at.Y, at.X));
        // Twelve petals with radii from 0.27 to 0.41. A whole number of them makes the outline
        // meet itself where the angle jumps from pi to -pi.
        var petal = 0.34f + 0.07f * MathF.Cos(angle * 12);
        // The first match wins, so the rings must stay in order from the rim inwards.
        var color = out1 > 0.92f ? 0xFFF4E6
            : out1 > 0.84f ? Pink
            : out1 > 0.62f ? 0xFFF4E6
            : out1 > 0.585f ? Mustard
            : out1 < petal * 0.55f ? Mustard
            : out1 < petal ? 0xFFF4E6
            : 0xF2A7B8;
        var wool = 0.94f + 0.06f * Noise.Hash(x, y, 2);
        return Color.FromRgb(color) is var dyed ? new(dyed.R * wool, dyed.G * wool, dyed.B * wool) : default;
    });

    private static Texture View() => TexturePainter.Paint("", 256, 384, (x, y) =>
    {
        var (u, v) = (x / 256f, y / 384f);
        var cloud = Math.Clamp((Noise.Layered(new(u * 3, v * 7, 4), 4) - 0.52f) * 6, 0, 1) * Math.Clamp((v - 0.35f) * 4, 0, 1);
        var sky = Color.Lerp(Color.Lerp(Color.FromRgb(0xFFF0D8), Color.FromRgb(0x8CCBF2), v * 1.15f), Color.White, cloud);
        var (far, near) = (0.3f + 0.05f * MathF.Sin(u * 7), 0.19f + 0.05f * MathF.Sin(u * 5 + 2));
        // The near hills must be tested first, since what is below them is below the far ones too.
        // They reach 0.24 at most and the far ones never drop under 0.25, so a strip of the far
        // hills is always seen.
        return v < near ? Color.FromRgb(0x7CBF7A) : v < far ? Color.FromRgb(0xA9D7A0) : sky;
    });
}
