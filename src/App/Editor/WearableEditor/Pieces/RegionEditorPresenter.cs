using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IRegionEditorPresenter"/>
public sealed class RegionEditorPresenter(ITemplateValidator templateValidator, IDataRepository<Style>? styleDataSource) : IRegionEditorPresenter
{
    private Region? region;
    private RegionTemplate? template;
    private IRegionEditorView? view;

    // One at a time, however often the button is pressed.
    private Task library = Task.CompletedTask;

    public event Action? Edited;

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

    public void InitializeEditor(RegionTemplate? template, IRegionEditorView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(Region? region, RegionTemplate? template, IRegionEditorView? view)
    {
        if (template == null || view == null)
        {
            Log.Error($"[{nameof(RegionEditorPresenter)}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        if (region == null) this.region = new();
        else region.DeepCopy(ref this.region);
        templateValidator.ValidateRegion(this.region, template, validateSubModels: false);
        this.template = template;
        if (this.view != null) this.view.StylesLibraryClicked -= OnStylesLibraryClicked;
        this.view = view;
        view.StylesLibraryClicked += OnStylesLibraryClicked;
        InitializeStyleEditor();
    }

    public void Import(Region? region)
    {
        if (this.region != null) region?.DeepCopy(this.region);
        // Its own change comes back as one of this region.
        if (StyleEditor != null) StyleEditor.Import(this.region?.Style);
        else Edited?.Invoke();
    }

    public Region? Export() => region?.DeepCopy();

    public void Export(ref Region? destination) => region?.DeepCopy(ref destination);

    public void Dispose()
    {
        (StyleEditor, StylesLibrary) = (null, null);
        if (view != null) view.StylesLibraryClicked -= OnStylesLibraryClicked;
        view = null;
    }

    private void InitializeStyleEditor()
    {
        if (region?.Style is { } style && template?.StyleTemplate is { } styleTemplate && view?.StyleEditorView is { } styleView) StyleEditor?.InitializeEditor(style, styleTemplate, styleView);
    }

    private void OnStyleEdited()
    {
        if (region == null) return;
        StyleEditor!.Export(ref region.Style);
        Edited?.Invoke();
    }

    /// <summary>Shows it on the cloth. The style editor keeps the one that was there.</summary>
    private void OnLibraryStyleSelected(Style? style)
    {
        if (region == null) return;
        if (style != null) style.DeepCopy(ref region.Style);
        Edited?.Invoke();
    }

    private void OnStylesLibraryClicked()
    {
        if (library.IsCompleted) (library = UseLibraryAsync()).Forget();
    }

    private async Task UseLibraryAsync()
    {
        if (StylesLibrary == null || view == null || styleDataSource == null) return;
        if (await CountAsync() is not { } count)
        {
            view?.DisplayToastMessage("Your styles can't be had now. Please try again.", errorMessage: true);
            return;
        }
        if (count == 0)
        {
            if (!await view.AskForSavingFirstStyleAsync()) return;
            if (await KeepStyleAsync()) await ChooseStyleAsync();
            else view?.DisplayToastMessage("Export failed", errorMessage: true);
            return;
        }
        switch (await view.AskForStylesLibraryActionAsync())
        {
            case StylesLibraryAction.Import:
                await ChooseStyleAsync();
                break;
            case StylesLibraryAction.Export:
                var isKept = await KeepStyleAsync();
                view?.DisplayToastMessage(isKept ? "Style Added" : "Export failed", errorMessage: !isKept);
                break;
        }
    }

    private async Task<int?> CountAsync()
    {
        view!.SetViewLoading(true);
        try
        {
            return await styleDataSource!.GetCountAsync();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return null;
        }
        finally
        {
            view?.SetViewLoading(false);
        }
    }

    private async Task<bool> KeepStyleAsync()
    {
        var isKept = false;
        view?.SetViewLoading(true);
        await CrashReporter.GuardAsync(async () => isKept = await styleDataSource!.CreateAsync(region!.Style!.DeepCopy()) != null);
        view?.SetViewLoading(false);
        if (isKept) view?.DispatchStyleAnalytics();
        return isKept;
    }

    private async Task ChooseStyleAsync()
    {
        if (view == null || StylesLibrary is not { } styles) return;
        styles.Initialize(view.StylesLibraryView, styleDataSource!);
        StylesLibraryOpened?.Invoke();
        var chosen = await styles.WaitForUserConfirmationAsync();
        // Without a choice, the style editor still has what was there before.
        if (chosen != null && StyleEditor != null) StyleEditor.Import(chosen);
        else if (chosen != null) OnLibraryStyleSelected(chosen);
        else if (StyleEditor != null) OnStyleEdited();
        StylesLibraryClosed?.Invoke();
    }
}
