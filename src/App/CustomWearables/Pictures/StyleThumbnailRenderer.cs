using System.Numerics;
using Moxaris.Assets;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Maths;

namespace Moxaris.CustomWearables.Service;

/// <summary>Takes pictures of whole styles, each on a ball of cloth. Equal styles share one.</summary>
public sealed class StyleThumbnailRenderer(IAssetsProvider<Texture> materialsProvider, IAssetsProvider<Texture> patternsProvider) : IDisposable
{
    private const int ThumbnailSize = 256, KeptThumbnails = 200;

    /// <summary>What fits a garment is too fine for a ball.</summary>
    private const float ScaleMultiplier = 0.4f;

    private static readonly Quaternion turn = Rotation.FromEuler(14, 150, 0);

    /// <summary>Where pictures stand on the ball, which is seen from there.</summary>
    private static readonly Vector4 front = new(0.667f, 0.577f, 0, 0.2f);

    private readonly PictureBooth booth = new();
    private readonly PictureCache<int> thumbnails = new(KeptThumbnails);
    private Node? ball;

    /// <summary>The caller's reference.</summary>
    public Task<Ref<Texture>> RenderStyleThumbnailAsync(Style style)
    {
        var isWhole = false;
        return thumbnails.TextureAsync(style.ComputeHash(), async () =>
        {
            (var picture, isWhole) = await RenderAsync(style.DeepCopy());
            return picture;
        }, () => isWhole);
    }

    /// <summary>Pictures that somebody holds stay.</summary>
    public void ReleaseCache() => thumbnails.Clear();

    public void Dispose() => ReleaseCache();

    private async Task<(Ref<Texture> Picture, bool IsWhole)> RenderAsync(Style style)
    {
        using var cloth = new PluroMaterial(materialsProvider, patternsProvider, Samples.Cloth());
        cloth.Material.SetVector(PluroShaderRegionProperty.PatternFrontRight, 0, front);
        cloth.Material.SetVector(PluroShaderRegionProperty.PatternFrontLeft, 0, front);
        style.SurfaceScale *= ScaleMultiplier;
        if (style.Pattern is { Type: not PatternType.Picture } pattern) pattern.Scale *= ScaleMultiplier;
        await cloth.ApplyStyleAsync(style, 0);
        if (!ball.IsAlive()) ball = Samples.Ball();
        ball.Get<MeshRenderer>()!.SharedMaterial = cloth.Material;
        return (CreateRef.FromEngineObject(booth.Take(ball, "style_thumbnail", ThumbnailSize, 1, Vector3.Transform(new(0, 0, -2), turn), turn)), cloth.IsWhole);
    }
}
