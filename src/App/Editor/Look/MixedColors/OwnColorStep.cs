using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Stage;
using Moxaris.UI.Widgets;
using Moxaris.MetadataProviders.Base;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// The colours that the user mixed, and those that come with the app, in the second picker. The worn one, if it is the user's own and no saved look
/// has it, can be held or pressed once more to change or delete it.
/// </summary>
/// <param name="flag">Lets people have colours of their own.</param>
public abstract class OwnColorStep<TItem>(IAssetUiDataProvider<TItem> provider, StepReports reports,
    string clickEvent, string flag, MoxarisVirtualCameraCatalog? camera)
    : PickerStep<TItem>(provider, reports, camera)
    where TItem : AssetUiBaseData
{
    /// <summary>So far to the left of the middle, a cell is behind the button for a new colour.</summary>
    private const float LeftMargin = -120;

    private CancellationTokenSource visit = new();

    protected override ScrollingItemPicker Picker => Editor.View.SecondaryItemPicker;

    protected override ItemPickerLayoutConfig Layout => StepLayouts.SecondColors;

    protected override ItemPickerCellView Cell => StepTemplates.CellOf(StepTemplates.OwnColorCell);

    protected abstract string? WornId { get; }

    /// <summary>Worn by the user's stored avatar or in a look.</summary>
    protected abstract IReadOnlySet<string> EquippedIds { get; }

    private EditOrDeleteCustomColorController Buttons => Editor.View.EditOrDeleteController;

    public override void StartCustomization()
    {
        visit = new();
        CustomizationContext.CurrentCustomColorViewState = CustomColorViewState.Normal;
        Buttons.OnEditClicked += EditPressed;
        Buttons.OnDeleteClicked += DeletePressed;
        Picker.OnScroll += CloseEditOrDeleteButtonsWhenCrossingLeftMargin;
        base.StartCustomization();
        ListAnewAsync(visit.Token).Forget();
        // Whoever opened the editor may have failed to find out.
        if (!CustomizationContext.AreEquippedColorIdsKnown) CrashReporter.GuardAsync(CustomizationContext.UpdateEquippedColorIds).Forget();
    }

    public override void StopCustomization()
    {
        visit.Cancel();
        Buttons.OnEditClicked -= EditPressed;
        Buttons.OnDeleteClicked -= DeletePressed;
        Picker.OnScroll -= CloseEditOrDeleteButtonsWhenCrossingLeftMargin;
        Buttons.DeactivateButtonsImmediately();
        base.StopCustomization();
    }

    public override void OnUndoRedo()
    {
        // They belong to a colour that may not be worn any more.
        Buttons.DeactivateButtonsImmediately();
        base.OnUndoRedo();
    }

    public override ItemPickerCtaConfig? GetCtaConfig() =>
        FeatureManager.IsOn(flag) ? new(CTAButtonType.SingleCreateNewCTA, null, () => Open(CustomColorViewState.CreateNew)) : null;

    /// <summary>The worn colour may not be listed yet, or no more.</summary>
    public override int GetCurrentSelectedIndex() =>
        base.GetCurrentSelectedIndex() is >= 0 and var index ? index : CanPick && WornId is { } id && IsWorn(id) ? ItemIndex.Unlisted : ItemIndex.None;

    public override Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken) =>
        wasSelected && OffersChange(clickedCell) ? Task.FromResult(true) : base.OnItemClickedAsync(index, clickedCell, wasSelected, cancellationToken);

    protected override bool IsWorn(string id) => WornId == id;

    protected override ValueTask<ICommand> PutOn(TItem item)
    {
        if (Buttons.IsActive) Buttons.DisableAndDeactivateButtons().Forget();
        return new(new WearColor(ChangeTo(item.AssetId), item.AssetId, WornId));
    }

    protected abstract ICommand ChangeTo(string id);

    protected abstract Task<bool> DeleteAsync(string id);

    protected abstract Material SwatchOf(TItem item);

    protected override bool? PickAgain(TItem item) => null;

    protected override void Fill(ItemPickerCellView view, TItem item)
    {
        var cell = (LongPressCellView)view;
        cell.OnLongPress = held => OffersChange(held);
        cell.thumbnail.Material = SwatchOf(item);
        cell.SetShowEditableIcon(CanChange(item));
        if (item.IsEditable && !CustomizationContext.AreEquippedColorIdsKnown) MarkWhenKnownAsync(cell, item, visit.Token).Forget();
    }

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(clickEvent, ("name", name));

    private bool CanChange(TItem item) => item.IsEditable && CustomizationContext.AreEquippedColorIdsKnown && !EquippedIds.Contains(item.AssetId);

    private async Task MarkWhenKnownAsync(LongPressCellView cell, TItem item, CancellationToken left)
    {
        await Waits.Until(() => CustomizationContext.AreEquippedColorIdsKnown, left);
        // It may show another colour by now.
        if (ItemAt(cell.Index) == item) cell.SetShowEditableIcon(CanChange(item));
    }

    private bool OffersChange(ItemPickerCellView cell)
    {
        if (Buttons.IsActive || ItemAt(cell.Index) is not { } item || item.AssetId != WornId || !CanChange(item)) return false;
        Buttons.Enable(cell.Node).Forget();
        return true;
    }

    private void CloseEditOrDeleteButtonsWhenCrossingLeftMargin()
    {
        if (Buttons.IsActive && Buttons.Node.LocalPosition.X < LeftMargin) Buttons.DeactivateButtonsImmediately();
    }

    private void EditPressed() => Open(CustomColorViewState.Edit);

    private void DeletePressed()
    {
        if (WornId is { } id) DeleteWornAsync(id, visit.Token).Forget();
    }

    private void Open(CustomColorViewState state)
    {
        CustomizationContext.CurrentCustomColorViewState = state;
        if (state == CustomColorViewState.Edit) Editor.GoToEditItemNode();
        else Editor.GoToCreateItemNode();
    }

    /// <summary>The avatar goes on to the next colour, or to the one before when there is none.</summary>
    private async Task DeleteWornAsync(string id, CancellationToken left)
    {
        Buttons.DisableAndDeactivateButtons().Forget();
        var index = GetCurrentSelectedIndex();
        var neighbour = index + 1 < Ids.Count ? Ids[index + 1] : index > 0 ? Ids[index - 1] : null;
        await CustomizationContext.WithdrawPicks();
        var next = neighbour == null ? null : ChangeTo(neighbour);
        if (next != null) await next.ExecuteAsync(CancellationToken.None);
        Picker.RefreshSelection();
        if (await PassingNotice.UnlessDone("The color could not be deleted. Please try again.", () => DeleteAsync(id)))
        {
            CustomizationContext.DeletedColorIds.Add(id);
            await ListAnewAsync(left);
            return;
        }
        // Whoever went on meanwhile keeps what they wear by now.
        if (next == null || left.IsCancellationRequested || WornId != neighbour) return;
        await next.UndoAsync(CancellationToken.None);
        if (!left.IsCancellationRequested) Picker.RefreshSelection();
    }

    // Without the services, the former list stays until they answer.
    private async Task ListAnewAsync(CancellationToken left)
    {
        await AskAgain.UntilDone(async () => await CrashReporter.GuardAsync(Provider.ListAnewAsync) && !CloudSaveApiDataRepository.IsOutOfReach, left);
        if (left.IsCancellationRequested || Picker.IsInitializingCount || (await Provider.GetAllIdsAsync())!.SequenceEqual(Ids)) return;
        await Picker.RefreshData();
    }
}

/// <summary>In the history. Colours that are gone by then change nothing.</summary>
internal sealed class WearColor(ICommand change, string id, string? previousId) : ICommand
{
    public Task ExecuteAsync(CancellationToken cancellationToken) => IsGone(id) ? Task.CompletedTask : change.ExecuteAsync(cancellationToken);

    public Task UndoAsync(CancellationToken cancellationToken) => IsGone(previousId) ? Task.CompletedTask : change.UndoAsync(cancellationToken);

    private static bool IsGone(string? color)
    {
        var isGone = color != null && CustomizationContext.DeletedColorIds.Contains(color);
        if (isGone) CrashReporter.LogWarning($"The colour {color} was deleted, so the avatar keeps the one that it has.");
        return isGone;
    }
}
