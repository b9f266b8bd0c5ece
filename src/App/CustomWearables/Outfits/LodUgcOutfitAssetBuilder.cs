/*
 * Turns a stored design into an outfit: it loads the template, picks the design's split for each
 * place, builds these parts side by side, and joins their slots, overlays and recipe entries in
 * one OutfitAsset. Depending on BakeMode a part keeps its live cloth, or the cloth is drawn into
 * textures and let go. All parts write to one BuildData, which also holds every reference that the
 * outfit needs. It goes to the finished outfit, or is disposed when the build fails.
 */
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Builds designs for one level of detail. Each has cloth and meshes' materials of its own, so that designs on one template don't meet.</summary>
public sealed class LodUgcOutfitAssetBuilder(IAssetLoader<UgcTemplateAsset> templateLoader,
    IAssetLoader<UgcElementAsset> elementLoader, IPluroMaterialBuilder pluroMaterialBuilder)
{
    /// <summary>How long clothes wait for their textures. Live cloth gets later what comes later.</summary>
    private const float Patience = 2;

    public enum Mode
    {
        /// <summary>The live cloth is worn.</summary>
        DontBake = 0,

        /// <summary>Each part has a baked material of its own.</summary>
        BakeSplits = 1,

        /// <summary>All parts share one material.</summary>
        MergeSplits = 2,

        /// <summary>All designs share one material.</summary>
        MergeAll = 3,
    }

    /// <summary>All designs that are built say this, whatever was asked for.</summary>
    public string Lod { get; init; } = AssetLod.Mid;

    /// <summary>
    /// Unset it is DontBake, which uses neither Material, Maps nor SplitTextureSettings. The other
    /// modes copy Material, so it must be set for them.
    /// </summary>
    public Mode BakeMode { get; init; }

    /// <summary>What baked materials start from.</summary>
    public Material? Material { get; init; }

    /// <summary>
    /// Used for maps that bring no settings of their own.
    /// </summary>
    public SplitTextureSettings? SplitTextureSettings { get; init; }

    /// <summary>
    /// The order matters: the textures of a part are stored by a map's index here, and a mergeable
    /// material lists its texture properties in the same order.
    /// </summary>
    public IReadOnlyList<BodyMaterialExportMap> Maps { get; init; } = [];

    /// <summary>Put on the cloth before it is baked.</summary>
    public MaterialProperties MapExportingProperties { get; init; } = new();

    /// <summary>
    /// Made at the first use and kept by the builder. It isn't given to BuildData, because
    /// disposing one design would then take the material from all the others.
    /// </summary>
    private PackageMaterial SharedMaterial => field ??= BakedMaterial(Material!.Name, isMergeable: true);

    /// <summary>
    /// Asks each map for the settings that BakeAsync will use for it, its own before the builder's,
    /// so that the area is measured only when some map needs it.
    /// </summary>
    private bool UsesSurfacePixelDensity => Maps.Any(map => (map.splitTextureSettings ?? SplitTextureSettings)?.useSurfacePixelDensity == true);

    /// <summary>The caller's; null when there is no design or no template for it. Parts that are missing, or none of the template, are left out.</summary>
    public async Task<OutfitAsset?> BuildOutfitAssetAsync(string wearableId, Wearable? wearable, OutfitAssetMetadata metadata)
    {
        if (wearable?.Splits == null) return null;
        var templateRef = await templateLoader.LoadAsync(wearable.TemplateId, AssetLod.Mid);
        // From here on the template's reference belongs to the build, which gives it back if
        // anything below throws.
        if (templateRef.Item is not { } template) return null;
        var build = new BuildData();
        build.Refs.Add(templateRef);
        try
        {
            build.ComponentCreators.AddRange(template.ComponentCreators);
            // Chosen once, before the parts, so that they share it. Null means that each part sees
            // to its own material.
            var shared = BakeMode switch
            {
                Mode.DontBake or Mode.BakeSplits => null,
                Mode.MergeSplits => build.Own(BakedMaterial(Models.UgcTemplate.IdOf(wearable.TemplateId), isMergeable: true)),
                Mode.MergeAll => SharedMaterial,
                _ => throw new InvalidOperationException($"There is no bake mode {BakeMode}."),
            };
            // Designs come from strangers, too, and could name the same part hundreds of times.
            var parts = template.Data.Splits
                .Select(place => wearable.Splits.Find(split => place.Elements.Any(element => element.ElementId == split?.ElementId))).OfType<Split>().ToArray();
            // Parts has at most one split for each place of the template. If 300 splits name one
            // element of a single place, the first is built and the others are left. Only the
            // first leftover is logged, so such a design can't flood the log.
            if (wearable.Splits.Except(parts).FirstOrDefault() is { } other) ReportMissing(other);
            // WhenAll ends only when every part has ended, even if one fails, so the catch below
            // never disposes a build to which parts are still adding. The lists fill in the order
            // in which the parts get ready.
            await Task.WhenAll(parts.Select(split => BuildSplitAsync(split, shared, build)));
            var recipe = build.Own(BuildBodyWardrobeRecipe(template, metadata.Species, build.Entries));
            recipe.Name = $"{wearable.TemplateId}({wearableId})";
            return new(Lod, metadata, recipe, [.. build.SlotAssets], [.. build.OverlayAssets], [.. build.ComponentCreators], build);
        }
        catch
        {
            build.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Must come after all parts, since it copies the entries. A species without data for the
    /// template's slot suppresses nothing.
    /// </summary>
    internal static WardrobeRecipe BuildBodyWardrobeRecipe(UgcTemplateAsset template, string? species, IEnumerable<RecipeEntry> entries) => new()
    {
        WardrobeSlot = template.Data.Slot!,
        Entries = [.. entries],
        Hides = template.MeshHideAssets,
        SuppressedSlots = MoxariSpecies.GetOutfitSlotsData(species)?.TryGetSlot(template.Data.Slot!, out var slot) == true ? [.. slot.SuppressedSlots] : [],
    };

    private async Task BuildSplitAsync(Split split, PackageMaterial? shared, BuildData build)
    {
        // A part whose element is missing is logged and left out, and the rest is still built. An
        // exception, however, ends the whole build.
        if (!(BakeMode == Mode.DontBake ? await AddLiveSplitAsync(split, build) : await BakeSplitAsync(split, shared, build))) ReportMissing(split);
    }

    private static void ReportMissing(Split split) =>
        CrashReporter.LogError($"[{nameof(LodUgcOutfitAssetBuilder)}] couldn't load split element asset with ID: {split.ElementId}");

    private async Task<bool> AddLiveSplitAsync(Split split, BuildData build)
    {
        if (await OutfitAssetElement.BuildAsync(elementLoader, pluroMaterialBuilder, split.ElementId, split.MaterialVersion) is not { } element) return false;
        // The element goes into the build at once, so that it is released even if a later step
        // fails.
        build.Refs.Add(CreateRef.FromDisposable(element));
        build.ComponentCreators.AddRange(element.ComponentCreators);
        build.SlotAssets.AddRange(element.Slots);
        // Live slots name no overlays, as the cloth is already their material. Baked ones name the
        // overlay of their part.
        build.Entries.AddRange(element.Slots.Select(slot => new RecipeEntry(slot.Name, [])));
        var applying = element.PluroMaterial.ApplySplitAsync(split);
        applying.Forget();
        // Goes on after 2 seconds at the latest, while the styling itself runs on.
        await applying.EndsWithin(Patience);
        return true;
    }

    private async Task<bool> BakeSplitAsync(Split split, PackageMaterial? shared, BuildData build)
    {
        var elementRef = await elementLoader.LoadAsync(split.ElementId, AssetLod.Mid);
        if (elementRef.Item is not { } element) return false;
        build.Refs.Add(elementRef);
        build.ComponentCreators.AddRange(element.ComponentCreators);
        // The cloth gets a reference of its own through New, so that it can be let go after baking
        // while the build keeps the element. Its meshes are needed as long as the outfit is.
        var overlay = build.Own(await BakeOverlayAsync(split, elementRef.New(), shared, build));
        build.OverlayAssets.Add(overlay);
        foreach (var slot in element.SlotDataAssets)
        {
            await OperationQueue.EnqueueAsync(OperationCost.Low);
            // All slots of an element share the one overlay and its material.
            build.SlotAssets.Add(build.Own(new SlotDataAsset { Name = slot.Name, MeshData = slot.MeshData, Material = overlay.Material }));
            build.Entries.Add(new(slot.Name, [overlay.Name]));
        }
        return true;
    }

    /// <summary>
    /// Draws the part's cloth into textures and wraps them in an overlay. With a shared material
    /// the textures travel in the overlay, and the material only names the properties they belong
    /// to. Without one they are set on a new material and the overlay carries none.
    /// </summary>
    private async Task<OverlayDataAsset> BakeOverlayAsync(Split split, Ref<UgcElementAsset> elementRef, PackageMaterial? shared, BuildData build)
    {
        // One set of textures covers all slots, so their areas are added: 0.2 and 0.3 give 0.5.
        // The 0 is never read, as then no map asks for the density.
        var area = UsesSurfacePixelDensity ? elementRef.Item!.SlotDataAssets.Sum(slot => slot.GetSquareMetersPerSquareUVs()) : 0;
        // The cloth is needed only until its textures are drawn, and is disposed on return.
        using var cloth = await pluroMaterialBuilder.BuildPluroMaterialAsync(split, elementRef)
            ?? throw new InvalidOperationException($"There is no cloth for {split.ElementId}.");
        var textures = await BakeAsync(split, cloth.Material, area, build);
        if (shared != null) return OverlayOf(split, shared, textures);
        var material = build.Own(BakedMaterial(split.ElementId, isMergeable: false));
        foreach (var (map, texture) in Maps.Zip(textures))
            if (texture != null) material.Template.SetTexture(map.bodyChannel, texture);
        return OverlayOf(split, material, []);
    }

    /// <summary>One for each map, or null for one that nobody said how to store.</summary>
    private async Task<Texture?[]> BakeAsync(Split split, Material cloth, float area, BuildData build)
    {
        // Works on a copy, because removing what this cloth doesn't use would otherwise take it
        // from the parts that follow.
        var properties = MapExportingProperties.Copy();
        properties.RemoveUnusedProperties(cloth);
        properties.WriteValues(cloth);
        var textures = new Texture?[Maps.Count];
        foreach (var (i, map) in Maps.Index())
        {
            var splitSettings = map.splitTextureSettings ?? SplitTextureSettings;
            if (splitSettings?.textureSettings is not { } usual)
            {
                CrashReporter.LogError($"[{nameof(LodUgcOutfitAssetBuilder)}] no texture settings defined for map {map.bodyChannel}");
                // The place in the array stays null, so the textures after it still match their
                // maps.
                continue;
            }
            // The settings are shared by all parts, so the size of this one is written into a
            // copy. Width and height get the same number, which makes the texture square.
            var settings = new TextureSettings();
            settings.CopyFrom(usual);
            if (splitSettings.useSurfacePixelDensity) settings.width = settings.height = splitSettings.surfacePixelDensity.CalculateTexturePixelArea(area);
            if (await map.mapExporter.ExportAsync(cloth, settings) is not { } texture) continue;
            texture.Name = $"{split.ElementId}--{map.bodyChannel}";
            textures[i] = build.Own(texture);
        }
        return textures;
    }

    /// <summary>
    /// Copies Material, so the one that was given stays as it is. Only a mergeable material names
    /// the texture properties that overlays fill.
    /// </summary>
    private PackageMaterial BakedMaterial(string name, bool isMergeable) =>
        new() { Name = name, Template = new(Material!) { Name = name }, TextureProperties = isMergeable ? [.. Maps.Select(map => map.bodyChannel)] : [] };

    private static OverlayDataAsset OverlayOf(Split split, PackageMaterial material, Texture?[] textures) =>
        new() { Name = split.ElementId + "_overlay", Material = material, Textures = textures };

    /// <summary>What a design is built of. It lives as long as the design is worn.</summary>
    private sealed class BuildData : IDisposable
    {
        public List<SlotDataAsset> SlotAssets { get; } = [];

        public List<OverlayDataAsset> OverlayAssets { get; } = [];

        public List<RecipeEntry> Entries { get; } = [];

        public List<IMoxariComponentCreator> ComponentCreators { get; } = [];

        public List<Ref> Refs { get; } = [];

        /// <summary>
        /// Registers what was made and returns it, so that making and owning are one step. What is
        /// made without it isn't released with the design.
        /// </summary>
        public T Own<T>(T made) where T : EngineObject
        {
            Refs.Add(CreateRef.FromEngineObject(made));
            return made;
        }

        public void Dispose()
        {
            foreach (var reference in Refs) reference.Dispose();
            // Emptied, so that a second Dispose releases nothing twice.
            Refs.Clear();
        }
    }
}
