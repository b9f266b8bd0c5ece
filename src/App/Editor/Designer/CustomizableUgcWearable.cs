using Moxaris.Closet;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.UiDataProviders.Outfits;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.Customization.Designer;

/// <summary>
/// The design that somebody is working on: its document, the template that this follows, and a cursor that says which piece, which form
/// of it and which region is being changed. A document always has a split for each one of the template, in the same order.
/// </summary>
public sealed partial class CustomizableUgcWearable
{
    // Forms of pieces that were chosen before keep their colours.
    private readonly Dictionary<string, Split> cachedSplits = [];
    private int currentSplitIndex, currentElementIdIndex, currentRegionIndex;

    /// <summary>The design has changed.</summary>
    public event Action? WearableUpdated;

    public string? CurrentCategory { get; set; }

    public string? CurrentSubcategory { get; set; }

    /// <summary>Null until it is saved.</summary>
    public string? WearableId { get; set; }

    public WearableTemplate? Template { get; set; }

    /// <summary>The filter that was last chosen in the gallery.</summary>
    public string? CurrentSelectedTemplateCategory { get; set; }

    public StyleCustomizationView.CustomizationOption StyleCustomizationOption { get; set; }

    public PatternCache PatternCache { get; } = new();

    public Wearable? Wearable
    {
        get;
        set
        {
            field = value;
            if (value == null) return;
            cachedSplits.Clear();
            foreach (var split in value.Splits ?? [])
                if (!string.IsNullOrEmpty(split.ElementId)) cachedSplits[split.ElementId] = split;
        }
    }

    /// <summary>Where the cursor can't go, it stays.</summary>
    public int CurrentSplitIndex
    {
        get => currentSplitIndex;
        set
        {
            if (value < 0 || Template == null || value >= Template.SplitTemplates?.Count) return;
            var before = currentSplitIndex;
            currentSplitIndex = value;
            if (GetCurrentSplitTemplate()?.ElementIds is { } forms && GetCurrentSplit() is { } split)
            {
                currentElementIdIndex = forms.IndexOf(split.ElementId);
                return;
            }
            CrashReporter.Log(
                $"{nameof(CustomizableUgcWearable)}'s set_{nameof(CurrentSplitIndex)} with value {value} got a null template or split. Reverting.",
                LogSeverity.Error);
            currentSplitIndex = before;
        }
    }

    /// <summary>Choosing a form puts it into the design, as it was when it was last chosen.</summary>
    public int CurrentElementIdIndex
    {
        get => currentElementIdIndex;
        set
        {
            if (value < 0 || value >= (GetCurrentSplitTemplate()?.ElementIds.Count ?? 0)) return;
            currentElementIdIndex = value;
            PutSplit(currentSplitIndex, GetOrCreateCachedSplitForCurrentElement());
        }
    }

    public int CurrentRegionIndex
    {
        get => currentRegionIndex;
        set
        {
            if (value >= 0 && value < (GetCurrentRegionTemplates()?.Count ?? 0)) currentRegionIndex = value;
        }
    }

    public string? CurrentElementId => GetCurrentSplitTemplate()?.ElementIds.ElementAtOrDefault(currentElementIdIndex);

    private static ICustomWearableService Designing => ServiceManager.Need<ICustomWearableService>();

    /// <summary>Begins with a design, at its first region.</summary>
    /// <param name="wearableId">Null for a new one.</param>
    public void Open(Wearable wearable, WearableTemplate template, string? wearableId)
    {
        (Wearable, Template, WearableId) = (wearable, template, wearableId);
        (currentSplitIndex, currentRegionIndex) = (0, 0);
        CurrentSplitIndex = 0;
    }

    /// <summary>Takes the split as the form that its piece has now. The cursor stays on its piece.</summary>
    public void PutSplit(int index, Split split)
    {
        Wearable!.Splits![index] = cachedSplits[split.ElementId] = split;
        if (index != currentSplitIndex) return;
        CurrentSplitIndex = index;
        // Another form may have fewer regions.
        if (GetCurrentRegion() == null) currentRegionIndex = 0;
    }

    /// <summary>Begins with a copy of a stored design.</summary>
    /// <returns>False, and nothing changes, when its template can't be had now.</returns>
    public async Task<bool> OpenAsync(string wearableId, Wearable stored)
    {
        if (await UgcWearableTemplateFactory.GetWearableTemplateAsync(stored.TemplateId) is not { } template) return false;
        var wearable = stored.DeepCopy();
        Designing.Validator.ValidateWearable(wearable, template, validateSubModels: true);
        Open(wearable, template, wearableId);
        CurrentSubcategory = WearableService.GetCategoryFromId(stored.TemplateId);
        return true;
    }

    public SplitTemplate? GetCurrentSplitTemplate() => Template?.SplitTemplates?.ElementAtOrDefault(currentSplitIndex);

    public Split? GetCurrentSplit() => Wearable?.Splits?.ElementAtOrDefault(currentSplitIndex);

    public Split GetOrCreateCachedSplitForCurrentElement()
    {
        var id = CurrentElementId!;
        if (cachedSplits.TryGetValue(id, out var known)) return known;
        var split = new Split { ElementId = id };
        Designing.Validator.ValidateSplit(split, GetCurrentSplitTemplate(), validateSubModels: true);
        return cachedSplits[id] = split;
    }

    public List<RegionTemplate>? GetCurrentRegionTemplates() =>
        CurrentElementId is { } id ? GetCurrentSplitTemplate()?.ElementRegionTemplates?.GetValueOrDefault(id) : null;

    public RegionTemplate? GetCurrentRegionTemplate() => GetCurrentRegionTemplates()?.ElementAtOrDefault(currentRegionIndex);

    public Region? GetCurrentRegion() => GetCurrentSplit()?.Regions?.ElementAtOrDefault(currentRegionIndex);

    public Style? GetCurrentStyle() => GetCurrentRegion()?.Style;

    public Pattern? GetCurrentPattern() => GetCurrentStyle()?.Pattern;

    public void ClearCachedSplits() => cachedSplits.Clear();

    public void NotifyWearableUpdate() => WearableUpdated?.Invoke();

    /// <summary>Chooses any form for each piece.</summary>
    public void RandomizeWearableGeometry()
    {
        if (Template is not { IsBasic: false, SplitTemplates: { } pieces }) return;
        var before = currentSplitIndex;
        for (var i = 0; i < pieces.Count; i++)
        {
            CurrentSplitIndex = i;
            CurrentElementIdIndex = Random.Shared.Next(pieces[i].ElementIds.Count);
        }
        CurrentSplitIndex = before;
    }

    /// <summary>Ready for the next design. What pattern adjustments were made is remembered.</summary>
    public void Dispose()
    {
        (currentSplitIndex, currentElementIdIndex, currentRegionIndex) = (0, 0, 0);
        Template = null;
        CurrentCategory = null;
        Wearable = null;
        WearableId = null;
        CurrentSelectedTemplateCategory = null;
    }
}
