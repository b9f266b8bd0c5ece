/*
 * Puts the surfaces, patterns and projected picture of a design on one material, while textures
 * load in any order and later wishes overtake earlier ones. A split is applied region by region,
 * each with a style and its pattern, and then the projected picture follows. Each place on the
 * cloth has a ShownTexture, which loads, holds and releases its texture and tells the caller
 * whether its wish is still the newest; only then are the shader's values written. A texture that
 * can't be had is asked for again in the background.
 */
using Moxaris.Assets;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.CustomWearables.Service;

/// <summary>
/// The cloth of one element, which shows a design and follows its changes. Of several wishes for a region the newest one
/// wins, whichever textures come first. What is loaded shows at once.
/// </summary>
public sealed class PluroMaterial : IDisposable
{
    /// <summary>
    /// The arrays of surfaces, patterns and debugging colours below have four entries to match
    /// this. A higher count needs longer arrays.
    /// </summary>
    public const int RegionCount = PluroShaderMaterialExtensions.MaxRegions;

    /// <summary>The surface of cloth that has none.</summary>
    public const string BaseMaterialResourcePath = "material_base_BASIC_inside";

    private static readonly Color[] debuggingColors = [new(1, 0, 0), new(0, 1, 0), new(0, 0, 1), new(1, 0.92156863f, 0.015686275f)];

    private readonly IAssetsProvider<Texture> materialsProvider = null!, patternsProvider = null!;
    private readonly IAssetsProvider<Texture>? projectedTexturesProvider;
    private readonly ShownTexture[] surfaces = [new(), new(), new(), new()], patterns = [new(), new(), new(), new()];
    private readonly ShownTexture projection = new();
    private readonly RefsCache texturesCache = new();
    private readonly Ref<UgcElementAsset> elementRef;
    /// <summary>
    /// The number of the newest split. An older one that ends late sees the difference and leaves
    /// the colour switch alone.
    /// </summary>
    private int splits;

    /// <summary>Takes the reference over. Without it, or without one of the first two providers, the cloth isn't alive.</summary>
    public PluroMaterial(IAssetsProvider<Texture>? materialsProvider, IAssetsProvider<Texture>? patternsProvider,
        IAssetsProvider<Texture>? projectedTexturesProvider, Ref<UgcElementAsset> elementRef)
    {
        if (elementRef.Item is not { } element || materialsProvider == null || patternsProvider == null)
        {
            // The reference is already ours and must go here, since Dispose does nothing on a
            // cloth that isn't alive.
            elementRef.Dispose();
            return;
        }
        (this.materialsProvider, this.patternsProvider, this.projectedTexturesProvider, this.elementRef) =
            (materialsProvider, patternsProvider, projectedTexturesProvider, elementRef);
        Material = MoxarisShaders.PluroShader!.NewMaterial();
        Material.SetTexture(PluroShaderProperty.AlbedoTransparency, element.AlbedoTransparency);
        Material.SetTexture(PluroShaderProperty.MetallicSmoothness, element.MetallicSmoothness);
        Material.SetTexture(PluroShaderProperty.Normal, element.Normal);
        Material.SetTexture(PluroShaderProperty.RGBAMask, element.RgbaMask);
        foreach (var (i, front) in element.Data.Fronts.Index())
        {
            Material.SetVector(PluroShaderRegionProperty.PatternFrontRight, i, front.Right);
            Material.SetVector(PluroShaderRegionProperty.PatternFrontLeft, i, front.Left);
        }
        (UseDefaultColors, IsAlive) = (true, true);
    }

    /// <summary>Takes over a material that somebody made.</summary>
    public PluroMaterial(IAssetsProvider<Texture>? materialsProvider, IAssetsProvider<Texture>? patternsProvider, Material? material)
    {
        // After this return the material stays the caller's. Otherwise Dispose destroys it.
        if (materialsProvider == null || patternsProvider == null || !material.IsAlive()) return;
        (this.materialsProvider, this.patternsProvider, Material, IsAlive) = (materialsProvider, patternsProvider, material, true);
    }

    public bool IsAlive { get; private set; }

    /// <summary>Not so while one of its textures can't be had.</summary>
    public bool IsWhole => surfaces.Concat(patterns).Append(projection).All(shown => shown.IsWhole);

    /// <summary>
    /// Null in a cloth that was never alive, whatever its type says, and destroyed after Dispose;
    /// look at IsAlive first.
    /// </summary>
    public Material Material { get; } = null!;

    /// <summary>Shows the colours that the element was made in, and not those of the regions.</summary>
    public bool UseDefaultColors
    {
        get => Material.GetFloat(PluroShaderProperty.CustomColors) == 0;
        set => Material.SetFloat(PluroShaderProperty.CustomColors, value ? 0 : 1);
    }

    /// <summary>
    /// The colour switch changes last, so a cloth in its default colours keeps them until regions
    /// and picture are done. If split 2 starts while split 1 loads, split 1 finds splits at 2, not
    /// 1, and skips the switch.
    /// </summary>
    public async Task ApplySplitAsync(Split split)
    {
        var own = ++splits;
        await ApplyRegionsAsync(split.Regions);
        await ApplyProjectedTexturesAsync(split.ProjectedTextures);
        if (IsAlive && own == splits) UseDefaultColors = split.UseDefaultColors;
    }

    /// <summary>
    /// Loads the regions side by side. Numbers 1, 2, 1 read backwards give 1, 2, 1, of which
    /// DistinctBy keeps the first two: the last region 1, and region 2. Null entries do nothing.
    /// </summary>
    public async Task ApplyRegionsAsync(IEnumerable<Region?>? regions)
    {
        if (!IsAlive || regions == null) return;
        // Regions may exchange their textures, which stay loaded meanwhile.
        texturesCache.CacheReferences(surfaces.Concat(patterns).Select(shown => shown.Reference), createNew: true);
        // Of several for one place the last shows: the others needn't be loaded.
        await Task.WhenAll(regions.Reverse().DistinctBy(region => region?.RegionNumber).Select(ApplyRegionAsync).ToArray());
        texturesCache.ReleaseCache();
    }

    /// <summary>
    /// Numbers start at 1 and indexes at 0: number 4 becomes index 3, and number 0 becomes -1,
    /// which is ignored.
    /// </summary>
    public Task ApplyRegionAsync(Region? region) => region == null ? Task.CompletedTask : ApplyStyleAsync(region.Style, region.RegionNumber - 1);

    /// <param name="regionIndex">From 0 on. One that there isn't is ignored.</param>
    public async Task ApplyStyleAsync(Style? style, int regionIndex)
    {
        if (!IsAlive || style == null || regionIndex is < 0 or >= RegionCount) return;
        try
        {
            // False means that a later style took this place or the cloth was disposed, so colour,
            // scale and pattern are left alone too. Without an id, or while the texture can't be
            // had, the base surface is used.
            if (!await surfaces[regionIndex].LoadAsync(style.SurfaceTextureId, materialsProvider, ShowSurface, BaseMaterialResourcePath)) return;
            Material.SetColor(PluroShaderRegionProperty.Color, regionIndex, style.Color);
            ShowSurface();
            Material.SetFloat(PluroShaderRegionProperty.MaterialScale, regionIndex, style.SurfaceScale);
            if (style.Pattern != null) await ApplyPatternAsync(style.Pattern, regionIndex);
            else ClearPattern(regionIndex);
        }
        catch (Exception exception)
        {
            // Logged and not thrown, so that a failure in one region doesn't keep
            // ApplyRegionsAsync from finishing the others and releasing its cache.
            CrashReporter.LogError($"PluroMaterial's ApplyStyleAsync couldn't apply style for region index {regionIndex} with exception: {exception}.");
        }

        // Also handed to LoadAsync, which calls it when a missing texture comes late. It reads
        // Reference at the time of the call.
        void ShowSurface() => Material.SetTexture(PluroShaderRegionProperty.Material, regionIndex, surfaces[regionIndex].Reference.Item);
    }

    /// <inheritdoc cref="ApplyStyleAsync"/>
    public async Task ApplyPatternAsync(Pattern? pattern, int regionIndex)
    {
        if (!IsAlive || pattern == null || regionIndex is < 0 or >= RegionCount) return;
        // Patterns have no replacement for a missing texture. The numbers below are set even then,
        // so that only the texture has to follow later.
        if (!await patterns[regionIndex].LoadAsync(pattern.TextureId, patternsProvider, ShowPattern)) return;
        Material.SetFloat(PluroShaderRegionProperty.PatternDuotone, regionIndex, pattern.Type == PatternType.Duotone ? 1 : 0);
        Material.SetFloat(PluroShaderRegionProperty.PatternWholeAt, regionIndex,
            pattern.Type == PatternType.Picture ? TemplateService.PatternScaleRange.Default : 0);
        ShowPattern();
        Material.SetFloat(PluroShaderRegionProperty.PatternRotation, regionIndex, pattern.Rotation);
        Material.SetFloat(PluroShaderRegionProperty.PatternScale, regionIndex, pattern.Scale);
        Material.SetVector(PluroShaderRegionProperty.PatternOffset, regionIndex, new(pattern.Offset, 0, 0));
        Material.SetFloat(PluroShaderRegionProperty.PatternHue, regionIndex, pattern.Hue);
        Material.SetFloat(PluroShaderRegionProperty.PatternSaturation, regionIndex, pattern.Saturation);
        Material.SetFloat(PluroShaderRegionProperty.PatternGain, regionIndex, pattern.Gain);
        Material.SetFloat(PluroShaderRegionProperty.PatternDuoContrast, regionIndex, pattern.DuoContrast);
        Material.SetColor(PluroShaderRegionProperty.PatternDuoColor1, regionIndex, pattern.DuoColor1);
        Material.SetColor(PluroShaderRegionProperty.PatternDuoColor2, regionIndex, pattern.DuoColor2);

        void ShowPattern() => Material.SetTexture(PluroShaderRegionProperty.PatternTexture, regionIndex, patterns[regionIndex].Reference.Item);
    }

    /// <summary>Shows the first one. Without any, the picture that was shown stays.</summary>
    public async Task ApplyProjectedTexturesAsync(IReadOnlyList<ProjectedTexture>? projectedTextures)
    {
        if (!IsAlive || projectedTexturesProvider == null) return;
        // Without a first entry, a picture still on its way is given up, but the shown one keeps
        // its reference. The copy serves as the key: if the caller changes its object later, the
        // next comparison is with the old values and not with the same object.
        if (projectedTextures is not [{ } wanted, ..]) projection.Keep();
        else if (await projection.LoadAsync(wanted.DeepCopy(), projectedTexturesProvider, ShowProjection)) ShowProjection();
    }

    /// <summary>Takes the picture off the cloth.</summary>
    public void ClearProjectedTexture()
    {
        if (!IsAlive) return;
        projection.Dispose();
        Material.SetTexture(PluroShaderProperty.DecalAlbedoTransparency, null);
    }

    /// <summary>The same element with each region in a colour of its own. It is the caller's.</summary>
    public async Task<PluroMaterial> CreateRegionDebuggingMaterialAsync()
    {
        // The new cloth releases its own reference, hence New. The constructor turns the default
        // colours on, so they are turned off here to let the region colours show.
        var material = new PluroMaterial(materialsProvider, patternsProvider, projectedTexturesProvider, elementRef.New()) { UseDefaultColors = false };
        for (var i = 0; i < RegionCount; i++) await material.ApplyStyleAsync(new() { Color = debuggingColors[i] }, i);
        return material;
    }

    public void Dispose()
    {
        if (!IsAlive) return;
        IsAlive = false;
        // The material goes before the textures it shows. Disposing those also makes running loads
        // drop their results, and the callers waiting for them return without touching the
        // material.
        Material.Destroy();
        elementRef.Dispose();
        foreach (var shown in (ShownTexture[])[projection, .. surfaces, .. patterns]) shown.Dispose();
        texturesCache.ReleaseCache();
    }

    private void ClearPattern(int regionIndex)
    {
        patterns[regionIndex].Dispose();
        Material.SetTexture(PluroShaderRegionProperty.PatternTexture, regionIndex, null);
    }

    private void ShowProjection()
    {
        Material.SetTexture(PluroShaderProperty.DecalAlbedoTransparency, projection.Reference.Item);
        if (!projection.Reference.IsAlive) CrashReporter.LogError("<color=red>something wrong with downloaded projected texture</color>");
    }

    /// <summary>A texture in its place on the cloth.</summary>
    private sealed class ShownTexture : IDisposable
    {
        private object? key;
        /// <summary>
        /// The newest load. Whoever wishes for the same key meanwhile waits for this one and starts
        /// no other.
        /// </summary>
        private Task loading = Task.CompletedTask;
        /// <summary>
        /// Also true after a load for null, as nothing is missing then. A replacement leaves it
        /// false.
        /// </summary>
        private bool isFound;
        /// <summary>
        /// Loads and callers are numbered apart: two wishes for the same key share one load, yet
        /// only the later caller may go on.
        /// </summary>
        private int loads, wishes;

        public Ref<Texture> Reference { get; private set; }

        public bool IsWhole => key == null || isFound;

        /// <summary>What is there stays until the new one has come, or turned out to be missing.</summary>
        /// <param name="show">Called when one that couldn't be had comes after all.</param>
        /// <returns>False when somebody wished for something later, and does what is left to do.</returns>
        public async Task<bool> LoadAsync(object? key, IAssetsProvider<Texture> provider, Action show, string? inPlaceOfNone = null)
        {
            var wish = ++wishes;
            if (key is "") key = null;
            // A key that is loading or found isn't loaded again. A missing one is, and the new
            // load ends the background asking of the old. The first wish for null loads too, since
            // isFound starts false, and so brings the replacement.
            if (!IsShown(key) || (loading.IsCompleted && !isFound)) (this.key, loading) = (key, ReplaceAsync(key, provider, show, inPlaceOfNone));
            await loading;
            return wish == wishes;
        }

        /// <summary>Whatever is on its way isn't wanted any more.</summary>
        public void Keep()
        {
            // The two steps make a running load discard its texture and its callers get false.
            // Reference stays as it is.
            loads++;
            wishes++;
            (key, isFound) = (null, false);
        }

        public void Dispose()
        {
            Keep();
            Reference.Dispose();
        }

        /// <summary>
        /// Each wish for a picture brings a fresh copy, so Equals might not recognise it.
        /// </summary>
        private bool IsShown(object? key) => key is ProjectedTexture picture ? picture.IsEquivalentTo(this.key as ProjectedTexture) : Equals(key, this.key);

        private async Task ReplaceAsync(object? key, IAssetsProvider<Texture> provider, Action show, string? inPlaceOfNone)
        {
            var load = ++loads;
            isFound = false;
            var texture = key == null ? default : await Reported.OrDefault(() => provider.LoadAssetAsync(key));
            // Settled before the replacement is loaded, which would otherwise pass for the wished
            // texture and end the search for it.
            var isFoundNow = key == null || texture.IsAlive;
            if (load == loads && !texture.IsAlive && inPlaceOfNone != null) texture = await ResourcesUtility.LoadAssetAsync<Texture>(inPlaceOfNone);
            // A newer load may have begun during either await. Nobody else holds this texture
            // then, so it is released here.
            if (load != loads)
            {
                texture.Dispose();
                return;
            }
            Reference.Dispose();
            (Reference, isFound) = (texture, isFoundNow);
            if (!isFoundNow) ShowLate(load, key!, provider, show).Forget();
        }

        /// <summary>
        /// Asks until the texture comes, a newer load begins or ServiceManager.Ended stops it. True
        /// from the function ends the asking.
        /// </summary>
        private async Task ShowLate(int load, object key, IAssetsProvider<Texture> provider, Action show)
        {
            await AskAgain.After(Clock.RealTime + AskAgain.FirstPause, ServiceManager.Ended);
            await AskAgain.UntilDone(async () =>
            {
                if (load != loads) return true;
                var texture = await Reported.OrDefault(() => provider.LoadAssetAsync(key));
                if (load != loads || !texture.IsAlive)
                {
                    texture.Dispose();
                    // True when the load is out of date; false asks again after the texture failed
                    // to come.
                    return load != loads;
                }
                Reference.Dispose();
                (Reference, isFound) = (texture, true);
                // The caller of LoadAsync has long gone on, so the texture must be put on the
                // cloth from here.
                show();
                return true;
            }, ServiceManager.Ended);
        }
    }
}
