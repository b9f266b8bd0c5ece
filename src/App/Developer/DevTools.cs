using Moxaris.Engine.Files;
using Moxaris.Services.Configs;

namespace Moxaris.Developer;

public enum LooksApiSource { Local, Backend }

/// <summary>The switches of developers, for whoever wants to know them without the menu.</summary>
public sealed class DevTools
{
    /// <summary>The name of the notices that say what came of a press in the menu.</summary>
    public const string DevToastKey = "DevToast";

    private static string contentVersion = "0000000000", catalogCount = "0";

    static DevTools() => ProcessStatics.OnReset(() =>
    {
        (contentVersion, catalogCount, LabelUpdated) = ("0000000000", "0", null);
        (DevToolsBackedEnvironment, LooksApiSource, OverrideMode, BuildNumber) = (null, null, null, null);
    });

    public static event Action? LabelUpdated;

    /// <summary>Only a program that was started for developers has the menu and what belongs to it.</summary>
    public static bool IsAvailable => Environment.GetEnvironmentVariable("MOXARIS_DEVELOPER") == "1";

    public static string ContentVersion
    {
        get => contentVersion;
        set
        {
            contentVersion = value;
            LabelUpdated?.Invoke();
        }
    }

    public static string CatalogCount
    {
        get => catalogCount;
        set
        {
            catalogCount = value;
            LabelUpdated?.Invoke();
        }
    }

    public static BackendEnvironment? DevToolsBackedEnvironment { get; set; }

    public static LooksApiSource? LooksApiSource { get; set; }

    public static OverrideContentMode? OverrideMode { get; set; }

    /// <summary>For <see cref="OverrideContentMode.Specify"/>.</summary>
    public static string? BuildNumber { get; set; }

    public static string DevToolsLabelText =>
        $"Moxaris ({BuildMetaData.BundleId} {BuildMetaData.Version}.{BuildMetaData.PlatformVersionCode} | Content: {ContentVersion}({CatalogCount}) "
            + $"| Environment: QA)";

    public bool UgcwQAToolsEnabled { get => IsOn("UgcwQAToolsEnabled"); set => Switch("UgcwQAToolsEnabled", value); }

    public bool UgcNftFilterDisabled { get => IsOn("IsUgcNftFilteringDisabled"); set => Switch("IsUgcNftFilteringDisabled", value); }

    public bool AssetToastMessageEnabled { get => IsOn("assetToastMessageEnabled"); set => Switch("assetToastMessageEnabled", value); }

    private static bool IsOn(string key) => Preferences.GetInt(key) == 1;

    private static void Switch(string key, bool isOn) => Preferences.Set(key, isOn ? 1 : 0);
}
