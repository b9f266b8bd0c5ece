/*
 * Edits a private copy of a wearable, one split at a time. TakeOver copies and validates the model
 * and pairs its splits with their templates, then UpdateView starts at the first split. Clicks and
 * steps to a neighbour both go through OnSplitClicked, which moves CurrentSplit and sets up the
 * split editor again. When that editor reports a change, its Export is called with the current
 * split and the edit is passed on.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IWearableEditorPresenter"/>
public sealed class WearableEditorPresenter(ITemplateValidator templateValidator)
    : LevelPresenter<Wearable, WearableTemplate, IWearableEditorView>, IWearableEditorPresenter
{
    /// <summary>
    /// Compares by reference, so two splits with equal contents keep separate templates, and
    /// changed contents don't lose an entry.
    /// </summary>
    private readonly Dictionary<Split, SplitTemplate> splitTemplates = new(ReferenceEqualityComparer.Instance);
    private Wearable? wearable;

    public event Action<Split>? SplitSelected;

    public Split? CurrentSplit { get; private set; }

    /// <summary>
    /// May be set before or after the view and model, as InitializeSplitEditor does nothing until
    /// all are there. The old editor is let go first, or its edits would still arrive here.
    /// </summary>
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

    protected override Wearable? Model => wearable;

    public void SelectNextSplit() => SelectBeside(1);

    public void SelectPreviousSplit() => SelectBeside(-1);

    public override void Dispose()
    {
        SplitEditor = null;
        base.Dispose();
    }

    protected override bool TakeOver(Wearable? model, WearableTemplate template)
    {
        (model ?? new()).DeepCopy(ref wearable);
        templateValidator.ValidateWearable(wearable, template, validateSubModels: false);
        splitTemplates.Clear();
        // Pairs by position, after validation, and stops at the shorter list. With three splits
        // and two templates the third gets none, and choosing it only logs an error.
        foreach (var (split, splitTemplate) in (wearable!.Splits ?? []).Zip(template.SplitTemplates ?? [])) splitTemplates[split] = splitTemplate;
        return true;
    }

    protected override void Subscribe(IWearableEditorView view) => view.SplitClicked += OnSplitClicked;

    protected override void Unsubscribe(IWearableEditorView view) => view.SplitClicked -= OnSplitClicked;

    protected override void UpdateView()
    {
        if (View == null) return;
        CurrentSplit = wearable?.Splits?.FirstOrDefault();
        if (Template is { IsBasic: false })
        {
            View.SetAvailableSplits(wearable?.Splits ?? []);
            View.SetSelectedSplit(CurrentSplit, doFocus: false);
        }
        InitializeSplitEditor();
    }

    private void InitializeSplitEditor()
    {
        if (CurrentSplit == null || SplitEditor == null || View?.SplitEditorView is not { } splitView) return;
        if (!splitTemplates.TryGetValue(CurrentSplit, out var splitTemplate))
        {
            CrashReporter.LogError($"[{nameof(WearableEditorPresenter)}] could not find the split template");
            return;
        }
        SplitEditor.IsEditingBasic = Template!.IsBasic;
        SplitEditor.InitializeEditor(CurrentSplit, splitTemplate, splitView);
    }

    private void SelectBeside(int step)
    {
        if (CurrentSplit == null || wearable?.Splits is not { } splits || splits.IndexOf(CurrentSplit) is not (>= 0 and var at)) return;
        // Adding the count keeps the index from going negative. Of three splits, a step back from
        // 0 gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 0.
        OnSplitClicked(splits[(at + step + splits.Count) % splits.Count]);
    }

    private void OnSplitClicked(Split split)
    {
        if (split == CurrentSplit) return;
        CurrentSplit = split;
        View!.SetSelectedSplit(split, doFocus: false);
        InitializeSplitEditor();
        SplitSelected?.Invoke(split);
    }

    private void OnCurrentSplitEdited()
    {
        if (CurrentSplit == null) return;
        var split = CurrentSplit;
        SplitEditor!.Export(ref split);
        TellEdited();
    }
}
