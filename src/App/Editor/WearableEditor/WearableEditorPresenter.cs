using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IWearableEditorPresenter"/>
public sealed class WearableEditorPresenter(ITemplateValidator templateValidator) : IWearableEditorPresenter
{
    private readonly Dictionary<Split, SplitTemplate> splitTemplates = new(ReferenceEqualityComparer.Instance);
    private Wearable? wearable;
    private WearableTemplate? template;
    private IWearableEditorView? view;

    public event Action? Edited;

    public event Action<Split>? SplitSelected;

    public Split? CurrentSplit { get; private set; }

    public ISplitEditorPresenter? SplitEditor
    {
        get;
        set
        {
            if (field != null) field.Edited -= OnCurrentSplitEdited;
            field = value;
            if (field == null) return;
            field.Edited += OnCurrentSplitEdited;
            InitializeSplitEditor();
        }
    }

    public void InitializeEditor(WearableTemplate? template, IWearableEditorView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(Wearable? wearable, WearableTemplate? template, IWearableEditorView? view)
    {
        if (template == null || view == null)
        {
            Log.Error($"[{nameof(WearableEditorPresenter)}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        (wearable ?? new()).DeepCopy(ref this.wearable);
        templateValidator.ValidateWearable(this.wearable, template, validateSubModels: false);
        this.template = template;
        splitTemplates.Clear();
        foreach (var (split, splitTemplate) in (this.wearable!.Splits ?? []).Zip(template.SplitTemplates ?? [])) splitTemplates[split] = splitTemplate;
        if (this.view != null) this.view.SplitClicked -= OnSplitClicked;
        this.view = view;
        view.SplitClicked += OnSplitClicked;
        UpdateView();
    }

    public void Import(Wearable? wearable)
    {
        if (this.wearable != null) wearable?.DeepCopy(this.wearable);
        UpdateView();
        Edited?.Invoke();
    }

    public Wearable? Export() => wearable?.DeepCopy();

    public void Export(ref Wearable? destination) => wearable.DeepCopy(ref destination);

    public void SelectNextSplit() => SelectBeside(1);

    public void SelectPreviousSplit() => SelectBeside(-1);

    public void Dispose()
    {
        SplitEditor = null;
        if (view != null) view.SplitClicked -= OnSplitClicked;
        view = null;
    }

    private void UpdateView()
    {
        if (view == null) return;
        CurrentSplit = wearable?.Splits?.FirstOrDefault();
        if (template is { IsBasic: false })
        {
            view.SetAvailableSplits(wearable?.Splits ?? []);
            view.SetSelectedSplit(CurrentSplit, doFocus: false);
        }
        InitializeSplitEditor();
    }

    private void InitializeSplitEditor()
    {
        if (CurrentSplit == null || SplitEditor == null || view?.SplitEditorView is not { } splitView) return;
        if (!splitTemplates.TryGetValue(CurrentSplit, out var splitTemplate))
        {
            Log.Error($"[{nameof(WearableEditorPresenter)}] could not find the split template");
            return;
        }
        SplitEditor.IsEditingBasic = template!.IsBasic;
        SplitEditor.InitializeEditor(CurrentSplit, splitTemplate, splitView);
    }

    private void SelectBeside(int step)
    {
        if (CurrentSplit == null || wearable?.Splits is not { } splits || splits.IndexOf(CurrentSplit) is not (>= 0 and var at)) return;
        OnSplitClicked(splits[(at + step + splits.Count) % splits.Count]);
    }

    private void OnSplitClicked(Split split)
    {
        if (split == CurrentSplit) return;
        CurrentSplit = split;
        view!.SetSelectedSplit(split, doFocus: false);
        InitializeSplitEditor();
        SplitSelected?.Invoke(split);
    }

    private void OnCurrentSplitEdited()
    {
        if (CurrentSplit == null) return;
        var split = CurrentSplit;
        SplitEditor!.Export(ref split);
        Edited?.Invoke();
    }
}
