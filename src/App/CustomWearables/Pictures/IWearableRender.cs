using System.Numerics;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables;

/// <summary>A design as it looks, kept up to date while somebody changes it.</summary>
public interface IWearableRender : IDisposable
{
    Node? Root { get; }

    /// <summary>Of what is displayed.</summary>
    Bounds Bounds { get; }

    /// <summary>Shows each region in a colour of its own.</summary>
    bool RegionDebugging { get; set; }

    Task ApplyWearableAsync(Wearable? wearable);

    /// <summary>The box around the turned design.</summary>
    Bounds GetAlignedBounds(Quaternion rotation);

    /// <summary>While any element is shown solo, the others are hidden.</summary>
    void SetElementIdSoloRendered(string elementId, bool soloRendered);

    /// <inheritdoc cref="SetElementIdSoloRendered"/>
    void SetElementIdsSoloRendered(IEnumerable<string> elementIds, bool soloRendered);

    void ClearAllSoloRenders();

    /// <summary>Draws the eye to all regions of the element.</summary>
    void PlayAnimation(string elementId, ValueAnimation animation);

    void StopAnimation(string elementId);

    /// <inheritdoc cref="IElementRender.PlayRegionAnimation"/>
    void PlayRegionAnimation(string elementId, int regionIndex, ValueAnimation animation, bool playAlone);

    void StopRegionAnimation(string elementId, int regionIndex);

    void StopAllAnimations();
}

/// <summary>One element of a design as it looks.</summary>
public interface IElementRender : IDisposable
{
    Node? Root { get; }

    Bounds Bounds { get; }

    /// <summary>Shows the cloth as it is before anybody colours it.</summary>
    bool UseDefaultColors { get; set; }

    /// <inheritdoc cref="IWearableRender.RegionDebugging"/>
    bool RegionDebugging { get; set; }

    Task ApplySplitAsync(Split split);

    Task ApplyRegionsAsync(IEnumerable<Region>? regions);

    Task ApplyRegionAsync(Region? region);

    /// <param name="regionIndex">From 0 on, unlike the numbers in documents.</param>
    Task ApplyStyleAsync(Style? style, int regionIndex);

    /// <inheritdoc cref="IWearableRender.GetAlignedBounds"/>
    Bounds GetAlignedBounds(Quaternion rotation);

    void PlayAnimation(ValueAnimation animation);

    void StopAnimation();

    /// <param name="regionIndex">From 0 on, unlike the numbers in documents.</param>
    /// <param name="playAlone">Stops those of the other regions.</param>
    void PlayRegionAnimation(int regionIndex, ValueAnimation animation, bool playAlone);

    void StopRegionAnimation(int regionIndex);
}
