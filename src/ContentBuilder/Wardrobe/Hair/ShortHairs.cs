using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hairs on the skin, drawn one by one. Where they get fewer, skin shines through.</summary>
public sealed class ShortHairs : IHairPicture
{
    /// <summary>Metres of one side of the flat scalp that half a texture is wide.</summary>
    public const float Width = 0.24f;

    private const int Columns = HairPainter.Size / 2, Rows = HairPainter.Size;
    private const float Pixel = Width / Columns;

    private readonly GarmentPainter scalp;
    private readonly int size;
    private readonly Func<Vector3, Vector3> lie;
    private readonly float[] hairs = new float[Columns * Rows];
    private readonly Func<Vector3, float> cover;
    private readonly (float Light, float Depth) beside;
    private readonly float stand;

    /// <param name="locks">What grows beside them, of the same hair.</param>
    /// <param name="cover">How densely hair grows at a place, from 0 to 1.</param>
    /// <param name="lie">The direction in which it lies there.</param>
    /// <param name="stand">How far it stands up from the skin, from 0 to 1.</param>
    public ShortHairs(Cloth cap, Pattern pattern, IHairPicture locks, float length, Func<Vector3, float> cover, Func<Vector3, Vector3> lie, float stand)
    {
        (this.lie, this.cover, this.stand) = (lie, cover, stand);
        (size, beside) = ((int)MathF.Round(pattern.Size / Pixel), Mean(locks));
        scalp = new(cap, pattern, size);
        Grow(length / Pixel);
    }

    public Strands At(int x, int y)
    {
        if (Spot(x, y) is not { Piece: >= 0 } spot) return default;
        var (hair, dense) = (hairs[y * Columns + x], cover(spot.Place));
        // People mix any colours for light and depth, so what is deep has the same share as in the locks. Hairs that stand up shine less: they are lighter.
        // Where skin shines through, there is no depth between them, and none is lighter than the others: it would be a dark seam with bright flecks.
        // Of hairs that stand straight up one sees the tips: they are much alike, without furrows between them.
        var (tone, height) = (float.Lerp(0.45f, hair, MathF.Min(1, 1.5f - stand)), hair * MathF.Min(0.5f, 1 - stand));
        return new(beside.Light * float.Lerp(1, 2.5f * tone, dense), beside.Depth * (1 + dense * (1 - tone)), 0, dense * height,
            1 - (1 - dense) * (1 - 0.45f * hair * Soft.Step(0, 0.2f, dense)));
    }

    public Color Flow(int x, int y)
    {
        var (right, up) = Axes(x, y);
        if (right == Vector3.Zero || up == Vector3.Zero) return new(0.5f, 1, 0.75f);
        right = Vector3.Normalize(right);
        up = Vector3.Normalize(up - right * Vector3.Dot(up, right));
        var direction = lie(Spot(x, y).Place);
        var way = new Vector2(Vector3.Dot(direction, right), Vector3.Dot(direction, up)).Normalized();
        return new(0.5f + way.X / 2, 0.5f + way.Y / 2, 0.5f + stand / 2);
    }

    /// <summary>How much of the light and the deep colour locks have on the whole.</summary>
    private static (float Light, float Depth) Mean(IHairPicture locks)
    {
        const int Step = 4;
        Strands[] spots = [.. Enumerable.Range(0, Columns * Rows / Step / Step).Select(i => locks.At(i * Step % Columns, i * Step / Columns * Step))];
        var cover = spots.Sum(spot => spot.Cover);
        return (spots.Sum(spot => spot.Cover * spot.Light) / cover, spots.Sum(spot => spot.Cover * spot.Depth) / cover);
    }

    private Spot Spot(int x, int y) => x < size && y < size ? scalp.At(x, y) : new(default, default, -1, 0, 0, 0);

    private void Grow(float length)
    {
        const int Step = 2;
        for (var y = 1; y < Rows - 1; y += Step)
            for (var x = 1; x < Columns - 1; x += Step)
            {
                if (Spot(x, y) is not { Piece: >= 0 } spot || Noise.Hash(x, y, 1) > cover(spot.Place) * 1.3f) continue;
                var (at, way) = (new Vector2(x + Step * Noise.Hash(x, y, 2), y + Step * Noise.Hash(x, y, 3)), Way(x, y));
                way = Vector2.Normalize(way + new Vector2(-way.Y, way.X) * (Noise.Hash(x, y, 4) - 0.5f) * 0.7f);
                var (tone, reach) = (0.5f + 0.5f * Noise.Hash(x, y, 5), length * (0.6f + 0.4f * Noise.Hash(x, y, 6)));
                for (var along = 0f; along < reach; along += 0.7f) Dab(at + way * along, tone * Soft.Step(reach, reach * 0.5f, along));
            }
    }

    private void Dab(Vector2 at, float tone)
    {
        var (x, y) = ((int)at.X, (int)at.Y);
        if (x < 0 || y < 0 || x >= Columns - 1 || y >= Rows - 1) return;
        var part = at - new Vector2(x, y);
        for (var i = 0; i < 4; i++)
        {
            ref var hair = ref hairs[(y + i / 2) * Columns + x + i % 2];
            hair = MathF.Max(hair, tone * (i % 2 == 0 ? 1 - part.X : part.X) * (i / 2 == 0 ? 1 - part.Y : part.Y) * 2);
        }
    }

    /// <summary>How hair lies, seen on the flat scalp.</summary>
    private Vector2 Way(int x, int y)
    {
        var ((right, up), direction) = (Axes(x, y), lie(Spot(x, y).Place));
        var (a, b, c) = (right.LengthSquared(), Vector3.Dot(right, up), up.LengthSquared());
        var (u, v) = (Vector3.Dot(direction, right), Vector3.Dot(direction, up));
        var way = new Vector2(u * c - v * b, v * a - u * b);
        return way.LengthSquared() > 1e-20f ? Vector2.Normalize(way) : Vector2.UnitY;
    }

    /// <summary>How places change along the columns and rows.</summary>
    private (Vector3 Right, Vector3 Up) Axes(int x, int y)
    {
        const int Reach = 4;
        return Spot(x, y).Piece < 0 ? default : (Place(x + Reach, y) - Place(x - Reach, y), Place(x, y + Reach) - Place(x, y - Reach));

        Vector3 Place(int column, int row) => column >= 0 && row >= 0 && Spot(column, row) is { Piece: >= 0 } spot ? spot.Place : Spot(x, y).Place;
    }
}
