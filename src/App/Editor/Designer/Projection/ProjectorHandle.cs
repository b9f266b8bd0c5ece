using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Customization.Designer;

/// <summary>A round knob that a thumb holds and leads.</summary>
public sealed class ProjectorHandle : Component, IPointerDown, IDrag, IPointerUp
{
    private const float Size = 48;

    private bool isHeld;

    /// <summary>Where the finger is, in pixels of the screen.</summary>
    public event Action<Vector2>? Dragged;

    public event Action<bool>? Held;

    /// <summary>Where it was last.</summary>
    public Vector2 Finger { get; private set; }

    public static ProjectorHandle Add(Canvas canvas, string name, string symbol)
    {
        var knob = new Area(canvas.Node, StyleSheet.Light).Free(name, Size, Size);
        knob.Rect.SizeDelta = new(Size);
        knob.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (StyleSheet.Light.Background, Size / 2, StyleSheet.Shadow));
        var icon = knob.Icon("Icon", symbol, StyleSheet.Light.Accent);
        (icon.Rect.AnchorMin, icon.Rect.AnchorMax, icon.Rect.AnchoredPosition) = (new(0.5f), new(0.5f), default);
        return knob.Node.Add<ProjectorHandle>();
    }

    public void OnPointerDown(PointerEvent e)
    {
        Finger = e.Position;
        Hold(true);
    }

    public void OnDrag(PointerEvent e)
    {
        Finger = e.Position;
        if (isHeld) Dragged?.Invoke(Finger);
    }

    public void OnPointerUp(PointerEvent e) => Hold(false);

    protected override void OnDisabled() => Hold(false);

    private void Hold(bool value)
    {
        if (isHeld == value) return;
        isHeld = value;
        Held?.Invoke(value);
    }
}
