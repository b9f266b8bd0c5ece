using System.Numerics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Body;

/// <summary>A dark fringe along the edge of each upper lid: a strip that bends upwards and outwards, on which the lashes are painted.</summary>
public static class Lashes
{
    public const string Name = "eyelashes_geo";

    /// <summary>Points of the lid's edge, from the inner corner to the outer one.</summary>
    private static readonly int[] edge = [.. Enumerable.Range(0, 17).Select(i => 30 - i)];

    /// <summary>Height of the strip without lashes, and what long ones add, in metres.</summary>
    private const float Line = .0025f, Length = .0066f;

    /// <summary>
    /// How far each row sinks when the eye closes, in metres: as far for short ones as for long ones, as shapes add up. Long ones
    /// then lie on each other as a dark line below the lid, without which closed eyes would be gone from afar.
    /// </summary>
    private static readonly float[] drops = [0, .0054f, .0092f, .0115f];

    /// <summary>How far they are off closed lids: calm upper ones sink below the lower ones, which a smile lifts.</summary>
    private const float Clear = .0036f;

    /// <summary>How far long ones are off the skin around the eye.</summary>
    private const float Off = .003f;

    /// <summary>How much of their picture's height the lashes take. What lies above keeps their roots apart from the tips.</summary>
    public const float Painted = 0.85f;

    /// <param name="longer">How much longer they are than those that people are born with.</param>
    public static BodyPart Build(Skin skin, float longer = 1)
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        AddFringe(skin.LeftLids, -1, skin.Shape.LeftEye.Closed);
        AddFringe(skin.RightLids, 1, skin.Shape.RightEye.Closed);
        int[] both = [.. triangles, .. triangles.Chunk(3).SelectMany(face => face.Reverse())];
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, 1.62f, 0.08f)));
        return BodyPart.Create(Name, [.. points], [.. normals], [.. uvs], both, Skeleton.All("Head", points.Count));

        void AddFringe((int[] Outer, int[] Inner) lids, float side, float closed)
        {
            for (var i = 0; i < edge.Length; i++)
            {
                var along = i / (edge.Length - 1f);
                var (outer, inner) = (skin.Points[lids.Outer[edge[i]]], skin.Points[lids.Inner[edge[i]]]);
                var (root, forward) = (Vector3.Lerp(outer, inner, 0.1f), Vector3.Normalize(outer - inner));
                // the longest ones grow in the outer half
                var full = MathF.Sin(MathF.PI * (0.12f + 0.74f * MathF.Pow(along, 1.3f)));
                var height = (Line + Length * longer * skin.Shape.Lashes) * full;
                for (var row = 0; row < drops.Length; row++)
                {
                    var up = row / (drops.Length - 1f);
                    var place = root
                        + (forward * (0.9f - 0.25f * up) + new Vector3(side * (along - 0.35f) * 0.9f * up, 0.45f + 0.45f * up, 0)) * up * height
                        + (Vector3.UnitZ * Clear - Vector3.UnitY * (full * drops[row] * (1 + longer) / 2)) * closed;
                    // Long ones reach past the fold of the lid, and bend around it.
                    if (longer > 1 && row > 0 && Brows.Foremost(skin, place.Xy()) is { Depth: var fold }) place.Z = MathF.Max(place.Z, fold + Off);
                    points.Add(place);
                    uvs.Add(new(along, up * Painted));
                    if (i == 0 || row == 0) continue;
                    var a = points.Count - 1;
                    triangles.AddRange([a - drops.Length - 1, a - drops.Length, a, a - drops.Length - 1, a, a - 1]);
                }
            }
        }
    }
}
