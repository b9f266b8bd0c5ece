using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>Scenes of nothing but colour: walls without corners that a floor runs into.</summary>
internal static class Studios
{
    /// <summary>The one that everybody starts with: a plain round stage before a pale wall.</summary>
    public static Scenery Plain()
    {
        var scene = new Scenery("scenes-0002-cylinderStandard_skin0000") { Collection = "Studio", Mood = Mood.Studio };
        scene.Backdrop("Backdrop").Sheet(48, 24, 0xA89CC9, Cove(-0.13f));
        scene.Solid("Platform").Turned(new(0, -0.13f, 0), 0x9C8BC9, 96, new(0.98f, 0), new(0.98f, 0.045f), new(0.965f, 0.06f),
            new(0.74f, 0.06f), new(0.74f, 0.112f), new(0.735f, 0.122f), new(0.72f, 0.13f), new(0.4f, 0.13f), new(0, 0.13f));
        return scene;
    }

    /// <param name="bounced">What the floor throws back onto the avatar. With as much colour as the floor has, people look ill.</param>
    public static Scenery OfColor(string name, int color, int bounced)
    {
        var lit = Color.FromRgb(color);
        var scene = new Scenery(name) { Collection = "Studio", Mood = new() { Ground = bounced, Background = new(0xFFFFFF, 0.1f) } };
        // Paler behind the avatar, as if a lamp stood there.
        var paper = TexturePainter.Paint("", 16, 256,
            (_, y) => Color.Lerp(lit, Color.Lerp(lit, Color.White, 0.35f), MathF.Exp(-MathF.Pow((y / 255f - 0.62f) / 0.16f, 2))));
        scene.Painted("Paper", paper, smoothness: 0.1f).Sheet(48, 32, Cove(0), (_, v) => new(0.5f, Math.Clamp(v, 0.01f, 0.99f)));
        return scene;
    }

    /// <summary>
    /// A round floor that bends up into a wall, and that into a dome; seen from inside. Wide windows show the floor down to the camera's feet.
    /// </summary>
    private static Func<float, float, Vector3> Cove(float floor) => (u, v) =>
    {
        const float Radius = 5, Bend = 1.6f, Height = 5, Front = 2;
        var (sin, cos) = MathF.SinCos(MathF.Tau * u);
        var (arc, flat) = (Bend * MathF.PI / 2, Radius - Bend);
        var way = v * (flat + arc + Height);
        var (out1, up) = way < flat ? (way, 0)
            : way < flat + arc ? (flat + Bend * MathF.Sin((way - flat) / Bend), Bend - Bend * MathF.Cos((way - flat) / Bend))
            : (Radius, Bend + way - flat - arc);
        return new(sin * out1, floor + up, cos * out1 * (cos > 0 ? Front : 1));
    };
}
