using Moxaris.Engine.Objects;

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

    private readonly IEditableMoxari _moxari;
    private readonly IRefittingService _refittingService;
    private readonly string[] _availableBodyVariations;
    private readonly MxSkelModifierService? _mxSkelService;
    private int _presetRequests;

    public BodyVariationController(IEditableMoxari moxari, IRefittingService refittingService, IEnumerable<string> availableBodyVariations, MxSkelModifierData? mxSkelModData)
    {
        (_moxari, _refittingService, _availableBodyVariations) = (moxari, refittingService, [.. availableBodyVariations]);
        moxari.AddOutfitAssetProcessor(this);
        if (!mxSkelModData.IsAlive()) return;
        _mxSkelService = new(moxari, mxSkelModData);
        _mxSkelService.Updated += () => Updated?.Invoke();
    }

    public string? CurrentVariation { get; private set; }

    /// <summary>Null without modifiers, as are their names and weights.</summary>
    public MxSkelModifier[]? MxSkelMods => _mxSkelService?.MxSkelMods;

    public event Action? Updated;

    /// <summary>Takes over the variation that the avatar's DNA has, or else the first one.</summary>
    public Task InitializeAsync() =>
        ApplyBodyVariationAsync(_availableBodyVariations.FirstOrDefault(variation => _moxari.GetDna(variation) == IsApplied) ?? _availableBodyVariations.FirstOrDefault());

    public async Task SetBodyVariationAsync(string? bodyVariation)
    {
        if (bodyVariation == CurrentVariation) return;
        await ApplyBodyVariationAsync(bodyVariation);
        if (bodyVariation == CurrentVariation) Updated?.Invoke();
    }

    public async Task SetPresetAsync(MxSkelModifierPreset preset)
    {
        if (_mxSkelService == null) return;
        var request = ++_presetRequests;
        await SetBodyVariationAsync(preset.StartingBodyVariation);
        await _moxari.RebuildAsync();
        // A later preset may have been quicker, as its clothes fitted already.
        if (request == _presetRequests) _mxSkelService.SetWeights(preset.MxSkelModValues);
    }

    public Task SetMxSkelWeights(IReadOnlyDictionary<string, float> mxSkelsToWeights)
    {
        _mxSkelService?.SetWeights(mxSkelsToWeights.Select(entry => new MxSkelModValue(entry.Key, entry.Value)));
        return Task.CompletedTask;
    }

    public void SetModifierWeight(string mxSkelModName, float weight) => _mxSkelService?.SetModifierWeight(mxSkelModName, weight);

    public MxSkelModifierPreset GetCurrentBodyAsPreset() =>
        new() { StartingBodyVariation = CurrentVariation, MxSkelModValues = _mxSkelService?.GetMxSkelValuesAsMods() ?? [] };

    public Dictionary<string, float> GetMxSkelValues() => _mxSkelService?.GetMxSkelValues() ?? [];

    public string[]? GetMxSkelModNames() => _mxSkelService?.GetMxSkelModNames();

    public float[]? GetMxSkelModWeights() => _mxSkelService?.GetMxSkelModWeights();

    public async Task ProcessAddedAssetAsync(OutfitAsset asset)
    {
        string? fitted;
        do
        {
            fitted = CurrentVariation;
            await _refittingService.AddBodyVariationBlendShapeAsync(asset, fitted);
        }
        // What is being put on isn't worn yet, so nobody else fits it when the variation changes meanwhile.
        while (fitted != CurrentVariation);
    }

    public Task ProcessRemovedAssetAsync(OutfitAsset asset) => Task.CompletedTask;

    public void Dispose()
    {
        _presetRequests++;
        _mxSkelService?.Dispose();
        Updated = null;
        ShowVariation(null);
        _moxari.RemoveOutfitAssetProcessor(this);
    }

    private Task ApplyBodyVariationAsync(string? variation)
    {
        if (variation == null || !_availableBodyVariations.Contains(variation))
        {
            CrashReporter.LogError("[BodyVariationController] unknown body variation: " + variation);
            return Task.CompletedTask;
        }
        ShowVariation(variation);
        CurrentVariation = variation;
        return Task.WhenAll(_moxari.OutfitAssets.Select(ProcessAddedAssetAsync).ToArray());
    }

    private void ShowVariation(string? shown)
    {
        foreach (var variation in _availableBodyVariations)
        {
            _moxari.SetDna(variation, variation == shown ? IsApplied : IsNeutral);
            _moxari.SetBlendShape(_refittingService.GetBodyVariationBlendShapeName(variation), variation == shown ? 1 : 0, baked: true);
        }
    }
}
