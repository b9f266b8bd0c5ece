using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.CustomWearables.Service;

/// <summary>Shows designs by themselves, without an avatar. The caller owns what it gets.</summary>
public interface IWearableRenderer
{
    Task<IWearableRender> RenderWearableAsync(Wearable? wearable);

    /// <summary>Null when there is no such element.</summary>
    Task<IElementRender?> RenderElementAsync(string elementId, string? materialVersion);

    /// <summary>Takes the reference over.</summary>
    Task<IElementRender?> RenderElementAsync(Ref<UgcElementAsset> elementRef, string? materialVersion);
}
