using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Tufts of small curls, side by side all over the head: close at the sides, and full on top.</summary>
public static class Curls
{
    /// <summary>So far from the hairline tufts are as large as they get.</summary>
    private const float Full = 0.045f;

    /// <summary>Tufts are wide, and would come through ears nearby.</summary>
    private const float OffEars = 0.014f;

    /// <summary>Woolly hair fills all that is below the tufts, or one would look through between them.</summary>
    public static float Thickness(Vector3 place) => Soft.Step(0, 0.012f, Scalp.Edge(place)) * Lift(place);

    public static void Grow(Comb comb, HairMesh mesh)
    {
        const int Count = 405, Around = 51;
        foreach (var (i, edge) in TiedHair.Hairline(comb, Around, OffEars).Index())
        {
            var inwards = Vector3.Normalize(Scalp.Crown - edge);
            Add(edge + 0.009f * Noise.Hash(i, 9, 61) * inwards, Count + i);
            // Over the forehead the skin bends back, and the others leave room.
            if (edge.Z > 0.12f) Add(comb.On(edge + 0.028f * inwards, 0.002f), Count + Around + i);
        }
        for (var i = 0; i < Count; i++)
        {
            // Evenly over a ball around the head; what grows elsewhere is left out.
            var y = 1 - 1.9f * (i + 0.5f) / Count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            var root = comb.On(new Vector3(0, 1.645f, 0.045f) + outwards * new Vector3(0.092f, 0.105f, 0.108f), 0.002f);
            if (Scalp.Edge(root) > 0.007f && Scalp.AroundEar(root) > OffEars && !TiedHair.IsSideburn(root)) Add(root, i);
        }

        // Each leans its own way, so that the outline is lively.
        void Add(Vector3 root, int seed)
        {
            float Random(int kind) => Noise.Hash(seed, kind, 61);
            Vector3 Any(int kind) => new Vector3(Random(kind), Random(kind + 1), Random(kind + 2)) - new Vector3(0.5f);
            var (inside, onTop) = (Inside(root), OnTop(root));
            var middle = comb.On(root, Lift(root) + (0.3f + 0.7f * inside) * 0.011f * Random(0));
            var up = Vector3.Normalize(Vector3.Normalize(comb.On(root, 0.02f) - root) + 0.9f * Any(1));
            var size = float.Lerp(0.014f, 0.0205f, MathF.Max(inside, 0.8f * onTop)) * (0.9f + 0.25f * Random(4))
                * Soft.Step(-0.02f, 0.02f, Scalp.AroundEar(root));
            mesh.AddTuft(middle, Vector3.Normalize(Vector3.Cross(up, Any(5))) * size, up * (0.8f * size), seed % Ringlets.Tufts);
        }
    }

    private static float Lift(Vector3 place) =>
        0.002f + 0.003f * OnTop(place) + Inside(place) * (0.004f + 0.011f * Soft.Step(1.66f, 1.76f, place.Y));

    private static float Inside(Vector3 place) => Soft.Step(-0.005f, Full, Scalp.Edge(place));

    private static float OnTop(Vector3 place) => Soft.Step(1.63f, 1.71f, place.Y);
}
