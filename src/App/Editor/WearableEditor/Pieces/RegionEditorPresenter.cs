/*
 * Edits a region through its style: it keeps a copy of the region, gives the style to StyleEditor
 * and copies the result back whenever that raises Edited. It also leads through the library of
 * kept styles, where the user keeps the present style or takes another. A press goes through
 * UseLibrary to UseLibraryAsync, which waits for the last pick, counts the kept styles and then
 * asks. The fields lastPick and library hold running tasks, so that a repeated press joins or is
 * ignored.
 */
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Moxaris.UI.Widgets;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IRegionEditorPresenter"/>
public sealed class RegionEditorPresenter(ITemplateValidator templateValidator, IDataRepository<Style>? styleDataSource)
    : LevelPresenter<Region, RegionTemplate, IRegionEditorView>, IRegionEditorPresenter
{
    /// <summary>
    /// An own copy, null until TakeOver has run.
    /// </summary>
    private Region? region;

    // Whoever presses again meanwhile hears the same.
    private Task<bool> lastPick = Task.FromResult(true);

    // One at a time, however often the button is pressed.
    private Task library = Task.CompletedTask;

    public event Action? StylesLibraryOpened;

    public event Action? StylesLibraryClosed;

    public IStyleEditorPresenter? StyleEditor
    {
        get;
        set
        {
            if (field != null) field.Edited -= OnStyleEdited;
            field = value;
            if (field == null) return;
            field.Edited += OnStyleEdited;
            // The region and its view may have come before the style editor, which then has to be
            // filled here.
            InitializeStyleEditor();
        }
    }

    public IStylesLibraryPresenter? StylesLibrary
    {
        get;
        set
        {
            if (field != null) field.Selected -= OnLibraryStyleSelected;
            field = value;
            if (field != null) field.Selected += OnLibraryStyleSelected;
        }
    }

    protected override Region? Model => region;

    public override void Import(Region? model)
    {
        if (region != null) model?.DeepCopy(region);
        // Its own change comes back as one of this region.
        if (StyleEditor != null) StyleEditor.Import(region?.Style);
        else TellEdited();
    }

    /// <summary>
    /// Callers share a wait that is running. A finished answer isn't used again, as something else
    /// may have been picked since.
    /// </summary>
    public Task<bool> GetLastPickAsync() => lastPick.IsCompleted ? lastPick = WaitForPickAsync() : lastPick;

    /// <summary>
    /// Setting null runs both setters, which unsubscribe from the presenters.
    /// </summary>
    public override void Dispose()
    {
        (StyleEditor, StylesLibrary) = (null, null);
        base.Dispose();
    }

    protected override bool TakeOver(Region? model, RegionTemplate template)
    {
        // Copies, so that edits don't reach the caller's region. Without a model an empty region
        // is made.
        if (model == null) region = new();
        else model.DeepCopy(ref region);
        templateValidator.ValidateRegion(region, template, validateSubModels: false);
        return true;
    }

    protected override void Subscribe(IRegionEditorView view) => view.StylesLibraryClicked += OnStylesLibraryClicked;

    protected override void Unsubscribe(IRegionEditorView view) => view.StylesLibraryClicked -= OnStylesLibraryClicked;

    protected override void UpdateView() => InitializeStyleEditor();

    private void InitializeStyleEditor()
    {
        // Needs region, template and view together. It is called both when the view updates and
        // when the style editor is set, so whichever comes last fills the editor.
        if (region?.Style is { } style && Template?.StyleTemplate is { } styleTemplate && View?.StyleEditorView is { } styleView)
            StyleEditor?.InitializeEditor(style, styleTemplate, styleView);
    }

    private void OnStyleEdited()
    {
        if (region == null) return;
        StyleEditor!.Export(ref region.Style);
        TellEdited();
    }

    /// <summary>Shows it on the cloth. The style editor keeps the one that was there.</summary>
    private void OnLibraryStyleSelected(Style? style)
    {
        if (region == null) return;
        // With A in the style editor, trying B puts B on the region only. Null then exports A back
        // over it.
        if (style != null) style.DeepCopy(ref region.Style);
        else if (StyleEditor != null) StyleEditor.Export(ref region.Style);
        TellEdited();
    }

    private void OnStylesLibraryClicked() => UseLibrary(UseLibraryAsync);

    private async Task<bool> WaitForPickAsync()
    {
        // With nothing pending, or nowhere to show the waiting, the pick counts as settled.
        if (StyleEditor is not { Answered.IsCompleted: false } style || View is not { } view) return true;
        view.SetViewLoading(true);
        var isAnswered = await Waits.Until(() => style.Answered.IsCompleted).ComesInTime();
        // The view may have been exchanged during the wait, and the new one has its own loading
        // state.
        if (View == view) view.SetViewLoading(false);
        if (isAnswered) return await style.Answered;
        // Gives up the pick, so that it can't still arrive after the user was told that it is
        // missing.
        style.BeginChoice();
        PassingNotice.ShowError(OwnPatterns.Missing);
        return false;
    }

    /// <summary>One thing after the other.</summary>
    private void UseLibrary(Func<Task> use)
    {
        // A press while something runs is dropped, not queued. Retries come through here too.
        if (library.IsCompleted) (library = use()).Forget();
    }

    private async Task UseLibraryAsync()
    {
        if (StylesLibrary == null || View is not { } view || styleDataSource == null) return;
        // Taken before the first await, so that leaving at any later point is noticed. Without a
        // style editor the default token never cancels.
        var visit = StyleEditor?.Visit ?? default;
        if (!await GetLastPickAsync()) return;
        var count = await CountAsync(view);
        // Whoever has gone on by then isn't asked any more.
        if (visit.IsCancellationRequested) return;
        if (count == null)
        {
            view.DisplayToastMessage("Your styles can't be loaded right now.", errorMessage: true, OnStylesLibraryClicked);
            return;
        }
        if (count == 0)
        {
            if (await view.AskForSavingFirstStyleAsync()) await KeepStyleAsync(view, region!.Style!.DeepCopy(), isFirst: true, visit);
            return;
        }
        switch (await view.AskForStylesLibraryActionAsync())
        {
            case StylesLibraryAction.Import:
                await ChooseStyleAsync(view);
                break;
            case StylesLibraryAction.Export:
                // A copy as of now: a retry after a failure keeps this style, even if the region
                // was edited meanwhile.
                await KeepStyleAsync(view, region!.Style!.DeepCopy(), isFirst: false, visit);
                break;
        }
    }

    /// <summary>Null when nobody can tell.</summary>
    private async Task<int?> CountAsync(IRegionEditorView view)
    {
        view.SetViewLoading(true);
        var count = await Reported.OrDefault<int?>(async () => await styleDataSource!.GetCountAsync());
        if (View == view) view.SetViewLoading(false);
        // Zero while the cloud is out of reach proves nothing and becomes null, so the user isn't
        // offered to save a first style. Any other count stands.
        return count == 0 && CloudSaveApiDataRepository.IsOutOfReach ? null : count;
    }

    /// <param name="isFirst">The library opens with it.</param>
    private async Task KeepStyleAsync(IRegionEditorView view, Style style, bool isFirst, CancellationToken visit)
    {
        view.SetViewLoading(true);
        var isKept = await Reported.OrDefault(async () => await styleDataSource!.CreateAsync(style) != null);
        // Reported before the view is compared, so a kept style counts even when the user has
        // left.
        if (isKept) view.DispatchStyleAnalytics();
        if (View != view) return;
        view.SetViewLoading(false);
        if (!isKept) view.DisplayToastMessage("Export failed", errorMessage: true, () => UseLibrary(() => KeepStyleAsync(view, style, isFirst, visit)));
        else if (isFirst && !visit.IsCancellationRequested) await ChooseStyleAsync(view);
        else view.DisplayToastMessage("Style Added", errorMessage: false);
    }

    private async Task ChooseStyleAsync(IRegionEditorView view)
    {
        if (StylesLibrary is not { } styles) return;
        styles.Initialize(view.StylesLibraryView, styleDataSource!);
        StylesLibraryOpened?.Invoke();
        // Until this returns, Selected puts the styles being tried on the region. A confirmed one
        // goes into the style editor, whose Edited brings it to the region; null restores the
        // earlier style.
        var chosen = await styles.WaitForUserConfirmationAsync();
        // Without a choice, the style editor still has what was there before.
        if (chosen != null && StyleEditor != null) StyleEditor.Import(chosen);
        else OnLibraryStyleSelected(chosen);
        // Told last, when the region already has its final style.
        StylesLibraryClosed?.Invoke();
    }
}
