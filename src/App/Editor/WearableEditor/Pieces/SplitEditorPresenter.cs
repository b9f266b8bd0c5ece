using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="ISplitEditorPresenter"/>
public sealed class SplitEditorPresenter(ITemplateValidator templateValidator) : ISplitEditorPresenter
{
    // Whoever goes back to a shape finds it as it was.
    private readonly Dictionary<string, ElementCache> elementCaches = [];
    private ElementCache? currentElement;
    private SplitTemplate? template;
    private ISplitEditorView? view;

    public event Action? Edited;

    public event Action<string>? ElementIdSelected;

    public event Action<Region>? RegionSelected;

    public event Action<string>? SelectedElementIdClicked;

    public bool IsEditingBasic { get; set; }

    public string? CurrentSelectedElementId => currentElement?.Split.ElementId;

    public IRegionEditorPresenter? RegionEditor
    {
        get;
        set
        {
            if (field != null) field.Edited -= OnRegionEdited;
            field = value;
            if (field == null) return;
            field.Edited += OnRegionEdited;
            InitializeRegionEditor();
        }
    }

    public void InitializeEditor(SplitTemplate? template, ISplitEditorView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(Split? split, SplitTemplate? template, ISplitEditorView? view)
    {
        if (template == null || view == null)
        {
            Log.Error($"[{nameof(SplitEditorPresenter)}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        var edited = split?.DeepCopy() ?? new();
        this.template = template;
        templateValidator.ValidateSplit(edited, template, validateSubModels: false);
        currentElement = GetElement(edited.ElementId);
        if (currentElement == null) return;
        edited.DeepCopy(currentElement.Split);
        Unsubscribe();
        this.view = view;
        view.ElementIdClicked += OnElementIdClicked;
        view.RegionClicked += OnRegionClicked;
        UpdateView();
    }

    public void Import(Split? split)
    {
        if (currentElement != null) split?.DeepCopy(currentElement.Split);
        UpdateView();
        Edited?.Invoke();
    }

    public Split? Export() => currentElement?.Split.DeepCopy();

    public void Export(ref Split? destination) => currentElement?.Split.DeepCopy(ref destination);

    public void Dispose()
    {
        RegionEditor = null;
        Unsubscribe();
    }

    private void Unsubscribe()
    {
        if (view == null) return;
        view.ElementIdClicked -= OnElementIdClicked;
        view.RegionClicked -= OnRegionClicked;
        view = null;
    }

    /// <summary>Null for a shape that the template says nothing of.</summary>
    private ElementCache? GetElement(string elementId)
    {
        if (elementCaches.TryGetValue(elementId, out var known)) return known;
        if (template!.ElementRegionTemplates?.GetValueOrDefault(elementId) is not { } regionTemplates) return null;
        var split = new Split { ElementId = elementId };
        templateValidator.ValidateSplit(split, template, validateSubModels: false);
        var regions = new Dictionary<Region, RegionTemplate>(ReferenceEqualityComparer.Instance);
        foreach (var (region, regionTemplate) in split.Regions!.Zip(regionTemplates))
        {
            regions[region] = regionTemplate;
            templateValidator.ValidateRegion(region, regionTemplate, validateSubModels: false);
        }
        return elementCaches[elementId] = new(split, regions) { CurrentRegion = split.Regions!.FirstOrDefault() };
    }

    private void UpdateView()
    {
        if (view == null || currentElement == null) return;
        if (!IsEditingBasic)
        {
            view.SetAvailableElementIds(template!.ElementIds);
            view.SetSelectedElementId(currentElement.Split.ElementId, doFocus: true);
        }
        ShowRegions();
    }

    private void ShowRegions()
    {
        view!.SetAvailableRegions(currentElement!.Split.Regions ?? []);
        view.SetSelectedRegion(currentElement.CurrentRegion, doFocus: true);
        InitializeRegionEditor();
    }

    private void InitializeRegionEditor()
    {
        if (RegionEditor != null && view?.RegionEditorView is { } regionView && currentElement is { CurrentRegion: { } region } && currentElement.RegionTemplates.TryGetValue(region, out var regionTemplate))
            RegionEditor.InitializeEditor(region, regionTemplate, regionView);
    }

    private void OnElementIdClicked(string? elementId)
    {
        if (elementId == null || !template!.IsElementIdAvailable(elementId)) return;
        if (elementId == CurrentSelectedElementId)
        {
            SelectedElementIdClicked?.Invoke(elementId);
            return;
        }
        if (GetElement(elementId) is not { } element) return;
        currentElement = element;
        view!.SetSelectedElementId(elementId, doFocus: false);
        ShowRegions();
        Edited?.Invoke();
        ElementIdSelected?.Invoke(elementId);
    }

    private void OnRegionClicked(Region region)
    {
        if (currentElement == null || region == currentElement.CurrentRegion) return;
        currentElement.CurrentRegion = region;
        view!.SetSelectedRegion(region, doFocus: false);
        InitializeRegionEditor();
        RegionSelected?.Invoke(region);
    }

    private void OnRegionEdited()
    {
        if (currentElement is { CurrentRegion: { } region })
        {
            RegionEditor!.Export(ref region);
            // Over the colours that come with the template, styles aren't seen.
            currentElement.Split.UseDefaultColors = false;
        }
        Edited?.Invoke();
    }

    /// <summary>A shape with its regions. Their templates go by the regions themselves, which therefore stay.</summary>
    private sealed record ElementCache(Split Split, Dictionary<Region, RegionTemplate> RegionTemplates)
    {
        public Region? CurrentRegion { get; set; }
    }
}
