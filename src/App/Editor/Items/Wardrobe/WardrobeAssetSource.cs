/*
 * Holds the chosen source of clothes and tells listeners when it changes.
 */
namespace Moxaris.WardrobeAssets;

public enum WardrobeAssetSource { MoxarisCmsApi = 0, Addressables = 1 }

/// <summary>Where developers want the clothes from.</summary>
public static class WardrobeAssetSourceUtils
{
    /// <summary>
    /// A reset brings back the default and drops all listeners, without raising the event.
    /// </summary>
    static WardrobeAssetSourceUtils() => ProcessStatics.OnReset(() => (AssetSource, AssetSourceChanged) = (GetDefaultAssetSource(), null));

    public static event Action<WardrobeAssetSource>? AssetSourceChanged;

    public static WardrobeAssetSource AssetSource { get; private set; }

    public static void SetWardrobeSource(WardrobeAssetSource source)
    {
        // Choosing the current source again raises nothing, so listeners hear of real changes
        // only.
        if (source == AssetSource) return;
        AssetSource = source;
        AssetSourceChanged?.Invoke(source);
    }

    public static WardrobeAssetSource GetDefaultAssetSource() => WardrobeAssetSource.MoxarisCmsApi;
}
