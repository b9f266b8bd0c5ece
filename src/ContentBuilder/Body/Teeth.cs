using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>What shows between open lips: the upper teeth, which follow the bow of the lip above them, and the dark below.</summary>
public static class Teeth
{
    public const string Name = "teeth_geo";

    private const int Rows = 5;

    /// <summary>How far they reach up behind the lip and down, and how far behind it they are, in metres.</summary>
    private const float Above = .006f, Below = .017f, Behind = .0012f;

    /// <summary>The same as a share of the whole height: where the lip ends.</summary>
    public const float LipLine = Below / (Above + Below);

    public static BodyPart Build(Skin skin)
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        // The lip's underside is dark: from afar, what shows of it before open teeth would look like a gap.
        var forward = 0.23f * skin.Shape.Open / 1000;
        for (var column = 0; column < skin.UpperLip.Length; column++)
        {
            var lip = skin.Points[skin.UpperLip[column]];
            for (var row = 0; row < Rows; row++)
            {
                var (across, up) = (2f * column / (skin.UpperLip.Length - 1) - 1, row / (Rows - 1f));
                // Farther down and aside, the cheeks lie closer.
                points.Add(lip + new Vector3(0, float.Lerp(-Below, Above, up),
                    forward * up * (1 - across * across) - Behind - 0.0084f * (1 - up) * (1 - up) - 0.0074f * across * across));
                uvs.Add(new(column / (skin.UpperLip.Length - 1f), up));
                if (row == 0 || column == 0) continue;
                var a = points.Count - 1;
                triangles.AddRange([a, a - Rows - 1, a - 1, a, a - Rows, a - Rows - 1]);
            }
        }
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, point.Y, 0.11f)));
        return BodyPart.Create(Name, [.. points], [.. normals], [.. uvs], [.. triangles], Skeleton.All("Head", points.Count));
    }
}
