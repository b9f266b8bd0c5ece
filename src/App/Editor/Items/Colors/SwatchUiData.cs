using Moxaris.MetadataProviders.Base;

namespace Moxaris.UiDataProviders.ColorPresets;

/// <summary>An item that is drawn as a swatch, with a material of its own.</summary>
public abstract class SwatchUiData<TAsset>(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<TAsset> asset)
    : LoadedUiData<TAsset>(displayName, assetId, isNftAsset, isEditable, asset) where TAsset : class
{
    private Material? iconMaterial;

    protected abstract Shader ColorShader { get; }

    /// <summary>Images draw the swatch with it.</summary>
    public Material GetMaterial()
    {
        iconMaterial ??= new(ColorShader);
        SetupMaterial(iconMaterial, Asset);
        return iconMaterial;
    }

    protected abstract void SetupMaterial(Material material, TAsset? data);

    protected override void OnDispose()
    {
        base.OnDispose();
        iconMaterial?.Destroy();
    }
}
