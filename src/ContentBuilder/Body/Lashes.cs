using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// A dark fringe along the edge of each upper lid: a fine line from which tapered lashes grow, bending upwards and outwards. They
/// are cut out of the surface itself, so that they need no picture.
/// </summary>
public static class Lashes
{
    public const string Name = "eyelashes_geo";

    /// <summary>Points of the lid's edge, from the inner corner to the outer one.</summary>
    private static readonly int[] edge = [.. Enumerable.Range(0, 17).Select(i => 30 - i)];

    /// <summary>Each stretch between two points of the edge carries so many lashes.</summary>
    private const int Dense = 3;

    private const float Length = .0062f, Up = 0.75f;

    public static BodyPart Build(Skin skin)
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        AddFringe(skin.LeftLids, -1);
        AddFringe(skin.RightLids, 1);
        int[] both = [.. triangles, .. triangles.Chunk(3).SelectMany(face => face.Reverse())];
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, 1.62f, 0.08f)));
        return BodyPart.Create(Name, [.. points], [.. normals], [.. uvs], both, Skeleton.All("Head", points.Count));

        void AddFringe((int[] Outer, int[] Inner) lids, float side)
        {
            // the fine line: two points at each place of the edge
            var start = points.Count;
            var count = (edge.Length - 1) * Dense + 1;
            var places = new (Vector3 Root, Vector3 Forward)[count];
            var line = 0.0005f + 0.0005f * skin.Shape.Lashes;
            for (var i = 0; i < count; i++)
            {
                var from = Math.Min(i / Dense, edge.Length - 2);
                var share = (i - from * Dense) / (float)Dense;
                Vector3 On(int[] loop) => Vector3.Lerp(skin.Points[loop[edge[from]]], skin.Points[loop[edge[from + 1]]], share);
                var (outer, inner) = (On(lids.Outer), On(lids.Inner));
                places[i] = (Vector3.Lerp(outer, inner, -0.06f), Vector3.Normalize(outer - inner));
                var along = i / (count - 1f);
                points.Add(places[i].Root);
                points.Add(places[i].Root + (places[i].Forward + new Vector3(0, Up, 0)) * line * MathF.Sin(MathF.PI * (0.12f + 0.78f * along)));
                uvs.Add(new(along, 0));
                uvs.Add(new(along, 0.2f));
                if (i > 0) triangles.AddRange([start + 2 * i - 2, start + 2 * i - 1, start + 2 * i + 1, start + 2 * i - 2, start + 2 * i + 1, start + 2 * i]);
            }

            // a lash on every stretch, the longest ones in the outer half; the fold covers the corner
            for (var i = 0; i < (count - 1) * 0.85f; i++)
            {
                var along = (i + 0.5f) / (count - 1);
                var size = Length * skin.Shape.Lashes * (0.35f + 0.65f * MathF.Sin(MathF.PI * (0.12f + 0.8f * MathF.Pow(along, 1.35f)))) * (1 - 0.17f * (i * 2 % 5 % 3));
                var (root, forward) = ((places[i].Root + places[i + 1].Root) / 2, Vector3.Normalize(places[i].Forward + places[i + 1].Forward));
                var outwards = new Vector3(side * (along - 0.3f) * 1.1f, 0, 0);
                points.Add(root + (forward * 0.9f + outwards + new Vector3(0, Up, 0)) * size);
                uvs.Add(new(along, 1));
                triangles.AddRange([start + 2 * i, points.Count - 1, start + 2 * i + 2]);
            }
        }
    }
}
