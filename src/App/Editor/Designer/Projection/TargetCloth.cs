using System.Numerics;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// The piece that is being designed, as it hangs on the avatar at one moment. Nothing else keeps rays off, so that a picture is whole under
/// hair and hands, too. Any thread may cast them.
/// </summary>
/// <param name="mesh">What the collider has.</param>
public sealed class TargetCloth(RayTargets targets, Mesh mesh, Matrix4x4 toWorld)
{
    private readonly int[] corners = mesh.Submeshes[0];

    public Mesh Mesh => mesh;

    public Matrix4x4 ToWorld => toWorld;

    /// <summary>How many times the whole texture would lie beside itself on a metre of the cloth.</summary>
    public float TexturesPerMetre => field > 0 ? field : field = Measure();

    /// <summary>Finds what lies between the ray's place and the end of its direction.</summary>
    public bool Cast(Ray ray, out RayHit hit) => targets.Cast(ray.Org, ray.Dir, out hit, ray.Dir.Length());

    public Bounds Bounds => Bounds.Of([.. corners.Select(corner => mesh.Positions[corner])]).Transform(toWorld);

    /// <summary>Smooth across the triangles.</summary>
    public Vector3 NormalAt(RayHit hit)
    {
        var (first, weights) = (hit.Triangle * 3, hit.Corners);
        var normal = mesh.Normals[corners[first]] * weights.X + mesh.Normals[corners[first + 1]] * weights.Y + mesh.Normals[corners[first + 2]] * weights.Z;
        return Vector3.TransformNormal(normal, toWorld).Normalized();
    }

    private float Measure()
    {
        var (onTexture, onCloth) = (0f, 0f);
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (a, b, c) = (corners[i], corners[i + 1], corners[i + 2]);
            var (across, up) = (mesh.Uv[b] - mesh.Uv[a], mesh.Uv[c] - mesh.Uv[a]);
            onTexture += MathF.Abs(across.X * up.Y - across.Y * up.X);
            onCloth += Vector3.Cross(mesh.Positions[b] - mesh.Positions[a], mesh.Positions[c] - mesh.Positions[a]).Length();
        }
        return MathF.Sqrt(onTexture / Math.Max(onCloth, 1e-9f));
    }
}
