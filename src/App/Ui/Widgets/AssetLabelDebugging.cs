using Moxaris.Engine.Files;

namespace Moxaris.UI;

/// <summary>Whether developers want to see the ids of assets in lists. Kept across restarts.</summary>
public static class AssetLabelDebugging
{
    public const string EnabledPlayerPrefsKey = "assetLabelsEnabled";

    static AssetLabelDebugging() => ProcessStatics.OnReset(() => (EnabledStateChanged, AssetLabelClicked) = (null, null));

    public static event Action<bool>? EnabledStateChanged;

    public static event Action<string>? AssetLabelClicked;

    public static bool Enabled
    {
        get => Preferences.GetInt(EnabledPlayerPrefsKey) == 1;
        set
        {
            if (Enabled == value) return;
            Preferences.Set(EnabledPlayerPrefsKey, value ? 1 : 0);
            EnabledStateChanged?.Invoke(value);
        }
    }

    public static void NotifyAssetLabelClicked(string label) => AssetLabelClicked?.Invoke(label);
}

/// <summary>Room for the id of an asset on the cell that shows it. It stays out of sight.</summary>
public sealed class DebuggingAssetLabel : Component
{
    [Authored] public Button? button;
    [Authored] public Engine.Text.Text? label;

    public void SetLabel(string? value) { }

    protected override void OnCreated() => Node.IsActive = false;
}
