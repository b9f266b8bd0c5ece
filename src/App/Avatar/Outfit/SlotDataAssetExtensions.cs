/*
 * Tells how large a texture comes out on a garment, by adding up the areas of its triangles in
 * space and on the texture.
 */
using System.Numerics;
using Moxaris.Characters;

namespace Moxaris.Components.Avatars;

public static class SlotDataAssetExtensions
{
    /// <summary>How much surface one whole texture covers. Not a number when nothing of it is mapped.</summary>
    public static float GetSquareMetersPerSquareUVs(this SlotDataAsset? slot)
    {
        if (!slot.IsAlive() || slot.MeshData is not { } mesh) return 0;
        float surface = 0, texture = 0;
        foreach (var triangles in mesh.Submeshes)
        {
            for (var i = 0; i < triangles.Length; i += 3)
            {
                var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                var (t0, t1, t2) = (mesh.Uv0[a], mesh.Uv0[b], mesh.Uv0[c]);
                // Twice the signed area: (0,0), (1,0), (0,1) give 1, so half a texture; mirrored
                // triangles give less than 0.
                var doubled = t0.X * (t1.Y - t2.Y) + t1.X * (t2.Y - t0.Y) + t2.X * (t0.Y - t1.Y);
                // Left out of both sums, or its surface alone would raise the result.
                if (doubled == 0) continue;
                texture += MathF.Abs(doubled) / 2;
                surface += Vector3.Cross(mesh.Vertices[b] - mesh.Vertices[a], mesh.Vertices[c] - mesh.Vertices[a]).Length() / 2;
            }
        }
        return surface / texture;
    }
}
