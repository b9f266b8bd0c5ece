using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Dark fringes along the edges of the lids: a fine line, from which tapered lashes grow above the eye. They are
/// cut out of the surface itself, so that they need no picture.
/// </summary>
public static class Lashes
{
    public const string Name = "eyelashes_geo";

    /// <summary>Points of the lids' edge, from the inner corner to the outer one.</summary>
    private static readonly int[] Upper = [.. Enumerable.Range(0, 17).Select(i => 30 - i)], Lower = [.. Enumerable.Range(0, 12).Select(i => i + 1)];

    /// <summary>Each stretch between two points of the edge carries so many lashes.</summary>
    private const int Dense = 2;

    public static BodyPart Build(Skin skin)
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        foreach (var (lids, side) in new[] { (skin.LeftLids, -1f), (skin.RightLids, 1f) })
        {
            Fringe(lids, Upper, side, 0.0060f * skin.Shape.Lashes, 0.75f, 0.0005f + 0.0006f * skin.Shape.Lashes);
            Fringe(lids, Lower, side, 0, -0.4f, 0.0004f);
        }
        int[] both = [.. triangles, .. triangles.Chunk(3).SelectMany(face => face.Reverse())];
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, 1.62f, 0.08f)));
        return BodyPart.Create(Name, [.. points], [.. normals], [.. uvs], both, Skeleton.All("Head", points.Count));

        void Fringe((int[] Outer, int[] Inner) lids, int[] edge, float side, float length, float up, float line)
        {
            // the fine line: two points at each place of the edge
            var start = points.Count;
            var count = (edge.Length - 1) * Dense + 1;
            var places = new (Vector3 Root, Vector3 Forward)[count];
            for (var i = 0; i < count; i++)
            {
                var (from, share) = (Math.Min(i / Dense, edge.Length - 2), (i - Math.Min(i / Dense, edge.Length - 2) * Dense) / (float)Dense);
                Vector3 On(int[] loop) => Vector3.Lerp(skin.Points[loop[edge[from]]], skin.Points[loop[edge[from + 1]]], share);
                var (outer, inner) = (On(lids.Outer), On(lids.Inner));
                places[i] = (Vector3.Lerp(outer, inner, -0.06f), Vector3.Normalize(outer - inner));
                var along = i / (count - 1f);
                points.Add(places[i].Root);
                points.Add(places[i].Root + (places[i].Forward + new Vector3(0, up, 0)) * line * MathF.Sin(MathF.PI * (0.12f + 0.78f * along)));
                uvs.Add(new(along, 0));
                uvs.Add(new(along, 0.2f));
                if (i > 0) triangles.AddRange([start + 2 * i - 2, start + 2 * i - 1, start + 2 * i + 1, start + 2 * i - 2, start + 2 * i + 1, start + 2 * i]);
            }
            if (length == 0) return;

            // a lash on every stretch, the longest ones in the outer half
            for (var i = 0; i < count - 1; i++)
            {
                var along = (i + 0.5f) / (count - 1);
                if (along > 0.87f) continue;
                var size = length * (0.35f + 0.65f * MathF.Sin(MathF.PI * MathF.Min(1, 0.12f + 0.8f * MathF.Pow(along, 1.35f)))) * (1 - 0.18f * (i % 3));
                var (root, forward) = ((places[i].Root + places[i + 1].Root) / 2, Vector3.Normalize(places[i].Forward + places[i + 1].Forward));
                var outwards = new Vector3(side * (along - 0.3f) * 1.1f, 0, 0);
                points.Add(root + (forward * 0.9f + outwards + new Vector3(0, up, 0)) * size);
                uvs.Add(new(along, 1));
                triangles.AddRange([start + 2 * i, points.Count - 1, start + 2 * i + 2]);
            }
        }
    }
}
