using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.MetadataProviders.Base;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// A step in which people pick one of many things. What differs from one to the next is what it is called, and how its things are put on, taken
/// off and recognised.
/// </summary>
/// <param name="provider">Lists them.</param>
/// <param name="camera">Shows what is being changed. Without one, the view stays, but whoever has come nearer sees all of it.</param>
public abstract class PickerStep<TItem>(IAssetUiDataProvider<TItem> provider, StepReports reports, MoxarisVirtualCameraCatalog? camera)
    : CustomizationControllerBase, IItemPickerDataSource
    where TItem : AssetUiBaseData
{
    private VisitItems<TItem>? items;
    private SpriteCache? sprites;
    private PictureTint? tint;
    private CancellationTokenSource? latest;

    private protected StepSpans Spans { get; } = new(reports);

    protected static UnifiedMoxariController Avatar => CustomizationContext.CurrentCustomizableAvatar!;

    protected Customizer Editor { get; private set; } = null!;

    /// <summary>For the report of somebody who takes it off.</summary>
    protected string LastPicked { get; private set; } = "None";

    protected IReadOnlyList<string> Ids => items?.Ids ?? [];

    protected virtual ScrollingItemPicker Picker => Editor.View.PrimaryItemPicker;

    protected IAssetUiDataProvider<TItem> Provider => provider;

    /// <summary>Null lists everything.</summary>
    protected virtual string? Category => null;

    protected virtual ItemPickerLayoutConfig Layout => StepLayouts.Pictures;

    protected virtual ItemPickerCellView Cell => StepTemplates.CellOf(ItemPickerTemplates.PictureCell);

    protected virtual bool CanPick => CustomizationContext.CurrentCustomizableAvatar != null;

    /// <summary>Pictures are seen in the avatar's colour there, one of <see cref="UnifiedMaterialSlot"/>; null for their own colours.</summary>
    protected virtual string? ColorOfPictures => null;

    protected virtual bool ShowsMakeup => false;

    /// <summary>Shows pictures in the avatar's colours.</summary>
    protected Material? Tint => tint?.Material;

    /// <summary>What people look at while they choose, see <see cref="RevealSubject.Subject"/>. Null for the whole avatar.</summary>
    protected virtual string? Subject => null;

    /// <summary>Everything is taken off.</summary>
    protected virtual bool HasNone => GetCurrentSelectedIndex() == ItemIndex.None;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        (Editor, items, sprites) = (customizer, new(provider, reports.Name), new());
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        Spans.Begin(GetType().Name);
        if (reports.Started != null) AnalyticsReporter.LogEvent(reports.Started);
        if (camera is { } view) CustomizationContext.LookFrom(view);
        else CustomizationContext.CurrentVirtualCameraController?.StandBack();
        if (Subject != null) CustomizationContext.LookAt(Subject);
        tint?.Dispose();
        tint = ColorOfPictures is { } slot && CustomizationContext.CurrentCustomizableAvatar is { } avatar ? new(avatar, slot, ShowsMakeup) : null;
        Picker.Show(this);
    }

    public override void StopCustomization()
    {
        Spans.End();
        if (reports.Stopped != null) AnalyticsReporter.LogEvent(reports.Stopped);
        if (camera != null) CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        if (Subject != null) CustomizationContext.LookAt(null);
        if (Editor.IsGoingOn) CustomizationContext.Picks.GoOn();
        Picker.Hide();
    }

    public override void OnUndoRedo()
    {
        Spans.EndPick();
        Picker.RefreshSelection();
    }

    public override void Dispose()
    {
        items?.Dispose();
        sprites?.Dispose();
        tint?.Dispose();
        (items, sprites, tint) = (null, null, null);
    }

    public virtual ItemPickerCtaConfig? GetCtaConfig() => new(CTAButtonType.SingleNoneCTA, NoneSelectedAsync, null);

    public ItemPickerLayoutConfig GetLayoutConfig() => Layout;

    public virtual int GetCurrentSelectedIndex() => FirstWorn(_ => true);

    public virtual bool IsSelectedToo(int index) => false;

    public virtual Task<int> InitializeAndGetCountAsync() => items?.ListAsync(Category) ?? Task.FromResult(0);

    public ItemPickerCellView GetCellTemplate(int index) => Cell;

    public Vector2 GetCellSize(int index) => Layout.gridLayoutConfig.cellSize;

    public async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        if (items == null || await items.LoadAsync(index) is not { } item || cancellationToken.IsCancellationRequested) return false;
        (view.Index, view.Node.Name) = (index, item.AssetId);
        Fill(view, item);
        view.SetDebuggingAssetLabel(item.AssetId);
        return true;
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    public virtual async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (ItemAt(index) is not { } item) return false;
        if (wasSelected && PickAgain(item) is { } answer) return answer;
        Spans.BeginPick(item.AssetId);
        var (id, name) = (item.AssetId, item.DisplayName);
        if (!await PickAsync(() => PutOn(item), () => IsWorn(id), cancellationToken)) return false;
        LastPicked = name;
        OnPicked(id, name);
        return true;
    }

    public virtual Task<bool> NoneSelectedAsync(CancellationToken cancellationToken)
    {
        Spans.EndPick();
        ReportNone();
        return PickAsync(TakeOff, () => HasNone, cancellationToken);
    }

    /// <summary>Asked often.</summary>
    protected abstract bool IsWorn(string id);

    protected abstract ValueTask<ICommand> PutOn(TItem item);

    protected virtual ValueTask<ICommand> TakeOff() => throw new NotSupportedException("Something is always worn here.");

    /// <summary>It is worn now: tells analytics, and whatever else depends on it. The user may be elsewhere already.</summary>
    protected abstract void OnPicked(string id, string name);

    protected virtual void ReportNone() { }

    /// <summary>A sprite or a texture.</summary>
    protected virtual EngineObject? PictureOf(TItem item) => null;

    protected virtual void Fill(ItemPickerCellView view, TItem item)
    {
        var cell = (GenericItemPickerCellView)view;
        (cell.thumbnail.Sprite, cell.thumbnail.Material) = (SpriteOf(item), Tint);
        // Own designs can be worn even while their pictures can't be had.
        cell.thumbnail.Enabled = cell.thumbnail.Sprite != null;
        cell.SetIsEditable(CanEdit(item) && Editor.HasEditingNode);
    }

    protected virtual bool CanEdit(TItem item) => item.IsEditable;

    /// <summary>A press on what is selected already. Null puts it on once more.</summary>
    protected virtual bool? PickAgain(TItem item)
    {
        if (!CanEdit(item)) return null;
        Editor.GoToEditItemNode();
        return true;
    }

    /// <returns><see cref="ItemIndex.None"/> when none of these is worn.</returns>
    protected int FirstWorn(Func<string, bool> among)
    {
        for (var i = 0; i < Ids.Count; i++)
            if (CanPick && IsWorn(Ids[i]) && among(Ids[i])) return i;
        return ItemIndex.None;
    }

    /// <summary>Null until it is loaded.</summary>
    protected TItem? ItemAt(int index) => items?.At(index);

    /// <summary>What is behind the id has changed, and comes with the next cells.</summary>
    protected void LoadAnew(string id) => items?.Forget(id);

    /// <inheritdoc cref="ItemAt"/>
    protected TItem? ItemOf(string id) => items?.Of(id);

    protected Task LoadAllAsync() => Task.WhenAll(Enumerable.Range(0, Ids.Count).Select(index => items!.LoadAsync(index)).ToArray());

    /// <summary>For steps that know what there is.</summary>
    protected int List(IReadOnlyList<string> ids) => items?.List(ids) ?? 0;

    protected Sprite? SpriteOf(TItem item) => PictureOf(item) is var picture && picture is Sprite sprite ? sprite : sprites?.GetSprite(picture as Texture);

    /// <param name="newer">The picker has another choice, or is left.</param>
    protected async Task<bool> PickAsync(Func<ValueTask<ICommand>> make, Func<bool> isDone, CancellationToken newer)
    {
        if (!CanPick) return false;
        latest?.Cancel();
        var mine = latest = new();
        using var end = newer.Register(() =>
        {
            if (!Editor.IsGoingOn) mine.Cancel();
        });
        var isPicked = await CustomizationContext.Picks.ApplyAsync(Editor, make, isDone,
            canBeUndone: true, () => PassingNotice.ShowError(LivePicks.Failure), mine.Token);
        // The user went on, and sees another list by now, or this one again.
        if (!newer.IsCancellationRequested) return isPicked;
        foreach (var list in (ScrollingItemPicker[])[Editor.View.PrimaryItemPicker, Editor.View.SecondaryItemPicker]) list.MarkAnew();
        return isPicked;
    }
}

/// <summary>How pickers lay out what the steps offer.</summary>
internal static class StepLayouts
{
    public static ItemPickerLayoutConfig Pictures { get; } = Cells(88, 96, columns: 4, new(16), spacing: 8);

    public static ItemPickerLayoutConfig Figures { get; } = Cells(87.5f, 95.8f, columns: 4, new(16), spacing: 8);

    public static ItemPickerLayoutConfig Colors { get; } = Cells(56, 56, columns: 5, new(16, 16, 28, 28), spacing: 12);

    /// <summary>The second picker is lower.</summary>
    public static ItemPickerLayoutConfig SecondColors { get; } = Cells(56, 56, columns: 5, new(16, 16, 8, 8), spacing: 12);

    public static ItemPickerLayoutConfig Drafts { get; } = Cells(128, 181.9f, columns: 4, new(16), spacing: 8);

    private static ItemPickerLayoutConfig Cells(float width, float height, int columns, Padding padding, float spacing) => new()
    {
        horizontalOrVerticalLayoutConfig = new() { padding = padding, spacing = spacing },
        gridLayoutConfig = new() { columnCount = columns, cellSize = new(width, height), padding = new(16, 16, 24, 8), spacing = new(16) },
    };
}
