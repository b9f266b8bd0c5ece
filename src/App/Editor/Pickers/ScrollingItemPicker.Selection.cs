namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>
/// Which item is chosen. A press marks it at once; if the source refuses, the mark goes back. Of several choices the last
/// one counts.
/// </summary>
public partial class ScrollingItemPicker
{
    private int selected = ItemIndex.None, processing = ItemIndex.None;

    // What was selected before a choice that the source hasn't answered yet.
    private int applied = ItemIndex.None;
    private bool isSelecting;
    private CancellationTokenSource? choice;

    /// <summary>A press on an item is about to reach the source.</summary>
    public event Action? OnItemSelected;

    /// <summary>Another item, or none, was chosen and can be seen.</summary>
    public event Action? SelectionChanged;

    /// <summary>Ends once the source has answered the last choice.</summary>
    public Task<bool> Answered { get; private set; } = Task.FromResult(false);

    public int GetCurrentSelectedIndex() => Source?.GetCurrentSelectedIndex() ?? ItemIndex.None;

    public void ClearCurrentSelected()
    {
        Select(ItemIndex.None);
        ShowNone();
    }

    /// <summary>Something else than a press here has changed the choice.</summary>
    public void RefreshSelection()
    {
        if (Source == null || IsInitializingCount) return;
        ShowSelection();
        if (selected != ItemIndex.Unlisted) ScrollTo(selected, 0.1f).Forget();
    }

    /// <summary>As <see cref="RefreshSelection"/>, for a list that people may be using: it doesn't scroll, and what they are choosing stays marked.</summary>
    public void MarkAnew()
    {
        if (Source != null && !IsInitializingCount && !isSelecting) ShowSelection();
    }

    /// <summary>Brings the item into view and gives its cell, if there are any items.</summary>
    public Task<Node?> JumpToIndexAndGet(int index, float time) => _scrollRect.ScrollToAndGetElementAt(Math.Max(index, 0), time);

    private Task ScrollTo(int index, float time) => Task.WhenAll(views.Select(view => view.JumpToIndexAndGet(index, time)));

    private async Task OnItemCellClicked(int index, ItemPickerCellView candidateCell)
    {
        var (source, wasSelected) = (Source, IsSelected(index));
        if (source == null || IsInitializingCount || (index == selected && isSelecting)) return;
        var newer = BeginChoice();
        OnItemSelected?.Invoke();
        if (newer.IsCancellationRequested) return;
        if (!wasSelected)
        {
            (applied, isSelecting) = (selected, true);
            Select(index);
        }
        ShowProcessing(index);
        var isAccepted = false;
        try
        {
            Answered = source.OnItemClickedAsync(index, candidateCell, wasSelected, newer);
            isAccepted = await Answered;
        }
        finally
        {
            if (!newer.IsCancellationRequested)
            {
                isSelecting = false;
                ShowProcessing(ItemIndex.None);
                // Refused, or something was undone meanwhile.
                ShowSelection();
            }
        }
        if (!isAccepted || wasSelected || newer.IsCancellationRequested) return;
        await ScrollTo(index, 0.5f);
        if (Source == source) SelectionChanged?.Invoke();
    }

    private async Task OnNoneCtaClicked()
    {
        if (ctaConfig?.NoneSelectedAsync is not { } choose) return;
        var newer = BeginChoice();
        var answer = choose(newer);
        Answered = answer;
        if (!await answer || newer.IsCancellationRequested) return;
        // Something else of the list may still be there.
        ShowSelection();
        SelectionChanged?.Invoke();
    }

    private CancellationToken BeginChoice()
    {
        StopChoosing();
        return Renew(ref choice);
    }

    // What was not answered yet doesn't count.
    private void StopChoosing()
    {
        choice?.Cancel();
        if (isSelecting) Select(applied);
        isSelecting = false;
        ShowProcessing(ItemIndex.None);
    }

    private void ShowSelection()
    {
        Select(GetCurrentSelectedIndex());
        // What is put on may take off others.
        foreach (var cell in views.SelectMany(view => view.cells.Values)) Mark(cell.View.Index);
        ShowNone();
    }

    private bool IsSelected(int index) => index == selected || Source?.IsSelectedToo(index) == true;

    private void Select(int index)
    {
        (var before, selected) = (selected, index);
        if (before != index) Mark(before);
        Mark(index);
    }

    private void ShowProcessing(int index)
    {
        (var before, processing) = (processing, index);
        Mark(before);
        Mark(index);
    }

    private void Mark(int index)
    {
        foreach (var picker in views)
        {
            if (picker.CellAt(index) is not { IsFilled: true, View: var cell }) continue;
            cell.ToggleSelected(IsSelected(index));
            cell.ToggleProcessingBadge(index == processing);
        }
    }

    private void ShowNone()
    {
        foreach (var view in views) view.buttons?.SetNoneSelected(GetCurrentSelectedIndex() == ItemIndex.None);
    }
}
