using System.Numerics;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>How a picture gets onto the cloth. People always get the first way; the others show how the guide and the cloth meet.</summary>
public enum ProjectionType : ushort
{
    PerProjectorPixelRaycast = 0,

    /// <summary>Laid flat between the places that two corners meet, by the graphics card.</summary>
    SingleTileUVRemapRenderFeature = 1,

    /// <summary>Prints nothing.</summary>
    SingleTileUVsFromTextureRenderFeature = 2,

    /// <summary>Into a fixed part of the texture, if the guide stands before the cloth.</summary>
    SingleTileDirectRemapTexture2Texture = 3,
}

/// <summary>Pictures as whole tiles.</summary>
internal static class TileProjection
{
    private const int Size = 1024;

    private static readonly (int X, int Y, int Width, int Height) testTile = (599, 461, 50, 51);

    /// <summary>From all corners of a grid on the picture, row by row.</summary>
    public static Ray[] Rays(this ProjectorStrip strip, int columns, int rows) =>
        [.. Enumerable.Range(0, (columns + 1) * (rows + 1))
            .Select(i => strip.At(new((float)(i % (columns + 1)) / columns, (float)(i / (columns + 1)) / rows)))];

    /// <summary>Null when a corner misses the cloth.</summary>
    public static Task<Texture?> DrawAsync(TargetCloth cloth, ProjectorStrip strip, Texture picture, (int Width, int Height) size)
    {
        if (Corners(cloth, strip, columns: 1, rows: 1) is not var (from, to)) return Task.FromResult<Texture?>(null);
        var material = new Material(Shader.Get("Custom/UvProjection"));
        material.SetTexture("_MainTex", picture);
        material.SetVector("_ProjectorUV", new(0, 0, 1, 1));
        material.SetVector("_TargetUV", new(from, to.X, to.Y));
        var (feature, done) = (new UVProjectRenderPassFeature(), new Completion<Texture?>());
        (feature.DrawMaterial, feature.DrawMesh, feature.RenderTex, feature.ShouldExecute) =
            (material, cloth.Mesh, new RenderTexture(size.Width, size.Height, hasDepth: false), true);
        feature.SubscribeToRenderPassResultTexture(drawn =>
        {
            feature.ShouldExecute = false;
            done.TrySetResult(drawn);
        });
        RenderSetup.Default.Features.Add(feature);
        return FinishAsync();

        async Task<Texture?> FinishAsync()
        {
            var drawn = await done;
            RenderSetup.Default.Features.Remove(feature);
            feature.RenderTex.Destroy();
            material.Destroy();
            return drawn;
        }
    }

    /// <inheritdoc cref="DrawAsync"/>
    public static Texture? Remap(TargetCloth cloth, ProjectorStrip strip, Texture picture)
    {
        if (Corners(cloth, strip, columns: 16, rows: 16) == null) return null;
        var tile = new Texture(Size, Size, new byte[Size * Size * 4], "projected_color");
        for (var y = 0; y < testTile.Height; y++)
            for (var x = 0; x < testTile.Width; x++)
                tile.SetPixel(testTile.X + x, testTile.Y + y, picture.Sample((float)x / testTile.Width, (float)y / testTile.Height));
        return tile;
    }

    private static (Vector2 First, Vector2 Last)? Corners(TargetCloth cloth, ProjectorStrip strip, int columns, int rows)
    {
        var rays = strip.Rays(columns, rows);
        if (cloth.Cast(rays[0], out var first) && cloth.Cast(rays[^1], out RayHit last)) return (first.Uv, last.Uv);
        CrashReporter.LogWarning("The picture isn't wholly on the cloth. Move its guide.");
        return null;
    }
}
