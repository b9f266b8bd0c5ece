using Moxaris.UI.Widgets;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks;
using Moxaris.Looks.Customization.Commands;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.Drafts;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The user's drafts: whole looks, which take the place of the one that is shown.</summary>
public sealed class DraftsCustomizationController(IAssetUiDataProvider<DraftUiData> provider, ILooksService looks, UnsavedLook unsaved)
    : StageStep<DraftUiData>(provider,
        new("DraftCustomization", ActionDraftCustomizationStarted, ActionDraftCustomizationStopped, "open draft category", "draft asset id"))
{
    private CancellationTokenSource visit = new();

    private CancellationToken Left => visit.Token;

    private static IRealtimeLookView Look => CustomizationContext.CurrentRealtimeLookView!;

    protected override ItemPickerLayoutConfig Layout => StepLayouts.Drafts;

    protected override ItemPickerCellView Cell => StepTemplates.CellOf(StepTemplates.DraftCell);

    public override void StartCustomization()
    {
        visit = new();
        base.StartCustomization();
        // Some may have been saved since they were listed.
        RefreshAsync(Left).Forget();
    }

    public override void StopCustomization()
    {
        visit.Cancel();
        base.StopCustomization();
    }

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    /// <summary>Undone back to how it began, a look isn't the draft that it had become.</summary>
    protected override bool IsWorn(string id) => Look.Id == id || (unsaved.Stored.IdOf(Look.Id) == id
        && Look.GetDefinition() is { IsCompletedSuccessfully: true, Result: var look } && !SingleRealtimeLook.CurrentLookEquals(look));

    protected override async ValueTask<ICommand> PutOn(DraftUiData item)
    {
        // It may be the one that is still being kept.
        var draft = await unsaved.Stored.InTurn(() => looks.GetLookForIdAsync(item.AssetId));
        var replaced = await Look.GetDefinition();
        if (CustomizationContext.KeepBeforeAnotherLook is { } keep && await keep(replaced) is { } keeping) ShowKept(keeping, replaced.Id, Left).Forget();
        return new EquipDraftCommand(draft, replaced);
    }

    /// <summary>What couldn't be had of it is asked for once more.</summary>
    protected override bool? PickAgain(DraftUiData item)
    {
        if (!Look.IsWhole) CompleteAsync(Look, Left).Forget();
        return false;
    }

    protected override void Fill(ItemPickerCellView view, DraftUiData item)
    {
        var cell = (DraftItemPickerCellView)view;
        cell.Show(item.Thumbnail);
        (cell.id, cell.CustomizerView, cell.DeleteRequested) = (item.AssetId, Editor.View, id => DeleteAsync(id, Left).Forget());
    }

    protected override void OnPicked(string id, string name) => Look.TellWhatIsMissing();

    private static async Task CompleteAsync(IRealtimeLookView look, CancellationToken left)
    {
        var earlier = CustomizationContext.Picks.Earlier;
        var completing = CrashReporter.GuardAsync(async () =>
        {
            // A pose that is still on its way would be dropped, and the draft itself may be.
            await earlier;
            await look.Complete();
        });
        CustomizationContext.Picks.WaitFor(completing);
        await completing;
        if (!left.IsCancellationRequested) look.TellWhatIsMissing();
    }

    private async Task ShowKept(Task keeping, string? id, CancellationToken left)
    {
        await keeping;
        if (!left.IsCancellationRequested) await RefreshAsync(left, unsaved.Stored.IdOf(id));
    }

    private async Task DeleteAsync(string id, CancellationToken left)
    {
        if (!await PassingNotice.UnlessDone("The draft could not be deleted. Please try again.",
            () => Editor.View.BusySpinner().ShowWhile(() => looks.DeleteLookAsync(id))))
            CrashReporter.LogError("Failed to delete draft look " + id);
        await RefreshAsync(left);
    }

    /// <summary>Without the services, the former list stays.</summary>
    /// <param name="changed">It may have another picture now.</param>
    private async Task RefreshAsync(CancellationToken left, string? changed = null)
    {
        await CrashReporter.GuardAsync(Provider.ListAnewAsync);
        // New cells would take back what is being picked.
        while (!left.IsCancellationRequested && !Picker.Answered.IsCompleted) await Picker.Answered.Settled();
        if (left.IsCancellationRequested) return;
        var ids = (await Provider.GetAllIdsAsync())!;
        if (ids.SequenceEqual(Ids) && (changed == null || !ids.Contains(changed))) return;
        if (changed != null) LoadAnew(changed);
        await Picker.RefreshData();
    }
}

/// <summary>A picture of the draft, and a menu for it.</summary>
public sealed class DraftItemPickerCellView : ItemPickerCellView
{
    [Authored] public Image thumbnail = null!;

    /// <summary>In place of a picture that was never taken.</summary>
    [Authored] public Node _defaultThumbnail = null!;
    [Authored] public Button _moreOptions = null!;

    public string id = "";

    public CustomizerViewBase? CustomizerView { get; set; }

    public Action<string>? DeleteRequested { get; set; }

    public void Show(Sprite? picture)
    {
        thumbnail.Sprite = picture;
        (thumbnail.Node.IsActive, _defaultThumbnail.IsActive) = (picture != null, picture == null);
    }

    public override void OnInitialize()
    {
        _moreOptions.Clicked.RemoveAll();
        _moreOptions.Clicked.Add(OnMoreOptionsClicked);
    }

    public override void OnDispose() => _moreOptions.Clicked.RemoveAll();

    private void OnMoreOptionsClicked()
    {
        // The cell may show another draft by the time of the answer.
        var (draft, delete) = (id, DeleteRequested);
        if (CustomizerView is { } view) view.ShowDraftMenu(_moreOptions.Node, () => delete?.Invoke(draft));
    }
}
