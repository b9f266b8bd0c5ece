using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Assets;

/// <summary>An asset of a loaded catalogue.</summary>
internal sealed class CatalogLocation(CatalogEntry entry, AssetType type, string path) : IResourceLocation
{
    public CatalogEntry Entry => entry;

    public AssetType Type => type;

    /// <summary>Where the file can be fetched.</summary>
    public string Path => path;

    public string PrimaryKey => entry.Address;

    public Type ResourceType => type.Type;

    /// <summary>A picture can be had as a texture and as a sprite.</summary>
    public bool CanBe(Type? wanted) =>
        wanted == null || ResourceType.IsAssignableTo(wanted) || ResourceType == typeof(Texture) && wanted == typeof(Sprite);

    public override string ToString() => entry.Address;
}
