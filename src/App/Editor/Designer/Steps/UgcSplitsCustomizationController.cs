/*
 * Lets the user move between the pieces of a garment and pick a form for the current one. The
 * navigation bar calls SelectSplit, which moves the design to a piece and refreshes the picker,
 * whose items are the forms in that piece's template. A pick becomes a UgcEditingSplitCommand. The
 * step remembers the piece it shows and the form of each piece, and compares these after an undo
 * or redo to find where the change happened.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Customization.Designer;

/// <summary>The pieces of the garment, and the forms that each can have. A second press on a form leads to its regions.</summary>
public sealed class UgcSplitsCustomizationController(IAssetUiDataProvider<UgcSplitElementAssetUiData> provider)
    : PickerStep<UgcSplitElementAssetUiData>(provider,
    new("UgcSplitsCustomization", CustomizationAnalyticsEvents.UgcSplitsCustomizationStarted,
        CustomizationAnalyticsEvents.UgcSplitsCustomizationStopped), camera: null)
{
    /// <summary>
    /// The piece that the picker shows. SelectSplit compares with this and not with the design, so
    /// a press on the shown piece does nothing.
    /// </summary>
    private int shownSplit;
    /// <summary>
    /// Element ids by piece, as of the start, the last pick or the last undo or redo. They have to
    /// be renewed at each of these, or the next comparison would find an old change.
    /// </summary>
    private string[] forms = [];

    protected override bool CanPick => Design.Template != null;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private static string[] Forms => [.. (Design.Wearable?.Splits ?? []).Select(split => split.ElementId)];

    /// <summary>
    /// Without a template there are no pieces to list, so the step declines to open.
    /// </summary>
    public override Task<bool> TryToInitialize(Customizer customizer) => CanPick ? base.TryToInitialize(customizer) : Task.FromResult(false);

    public override void StartCustomization()
    {
        (shownSplit, forms) = (Design.CurrentSplitIndex, Forms);
        base.StartCustomization();
    }

    /// <summary>Goes to the piece that has changed.</summary>
    public override void OnUndoRedo()
    {
        var (before, now) = (forms, Forms);
        forms = now;
        // Finds the first form that wasn't worn before: from [a, b] to [a, c] gives 1. After an
        // undo that changed only colours the ids are the same, so it gives -1 and the user stays
        // at the present piece.
        var changed = Array.FindIndex(now, form => !before.Contains(form));
        if (changed >= 0) SelectSplit(changed);
        base.OnUndoRedo();
        // Set even when the piece stayed the same, so that the bar agrees with the picker.
        Editor.SetSelectedNavBarIndex(shownSplit);
    }

    public override IReadOnlyList<NavBarNodeButtonData> GetCustomNavBarOptions() =>
    [
        .. (Design.Template?.SplitTemplates ?? []).Select((piece, i) =>
            new NavBarNodeButtonData
            {
                displayName = $"Piece {i + 1}",
                heading = piece.Name,
                icon = Icon.ToSprite("apparel"),
                isSelected = i == Design.CurrentSplitIndex,
                clickCommand = () => SelectSplit(i),
            }),
    ];

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    public override Task<int> InitializeAndGetCountAsync() => Task.FromResult(List(Design.GetCurrentSplitTemplate()?.ElementIds ?? []));

    protected override bool IsWorn(string id) => Design.GetCurrentSplit()?.ElementId == id;

    /// <summary>
    /// The command takes the form's place in the template's list, not its id. It also takes the
    /// piece that is current now, so it still aims at that one after the user has moved on.
    /// </summary>
    protected override ValueTask<ICommand> PutOn(UgcSplitElementAssetUiData item) =>
        new(new UgcEditingSplitCommand(Design, Design.CurrentSplitIndex, Design.GetCurrentSplitTemplate()!.ElementIds.IndexOf(item.AssetId)));

    protected override bool? PickAgain(UgcSplitElementAssetUiData item)
    {
        // Has to be set before leaving: UgcRegionTexturePlacementEvaluationNode reads it to choose
        // between styles and placing an image.
        CustomizationContext.CurrentUgcRegionEditState = UgcRegionEditState.Regions;
        Editor.GoToEditItemNode();
        return true;
    }

    protected override void OnPicked(string id, string name)
    {
        forms = Forms;
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcSplitsItemClickEvent, ("WearableId", Design.WearableId),
            ("TemplateId", Design.Wearable?.TemplateId), ("action", "EquipItem"));
    }

    protected override EngineObject? PictureOf(UgcSplitElementAssetUiData item) => item.Thumbnail;

    private void SelectSplit(int index)
    {
        if (index == shownSplit) return;
        Design.CurrentSplitIndex = index;
        // The old region index belongs to another piece, which may have more regions than this
        // one.
        Design.CurrentRegionIndex = 0;
        shownSplit = Design.CurrentSplitIndex;
        Picker.RefreshData().Forget();
    }
}
