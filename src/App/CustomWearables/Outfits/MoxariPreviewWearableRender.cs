/*
 * Shows a changing design on an avatar that is already there. ApplyWearableAsync gets the live
 * elements, styles their cloth and sets the wanted garment; if that isn't worn yet, DressAsync
 * builds and equips it, in a single loop that later calls join. Elements are kept between calls,
 * so new colours need no new outfit. Clothes that had to give way wait in a list until
 * TakeOffAsync puts them back, and DisposeAsync does this at the end before it lets go of the
 * elements.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.CustomWearables.Service;

/// <summary>
/// A design on a living avatar. New colours, surfaces and patterns show at once; only another piece has the avatar built
/// anew. At the end the avatar wears again what it wore before.
/// </summary>
public sealed class MoxariPreviewWearableRender(ISpeciesMoxariController moxariController,
    IAssetsController<OutfitAsset> outfitController, NonBakedUgcOutfitAssetBuilder ugcAssetBuilder)
    : WearableRenderBase, IWearableRender
{
    /// <summary>How long a new piece waits for its textures.</summary>
    private const float Patience = 0.15f;

    /// <summary>
    /// Holds tasks and not results, so that calls that overlap wait for the same element instead of
    /// building it twice.
    /// </summary>
    private readonly Dictionary<string, Task<OutfitAssetElement?>> elements = [];
    /// <summary>
    /// References to the clothes that gave way. They keep those clothes loaded until they are put
    /// on again.
    /// </summary>
    private readonly List<Ref<OutfitAsset>> displaced = [];
    /// <summary>
    /// ApplyWearableAsync sets what is wanted. Only dressing and undressing change what is worn.
    /// </summary>
    private Garment wanted = new("", []), worn = new("", []);
    /// <summary>
    /// The loop that runs now, or the last one. It starts as completed, so that the first design
    /// begins one.
    /// </summary>
    private Task dressing = Task.CompletedTask;
    private int applies;

    /// <summary>Which pieces of a template are worn.</summary>
    private sealed record Garment(string TemplateId, OutfitAssetElement[] Elements)
    {
        /// <summary>
        /// Compares the elements one by one. The record's own equality compares the arrays as
        /// objects, and so tells apart two garments of the same pieces.
        /// </summary>
        public bool IsSameAs(Garment other) => TemplateId == other.TemplateId && Elements.SequenceEqual(other.Elements);
    }

    /// <summary>It has none of its own.</summary>
    public Node? Root => null;

    public bool RegionDebugging
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    /// <summary>Of several the last one is worn. The others end with it, or earlier.</summary>
    public async Task ApplyWearableAsync(Wearable? wearable)
    {
        if (!IsAlive || wearable == null) return;
        // A number for this call. If call 2 begins while call 1 waits for its elements, applies is
        // 2 when they arrive, and call 1 leaves without touching anything.
        var apply = ++applies;
        var splits = (wearable.Splits ?? []).Where(split => !string.IsNullOrEmpty(split?.ElementId)).ToArray();
        var pieces = await Task.WhenAll(splits.Select(split => GetElementAsync(split.ElementId, split.MaterialVersion)).ToArray());
        if (!IsAlive || apply != applies) return;
        RenderedElementIds.Clear();
        RenderedElementIds.UnionWith(pieces.OfType<OutfitAssetElement>().Select(piece => piece.Id));
        // Begins before the dressing, so that a new piece has a chance to appear with its
        // textures. Elements that couldn't be loaded have no render and are passed over.
        var styling = Task.WhenAll(
            splits.Select(split => ElementRenders.GetValueOrDefault(split.ElementId)?.ApplySplitAsync(split) ?? Task.CompletedTask).ToArray());
        // Pieces that couldn't be loaded are left out, and the others are still worn.
        wanted = new(Models.UgcTemplate.AddressOf(wearable.TemplateId), [.. pieces.OfType<OutfitAssetElement>()]);
        if (!IsWorn(wanted))
        {
            if (!styling.IsCompleted) await styling.EndsWithin(Patience);
            // If a loop is running, it finds the new garment by itself when it next looks at what
            // is wanted. Awaiting it also hands its failure to this caller.
            if (dressing.IsCompleted) dressing = DressAsync();
            await dressing;
        }
        await styling;
    }

    /// <summary>The live cloth of a piece. It shows pictures that aren't stored yet, too.</summary>
    public PluroMaterial? ClothOf(string? elementId) =>
        elementId != null && elements.GetValueOrDefault(elementId) is { IsCompletedSuccessfully: true, Result: { } element } ? element.PluroMaterial : null;

    public void SetElementIdSoloRendered(string elementId, bool soloRendered) => throw new NotSupportedException();

    public void SetElementIdsSoloRendered(IEnumerable<string> elementIds, bool soloRendered) => throw new NotSupportedException();

    public void ClearAllSoloRenders() => throw new NotSupportedException();

    /// <summary>
    /// Returns at once. Who needs the avatar in its former clothes awaits DisposeAsync.
    /// </summary>
    public void Dispose() => DisposeAsync().Forget();

    /// <summary>Ends when the avatar is dressed as before.</summary>
    public async Task DisposeAsync()
    {
        if (!IsAlive) return;
        // Set before anything is awaited: a second call then does nothing, and a running loop
        // stops at its next check.
        IsAlive = false;
        try
        {
            // Whoever asked for it hears of its failure.
            await dressing.Settled();
            if (!moxariController.Moxari.IsDisposed && worn.Elements.Length > 0)
            {
                await TakeOffAsync();
                await moxariController.RebuildMoxariAsync();
            }
        }
        finally
        {
            // Comes after the undressing, because until then the avatar wears the cloth of these
            // elements.
            foreach (var reference in displaced) reference.Dispose();
            foreach (var element in ElementRenders.Values) element.Dispose();
            // Elements that are still being built are disposed when they are ready, without
            // holding up this method.
            foreach (var building in elements.Values) DisposeAsync(building).Forget();
            ElementRenders.Clear();
            RenderedElementIds.Clear();
        }

        static async Task DisposeAsync(Task<OutfitAssetElement?> building) => (await building)?.Dispose();
    }

    /// <summary>
    /// Asks the controller as well, since somebody else may have taken the garment off. A garment
    /// without pieces has no asset to ask for.
    /// </summary>
    private bool IsWorn(Garment garment) => garment.IsSameAs(worn) && (garment.Elements.Length == 0 || outfitController.IsAssetEquipped(garment.TemplateId));

    private async Task<OutfitAssetElement?> GetElementAsync(string id, string? materialVersion)
    {
        // A failed task is removed again below, but only if it is still the one stored, so that a
        // newer attempt survives.
        if (!elements.TryGetValue(id, out var building)) elements[id] = building = ugcAssetBuilder.BuildElementAsync(id, materialVersion);
        OutfitAssetElement? element = null;
        try
        {
            element = await building;
        }
        finally
        {
            // The next one tries again.
            if (element == null && elements.GetValueOrDefault(id) == building) elements.Remove(id);
        }
        // Several callers may wait for one element, and only the first adds its render. After the
        // end none is added, as nobody would dispose it.
        if (element == null) CrashReporter.LogError($"[{nameof(MoxariPreviewWearableRender)}] couldn't render element: {id}");
        else if (IsAlive && !ElementRenders.ContainsKey(id))
            ElementRenders[id] = new ElementRender(element.RegionCount, default, element.PluroMaterial, Bounds.Of([.. element.Vertices]), element.Vertices);
        return element;
    }

    /// <summary>One change at a time, until the avatar wears what is wanted.</summary>
    private async Task DressAsync()
    {
        if (moxariController is UnifiedMoxariController avatar) await avatar.PrepareToWearLessAsync();
        while (IsAlive && !moxariController.Moxari.IsDisposed && !IsWorn(wanted))
        {
            // Remembered, because wanted can change during each of the awaits below.
            var next = wanted;
            var asset = next.Elements.Length == 0 ? default
                : await ugcAssetBuilder.BuildOutfitAssetAsync(next.TemplateId, moxariController.Moxari.Species, next.Elements);
            // Something newer is wanted, or the preview has ended: the outfit was never put on, so
            // it is disposed here, and the loop looks again.
            if (next != wanted || !IsAlive)
            {
                asset.Dispose();
                continue;
            }
            if (asset.IsAlive && next.TemplateId == worn.TemplateId && outfitController.IsAssetEquipped(worn.TemplateId))
            {
                // It takes the place of its former version, and nothing else has to give way.
                await outfitController.EquipAssetAsync(asset);
            }
            else
            {
                // First the old clothes come back, then the new garment displaces what it must.
                // The list thus refers to one garment at a time.
                await TakeOffAsync();
                if (asset.IsAlive) await PutOnAsync(asset);
            }
            var isMissing = !asset.IsAlive && next.Elements.Length > 0;
            // Without a template worn stays empty, as TakeOffAsync left it. The avatar is still
            // rebuilt in its former clothes before the exception, which also keeps the loop from
            // trying forever.
            if (!isMissing) worn = next;
            await moxariController.RebuildMoxariAsync();
            if (isMissing) throw new InvalidOperationException($"There is no template {next.TemplateId}.");
        }
    }

    private async Task PutOnAsync(Ref<OutfitAsset> asset)
    {
        // What will give way is known only afterwards, so everything worn is held first and what
        // is still worn is released again. With a hat, a shirt and shoes, a new garment that
        // replaces the shirt leaves just the shirt in the list.
        foreach (var id in outfitController.EquippedAssetIds.ToArray())
            if (outfitController.TryGetEquippedAsset(id, out var before)) displaced.Add(before);
        await EquipAsync(asset, takesOff: true);
        foreach (var reference in displaced.Where(before => outfitController.IsAssetEquipped(before.Item?.Id)).ToArray())
        {
            displaced.Remove(reference);
            reference.Dispose();
        }
    }

    /// <param name="takesOff">What would hide it gives way.</param>
    private Task EquipAsync(Ref<OutfitAsset> asset, bool takesOff)
    {
        if (moxariController is not UnifiedMoxariController avatar) return outfitController.EquipAssetAsync(asset);
        // Only this kind of controller has the setting. The former value returns as soon as
        // EquipAssetAsync has handed back its task.
        var before = avatar.UnequipSuppressingOutfitAssets;
        avatar.UnequipSuppressingOutfitAssets = takesOff;
        try
        {
            return outfitController.EquipAssetAsync(asset);
        }
        finally
        {
            avatar.UnequipSuppressingOutfitAssets = before;
        }
    }

    /// <summary>What had to give way comes back, unless somebody dressed the avatar otherwise meanwhile.</summary>
    private async Task TakeOffAsync()
    {
        // Asked first, because the steps below change the answer, and it decides whether the
        // former clothes return.
        var isStillWorn = outfitController.IsAssetEquipped(worn.TemplateId);
        if (isStillWorn) await outfitController.UnequipAssetAsync(worn.TemplateId);
        worn = new("", []);
        // Emptied before the clothes are handed over, so that DisposeAsync doesn't release them as
        // well.
        Ref<OutfitAsset>[] before = [.. displaced];
        displaced.Clear();
        foreach (var reference in before)
        {
            if (isStillWorn) await EquipAsync(reference, takesOff: false);
            else reference.Dispose();
        }
    }
}
