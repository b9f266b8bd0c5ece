using System.Diagnostics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.CustomWearables.Model;

namespace Moxaris.Components.Avatars;

public enum OutfitCollisionType { Open = 0, Closed = 1 }

public enum OutfitCollisionMode { None = 0, Blend = 1, Simulated = 2 }

public enum OutfitHatHairMode { None = 0, Blendshape = 1, Fallback = 2 }

/// <summary>How a wearable meets hair and other wearables.</summary>
public record struct OutfitCollisionData(int Layer, OutfitCollisionType Type, OutfitCollisionMode Mode, OutfitHatHairMode HatHairMode);

public static class OutfitAssetType
{
    /// <summary>A wearable of the catalogue.</summary>
    public const string Static = "static";

    /// <summary>What somebody designed.</summary>
    public const string Ugc = "ugc";

    /// <summary>A template before anybody designs something on it.</summary>
    public const string UgcDefault = "ugc-default";
}

/// <summary>What is known of a wearable before it is loaded. The id alone makes two of them equal.</summary>
public struct OutfitAssetMetadata(string? assetIndexKey, Wearable? ugcWearable) : IEquatable<OutfitAssetMetadata>
{
    public const float UgcwWearableExpirationSeconds = 5;

    private readonly long created = Stopwatch.GetTimestamp();
    private Wearable? ugcWearable = ugcWearable;

    public string? Id { get; set; }

    public string? Slot { get; set; }

    public string? Subcategory { get; set; }

    public string? Species { get; set; }

    /// <summary>Who loads it: see <see cref="OutfitAssetType"/>.</summary>
    public string? Type { get; set; }

    public OutfitCollisionData CollisionData { get; set; }

    /// <summary>Differs between a design and the same design after somebody changed it.</summary>
    public string? AssetIndexKey { get; } = assetIndexKey;

    public readonly bool IsValid => !string.IsNullOrEmpty(Id);

    /// <summary>The document that was handed along, while it is fresh.</summary>
    public Wearable? GetUgcwWearable()
    {
        if (Stopwatch.GetElapsedTime(created).TotalSeconds >= UgcwWearableExpirationSeconds) this.ugcWearable = null;
        return this.ugcWearable;
    }

    public readonly bool Equals(OutfitAssetMetadata other) => Id == other.Id;

    public override readonly bool Equals(object? obj) => obj is OutfitAssetMetadata other && Equals(other);

    public override readonly int GetHashCode() => Id?.GetHashCode() ?? 0;

    public static bool operator ==(OutfitAssetMetadata left, OutfitAssetMetadata right) => left.Equals(right);

    public static bool operator !=(OutfitAssetMetadata left, OutfitAssetMetadata right) => !left.Equals(right);
}

/// <summary>A loaded wearable, ready to be put on.</summary>
public sealed class OutfitAsset(string lod, OutfitAssetMetadata metadata, WardrobeRecipe recipe, SlotDataAsset[] slots,
    OverlayDataAsset[] overlays, IMoxariComponentCreator[]? componentCreators = null, IDisposable? dependencies = null) : IAsset, IDisposable
{
    public string? Id => metadata.Id;

    public string Lod => lod;

    public bool IsDisposed { get; private set; }

    public OutfitAssetMetadata Metadata => metadata;

    public WardrobeRecipe Recipe => recipe;

    public SlotDataAsset[] Slots => slots;

    public OverlayDataAsset[] Overlays => overlays;

    /// <summary>Components that an avatar gets while it wears this.</summary>
    public IMoxariComponentCreator[]? ComponentCreators => componentCreators;

    /// <summary>Features that an avatar gets after each build in which it wears this.</summary>
    public BonusComponentManager[] BonusComponents { get; init; } = [];

    /// <summary>Somebody works on it, and looks at it while doing so.</summary>
    public bool IsBeingDesigned { get; init; }

    /// <summary>Makes the parts known by name for the next build.</summary>
    public void Index()
    {
        if (IsDisposed) return;
        AssetIndex.Add(recipe);
        foreach (var slot in slots) AssetIndex.Add(slot);
        foreach (var overlay in overlays) AssetIndex.Add(overlay);
    }

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        dependencies?.Dispose();
    }
}
