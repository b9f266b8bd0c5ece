/*
 * Lists a garment's splits with one selected at a time, and hands clicks on through SplitClicked.
 * Everything goes through one selection group, which is built once, either on creation or when a
 * caller first needs it.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>The pieces of a garment in a line.</summary>
public sealed class WearableEditorView : Component, IWearableEditorView
{
    [Authored] public ItemView<Split> splitViewTemplate = null!;
    [Authored] public ISplitEditorView splitEditorView = null!;
    [Authored] public CollectionView splitsCollectionView = null!;

    private SingleSelectionGroupViewFromTemplate<Split>? splits;

    public event Action<Split>? SplitClicked;

    public ISplitEditorView SplitEditorView => splitEditorView;

    private SingleSelectionGroupViewFromTemplate<Split> Splits
    {
        get
        {
            // Lets a presenter fill the view before OnCreated has run.
            Initialize();
            return splits!;
        }
    }

    public void SetAvailableSplits(IEnumerable<Split> splits)
    {
        // AddRange only appends, so the splits of the previous garment have to go first.
        Splits.ViewableCollection.Clear();
        Splits.ViewableCollection.AddRange(splits);
    }

    public void SetSelectedSplit(Split? split, bool doFocus)
    {
        Splits.SelectedItem = split;
        if (doFocus) Splits.FocusSelectedItem(smoothTransition: false);
    }

    protected override void OnCreated() => Initialize();

    /// <summary>
    /// Reads the field, not the property, which would build a group just to dispose of it.
    /// </summary>
    protected override void OnReleased() => splits?.Dispose();

    private void Initialize()
    {
        if (splits != null) return;
        splitsCollectionView.RefreshTraits();
        splits = new(splitsCollectionView, splitViewTemplate);
        splits.ItemClicked += split => SplitClicked?.Invoke(split);
    }
}
