/*
 * Builds the final mesh from draped cloth and its flat pattern. Sew makes one vertex for each
 * pattern corner, then AddLining and FoldHems append inner vertices and triangles, and Finish adds
 * bone weights, blend shapes and shade. Vertices remember the cloth point they came from, and
 * through it Sewn can move linings and folds along when the cloth hangs differently. The outside
 * vertices must stay first and in pattern order, because triangles refer to them by corner number
 * and Finish tells inside from outside by their count.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Turns hanging cloth into the mesh that the app shows: with thickness at the hems, shapes for men and women, and shade.</summary>
public static class Tailor
{
    /// <summary>The shapes that clothes have for each build.</summary>
    internal const string Men = "refitting.male", Women = "refitting.female";

    /// <summary>The shape of tops below something open.</summary>
    internal const string Below = "refitting.below";

    /// <summary>
    /// Point is an index into the cloth's points, not into the vertices. Copies made for linings
    /// and folds keep it, which gives them the bones and movements of the cloth they belong to.
    /// </summary>
    private sealed record Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv, int Point);

    public static MeshData Sew(Cloth cloth, Pattern pattern, BodySurface body, float thickness, float hem, Fit fit, Func<Vector3, bool> isLined)
    {
        // The surface goes on smoothly where other parts begin.
        var normals = (cloth.Whole ?? cloth).Surface().Normals;
        // Corners of different pieces can share a point, and then get a vertex each, with the same
        // position and normal but their own place on the texture.
        List<Vertex> vertices = [.. pattern.Corners.Select((corner, i) => new Vertex(cloth.Points[corner.Point].Position,
            normals[corner.Point], pattern.Flat[i] / pattern.Size, corner.Point))];
        // A copy, so that the pattern's own list stays as it is while linings and folds are added;
        // both steps still walk through that one.
        List<int> triangles = [.. pattern.Triangles];
        AddLining(cloth, pattern, vertices, triangles, thickness, isLined);
        // A width of 0 at lined points leaves only the strip across the thickness there.
        FoldHems(cloth, pattern, vertices, triangles, normals, thickness, point => IsLined(point, isLined) ? 0 : hem);
        return Finish(cloth, vertices, pattern.Corners.Count, triangles, body, fit);
    }

    /// <summary>What was sewn on is seen from inside too, and so are open jackets.</summary>
    private static void AddLining(Cloth cloth, Pattern pattern, List<Vertex> vertices, List<int> triangles, float thickness, Func<Vector3, bool> isLined)
    {
        // Inner vertex by outside corner, so that neighbouring lined triangles share their
        // vertices.
        var inner = new Dictionary<int, int>();
        for (var t = 0; t < pattern.Triangles.Count; t += 3)
        {
            // One extension point is enough to line the whole triangle, so the lining reaches up
            // to the row where the extension begins. The pattern's triangles must be in the
            // cloth's order, as t / 3 is used for both.
            if (!isLined(cloth.Middle(t / 3)) && !Enumerable.Range(t, 3).Any(i => cloth.Points[pattern.Corners[pattern.Triangles[i]].Point].IsExtension))
                continue;
            // Second and third corners change places, which turns the triangle to face inwards.
            triangles.AddRange([Inner(pattern.Triangles[t]), Inner(pattern.Triangles[t + 2]), Inner(pattern.Triangles[t + 1])]);
        }

        int Inner(int corner)
        {
            if (inner.TryGetValue(corner, out var known)) return known;
            vertices.Add(vertices[corner] with
            {
                Position = vertices[corner].Position - vertices[corner].Normal * thickness,
                Normal = -vertices[corner].Normal,
            });
            return inner[corner] = vertices.Count - 1;
        }
    }

    private static bool IsLined(ClothPoint point, Func<Vector3, bool> isLined) => point.IsExtension || isLined(point.Place);

    /// <summary>
    /// At every open edge the cloth turns inwards and runs back a little, so that it has a thickness to see. It ends at a lining: both would
    /// lie at the same place, and show in turns.
    /// </summary>
    private static void FoldHems(Cloth cloth, Pattern pattern, List<Vertex> vertices,
        List<int> triangles, Vector3[] normals, float thickness, Func<ClothPoint, float> width)
    {
        // For points on open edges, the sum of directions that lead from the edge into the cloth.
        // A point between two edges gets a direction between theirs; Fold brings it to length 1.
        var inward = new Dictionary<int, Vector3>();
        var rim = cloth.Rim().ToDictionary(edge => (edge.From, edge.To), edge => edge.Opposite);
        foreach (var ((from, to), opposite) in rim)
        {
            var (a, b, c) = (cloth.Points[from].Position, cloth.Points[to].Position, cloth.Points[opposite].Position);
            var edge = Vector3.Normalize(b - a);
            // What remains of the way to the opposite point without its part along the edge. With
            // a at the origin, b at (1, 0, 0) and c at (0.3, 2, 0), it is (0, 2, 0).
            var way = c - a - edge * Vector3.Dot(c - a, edge);
            foreach (var point in (int[])[from, to]) inward[point] = inward.GetValueOrDefault(point) + Vector3.Normalize(way);
        }
        var folds = new Dictionary<int, (int Edge, int Back)>();
        for (var i = pattern.Triangles.Count - 1; i >= 0; i--)
        {
            // The side from i to the next corner of the same triangle, and the corner across from
            // it. For i = 5 these are entries 5, 3 and 4.
            var (from, to, third) = (pattern.Triangles[i], pattern.Triangles[i % 3 == 2 ? i - 2 : i + 1], pattern.Triangles[i / 3 * 3 + (i + 2) % 3]);
            // Compares cloth points, not corners, so a border between two pieces gets no hem where
            // the cloth itself goes on.
            if (!rim.ContainsKey((pattern.Corners[from].Point, pattern.Corners[to].Point))) continue;
            var (a, b) = (Fold(from, third), Fold(to, third));
            // The strip across the thickness runs along the side in the opposite direction, as
            // neighbouring triangles must to face the same way. The strip back along the inside
            // follows; where just one end has a width, it narrows to a single triangle.
            triangles.AddRange([to, from, a.Edge, to, a.Edge, b.Edge]);
            if (a.Back != a.Edge) triangles.AddRange([b.Edge, a.Edge, a.Back]);
            if (b.Back != b.Edge) triangles.AddRange([b.Edge, a.Back, b.Back]);
        }

        (int Edge, int Back) Fold(int corner, int third)
        {
            // Neighbouring sides share the fold at their common corner. The side visited first
            // decides which third corner leads its texture inwards.
            if (folds.TryGetValue(corner, out var known)) return known;
            var (point, vertex) = (pattern.Corners[corner].Point, vertices[corner]);
            var (into, normal) = (Vector3.Normalize(inward[point]), normals[point]);
            var hem = width(cloth.Points[point]);
            var uvInto = Vector2.Normalize(vertices[third].Uv - vertex.Uv) / pattern.Size;
            vertices.Add(vertex with
            {
                Position = vertex.Position - normal * thickness,
                Normal = Vector3.Normalize(normal - into),
                Uv = vertex.Uv + uvInto * thickness,
            });
            var edge = vertices.Count - 1;
            // Equal indices tell the caller that there is no strip back from here.
            if (hem == 0) return folds[corner] = (edge, edge);
            vertices.Add(vertex with { Position = vertex.Position - normal * thickness + into * hem, Normal = -normal, Uv = vertex.Uv + uvInto * hem });
            return folds[corner] = (edge, edge + 1);
        }
    }

    /// <summary>
    /// Shapes are differences that add up, so each must start from the one it is worn on top of:
    /// builds from the common form, stances from their build.
    /// </summary>
    private static MeshData Finish(Cloth cloth, List<Vertex> vertices, int outside, List<int> triangles, BodySurface body, Fit fit)
    {
        var mesh = new Mesh
        {
            Positions = [.. vertices.Select(vertex => vertex.Position)],
            Normals = [.. vertices.Select(vertex => vertex.Normal)],
            Uv = [.. vertices.Select(vertex => vertex.Uv)],
        };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        var data = new MeshData
        {
            Vertices = mesh.Positions,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Uv0 = mesh.Uv,
            Submeshes = [.. mesh.Submeshes],
            Bones = Skeleton.MeshBones,
            Weights = [.. vertices.Select(vertex => cloth.Points[vertex.Point].Bones.Strongest())],
        };
        // The app fits what has no such shapes by itself; these are exact.
        var (common, man, woman) = (Sewn(cloth, vertices, point => point.Position),
            Sewn(cloth, vertices, point => point.OnMan), Sewn(cloth, vertices, point => point.OnWoman));
        data.BlendShapes.AddRange(Shape(Men, common, man), Shape(Women, common, woman));
        if (cloth.Points.Any(point => point.DrawnIn != default))
        {
            var below = Sewn(cloth, vertices, point => point.Position + point.DrawnIn);
            data.BlendShapes.Add(Shape(Below, common, below));
            // On laps they lie as ever.
            var onLap = Sewn(cloth, vertices, point => point.Position + point.DrawnIn * Soft.Step(1.05f, 1.15f, point.Place.Y));
            // Starts from the drawn-in form and undoes it on the lap: the step runs from 1.05 to
            // 1.15, so points below it return to their usual position and points above it stay
            // drawn in.
            data.BlendShapes.AddRange(Stance.OfLegs
                .Where(stance => stance.IsSeated)
                .Select(stance => Shape(ShapeVariants.Name(Below, stance.Shape), below, onLap)));
        }
        if (fit.GoesOverShoes)
        {
            data.BlendShapes.Add(BlendShape.FromAll("pants_geo_blendShape.pants_geo_over",
                [.. vertices.Select(vertex => cloth.Points[vertex.Point]).Select(point => point.OverShoes - point.Position)]));
            // Measured from the form over shoes, so it gives the form over boots only together
            // with the shape before it.
            data.BlendShapes.Add(BlendShape.FromAll("refitting.over.shoes1",
                [.. vertices.Select(vertex => cloth.Points[vertex.Point]).Select(point => point.OverBoots - point.OverShoes)]));
        }
        // Stances and InStances are matched by position. OfSkirts begins with OfLegs, so cloth
        // hung in fewer stances takes just the first ones. The cloth must have at least one point.
        foreach (var (i, stance) in Stance.OfSkirts.Take(cloth.Points[0].InStances.Length).Index())
        {
            data.BlendShapes.Add(Shape(ShapeVariants.Name(Men, stance.Shape), man,
                BeforeBones(cloth, vertices, stance, man, point => point.OnMan, point => point.InStances[i].OnMan)));
            data.BlendShapes.Add(Shape(ShapeVariants.Name(Women, stance.Shape), woman,
                BeforeBones(cloth, vertices, stance, woman, point => point.OnWoman, point => point.InStances[i].OnWoman)));
        }
        var skin = new MeshData { Vertices = body.Points, Normals = [], Tangents = [], Uv0 = [], Submeshes = [body.Triangles], Bones = [], Weights = [] };
        // The body casts shade on the garment but gets none itself, as only the garment is in the
        // first list.
        var shade = Occlusion.Find([data], [data, skin], 0.65f)[0];
        // Inner vertices go half of the way to white: 64 becomes 160, and 0 becomes 128.
        return data.With([.. shade.Select((color, i) => i < outside ? color : Lighter(color))]);

        // Light shines through cloth, so its inside is never black.
        static uint Lighter(uint color) => 0xFF000000 | (0xFF - (0xFF - (color & 0xFF)) / 2) * 0x010101;

        static BlendShape Shape(string name, (Vector3 Place, Vector3 Normal)[] from, (Vector3 Place, Vector3 Normal)[] to) =>
            BlendShape.FromAll(name, [.. to.Zip(from, (to, from) => to.Place - from.Place)], [.. to.Zip(from, (to, from) => to.Normal - from.Normal)]);
    }

    /// <summary>The mesh where its cloth hangs otherwise. What was made from a point, such as its lining, turns with the cloth there.</summary>
    private static (Vector3 Place, Vector3 Normal)[] Sewn(Cloth cloth, List<Vertex> vertices, Func<ClothPoint, Vector3> hung)
    {
        // Neighbours beyond the cut count as well, so that normals and turns match along the
        // border with other parts. This needs the same point numbers in both cloths.
        var whole = cloth.Whole ?? cloth;
        var (before, after) = (whole.Surface(), whole.Surface(hung));
        Quaternion[] turns = [.. whole.Neighbours().Select((near, point) => Turn(before, after, point, near))];
        // An outside vertex lies on its point and simply moves with it. A lining keeps its
        // distance, as its offset is turned rather than carried over as it was.
        return [.. vertices.Select(vertex => (after.Positions[vertex.Point] + Vector3.Transform(vertex.Position - before.Positions[vertex.Point],
            turns[vertex.Point]), Vector3.Transform(vertex.Normal, turns[vertex.Point])))];
    }

    /// <summary>From where the bones lead the mesh to the cloth as it hangs in a stance.</summary>
    private static (Vector3 Place, Vector3 Normal)[] BeforeBones(Cloth cloth, List<Vertex> vertices, Stance stance,
        (Vector3 Place, Vector3 Normal)[] upright, Func<ClothPoint, Vector3> place, Func<ClothPoint, Vector3> hung)
    {
        // Must use the same reduced weights as the mesh in Finish, or the inverse would undo
        // another movement than the bones make.
        Matrix4x4[] carries = [.. cloth.Points.Select(point => stance.Of(BoneMix.Of(point.Bones.Strongest())))];
        // Where bones alone bring the point to within 0.00001 of where it hangs, the upright form
        // is kept and the shape changes nothing there.
        bool[] isLed = [.. cloth.Points.Zip(carries, (point, carry) => Vector3.Distance(Vector3.Transform(place(point), carry), hung(point)) < 1e-5f)];
        // Elsewhere the hanging form is taken back through the bones, which then lead it to the
        // right place. If bones lower a point by 0.4 and it should hang at 0.5, it is stored at
        // 0.9. A matrix without an inverse leaves the upright form.
        return [
            .. Sewn(cloth, vertices, hung)
                .Select((vertex, i) => vertices[i].Point is var point && !isLed[point] && Matrix4x4.Invert(carries[point], out var back)
                    ? (Vector3.Transform(vertex.Place, back), Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, back))) : upright[i])];
    }

    /// <summary>How a surface turned around a point: first as its normal did, then as the ways to its neighbours did.</summary>
    private static Quaternion Turn(Mesh before, Mesh after, int point, int[] near)
    {
        var normal = after.Normals[point];
        // The shortest turn between both normals. The slight excess over 1 keeps the quaternion
        // from being zero when they are opposite.
        var swing = Quaternion.Normalize(new(Vector3.Cross(before.Normals[point], normal), 1.00001f + Vector3.Dot(before.Normals[point], normal)));
        var (sin, cos) = (0f, 0f);
        foreach (var other in near)
        {
            // Sums sine and cosine over the neighbours, so longer ways count more and angles need
            // no unwrapping. A way from (1, 0, 0) to (0, 1, 0) around Z adds 1 and 0, a quarter
            // turn. Without neighbours the angle is 0.
            var (from, to) = (Vector3.Transform(before.Positions[other] - before.Positions[point], swing), after.Positions[other] - after.Positions[point]);
            (sin, cos) = (sin + Vector3.Dot(Vector3.Cross(from, to), normal), cos + Vector3.Dot(from, to));
        }
        return Quaternion.Concatenate(swing, Quaternion.CreateFromAxisAngle(normal, MathF.Atan2(sin, cos)));
    }
}
