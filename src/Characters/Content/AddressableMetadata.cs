using Moxaris.Engine.Assets;
using Moxaris.Engine.Objects;

namespace Moxaris.Assets;

/// <summary>How people see a catalogue asset in a library.</summary>
public sealed class AddressableMetadata : DataAsset
{
    public string displayName = "";
    public AssetReference? thumbnail;
    public AssetReference? asset;
}

/// <summary>A shelf of such assets, with further shelves in it.</summary>
public sealed class AddressableGroupMetadata : DataAsset
{
    public string displayName = "";
    public AssetReference? thumbnail;
    public List<AddressableGroupMetadata> children = [];
    public List<AddressableMetadata> assets = [];
}
