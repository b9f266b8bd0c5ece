using Moxaris.UiDataProviders;

namespace Moxaris.MetadataProviders.Base;

/// <summary>What all items have in common.</summary>
public abstract class AssetUiBaseData(string displayName, string assetId, bool isNftAsset, bool isEditable) : IAssetUiData
{
    public virtual string DisplayName { get; set; } = displayName;

    /// <summary>The id under which the provider lists the item.</summary>
    public virtual string AssetId { get; set; } = assetId;

    public virtual bool IsNftAsset { get; set; } = isNftAsset;

    /// <summary>Picking it again opens it; a colour of the user's own can be deleted as well.</summary>
    public virtual bool IsEditable { get; set; } = isEditable;

    /// <summary>False for one whose asset couldn't be loaded. Let it go, and the next one who asks gets it built anew.</summary>
    public virtual bool IsComplete => true;

    public void Dispose() => OnDispose();

    protected abstract void OnDispose();
}
