using System.Numerics;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Cells come and go with the items near the view. Each is filled on its own, until it is needed elsewhere.</summary>
public partial class ScrollingItemPicker
{
    private readonly Dictionary<Node, Cell> cells = [];

    /// <param name="Template">Kept, since the source may have fewer items when the cell goes back.</param>
    private sealed record Cell(ItemPickerCellView View, ItemPickerCellView Template)
    {
        public CancellationTokenSource? Filling;

        public bool IsFilled { get; set; }

        public bool HasFailed { get; set; }
    }

    public virtual Node GetCellInstance(int index)
    {
        var template = Source!.GetCellTemplate(index);
        var cell = ItemPickerCellPool.GetFromPool(template);
        cells[cell] = new(ItemPickerCellPool.GetCachedItemCellViewComponent(cell)!, template);
        return cell;
    }

    public virtual void ReturnCellInstance(int index, Node cellView)
    {
        if (!cells.Remove(cellView, out var cell)) return;
        cell.Filling?.Cancel();
        cell.View.ToggleSelected(false);
        cell.View.ToggleProcessingBadge(false);
        Source!.DisposeCellViewAsync(cell.View, index);
        ItemPickerCellPool.ReturnToPool(cell.Template, cellView);
    }

    public virtual Vector2 GetCellSize(int index) => _layoutGroup is Engine.Ui.GridLayout grid ? grid.CellSize : Source!.GetCellSize(index);

    public virtual void InitializeCell(int index, Node cellView)
    {
        var cell = cells[cellView];
        var token = Renew(ref cell.Filling);
        (cell.IsFilled, cell.HasFailed) = (false, false);
        cell.View.SetState(ItemCellState.NotInitialized);
        // Nobody finds the item by it that it showed before.
        cellView.Name = cell.Template.Node.Name;
        if (list.IsInitializingCount) return;
        cell.View.Initialize(new() { OnClicked = () => list.OnItemCellClicked(index, cell.View).Forget() });
        FillCellAsync(cell, index, token).Forget();
    }

    public bool IsFilled(Node cellView) => cells[cellView] is { IsFilled: true } or { HasFailed: true };

    private async Task FillCellAsync(Cell cell, int index, CancellationToken token)
    {
        if (!list.isSelecting && GetCurrentSelectedIndex() == index) list.Select(index);
        await AskAgain.UntilDone(async () =>
        {
            var isFilled = await Reported.OrDefault(() => Source!.InitializeCellViewAsync(cell.View, index, list.IsSelected(index), token));
            if (token.IsCancellationRequested) return true;
            (cell.IsFilled, cell.HasFailed) = (isFilled, !isFilled);
            return isFilled || await OfferAnotherTry(token);
        }, token);
        if (!cell.IsFilled || token.IsCancellationRequested) return;
        cell.View.SetState(ItemCellState.Initialized);
        list.Mark(index);
    }

    /// <summary>One that can't be had is a gap for now. Only when none can, there is nothing else to look at.</summary>
    private async Task<bool> OfferAnotherTry(CancellationToken token)
    {
        // More cells may be on their way.
        do await Waits.NextFrame(token);
        while (!_scrollRect.IsWhole);
        if (_notice == null || cells.Values.Any(cell => !cell.HasFailed)) return false;
        list.ShowFailure();
        return true;
    }

    private Cell? CellAt(int index) =>
        index >= 0 && index < _scrollRect.TotalCount && _scrollRect.GetCellAt(index) is { } node ? cells.GetValueOrDefault(node) : null;
}
