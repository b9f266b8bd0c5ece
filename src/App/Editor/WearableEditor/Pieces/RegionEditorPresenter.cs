using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IRegionEditorPresenter"/>
public sealed class RegionEditorPresenter(ITemplateValidator templateValidator, IDataRepository<Style>? styleDataSource)
    : LevelPresenter<Region, RegionTemplate, IRegionEditorView>, IRegionEditorPresenter
{
    private Region? region;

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

    public override void Dispose()
    {
        (StyleEditor, StylesLibrary) = (null, null);
        base.Dispose();
    }

    protected override bool TakeOver(Region? model, RegionTemplate template)
    {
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
        if (region?.Style is { } style && Template?.StyleTemplate is { } styleTemplate && View?.StyleEditorView is { } styleView) StyleEditor?.InitializeEditor(style, styleTemplate, styleView);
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
        if (style != null) style.DeepCopy(ref region.Style);
        else if (StyleEditor != null) StyleEditor.Export(ref region.Style);
        TellEdited();
    }

    private void OnStylesLibraryClicked()
    {
        if (library.IsCompleted) (library = UseLibraryAsync()).Forget();
    }

    private async Task UseLibraryAsync()
    {
        if (StylesLibrary == null || View is not { } view || styleDataSource == null) return;
        var visit = StyleEditor?.Visit ?? default;
        var count = await CountAsync(view);
        // Whoever has gone on by then isn't asked any more.
        if (visit.IsCancellationRequested) return;
        if (count == null)
        {
            view.DisplayToastMessage("Your styles can't be had now. Please try again.", errorMessage: true);
            return;
        }
        if (count == 0)
        {
            if (!await view.AskForSavingFirstStyleAsync()) return;
            var isFirstKept = await KeepStyleAsync(view);
            if (visit.IsCancellationRequested) return;
            if (isFirstKept) await ChooseStyleAsync(view);
            else view.DisplayToastMessage("Export failed", errorMessage: true);
            return;
        }
        switch (await view.AskForStylesLibraryActionAsync())
        {
            case StylesLibraryAction.Import:
                await ChooseStyleAsync(view);
                break;
            case StylesLibraryAction.Export:
                var isKept = await KeepStyleAsync(view);
                if (View == view) view.DisplayToastMessage(isKept ? "Style Added" : "Export failed", errorMessage: !isKept);
                break;
        }
    }

    private async Task<int?> CountAsync(IRegionEditorView view)
    {
        view.SetViewLoading(true);
        var count = await Reported.OrDefault<int?>(async () => await styleDataSource!.GetCountAsync());
        if (View == view) view.SetViewLoading(false);
        return count;
    }

    private async Task<bool> KeepStyleAsync(IRegionEditorView view)
    {
        view.SetViewLoading(true);
        var isKept = await Reported.OrDefault(async () => await styleDataSource!.CreateAsync(region!.Style!.DeepCopy()) != null);
        if (View == view) view.SetViewLoading(false);
        if (isKept) view.DispatchStyleAnalytics();
        return isKept;
    }

    private async Task ChooseStyleAsync(IRegionEditorView view)
    {
        if (StylesLibrary is not { } styles) return;
        styles.Initialize(view.StylesLibraryView, styleDataSource!);
        StylesLibraryOpened?.Invoke();
        var chosen = await styles.WaitForUserConfirmationAsync();
        // Without a choice, the style editor still has what was there before.
        if (chosen != null && StyleEditor != null) StyleEditor.Import(chosen);
        else OnLibraryStyleSelected(chosen);
        StylesLibraryClosed?.Invoke();
    }
}
