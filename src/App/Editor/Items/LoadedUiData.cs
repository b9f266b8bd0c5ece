namespace Moxaris.MetadataProviders.Base;

/// <summary>An item that shows one loaded thing, and releases it.</summary>
public abstract class LoadedUiData<TAsset>(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<TAsset> asset)
    : AssetUiBaseData(displayName, assetId, isNftAsset, isEditable) where TAsset : class
{
    public override bool IsComplete => asset.IsAlive;

    /// <summary>Null when it couldn't be loaded, and once the item is released.</summary>
    protected TAsset? Asset => asset.Item;

    protected override void OnDispose() => asset.Dispose();
}

/// <summary>An item that is no more than its picture.</summary>
public abstract class SpriteUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Sprite> thumbnail)
    : LoadedUiData<Sprite>(displayName, assetId, isNftAsset, isEditable, thumbnail)
{
    /// <summary>Some have no picture.</summary>
    public override bool IsComplete => true;

    public Sprite? Thumbnail => Asset;
}
