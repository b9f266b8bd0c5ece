using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>A loaded part of an avatar.</summary>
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

/// <summary>The caller owns the reference; a missing asset gives a dead one.</summary>
public interface IAssetLoader<TAsset>
{
    Task<Ref<TAsset>> LoadAsync(string? assetId, string lod);
}

/// <summary>The loaders that making and changing avatars needs.</summary>
public sealed record AvatarsContext
{
    public required IAssetLoader<SpeciesAsset> SpeciesLoader { get; set; }
}

/// <summary>What every avatar operation uses that is given no context of its own.</summary>
public static class DefaultAvatarsContext
{
    public static AvatarsContext? Instance { get; set; }
}
