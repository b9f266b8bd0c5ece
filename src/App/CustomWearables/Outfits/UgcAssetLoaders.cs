/*
 * Loads templates and elements of designed clothes by the same steps. The data service first says
 * what an id stands for, then the content is loaded under the id in that answer, and the shaders
 * follow if there is a service for them. The finished asset is tied to the reference of its
 * content. Templates come through the cache of the base class, while elements are loaded directly
 * and have their exceptions caught here.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>All levels of detail are one and the same.</summary>
/// <param name="shaderlessService">Null where all materials bring their shaders.</param>
public sealed class UgcTemplateLoader(IAssetsService assetsService,
    IUgcTemplateDataService templateDataService, IShaderlessAssetService? shaderlessService = null)
    : CachedAssetRefLoader<string, UgcTemplateAsset>, IAssetLoader<UgcTemplateAsset>
{
    /// <summary>
    /// The level of detail is left out of the key, so requests for different levels share one
    /// entry. A null id becomes "", which ValidateKey refuses.
    /// </summary>
    public Task<Ref<UgcTemplateAsset>> LoadAsync(string? assetId, string lod) => CachedLoadAssetAsync(assetId ?? "");

    protected override bool ValidateKey(string key) => key.Length > 0;

    /// <summary>
    /// Each missing step ends in an empty reference. Exceptions aren't caught here but go on to the
    /// base class.
    /// </summary>
    protected override async Task<Ref<UgcTemplateAsset>> LoadAssetAsync(string key)
    {
        if (await templateDataService.FetchTemplateDataAsync(key) is not { } data) return default;
        var content = await assetsService.LoadAssetAsync<UgcTemplate>(data.TemplateId);
        if (content.Item.OrNull() is not { } template) return default;
        // The reference that comes back replaces the first one, so the asset depends on the
        // content that has its shaders.
        if (shaderlessService != null) content = await shaderlessService.LoadShadersAsync(content);
        return CreateRef.FromDependentResource(new UgcTemplateAsset(data, [.. template.MeshHideAssets],
            [.. template.Extras.OfType<IMoxariComponentCreator>()]), content);
    }
}

/// <summary>All levels of detail are one and the same. What can't be loaded is reported and missing.</summary>
/// <inheritdoc cref="UgcTemplateLoader"/>
public sealed class UgcElementLoader(IAssetsService assetsService, IUgcTemplateDataService templateDataService,
    IShaderlessAssetService? shaderlessService = null) : IAssetLoader<UgcElementAsset>
{
    public async Task<Ref<UgcElementAsset>> LoadAsync(string? assetId, string lod)
    {
        try
        {
            if (await templateDataService.FetchElementDataAsync(assetId) is not { } data) return default;
            var content = await assetsService.LoadAssetAsync<ElementContainer>(data.ElementId);
            if (content.Item.OrNull() is not { } element) return default;
            if (shaderlessService != null) content = await shaderlessService.LoadShadersAsync(content);
            // Awaited before the textures are read from the element in the next statement.
            await ((IHasLatePictures)element).DecodeAsync();
            return CreateRef.FromDependentResource(new UgcElementAsset(AssetLod.Mid, data, element.AlbedoTransparency, element.MetallicSmoothness,
                element.Normal, element.RgbaMask, [.. element.SlotDataAssets], [.. element.Extras.OfType<IMoxariComponentCreator>()]), content);
        }
        catch (Exception exception)
        {
            // A failure looks like an unknown element to the caller, namely an empty reference;
            // only the log tells them apart.
            CrashReporter.LogError($"UgcElementLoader's LoadAsync couldn't load asset {assetId} with exception: {exception}.");
            return default;
        }
    }
}
