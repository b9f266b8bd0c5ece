/*
 * Shows the feature flags as a list of switches and reports how they are set. Make lays out the
 * list, the buttons and a hidden row; InitializeToggles copies that row for each flag and
 * remembers its switch. The switches only hold a choice: whoever handles the save button asks
 * GetFeatureFlagsDevState for it and does the rest. Disabling the widget removes rows and
 * handlers, so InitializeToggles has to be called again before it is next used.
 */
using System.Text.RegularExpressions;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Developer.Tools;

/// <summary>A switch for each feature flag, with a button to save and one to reset them. Whoever shows it says what these do.</summary>
public sealed partial class DevToolsFeatureFlagTogglesWidget : Component
{
    [Authored] public Node _toggleTemplate = null!;
    [Authored] public Node _toggleParent = null!;
    [Authored] public OutlineButton _saveButton = null!;
    [Authored] public OutlineButton _resetButton = null!;

    /// <summary>
    /// One entry for each row on show. Reading the choices and removing the rows both go by this
    /// list.
    /// </summary>
    private readonly List<State> trackedStates = [];

    private readonly record struct State(string TargetFlag, Toggle FlagToggle);

    public static DevToolsFeatureFlagTogglesWidget Make(Area area)
    {
        var whole = area.Column("FlagPanel");
        var list = whole.Scroll("Flags", 0);
        var buttons = whole.Row("Buttons");
        var (reset, save) = (buttons.SecondButton("Reset", "Reset"), buttons.MainButton("Save", "Save"));
        foreach (var button in (OutlineButton[])[reset, save]) new Area(button.Node, area.Colors).Stretched();
        var row = whole.Row("Flag").Sized(-1, StyleSheet.Touch);
        row.Label("Label", "", StyleSheet.Body);
        row.Push().Switch("Switch");
        // The row is only there to be copied. Its copies are switched on one by one in
        // InitializeToggles.
        row.Node.IsActive = false;
        return whole.Node.Add<DevToolsFeatureFlagTogglesWidget>(set =>
            (set._toggleTemplate, set._toggleParent, set._saveButton, set._resetButton) = (row.Node, list.Node, save, reset));
    }

    public void InitializeToggles(Action? onSaveOverridesButtonClicked = null, Action? onResetOverridesButtonClicked = null)
    {
        if (onSaveOverridesButtonClicked != null) _saveButton.onClick.Add(onSaveOverridesButtonClicked);
        if (onResetOverridesButtonClicked != null) _resetButton.onClick.Add(onResetOverridesButtonClicked);
        // NONE stands for no flag, so it gets no switch.
        foreach (var flag in FeatureFlagsHelper.AllFlagValues.Where(flag => flag != SharedFeatureFlags.NONE))
        {
            var row = _toggleTemplate.Copy(_toggleParent, name: flag);
            row.IsActive = true;
            var toggle = row.GetBelow<Toggle>(includeInactive: true)!;
            // Starts from what is in force now, so the feature manager has to exist before the
            // widget is filled.
            toggle.SetSilently(FeatureManager.Instance!.IsFeatureEnabled(flag));
            row.GetBelow<Text>(includeInactive: true)!.Content = ToSentenceCase(flag);
            trackedStates.Add(new(flag, toggle));
        }
    }

    /// <summary>Whether each flag is chosen. Of two switches for the same one the later counts.</summary>
    public Dictionary<string, bool> GetFeatureFlagsDevState()
    {
        var states = new Dictionary<string, bool>();
        // Assigning by key lets a flag come twice, where Add would throw.
        foreach (var (flag, toggle) in trackedStates) states[flag] = toggle.IsOn;
        return states;
    }

    protected override void OnDisabled()
    {
        // The row is the switch's parent. If the template put the switch any deeper, only that
        // inner node would go and the row would stay.
        foreach (var (_, toggle) in trackedStates) toggle.Node.Parent!.Destroy();
        trackedStates.Clear();
        // Without this, the next InitializeToggles would add its handlers to the old ones and one
        // press would run both. Handlers that others added to these buttons go as well.
        _saveButton.onClick.RemoveAll();
        _resetButton.onClick.RemoveAll();
    }

    /// <summary>
    /// Each match is a small letter and the capital after it, so it has exactly two characters. In
    /// "DarkModeBeta" these are "kM" and "eB", which gives "Dark mode beta".
    /// </summary>
    private static string ToSentenceCase(string text) => WordStart().Replace(text, match => $"{match.Value[0]} {char.ToLowerInvariant(match.Value[1])}");

    [GeneratedRegex("[a-z][A-Z]")]
    private static partial Regex WordStart();
}
