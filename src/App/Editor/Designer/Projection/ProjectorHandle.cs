/*
 * Turns pointer events into a hold with a beginning and an end, and reports the finger's way in
 * between. ProjectorNavigation listens to three such handles, and takes the start of a gesture
 * from Finger when Held tells true.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Customization.Designer;

/// <summary>Something that a thumb holds and leads.</summary>
public sealed class ProjectorHandle : Component, IPointerDown, IDrag, IPointerUp
{
    public const float Size = 48;

    private bool isHeld;

    /// <summary>Where the finger is, in pixels of the screen.</summary>
    public event Action<Vector2>? Dragged;

    public event Action<bool>? Held;

    /// <summary>Where it was last.</summary>
    public Vector2 Finger { get; private set; }

    /// <summary>One that nobody sees, as it lies on something that does.</summary>
    public static ProjectorHandle AddArea(Canvas canvas, string name)
    {
        var area = new Area(canvas.Node, StyleSheet.Light).Free(name);
        area.Rect.SizeDelta = new(Size);
        // Clear, yet there to be hit by the pointer.
        area.Node.Add<Image>(set => set.Color = Color.Clear);
        return area.Node.Add<ProjectorHandle>();
    }

    public static ProjectorHandle AddKnob(Canvas canvas, string name, string symbol)
    {
        var handle = AddArea(canvas, name);
        var knob = new Area(handle.Node, StyleSheet.Light);
        var ground = knob.Box("Ground", knob.Colors.Background, Size / 2, StyleSheet.Shadow);
        ground.Rect.Fill();
        // Otherwise the ground would catch presses meant for the handle beneath it.
        ground.IsHitTarget = false;
        knob.Icon("Icon", symbol, knob.Colors.Accent);
        return handle;
    }

    public void OnPointerDown(PointerEvent e)
    {
        // Set before Held is raised, as its listener reads it as the place of the grab.
        Finger = e.Position;
        Hold(true);
    }

    public void OnDrag(PointerEvent e)
    {
        Finger = e.Position;
        if (isHeld) Dragged?.Invoke(Finger);
    }

    public void OnPointerUp(PointerEvent e) => Hold(false);

    /// <summary>
    /// Hidden in the middle of a drag, the handle still ends its hold.
    /// </summary>
    protected override void OnDisabled() => Hold(false);

    private void Hold(bool value)
    {
        // Disabled and then let go, it tells false just once; a second time, ProjectorNavigation
        // would release what it no longer holds.
        if (isHeld == value) return;
        isHeld = value;
        Held?.Invoke(value);
    }
}
