/*
 * Shows one element of a design by passing splits, regions and styles to its material and by
 * animating single regions. Each region has a colour and a gain animation, found by an index from
 * 0 on, while documents number regions from 1. Changes go through GiveWay first, which stops the
 * animations concerned, and only then to the material. Region debugging puts a second material on
 * the renderers and the animations. Disposal ends the animations before the materials go.
 */
using System.Numerics;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Service;

/// <summary>Owns what it is given.</summary>
/// <param name="gameObjectRef">Empty when the cloth is worn by somebody.</param>
/// <inheritdoc/>
public sealed class ElementRender(int regionCount, Ref<Node> gameObjectRef,
    PluroMaterial pluroMaterial, Bounds bounds, IReadOnlyList<Vector3> vertices) : IElementRender
{
    private readonly RegionColorAnimation[] colorAnimations =
        [.. Enumerable.Range(0, regionCount).Select(region => new RegionColorAnimation(pluroMaterial.Material, region))];
    private readonly RegionGainAnimation[] patternAnimations =
        [.. Enumerable.Range(0, regionCount).Select(region => new RegionGainAnimation(pluroMaterial.Material, region))];
    /// <summary>
    /// Made when debugging is first switched on, then kept until Dispose.
    /// </summary>
    private PluroMaterial? debuggingPluroMaterial;
    private bool regionDebugging;

    public int RegionCount => regionCount;

    public bool IsAlive { get; private set; } = true;

    public Node? Root => IsAlive ? gameObjectRef.Item.OrNull() : null;

    public Bounds Bounds => bounds;

    public bool UseDefaultColors
    {
        get => pluroMaterial.UseDefaultColors;
        set => pluroMaterial.UseDefaultColors = value;
    }

    public bool RegionDebugging
    {
        get => regionDebugging;
        set
        {
            // The setter returns before the material is shown, but the getter tells the new value
            // at once, as the field is set before the first wait.
            if (value != regionDebugging && IsAlive) SetRegionDebuggingAsync(value).Forget();
        }
    }

    public Task ApplySplitAsync(Split split)
    {
        GiveWay(split.Regions);
        return pluroMaterial.ApplySplitAsync(split);
    }

    public Task ApplyRegionsAsync(IEnumerable<Region>? regions)
    {
        // Copied because the regions are gone through twice, here and by the material, and a lazy
        // sequence might run anew. Null is handed on as null.
        Region[]? wanted = regions == null ? null : [.. regions];
        GiveWay(wanted);
        return pluroMaterial.ApplyRegionsAsync(wanted);
    }

    public Task ApplyRegionAsync(Region? region)
    {
        GiveWay([region]);
        return pluroMaterial.ApplyRegionAsync(region);
    }

    public Task ApplyStyleAsync(Style? style, int regionIndex)
    {
        if (!Has(regionIndex)) return Task.CompletedTask;
        // GiveWay reads nothing but the number, so a bare region will do: index 0 becomes number
        // 1.
        GiveWay([new() { RegionNumber = regionIndex + 1 }]);
        return pluroMaterial.ApplyStyleAsync(style, regionIndex);
    }

    /// <summary>
    /// Turns each vertex instead of the corners of the box, which gives a tighter box but costs a
    /// pass over the whole mesh with each call.
    /// </summary>
    public Bounds GetAlignedBounds(Quaternion rotation) => Bounds.Of([.. vertices.Select(vertex => Vector3.Transform(vertex, rotation))]);

    public void PlayAnimation(ValueAnimation animation)
    {
        for (var region = 0; region < regionCount; region++) PlayRegionAnimation(region, animation, playAlone: false);
    }

    public void StopAnimation()
    {
        for (var region = 0; region < regionCount; region++) StopRegionAnimation(region);
    }

    public void PlayRegionAnimation(int regionIndex, ValueAnimation animation, bool playAlone)
    {
        if (!Has(regionIndex)) return;
        // Without playAlone the condition fails at once, and the other regions keep playing.
        for (var region = 0; playAlone && region < regionCount; region++)
            if (region != regionIndex) StopRegionAnimation(region);
        var hasPattern = pluroMaterial.Material.GetTexture(PluroShaderRegionProperty.PatternTexture, regionIndex) != null;
        // The gain animation is for regions with a pattern. Those without one, and all regions
        // during debugging, use the colour animation.
        IMaterialAnimation playing = regionDebugging || !hasPattern ? colorAnimations[regionIndex] : patternAnimations[regionIndex];
        playing.PlayAsync(animation, ignoreIfPlaying: true).Forget();
    }

    public void StopRegionAnimation(int regionIndex)
    {
        // Both are stopped, since the region may have gained or lost its pattern after the
        // animation began.
        if (!Has(regionIndex)) return;
        colorAnimations[regionIndex].Stop();
        patternAnimations[regionIndex].Stop();
    }

    public void Dispose()
    {
        if (!IsAlive) return;
        // Set first, so that a debugging switch still waiting for its material sees it and
        // disposes of what it made.
        IsAlive = false;
        foreach (var animation in colorAnimations.Concat<IMaterialAnimation>(patternAnimations)) animation.StopNoRestore();
        gameObjectRef.Dispose();
        pluroMaterial.Dispose();
        debuggingPluroMaterial?.Dispose();
    }

    private bool Has(int regionIndex) => regionIndex >= 0 && regionIndex < regionCount;

    /// <summary>What moves the eye would put back values from before the change.</summary>
    private void GiveWay(IEnumerable<Region?>? regions)
    {
        // During debugging the animations run on the debugging material, which these changes don't
        // touch.
        if (regionDebugging) return;
        foreach (var region in regions ?? [])
        {
            // Number 0 would be index -1; such regions are skipped.
            if (region == null || !Has(region.RegionNumber - 1)) continue;
            colorAnimations[region.RegionNumber - 1].StopNoRestore();
            patternAnimations[region.RegionNumber - 1].StopNoRestore();
        }
    }

    private async Task SetRegionDebuggingAsync(bool isOn)
    {
        regionDebugging = isOn;
        if (isOn && debuggingPluroMaterial == null)
        {
            var made = await pluroMaterial.CreateRegionDebuggingMaterialAsync();
            // It may be gone, or switched on a second time, by now.
            if (!IsAlive || debuggingPluroMaterial != null) made.Dispose();
            else debuggingPluroMaterial = made;
            if (!IsAlive) return;
        }
        // Goes by the field, not by isOn: if debugging is switched on and off again while the
        // material is being made, the first call then shows the normal one.
        var shown = regionDebugging ? debuggingPluroMaterial!.Material : pluroMaterial.Material;
        foreach (var renderer in Root?.GetAllBelow<MeshRenderer>(includeInactive: true) ?? [])
            renderer.SharedMaterials = [.. renderer.SharedMaterials.Select(_ => shown)];
        // Needed even where Root is null, as the animations write to a material and not to a
        // renderer.
        foreach (var animation in colorAnimations.Concat<IMaterialAnimation>(patternAnimations)) animation.Material = shown;
    }
}
