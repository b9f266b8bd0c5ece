using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The balls of the eyes. On the texture, the pupil is in the middle and the white around it.</summary>
public static class Eyes
{
    public const string Left = "eye_L_geo", Right = "eye_R_geo";

    private const int Columns = 24;

    /// <summary>Rings from the pupil backwards, in degrees; what lies further behind nobody sees.</summary>
    private static readonly float[] Rings = [8, 16, 23, 27, 36, 50, 68, 90];

    /// <summary>The cornea stands out a little over the iris, which ends at this angle.</summary>
    private const float Iris = 25, Bulge = .0007f;

    public static BodyPart Build(string name)
    {
        var middle = Skeleton.Joint(name == Left ? "LeftEye" : "RightEye");
        var (points, uvs, triangles) = (new List<Vector3> { middle + Vector3.UnitZ * (Eyelids.Radius + Bulge) },
            new List<Vector2> { new(0.5f) }, new List<int>());
        foreach (var angle in Rings)
        {
            var (away, front) = MathF.SinCos(float.DegreesToRadians(angle));
            var size = Eyelids.Radius + Bulge * MathF.Pow(MathF.Max(0, 1 - angle * angle / (Iris * Iris)), 0.7f);
            for (var column = 0; column < Columns; column++)
            {
                var (sin, cos) = MathF.SinCos(column * MathF.Tau / Columns);
                points.Add(middle + new Vector3(cos * away, sin * away, front) * size);
                // seen from the front, u grows to the viewer's right
                uvs.Add(new(0.5f - cos * angle / 180, 0.5f + sin * angle / 180));
            }
        }
        for (var column = 0; column < Columns; column++)
        {
            var next = (column + 1) % Columns;
            triangles.AddRange([0, 1 + column, 1 + next]);
            for (var ring = 0; ring < Rings.Length - 1; ring++)
            {
                var (a, b) = (1 + ring * Columns + column, 1 + ring * Columns + next);
                triangles.AddRange([a, a + Columns, b + Columns, a, b + Columns, b]);
            }
        }
        return BodyPart.Create(name, [.. points], [.. points.Select(point => Vector3.Normalize(point - middle))], [.. uvs], [.. triangles],
            Skeleton.All(name == Left ? "LeftEye" : "RightEye", points.Count));
    }

    /// <summary>The four directions in which an eye can look without its bone.</summary>
    public static void AddLooks(BodyPart eye)
    {
        var side = eye.Name == Left ? "Left" : "Right";
        var middle = Skeleton.Joint(side + "Eye");
        foreach (var look in Variations.Looks)
        {
            // inwards is to the character's right for the left eye
            var turn = Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(look.Outwards * (side == "Left" ? -1 : 1)),
                float.DegreesToRadians(-look.Up), 0);
            eye.Mesh.BlendShapes.Add(BlendShape.FromAll($"{eye.Name}_blendShape.{look.Name}{side}",
                [.. eye.Mesh.Vertices.Select(point => middle + Vector3.Transform(point - middle, turn) - point)],
                [.. eye.Mesh.Normals.Select(normal => Vector3.Transform(normal, turn) - normal)]));
        }
    }
}
