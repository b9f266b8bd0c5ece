using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>Cards that grow from the edges of the lids: long ones above, short ones below. They bend upwards and outwards.</summary>
public static class Lashes
{
    public const string Name = "eyelashes_geo";

    /// <summary>Points of the lids' edge that carry the upper and the lower card, from the inner corner to the outer one.</summary>
    private static readonly int[] Upper = [.. Enumerable.Range(0, 17).Select(i => 29 - i)], Lower = [.. Enumerable.Range(0, 10).Select(i => 2 + i)];

    public static BodyPart Build(Skin skin)
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        foreach (var (lids, side) in new[] { (skin.LeftLids, -1f), (skin.RightLids, 1f) })
        {
            Card(lids, Upper, side, 0.0085f, 0.55f, 0.5f);
            Card(lids, Lower, side, 0.0035f, -0.25f, 0);
        }
        var faces = triangles.ToArray();
        int[] both = [.. faces, .. faces.Chunk(3).SelectMany(face => face.Reverse())];
        var head = Skeleton.Index("Head");
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, 1.62f, 0.08f)));
        return new(Name, [.. points], [.. normals], [.. uvs], both, [.. points.Select(_ => new[] { (head, 1f) })]);

        void Card((int[] Outer, int[] Inner) lids, int[] edge, float side, float length, float up, float v)
        {
            var start = points.Count;
            for (var i = 0; i < edge.Length; i++)
            {
                var share = i / (edge.Length - 1f);
                var (outer, inner) = (skin.Points[lids.Outer[edge[i]]], skin.Points[lids.Inner[edge[i]]]);
                var forward = Vector3.Normalize(outer - inner);
                // the longest lashes are in the outer half
                var size = length * (0.45f + 0.55f * MathF.Sin(MathF.PI * MathF.Pow(share, 1.5f) * 0.86f + 0.25f));
                var outwards = new Vector3(side * (share - 0.35f) * 0.9f, 0, 0);
                var root = Vector3.Lerp(outer, inner, 0.25f);
                for (var row = 0; row < 3; row++)
                {
                    var along = row / 2f;
                    points.Add(root + (forward + outwards * along + new Vector3(0, up * along * 1.3f, 0)) * size * along);
                    uvs.Add(new(share, v + along * 0.5f));
                }
            }
            for (var i = 0; i < edge.Length - 1; i++)
            {
                for (var row = 0; row < 2; row++)
                {
                    var corner = start + i * 3 + row;
                    triangles.AddRange([corner, corner + 1, corner + 4, corner, corner + 4, corner + 3]);
                }
            }
        }
    }
}
