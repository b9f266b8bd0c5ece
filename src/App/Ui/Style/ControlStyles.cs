using Moxaris.Engine.Motion;

namespace Moxaris.UI;

/// <summary>Marks the field that is being written in.</summary>
public sealed class FieldStyle : Component
{
    [Authored] public Panel Panel { get; set; } = null!;

    [Authored] public Color Focused { get; set; }

    public void Show(bool isFocused) => (Panel.BorderWidth, Panel.BorderColor) = (isFocused ? StyleSheet.FocusWidth : 0, Focused);
}

/// <summary>Slides the knob of a switch and colours its track.</summary>
public sealed class SwitchStyle : Component
{
    [Authored] public Panel Track { get; set; } = null!;

    [Authored] public Panel Knob { get; set; } = null!;

    [Authored] public Color On { get; set; }

    [Authored] public Color Off { get; set; }

    public void Show(bool isOn)
    {
        Track.KillTweens();
        Knob.Rect.KillTweens();
        Track.TweenColor(isOn ? On : Off, StyleSheet.Quick);
        Knob.Rect.TweenAnchoredX(isOn ? 10 : -10, StyleSheet.Quick);
    }
}
