using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// A flat piece of a sewing pattern, for the right side of the body; the left one mirrors it. The piece is rolled flat
/// around the line through the centre that leads up the cloth.
/// </summary>
public sealed record Piece(Func<Vector3, bool> Holds, Vector3 Centre, Vector3 Up, Vector3 Facing)
{
    /// <summary>Holds only what was sewn on, upwards (1) or downwards (-1).</summary>
    public int Extends { get; init; }

    /// <summary>Lays the piece out without rolling it, for domes.</summary>
    public Func<Vector3, Vector2>? Spread { get; init; }
}

/// <summary>An edge of a flat piece: a hem where the cloth ends, a seam where another piece begins.</summary>
public readonly record struct Outline(Vector2 From, Vector2 To, float Along, bool IsHem);

/// <summary>The pieces of a garment laid out flat, side by side, at one scale.</summary>
public sealed class Pattern
{
    private const float Margin = 0.012f;

    /// <summary>A place of a cloth point on the texture; points on seams have several.</summary>
    public readonly record struct Corner(int Point, int Piece, bool IsLeft, int Turn);

    private readonly Cloth cloth;
    private readonly Piece[] pieces;
    private readonly bool hasCentreSeam;
    private readonly Dictionary<Corner, int> indices = [];

    private Pattern(Cloth cloth, Piece[] pieces, bool hasCentreSeam) => (this.cloth, this.pieces, this.hasCentreSeam) = (cloth, pieces, hasCentreSeam);

    /// <param name="isWhole">Gives both sides a place of their own, so that prints aren't mirrored. Else the left one shares the right one's.</param>
    public static Pattern Of(Cloth cloth, Piece[] pieces, bool hasCentreSeam, bool isWhole = false)
    {
        var pattern = new Pattern(cloth, pieces, hasCentreSeam) { IsWhole = isWhole };
        pattern.CutOut();
        pattern.Flatten();
        pattern.TurnLeftSides();
        pattern.Pack();
        pattern.FindOutlines();
        return pattern;
    }

    public bool IsWhole { get; private init; }

    public List<Corner> Corners { get; } = [];

    /// <summary>Numbers of corners, in the order of the cloth's triangles.</summary>
    public List<int> Triangles { get; } = [];

    /// <summary>Where each corner lies, in metres.</summary>
    public Vector2[] Flat { get; private set; } = [];

    /// <summary>Both sides of the square that holds everything, in metres. Patterns that are made larger can have one scale.</summary>
    public float Size { get; set; }

    /// <summary>Those of all sides that have a place.</summary>
    public List<Outline> Outlines { get; } = [];

    public bool HasPlace(Corner corner) => IsWhole || !corner.IsLeft;

    /// <summary>Gives each triangle to the piece that holds it.</summary>
    private void CutOut()
    {
        for (var t = 0; t < cloth.Corners.Count / 3; t++)
        {
            int[] points = [cloth.Corners[t * 3], cloth.Corners[t * 3 + 1], cloth.Corners[t * 3 + 2]];
            var middle = cloth.Middle(t);
            var (isLeft, place) = (middle.X < 0, middle with { X = MathF.Abs(middle.X) });
            var isExtension = points.Any(point => cloth.Points[point].IsExtension);
            var owner = Array.FindIndex(pieces, piece => piece.Extends != 0 == isExtension && piece.Holds(place));
            if (owner < 0) throw new InvalidOperationException($"No piece of the pattern holds {middle}.");
            var angle = Roll(pieces[owner], place).X;
            foreach (var point in points)
            {
                var at = cloth.Points[point].Place;
                var turn = (int)MathF.Round((angle - Roll(pieces[owner], at with { X = isLeft ? -at.X : at.X }).X) / MathF.Tau);
                Triangles.Add(IndexOf(new(point, owner, isLeft, turn)));
            }
        }
    }

    private int IndexOf(Corner corner)
    {
        if (indices.TryGetValue(corner, out var known)) return known;
        Corners.Add(corner);
        return indices[corner] = Corners.Count - 1;
    }

    private static Vector2 Roll(Piece piece, Vector3 place, float sewnOn = 0)
    {
        if (piece.Spread != null) return piece.Spread(place);
        var way = place - piece.Centre;
        var right = Vector3.Cross(piece.Facing, piece.Up);
        return new(MathF.Atan2(Vector3.Dot(way, right), Vector3.Dot(way, piece.Facing)),
            piece.Extends != 0 ? piece.Extends * sewnOn : Vector3.Dot(way, piece.Up));
    }

    /// <summary>Lays out the right side of each piece.</summary>
    private void Flatten()
    {
        var places = Corners.Select(PlaceOf).ToArray();
        var radii = pieces.Select((piece, index) => Enumerable.Range(0, Corners.Count).Where(i => Corners[i].Piece == index)
            .Select(i => places[i] - piece.Centre)
            .Select(way => piece.Spread != null ? 1 : (way - piece.Up * Vector3.Dot(way, piece.Up)).Length())
            .DefaultIfEmpty(1)
            .Average()).ToArray();
        Flat = [.. Corners.Select((corner, i) => Roll(pieces[corner.Piece], places[i], cloth.Points[corner.Point].SewnOn) is var roll
            ? new Vector2((roll.X + corner.Turn * MathF.Tau) * radii[corner.Piece], roll.Y) : default)];

        // cloth that goes on across the middle is folded there, so that both halves fit
        var hanging = Corners.Select(corner => cloth.Points[corner.Point].Position).ToArray();
        Parallel.For(0, pieces.Length, piece => Flattening.Relax(hanging,
            [.. Enumerable.Range(0, Triangles.Count)
                .Where(i => Corners[Triangles[i]] is { IsLeft: false } corner && corner.Piece == piece)
                .Select(i => Triangles[i])], Flat,
            [.. Enumerable.Range(0, Flat.Length).Where(i => !hasCentreSeam && places[i].X == 0 && !Corners[i].IsLeft && Corners[i].Piece == piece)
                .GroupBy(i => places[i].Z > pieces[piece].Centre.Z).Select(group => group.ToArray())]));
    }

    /// <summary>The left side of a piece lies on the right one. In a whole pattern it is turned over: around the fold, or beside it.</summary>
    private void TurnLeftSides()
    {
        for (var i = 0; i < Flat.Length; i++)
            if (Corners[i].IsLeft) Flat[i] = Flat[indices[Corners[i] with { Point = cloth.Twins[Corners[i].Point], IsLeft = false }]];
        for (var piece = 0; IsWhole && piece < pieces.Length; piece++)
        {
            int[] own = [.. Enumerable.Range(0, Flat.Length).Where(i => Corners[i].Piece == piece)];
            int[] fold = [.. own.Where(i => !hasCentreSeam && PlaceOf(Corners[i]) is { X: 0 } place
                && Vector3.Dot(place - pieces[piece].Centre, pieces[piece].Facing) > 0)];
            var axis = fold.Length > 0 ? fold.Average(i => Flat[i].X) : own.Select(i => Flat[i].X).DefaultIfEmpty().Max() + Margin;
            foreach (var i in own.Where(i => Corners[i].IsLeft)) Flat[i].X = 2 * axis - Flat[i].X;
        }
    }

    private Vector3 PlaceOf(Corner corner) => cloth.Points[corner.Point].Place;

    /// <summary>Lays the pieces in rows, the tallest first, in the smallest square that holds them.</summary>
    private void Pack()
    {
        var boxes = pieces.Select((_, piece) =>
        {
            Vector2[] own = [.. Flat.Where((_, i) => Corners[i].Piece == piece)];
            return own.Length == 0
                ? default
                : (Min: own.Aggregate(Vector2.Min), Size: own.Aggregate(Vector2.Max) - own.Aggregate(Vector2.Min) + new Vector2(Margin * 2));
        }).ToArray();
        int[] order = [.. Enumerable.Range(0, pieces.Length).OrderByDescending(piece => boxes[piece].Size.Y)];
        var places = new Vector2[pieces.Length];
        Size = MathF.Max(boxes.Max(box => box.Size.X), boxes[order[0]].Size.Y);
        while (!Fits(Size)) Size += 0.01f;
        for (var i = 0; i < Flat.Length; i++)
        {
            var piece = Corners[i].Piece;
            Flat[i] += places[piece] - boxes[piece].Min + new Vector2(Margin);
        }

        bool Fits(float side)
        {
            var (at, row) = (Vector2.Zero, 0f);
            foreach (var piece in order)
            {
                var size = boxes[piece].Size;
                if (at.X + size.X > side) (at, row) = (new(0, at.Y + row), 0);
                places[piece] = at;
                at.X += size.X;
                row = MathF.Max(row, size.Y);
                if (at.Y + row > side) return false;
            }
            return true;
        }
    }

    private void FindOutlines()
    {
        var hems = cloth.Rim().Select(edge => Cloth.Edge(edge.From, edge.To)).ToHashSet();
        var edges = new Dictionary<(int, int), int>();
        foreach (var edge in Edges()) edges[Cloth.Edge(edge.From, edge.To)] = edges.GetValueOrDefault(Cloth.Edge(edge.From, edge.To)) + 1;
        var open = Edges().Where(edge => HasPlace(Corners[edge.From]) && edges[Cloth.Edge(edge.From, edge.To)] == 1)
            .GroupBy(edge => edge.From).ToDictionary(group => group.Key, group => new Queue<int>(group.Select(edge => edge.To)));
        var starts = open.Keys.Except(open.Values.SelectMany(ends => ends)).Concat(open.Keys).ToArray();
        foreach (var start in starts)
        {
            var (at, along) = (start, 0f);
            while (open.TryGetValue(at, out var ends) && ends.TryDequeue(out var next))
            {
                var (from, to) = (Corners[at].Point, Corners[next].Point);
                var isHem = hems.Contains(Cloth.Edge(from, to));
                var isCentre = MathF.Abs(cloth.Points[from].Place.X) + MathF.Abs(cloth.Points[to].Place.X) < 1e-4f;
                if (isHem || !isCentre || hasCentreSeam) Outlines.Add(new(Flat[at], Flat[next], along, isHem));
                along += Vector2.Distance(Flat[at], Flat[next]);
                at = next;
            }
        }

        IEnumerable<(int From, int To)> Edges() => Enumerable.Range(0, Triangles.Count).Select(i => (Triangles[i], Triangles[i % 3 == 2 ? i - 2 : i + 1]));
    }
}
