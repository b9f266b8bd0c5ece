using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>What shows between open lips: a bow with the upper teeth, and the dark below them.</summary>
public static class Teeth
{
    public const string Name = "teeth_geo";

    private const int Columns = 13, Rows = 5;

    public static BodyPart Build()
    {
        var (points, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        var middle = Head.MouthLineMiddle;
        for (var column = 0; column < Columns; column++)
        {
            for (var row = 0; row < Rows; row++)
            {
                var (across, up) = (2f * column / (Columns - 1) - 1, row / (Rows - 1f));
                var x = 0.041f * across;
                points.Add(new(x, middle.Y - 0.011f + 0.028f * up + 0.0095f * across * across, middle.Z - 0.0042f - 12 * x * x));
                uvs.Add(new(column / (Columns - 1f), up));
                if (row == 0 || column == 0) continue;
                var a = points.Count - 1;
                triangles.AddRange([a, a - 1, a - Rows - 1, a, a - Rows - 1, a - Rows]);
            }
        }
        var normals = points.Select(point => Vector3.Normalize(point - new Vector3(0, point.Y, 0.11f)));
        return BodyPart.Create(Name, [.. points], [.. normals], [.. uvs], [.. triangles], Skeleton.All("Head", points.Count));
    }
}
