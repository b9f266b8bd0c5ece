namespace Moxaris.Components.Avatars;

/// <summary>The body of an avatar: which of its species' bodies it has, and the figure of that.</summary>
public interface IBodyVariationController
{
    string? CurrentVariation { get; }

    event Action? Updated;

    /// <summary>Ends when everything that is worn fits; shows after the next rebuild.</summary>
    Task SetBodyVariationAsync(string? bodyVariation);

    /// <summary>Rebuilds the avatar as well.</summary>
    Task SetPresetAsync(MxSkelModifierPreset preset);

    Task SetMxSkelWeights(IReadOnlyDictionary<string, float> mxSkelsToWeights);

    void SetModifierWeight(string mxSkelModName, float weight);

    MxSkelModifierPreset GetCurrentBodyAsPreset();

    Dictionary<string, float> GetMxSkelValues();
}

/// <summary>
/// Each variation is a DNA value and a blend shape of what is worn. Without modifiers the figure stays as it is, and
/// presets do nothing.
/// </summary>
public sealed class BodyVariationController : IBodyVariationController, IOutfitAssetProcessor, IDisposable
{
    private const float IsApplied = 1, IsNeutral = 0.5f;

    private readonly IEditableMoxari moxari;
    private readonly IRefittingService refittingService;
    private readonly string[] availableBodyVariations;
    private readonly Func<Task>? dress;
    private readonly MxSkelModifierService? mxSkelService;
    private int presetRequests;

    /// <param name="dress">Has another body wear what goes with it.</param>
    public BodyVariationController(IEditableMoxari moxari, IRefittingService refittingService,
        IEnumerable<string> availableBodyVariations, MxSkelModifierData? mxSkelModData, Func<Task>? dress = null)
    {
        (this.moxari, this.refittingService, this.availableBodyVariations, this.dress) = (moxari, refittingService, [.. availableBodyVariations], dress);
        moxari.AddOutfitAssetProcessor(this);
        if (!mxSkelModData.IsAlive()) return;
        mxSkelService = new(moxari, mxSkelModData);
        mxSkelService.Updated += () => Updated?.Invoke();
    }

    public string? CurrentVariation { get; private set; }

    /// <summary>Null without modifiers, as are their names and weights.</summary>
    public MxSkelModifier[]? MxSkelMods => mxSkelService?.MxSkelMods;

    public event Action? Updated;

    /// <summary>Takes over the variation that the avatar's DNA has, or else the first one.</summary>
    public Task InitializeAsync() =>
        ApplyBodyVariationAsync(availableBodyVariations.FirstOrDefault(variation => moxari.GetDna(variation) == IsApplied)
            ?? availableBodyVariations.FirstOrDefault());

    public async Task SetBodyVariationAsync(string? bodyVariation)
    {
        if (bodyVariation == CurrentVariation) return;
        await ApplyBodyVariationAsync(bodyVariation);
        if (bodyVariation != CurrentVariation) return;
        if (dress != null) await dress();
        Updated?.Invoke();
    }

    public async Task SetPresetAsync(MxSkelModifierPreset preset)
    {
        if (mxSkelService == null) return;
        var request = ++presetRequests;
        await SetBodyVariationAsync(preset.StartingBodyVariation);
        await moxari.RebuildAsync();
        // A later preset may have been quicker, as its clothes fitted already.
        if (request == presetRequests) mxSkelService.SetWeights(preset.MxSkelModValues);
    }

    public Task SetMxSkelWeights(IReadOnlyDictionary<string, float> mxSkelsToWeights)
    {
        mxSkelService?.SetWeights(mxSkelsToWeights.Select(entry => new MxSkelModValue(entry.Key, entry.Value)));
        return Task.CompletedTask;
    }

    public void SetModifierWeight(string mxSkelModName, float weight) => mxSkelService?.SetModifierWeight(mxSkelModName, weight);

    public MxSkelModifierPreset GetCurrentBodyAsPreset() =>
        new() { StartingBodyVariation = CurrentVariation, MxSkelModValues = mxSkelService?.GetMxSkelValuesAsMods() ?? [] };

    public Dictionary<string, float> GetMxSkelValues() => mxSkelService?.GetMxSkelValues() ?? [];

    public string[]? GetMxSkelModNames() => mxSkelService?.GetMxSkelModNames();

    public float[]? GetMxSkelModWeights() => mxSkelService?.GetMxSkelModWeights();

    public async Task ProcessAddedAssetAsync(OutfitAsset asset)
    {
        string? fitted;
        do
        {
            fitted = CurrentVariation;
            await refittingService.AddBodyVariationBlendShapeAsync(asset, fitted);
        }
        // What is being put on isn't worn yet, so nobody else fits it when the variation changes meanwhile.
        while (fitted != CurrentVariation);
    }

    public Task ProcessRemovedAssetAsync(OutfitAsset asset) => Task.CompletedTask;

    public void Dispose()
    {
        presetRequests++;
        mxSkelService?.Dispose();
        Updated = null;
        ShowVariation(null);
        moxari.RemoveOutfitAssetProcessor(this);
    }

    private Task ApplyBodyVariationAsync(string? variation)
    {
        if (variation == null || !availableBodyVariations.Contains(variation))
        {
            CrashReporter.LogError("[BodyVariationController] unknown body variation: " + variation);
            return Task.CompletedTask;
        }
        ShowVariation(variation);
        CurrentVariation = variation;
        return Task.WhenAll(moxari.OutfitAssets.Select(ProcessAddedAssetAsync).ToArray());
    }

    private void ShowVariation(string? shown)
    {
        foreach (var variation in availableBodyVariations)
        {
            moxari.SetDna(variation, variation == shown ? IsApplied : IsNeutral);
            moxari.SetBlendShape(refittingService.GetBodyVariationBlendShapeName(variation), variation == shown ? 1 : 0, baked: true);
        }
    }
}
