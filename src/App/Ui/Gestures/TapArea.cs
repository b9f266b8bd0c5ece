using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>A button so large that a hand may wipe across it. That is no press.</summary>
public sealed class TapArea : Button, IDrag
{
    public void OnDrag(PointerEvent e) { }

    public override void OnPointerClick(PointerEvent e)
    {
        if (!e.IsDragging) base.OnPointerClick(e);
    }
}
