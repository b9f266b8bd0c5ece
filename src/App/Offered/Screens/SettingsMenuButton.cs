/*
 * Runs a gear button that turns and changes colour while a panel of options opens or closes.
 * Presses lead to OpenSettingsMenu or CloseSettingsMenu, which share the routine Animating;
 * opening also starts ShowRows, and closing fades the panel and ends with HideRows. Both set
 * isBusyAnimating, which the routine clears at its end, and requests in between are dropped.
 * settingsMenuIsOpen changes when a movement starts, not when it ends.
 */
using System.Collections;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Opens a panel of options below itself, row by row. A press beside the panel closes it.</summary>
public sealed class SettingsMenuButton : Component
{
    [Authored] public Button button = null!;
    [Authored] public Graphic settingsButtonImage = null!;
    [Authored] public RectTransform settingsButtonRT = null!;
    [Authored] public RectTransform SettingsMenuOptionsRT = null!;
    [Authored] public CanvasGroup? SettingsMenuOptionsCanvasGroup;
    [Authored] public float settingsMenuOptionTimeOffset = 0.1f;
    [Authored] public Vector2 scaleRange = new(0.66f, 1);
    [Authored] public float selectAnimTime = 0.33f, unselectAnimTime = 0.66f;
    [Authored] public Color selectedColor = new(0.7f, 0.7f, 0.7f), unselectedColor = Color.Black;
    [Authored] public float selectRotateDegrees = -90, unselectRotateDegrees = 90;
    [Authored] public Curve selectScaleCurve = Curve.EaseInOut, unselectScaleCurve = Curve.EaseInOut;

    public bool settingsMenuIsOpen { get; private set; }

    public bool isBusyAnimating { get; private set; }

    public static SettingsMenuButton Make(Area area, string name, params string[] options)
    {
        const float PanelWidth = 200;
        var place = area.Free(name, StyleSheet.Touch, StyleSheet.Touch);
        place.Node.Add<Image>(set => set.Color = Color.Clear);
        var gear = place.Icon("Gear", "settings");
        // The anchors at (0, 0) and the pivot at (0, 1) hang the panel's top left corner from the
        // button's lower left one. Its height comes from the SizeFitter.
        var panel = place.Column("Options", 0, new(0, 0, StyleSheet.Gap, StyleSheet.Gap));
        (panel.Rect.AnchorMin, panel.Rect.AnchorMax, panel.Rect.Pivot, panel.Rect.SizeDelta) = (default, default, new(0, 1), new(PanelWidth, 0));
        panel.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        panel.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Floating, StyleSheet.CardCorner, area.Colors.Shadow));
        foreach (var option in options) panel.TextButton(option, option).Node.IsActive = false;
        var fade = panel.Node.Add<CanvasGroup>(set => set.Alpha = 0);
        var press = place.Node.Add<Button>();
        return place.Node.Add<SettingsMenuButton>(set =>
        {
            (set.button, set.settingsButtonImage, set.settingsButtonRT) = (press, gear, gear.Rect);
            (set.SettingsMenuOptionsRT, set.SettingsMenuOptionsCanvasGroup, set.unselectedColor) = (panel.Rect, fade, area.Colors.Text);
        });
    }

    public void OpenSettingsMenu()
    {
        if (isBusyAnimating) return;
        (isBusyAnimating, settingsMenuIsOpen) = (true, true);
        // The panel is opaque at once; the gradual part comes from the rows, which ShowRows
        // reveals in turn.
        SettingsMenuOptionsCanvasGroup?.Alpha = 1;
        StartRoutine(Animating(selectAnimTime, unselectedColor, selectedColor, selectScaleCurve, selectRotateDegrees, _ => { }, () => { }));
        ShowRows().Forget();
    }

    public void CloseSettingsMenu()
    {
        if (isBusyAnimating) return;
        (isBusyAnimating, settingsMenuIsOpen) = (true, false);
        StartRoutine(Animating(unselectAnimTime, selectedColor, unselectedColor, unselectScaleCurve, unselectRotateDegrees,
            eased => SettingsMenuOptionsCanvasGroup?.Alpha = 1 - eased, HideRows));
    }

    protected override void OnCreated() => button.Clicked.Add(() =>
    {
        if (settingsMenuIsOpen) CloseSettingsMenu();
        else OpenSettingsMenu();
    });

    protected override void OnEnabled()
    {
        // Plays the closing movement whatever came before, which ends with the rows hidden and the
        // gear unselected. The flag is set once more below because this call returns early during
        // a movement.
        CloseSettingsMenu();
        settingsMenuIsOpen = false;
    }

    /// <summary>
    /// A routine that is cut short never reaches the line that clears the flag, and a flag left set
    /// would block both opening and closing.
    /// </summary>
    protected override void OnDisabled() => isBusyAnimating = false;

    protected override void OnUpdate()
    {
        if (!settingsMenuIsOpen || isBusyAnimating || !Mouse.IsDown()) return;
        // The button lies beside the panel too. If its click follows while the gear still moves,
        // OpenSettingsMenu drops it and the menu stays closed.
        if (!SettingsMenuOptionsRT.Rect.Contains(SettingsMenuOptionsRT.Node.ToLocalPoint(Mouse.Position.WithZ()).Xy())) CloseSettingsMenu();
    }

    private IEnumerator Animating(float duration, Color from, Color to, Curve scale, float degrees, Action<float> fade, Action ended)
    {
        // Runs from 0 to exactly 1, so the end state is drawn before the loop breaks. The floor
        // under duration prevents a division by zero.
        for (var t = 0f; ; t = Math.Min(1, t + Clock.Delta / Math.Max(duration, 0.0001f)))
        {
            // Slow at both ends: 0.25 gives about 0.16, 0.5 gives 0.5 and 0.75 gives about 0.84.
            var eased = t * t * (3 - 2 * t);
            settingsButtonImage.Color = Color.Lerp(from, to, eased);
            settingsButtonRT.Node.LocalScale = new(scaleRange.X + (scaleRange.Y - scaleRange.X) * scale.At(t));
            // The last pass sets the angle back to 0, so the turn doesn't add up over several
            // movements.
            settingsButtonRT.Node.LocalEuler = new(0, 0, t < 1 ? eased * degrees : 0);
            fade(eased);
            if (t >= 1) break;
            yield return null;
        }
        ended();
        isBusyAnimating = false;
    }

    private async Task ShowRows()
    {
        // Goes from the last child to the first. The array is a copy, so a change to the children
        // during a wait doesn't disturb the loop.
        foreach (var row in SettingsMenuOptionsRT.Node.Children.Reverse().ToArray())
        {
            row.IsActive = true;
            await Waits.Seconds(settingsMenuOptionTimeOffset, Lifetime);
        }
    }

    private void HideRows()
    {
        foreach (var row in SettingsMenuOptionsRT.Node.Children) row.IsActive = false;
    }
}
