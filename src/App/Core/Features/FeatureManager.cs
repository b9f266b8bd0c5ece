namespace Moxaris.Core;

/// <summary>A flag chosen in a settings asset: its text, and the name of the constant that was picked.</summary>
public sealed class SerializableFeatureFlag
{
    public string featureFlag = "";
    public string featureFlagKey = "";

    public static implicit operator string(SerializableFeatureFlag flag) => flag.featureFlag;

    public override string ToString() => featureFlag;
}

public sealed class FeatureData
{
    public SerializableFeatureFlag featureFlag = new();
    public bool enabled;
}

/// <summary>What the flags say when the remote gates can't be asked.</summary>
public sealed class FeatureConfig : DataAsset
{
    public FeatureData?[] features = [];
}

/// <summary>
/// Answers whether a feature is on. The first source that knows decides: an override of the developer menu, a
/// built-in override, the remote gate, the local settings.
/// </summary>
public sealed class FeatureManager
{
    private static readonly Dictionary<string, Func<bool>> runtimeGetterOverrides = [];

    private readonly Dictionary<string, Func<bool>> compileTimeFeatureGetterOverrides =
        new() { [SharedFeatureFlags.BypassAuth] = () => false };
    private readonly Dictionary<string, bool> localFeatureStates = [];
    private readonly IABTestingService? abTestingService;
    private bool gatesFailing;

    static FeatureManager() => ProcessStatics.OnReset(runtimeGetterOverrides.Clear);

    public FeatureManager(FeatureConfig? featureConfig = null, IABTestingService? abTestingService = null)
    {
        this.abTestingService = abTestingService;
        foreach (var feature in featureConfig?.features ?? [])
            if (feature != null) localFeatureStates[feature.featureFlag] = feature.enabled;
    }

    public static FeatureManager? Instance => ServiceManager.TryGet<FeatureManager>();

    /// <summary>False also while nobody knows yet, as at the very start.</summary>
    public static bool IsOn(string featureFlag) => Instance?.IsFeatureEnabled(featureFlag) == true;

    /// <summary>Overrides the flag for the rest of the run, for every manager.</summary>
    public static void SetFeatureFlagOverride(string featureFlag, Func<bool> isEnabledGetter) =>
        runtimeGetterOverrides[featureFlag] = isEnabledGetter;

    public static void RemoveFeatureFlagOverride(string featureFlag) => runtimeGetterOverrides.Remove(featureFlag);

    public bool IsFeatureEnabled(string? featureFlag)
    {
        if (string.IsNullOrEmpty(featureFlag)) return false;
        if (runtimeGetterOverrides.TryGetValue(featureFlag, out var runtime)) return runtime();
        if (compileTimeFeatureGetterOverrides.TryGetValue(featureFlag, out var builtIn)) return builtIn();
        return AskGate(featureFlag) ?? localFeatureStates.GetValueOrDefault(featureFlag);
    }

    // Flags are read all the time, so a service that is down is reported once, not at every check.
    private bool? AskGate(string featureFlag)
    {
        if (abTestingService == null) return null;
        try
        {
            var open = abTestingService.CheckFeatureFlag(featureFlag);
            gatesFailing = false;
            return open;
        }
        catch (Exception exception)
        {
            if (!gatesFailing) CrashReporter.LogHandledException(exception);
            gatesFailing = true;
            return null;
        }
    }
}
