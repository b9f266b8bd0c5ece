/*
 * Keeps a stack of idle cells for each template under one parent node. A picker takes a cell with
 * GetFromPool, gets its view from the component cache, and hands the cell back with the same
 * template, since that alone decides on which stack it lands. Resetting the process's statics
 * empties everything.
 */
namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>The cells that no picker needs at the moment, by their templates. All pickers of the process share them.</summary>
public static class ItemPickerCellPool
{
    /// <summary>
    /// A template gets its entry on the first request, even while its stack is empty. ReturnToPool
    /// goes by that entry.
    /// </summary>
    private static readonly Dictionary<ItemPickerCellView, Stack<Node>> pools = [];
    private static readonly Dictionary<Node, ItemPickerCellView?> componentCache = [];
    private static Node? poolParent;

    static ItemPickerCellPool() => ProcessStatics.OnReset(Dispose);

    private static Node PoolParent
    {
        get
        {
            // The node may have died while the field still holds it, so being set is not enough.
            if (poolParent.IsAlive()) return poolParent;
            poolParent = new("Item Picker Pool");
            Scenes.Keep(poolParent);
            return poolParent;
        }
    }

    public static Node GetFromPool(ItemPickerCellView template)
    {
        if (!pools.TryGetValue(template, out var idle)) pools[template] = idle = [];
        if (idle.TryPop(out var cell))
        {
            cell.IsActive = true;
            return cell;
        }
        cell = template.Node.Copy(PoolParent, name: template.Node.Name);
        componentCache[cell] = cell.Get<ItemPickerCellView>();
        return cell;
    }

    /// <summary>A cell whose template was never asked for is of no further use.</summary>
    public static void ReturnToPool(ItemPickerCellView template, Node cell)
    {
        cell.IsActive = false;
        cell.SetParent(PoolParent, keepWorldPlacement: false);
        if (pools.TryGetValue(template, out var idle)) idle.Push(cell);
        else cell.Destroy();
    }

    public static ItemPickerCellView? GetCachedItemCellViewComponent(Node fromTransform)
    {
        // A null is remembered too, so a node without a view is searched only once.
        if (!componentCache.TryGetValue(fromTransform, out var view)) componentCache[fromTransform] = view = fromTransform.Get<ItemPickerCellView>();
        return view;
    }

    /// <summary>Cells in use stay.</summary>
    public static void Dispose()
    {
        // A cell in use now is destroyed on its return, unless its template has been asked for
        // again by then.
        foreach (var cell in pools.Values.SelectMany(idle => idle)) cell.Destroy();
        pools.Clear();
        componentCache.Clear();
    }
}
