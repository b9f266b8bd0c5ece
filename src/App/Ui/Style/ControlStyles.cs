using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI;

/// <summary>Shows whether a button can be pressed, and that it is.</summary>
public sealed class ButtonStyle : Component, IPointerDown, IPointerUp
{
    private bool isOff;

    [Authored] public Panel Panel { get; set; } = null!;

    [Authored] public Text Label { get; set; } = null!;

    [Authored] public Color Color { get; set; }

    [Authored] public Color PressedColor { get; set; }

    [Authored] public Color Ink { get; set; }

    [Authored] public Color OffColor { get; set; }

    [Authored] public Color OffInk { get; set; }

    public void Show(bool isOn)
    {
        isOff = !isOn;
        Panel.KillTweens();
        (Panel.Color, Label.Color) = isOn ? (Color, Ink) : (OffColor, OffInk);
    }

    public void OnPointerDown(PointerEvent e) => Turn(PressedColor);

    public void OnPointerUp(PointerEvent e) => Turn(Color);

    private void Turn(Color color)
    {
        if (isOff || PressedColor == Color) return;
        // A quick tap lets go before the first colour has begun to change.
        Panel.KillTweens();
        Panel.TweenColor(color, StyleSheet.Quick / 2);
    }
}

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

public sealed class Spinning : Component
{
    protected override void OnUpdate() => Node.LocalEuler = new Vector3(0, 0, -Clock.RealTime * 400 % 360);
}
