namespace Moxaris.Components.Avatars;

/// <summary>A loaded part of an avatar. The id tells what it is: two with the same one are equal.</summary>
public interface IAsset
{
    string? Id { get; }

    string Lod { get; }
}

public static class AssetLod
{
    public const string Default = "mid";
    public const string Low = "low";
    public const string Mid = "mid";
    public const string High = "high";
}

public sealed class AssetEqualityComparer<TAsset> : IEqualityComparer<TAsset> where TAsset : IAsset
{
    public bool Equals(TAsset? x, TAsset? y) => x?.Id == y?.Id;

    public int GetHashCode(TAsset? asset) => asset?.Id?.GetHashCode() ?? 0;
}

/// <summary>The caller owns the reference; a missing asset gives a dead one.</summary>
public interface IAssetLoader<TAsset>
{
    Task<Ref<TAsset>> LoadAsync(string? assetId, string lod);
}

/// <summary>For assets that are loaded for the slot they go into.</summary>
public interface ISlottedAssetLoader<TAsset>
{
    Task<Ref<TAsset>> LoadAsync(string? assetId, string? slotId, string lod);
}

public sealed class ColorAsset(string? id, Color color) : IAsset
{
    public string? Id => id;

    public string Lod => AssetLod.Mid;

    public Color Color => color;
}

public sealed class MaterialAsset(string? id, string lod, Material? material) : IAsset
{
    public string? Id => id;

    public string Lod => lod;

    public Material? Material => material;
}

public sealed class Texture2DAsset(string? id, string lod, Texture? texture) : IAsset
{
    public string? Id => id;

    public string Lod => lod;

    public Texture? Texture => texture;
}

/// <summary>The three colours of one kind of make-up.</summary>
public sealed class MakeupColorAsset(string? id, Color color1, Color color2, Color color3) : IAsset
{
    /// <summary>The colours themselves are the id.</summary>
    public MakeupColorAsset(Color color1, Color color2, Color color3)
        : this($"{color1.ToHex()[1..]}|{color2.ToHex()[1..]}|{color3.ToHex()[1..]}", color1, color2, color3) { }

    public string? Id => id;

    public string Lod => AssetLod.Mid;

    public Color Color1 => color1;

    public Color Color2 => color2;

    public Color Color3 => color3;

    /// <summary>Avatars are stored with the colours themselves, which no catalogue knows. Null for the id of a ready-made one.</summary>
    public static MakeupColorAsset? FromColors(string id) =>
        id.Split('|') is [var first, var second, var third] && Color.TryParseHex("#" + first, out var color1)
        && Color.TryParseHex("#" + second, out var color2) && Color.TryParseHex("#" + third, out var color3) ? new(id, color1, color2, color3) : null;

    public override string ToString() => id ?? new MakeupColorAsset(color1, color2, color3).Id!;
}
