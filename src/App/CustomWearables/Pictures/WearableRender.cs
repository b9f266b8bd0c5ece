/*
 * Shows one design under a root node and lets it change in place. Applying a design loads the
 * elements that are lacking, records which ids belong to it, switches nodes on or off, and then
 * hands each element its split. Elements stay when the design changes, so a later one with the
 * same ids reuses them. Solo ids narrow what is shown and outlast a change of design.
 */
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Service;

/// <summary>A design by itself. Of several that are applied the last one shows, whatever loads first.</summary>
public sealed class WearableRender(IWearableRenderer renderer, Node? parent) : WearableRenderBase, IWearableRender
{
    private readonly Node root = new(nameof(WearableRender), parent);
    private readonly HashSet<string> soloElementIds = [];
    private bool regionDebugging;
    /// <summary>
    /// Number of the newest apply. If a second call starts while the first still loads, the first
    /// finds 2 instead of its own 1 after the wait and leaves the display alone.
    /// </summary>
    private int applies;

    public Node? Root => IsAlive ? root : null;

    public bool RegionDebugging
    {
        get => regionDebugging;
        set
        {
            regionDebugging = value;
            foreach (var element in ElementRenders.Values) element.RegionDebugging = value;
        }
    }

    public async Task ApplyWearableAsync(Wearable? wearable)
    {
        if (!IsAlive || wearable == null) return;
        var apply = ++applies;
        root.Name = $"{nameof(WearableRender)}: {wearable.TemplateId}";
        Split[] splits = [.. (wearable.Splits ?? []).Where(split => split?.ElementId != null)];
        // What is shown stays until all that takes its place has come, so that there is no hole meanwhile.
        await Task.WhenAll(splits.Select(LoadAsync).ToArray());
        if (!IsAlive || apply != applies) return;
        // An element that could not be made has no entry, and the lookup by id below would throw
        // for it.
        splits = [.. splits.Where(split => ElementRenders.ContainsKey(split.ElementId!))];
        RenderedElementIds.Clear();
        RenderedElementIds.UnionWith(splits.Select(split => split.ElementId!));
        ShowDisplayed();
        await Task.WhenAll(splits.Select(split => ElementRenders[split.ElementId!].ApplySplitAsync(split)).ToArray());
    }

    public void SetElementIdSoloRendered(string elementId, bool soloRendered) => SetElementIdsSoloRendered([elementId], soloRendered);

    public void SetElementIdsSoloRendered(IEnumerable<string> elementIds, bool soloRendered)
    {
        if (soloRendered) soloElementIds.UnionWith(elementIds);
        else soloElementIds.ExceptWith(elementIds);
        ShowDisplayed();
    }

    public void ClearAllSoloRenders()
    {
        soloElementIds.Clear();
        ShowDisplayed();
    }

    public void Dispose()
    {
        if (!IsAlive) return;
        // Set before the elements go, so that a load that ends later disposes of its element
        // instead of adding it.
        IsAlive = false;
        foreach (var element in ElementRenders.Values) element.Dispose();
        ElementRenders.Clear();
        RenderedElementIds.Clear();
        root.Destroy();
    }

    protected override bool IsDisplayed(string elementId) => base.IsDisplayed(elementId) && (soloElementIds.Count == 0 || soloElementIds.Contains(elementId));

    private async Task LoadAsync(Split split)
    {
        var id = split.ElementId!;
        if (ElementRenders.ContainsKey(id) || await renderer.RenderElementAsync(id, split.MaterialVersion) is not { } element) return;
        // The id is tested again after the wait, because another apply, or a second split with the
        // same id, may have added it meanwhile.
        if (!IsAlive || !ElementRenders.TryAdd(id, element))
        {
            element.Dispose();
            return;
        }
        element.RegionDebugging = regionDebugging;
        if (element.Root is not { } made) return;
        // Stays hidden until ShowDisplayed runs, even if the apply that loaded it is outdated by
        // then.
        made.IsActive = false;
        made.SetParent(root, keepWorldPlacement: false);
        made.SetLayerRecursive(root.Layer);
    }

    private void ShowDisplayed()
    {
        foreach (var (id, element) in ElementRenders)
            if (element.Root is { } shown) shown.IsActive = IsDisplayed(id);
    }
}
