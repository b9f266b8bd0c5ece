using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// The guide that carries a picture to the cloth: a strip of a cylinder's wall. Its node stands in the middle of the strip and looks away
/// from the cloth; the axis lies behind it. A ray leads from each place of the picture towards the axis, so the picture goes round what
/// stands there. What one sees of the guide lies where the rays meet the cloth.
/// </summary>
public sealed class CylinderMeshGenerator : Component
{
    /// <summary>Of the longer side of a picture, in metres.</summary>
    public const float Size = 0.16f;

    /// <summary>How far before the cloth the guide lies.</summary>
    private const float Gap = 0.002f;

    private readonly Mesh mesh = new() { Name = "Guide" };

    /// <summary>Rays draw together on their way to the axis. Were it near, a picture would narrow wherever the cloth falls back, as above a chest.</summary>
    public float Radius { get; set; } = 1;

    public float Length { get; set; } = Size;

    public float WrapDegrees { get; set; } = float.RadiansToDegrees(Size);

    /// <summary>Parts of the strip around the axis.</summary>
    public int Subdivisions { get; set; } = 24;

    /// <summary>Parts of the strip along the axis.</summary>
    public int LengthwiseSubdivisions { get; set; } = 24;

    /// <summary>Hidden, it still throws its picture.</summary>
    public bool IsVisible { get => Get<MeshRenderer>()!.Enabled; set => Get<MeshRenderer>()!.Enabled = value; }

    /// <summary>As the guide stands now.</summary>
    public ProjectorStrip Strip => new(Node.WorldMatrix, Radius, float.DegreesToRadians(WrapDegrees), Length);

    /// <summary>Carries the picture, in its shape.</summary>
    public void Show(Texture picture)
    {
        var size = picture.Size / Math.Max(picture.Width, picture.Height) * Size;
        (WrapDegrees, Length) = (float.RadiansToDegrees(size.X / Radius), size.Y);
        Get<MeshRenderer>()!.SharedMaterial!.SetTexture("_MainTex", picture);
    }

    public void SetFrameColor(Color color) => Get<MeshRenderer>()!.SharedMaterial!.SetColor("_FrameColor", color);

    /// <summary>Shows the picture where it would come to lie. Beside the cloth, it goes on as far away as next to it.</summary>
    public void LieOn(TargetCloth cloth)
    {
        var (strip, toLocal) = (Strip, Node.InverseWorldMatrix);
        var distances = new float[mesh.Positions.Length];
        for (var i = 0; i < distances.Length; i++) distances[i] = cloth.Cast(strip.At(mesh.Uv[i]), out var hit) ? hit.Distance : float.NaN;
        // Halfway along a ray is the strip itself.
        if (distances.All(float.IsNaN)) Array.Fill(distances, strip.At(Vector2.Zero).Dir.Length() / 2);
        while (distances.Any(float.IsNaN)) distances = [.. distances.Select((distance, i) => float.IsNaN(distance) ? Beside(distances, i) : distance)];
        for (var i = 0; i < distances.Length; i++)
        {
            var ray = strip.At(mesh.Uv[i]);
            mesh.Positions[i] = Vector3.Transform(ray.Org + ray.Dir.Normalized() * (distances[i] - Gap), toLocal);
        }
        mesh.Apply();
    }

    /// <summary>Where a place of the picture is shown, from 0 to 1 each way.</summary>
    public Vector3 PointAt(Vector2 place)
    {
        var (column, row) = ((int)MathF.Round(place.X * Subdivisions), (int)MathF.Round(place.Y * LengthwiseSubdivisions));
        return Node.ToWorldPoint(mesh.Positions[row * (Subdivisions + 1) + column]);
    }

    protected override void OnCreated()
    {
        GenerateCylinderMesh();
        Node.Add<MeshRenderer>(strip =>
        {
            strip.SetMesh(mesh);
            (strip.SharedMaterial, strip.CastsShadows) = (new(Shader.Get("Custom/ProjectionGuide")), false);
        });
    }

    protected override void OnReleased() => mesh.Destroy();

    private void GenerateCylinderMesh()
    {
        var (columns, rows) = (Subdivisions + 1, LengthwiseSubdivisions + 1);
        var strip = Strip with { ToWorld = Matrix4x4.Identity };
        var triangles = new List<int>();
        mesh.Uv = [.. Enumerable.Range(0, columns * rows)
            .Select(i => new Vector2((float)(i % columns) / Subdivisions, (float)(i / columns) / LengthwiseSubdivisions))];
        mesh.Positions = [.. mesh.Uv.Select(place => strip.At(place)).Select(ray => ray.Org + ray.Dir / 2)];
        for (var row = 0; row < LengthwiseSubdivisions; row++)
            for (var i = row * columns; i < row * columns + Subdivisions; i++)
                triangles.AddRange([i, i + 1, i + columns, i + columns, i + 1, i + columns + 1]);
        mesh.Submeshes.Clear();
        mesh.Submeshes.Add([.. triangles]);
        mesh.Apply();
    }

    /// <summary>The middle of what is known around a place; none when nothing is.</summary>
    private float Beside(float[] distances, int at)
    {
        var (columns, sum, count) = (Subdivisions + 1, 0f, 0);
        var (column, row) = (at % columns, at / columns);
        for (var y = Math.Max(0, row - 1); y <= Math.Min(LengthwiseSubdivisions, row + 1); y++)
            for (var x = Math.Max(0, column - 1); x <= Math.Min(Subdivisions, column + 1); x++)
                if (distances[y * columns + x] is var distance && !float.IsNaN(distance)) (sum, count) = (sum + distance, count + 1);
        return sum / count;
    }
}

/// <summary>A guide as it stands at one moment. Any thread may ask for its rays.</summary>
/// <param name="Angle">Of the whole strip, in radians.</param>
public readonly record struct ProjectorStrip(Matrix4x4 ToWorld, float Radius, float Angle, float Length)
{
    /// <summary>How far before and behind the strip cloth is met. Further away is the other side of the garment.</summary>
    private const float Reach = CylinderMeshGenerator.Size;

    /// <summary>Of the picture, in metres.</summary>
    public Vector2 Size => new Vector2(Angle * Radius, Length) * new Vector3(ToWorld.M21, ToWorld.M22, ToWorld.M23).Length();

    /// <summary>It begins before the strip, since cloth may bulge through, and leads towards the axis.</summary>
    /// <param name="place">On the picture, from 0 to 1 each way.</param>
    public Ray At(Vector2 place)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI / 2 + (place.X - 0.5f) * Angle);
        var start = new Vector3((Radius + Reach) * cos, (place.Y - 0.5f) * Length, (Radius + Reach) * sin - Radius);
        return new(Vector3.Transform(start, ToWorld), Vector3.TransformNormal(new Vector3(-cos, 0, -sin) * 2 * Reach, ToWorld));
    }
}
