using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Service;

/// <summary>A design by itself. Of several that are applied the last one shows, whatever loads first.</summary>
public sealed class WearableRender(IWearableRenderer renderer, Node? parent) : WearableRenderBase, IWearableRender
{
    private readonly Node root = new(nameof(WearableRender), parent);
    private readonly HashSet<string> soloElementIds = [];
    private bool regionDebugging;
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
        RenderedElementIds.Clear();
        ShowDisplayed();
        await Task.WhenAll((wearable.Splits ?? []).Select(split => RenderSplitAsync(split, apply)).ToArray());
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
        IsAlive = false;
        foreach (var element in ElementRenders.Values) element.Dispose();
        ElementRenders.Clear();
        RenderedElementIds.Clear();
        root.Destroy();
    }

    protected override bool IsDisplayed(string elementId) => base.IsDisplayed(elementId) && (soloElementIds.Count == 0 || soloElementIds.Contains(elementId));

    private async Task RenderSplitAsync(Split? split, int apply)
    {
        if (split?.ElementId is not { } id) return;
        if (!ElementRenders.TryGetValue(id, out var element))
        {
            element = await renderer.RenderElementAsync(id, split.MaterialVersion);
            if (element == null) return;
            if (!IsAlive || !ElementRenders.TryAdd(id, element))
            {
                element.Dispose();
                if (!IsAlive) return;
                element = ElementRenders[id];
            }
            element.RegionDebugging = regionDebugging;
            if (element.Root is { } shown)
            {
                shown.IsActive = false;
                shown.SetParent(root, keepWorldPlacement: false);
                shown.SetLayerRecursive(root.Layer);
            }
        }
        if (apply != applies) return;
        RenderedElementIds.Add(id);
        ShowDisplayed();
        await element.ApplySplitAsync(split);
    }

    private void ShowDisplayed()
    {
        foreach (var (id, element) in ElementRenders)
            if (element.Root is { } shown) shown.IsActive = IsDisplayed(id);
    }
}
