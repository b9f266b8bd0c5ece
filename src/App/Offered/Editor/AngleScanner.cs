using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>Where a ray met the cloth, and how this is turned there.</summary>
public readonly record struct VirtualTransform(Vector3 RaycastOrigin, Vector3 RaycastAngle)
{
    public bool MadeContact { get; init; }

    public Vector3 Position { get; init; }

    /// <summary>Brings the world's up to the surface's.</summary>
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    public Vector3 SurfaceNormal { get; init; }

    public float Distance { get; init; } = 1;
}

/// <summary>Shows how cloth lies around a place: a small mark stands on each spot that a ray from the scanner meets, red where it is turned most.</summary>
public sealed class AngleScanner : Component
{
    private const float MarkSize = 0.012f, Delay = 1;

    // With their meshes and materials.
    private readonly List<EngineObject> marks = [];
    private CancellationTokenSource? pending;

    /// <summary>A ray leaves each vertex along its normal.</summary>
    public static List<VirtualTransform> CastFromMesh(Mesh scanner, Matrix4x4 toWorld, TargetCloth cloth) =>
        [.. scanner.Positions.Zip(scanner.Normals, (place, normal) =>
        {
            var found = new VirtualTransform(Vector3.Transform(place, toWorld), Vector3.TransformNormal(normal, toWorld).Normalized());
            if (!cloth.Cast(new(found.RaycastOrigin, found.RaycastAngle * 10), out var hit)) return found;
            var up = cloth.NormalAt(hit);
            return found with
            {
                MadeContact = true,
                Position = hit.Point,
                SurfaceNormal = up,
                Rotation = Rotation.FromTo(Vector3.UnitY, up),
                Distance = hit.Distance,
            };
        })];

    /// <summary>Of those that met something.</summary>
    public static Quaternion GetAverageAngle(IEnumerable<VirtualTransform> results)
    {
        var (sum, count) = (default(Vector4), 0);
        foreach (var result in results.Where(result => result.MadeContact)) (sum, count) = (sum + result.Rotation.AsVector4(), count + 1);
        return count == 0 ? Quaternion.Identity : (sum / count).AsQuaternion();
    }

    /// <summary>Does something a moment later, when a movement has ended. Whoever goes on moving cancels it.</summary>
    public async Task PerformDelay(Action handler)
    {
        CancelDelay();
        var own = pending = new();
        await Waits.Seconds(Delay);
        if (!own.IsCancellationRequested && this.IsAlive()) handler();
    }

    public void CancelDelay() => pending?.Cancel();

    public void ObjectDrawScannerResults(IReadOnlyList<VirtualTransform> results)
    {
        Clear();
        var average = GetAverageAngle(results);
        foreach (var result in results.Where(result => result.MadeContact))
        {
            var mark = new Node("Mark", Node) { Position = result.Position, Rotation = result.Rotation, LocalScale = new Vector3(0.4f, 2, 0.4f) * MarkSize };
            var turned = Math.Min(Rotation.Angle(average, result.Rotation) / 45, 1);
            var (cube, color) = (Mesh.CreateCube(), new Material(Shader.Get("Engine/Unlit")));
            color.SetColor("_Color", Color.Lerp(StyleSheet.Light.Good, StyleSheet.Light.Bad, turned));
            mark.Add<MeshRenderer>(set =>
            {
                set.SetMesh(cube);
                set.SharedMaterial = color;
            });
            marks.AddRange([mark, cube, color]);
        }
    }

    /// <summary>Shows the shape that rays meet, a little before the cloth itself, until the marks are cleared.</summary>
    public void LogMesh(TargetCloth cloth)
    {
        const float Before = 0.003f;
        var points = cloth.Mesh.Positions.Zip(cloth.Mesh.Normals, (point, normal) => Vector3.Transform(point + normal * Before, cloth.ToWorld));
        var shape = new Mesh { Positions = [.. points], Uv = cloth.Mesh.Uv };
        shape.Submeshes.Add(cloth.Mesh.Submeshes[0]);
        shape.RecalculateNormals();
        shape.Apply();
        var color = new Material(Shader.Get("Engine/Lit"));
        color.SetColor("_Color", StyleSheet.Light.Accent);
        var proxy = new Node("Proxy Geo Debug");
        proxy.Add<MeshRenderer>(set =>
        {
            set.SetMesh(shape);
            set.SharedMaterial = color;
        });
        marks.AddRange([proxy, shape, color]);
    }

    public void Clear()
    {
        foreach (var part in marks) part.Destroy();
        marks.Clear();
    }

    protected override void OnDestroyed() => Clear();
}
