using System.Numerics;
using Moxaris.Components.Shaders;

namespace Moxaris.CustomWearables.Service;

/// <summary>Pieces of cloth to show surfaces and styles on. All of them is the first region.</summary>
internal static class Samples
{
    public static Material Cloth()
    {
        var cloth = MoxarisShaders.PluroShader!.NewMaterial();
        cloth.SetTexture(PluroShaderProperty.RGBAMask, new Texture(1, 1, [255, 0, 0, 0], isLinear: true));
        cloth.SetFloat(PluroShaderProperty.CustomColors, 1);
        return cloth;
    }

    /// <summary>Its way around is twice as long as that from pole to pole, so textures are there twice.</summary>
    public static Node Ball()
    {
        var ball = Mesh.CreateSphere(64);
        ball.Uv = [.. ball.Uv.Select(at => at with { X = at.X * 2 })];
        ball.RecalculateTangents();
        return Make("Ball", ball, null);
    }

    /// <summary>One metre wide, and a little higher in the middle.</summary>
    public static Node Cushion(Material cloth)
    {
        const int Parts = 24;
        const float Height = 0.22f;
        var mesh = new Mesh { Name = "Cushion", Positions = new Vector3[(Parts + 1) * (Parts + 1)], Uv = new Vector2[(Parts + 1) * (Parts + 1)] };
        var triangles = new List<int>();
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var at = new Vector2(i % (Parts + 1), i / (Parts + 1)) / Parts;
            var rise = 16 * at.X * (1 - at.X) * at.Y * (1 - at.Y);
            mesh.Uv[i] = at;
            mesh.Positions[i] = new(at.X - 0.5f, at.Y - 0.5f, -Height * MathF.Sqrt(rise));
            if (i % (Parts + 1) < Parts && i / (Parts + 1) < Parts) triangles.AddRange([i, i + Parts + 1, i + 1, i + 1, i + Parts + 1, i + Parts + 2]);
        }
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateNormals();
        mesh.RecalculateTangents();
        return Make("Cushion", mesh, cloth);
    }

    private static Node Make(string name, Mesh mesh, Material? cloth)
    {
        var node = new Node(name, null, active: false);
        node.Add<MeshRenderer>(renderer =>
        {
            renderer.SetMesh(mesh);
            renderer.SharedMaterial = cloth;
            // There is nothing else that it could fall on.
            renderer.CastsShadows = false;
        });
        return node;
    }
}
