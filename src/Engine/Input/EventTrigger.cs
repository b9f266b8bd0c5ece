using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Input;

/// <summary>
/// Hands the pointer events of its node to listeners. Switched off, it takes none, and they go to whatever handles
/// them above.
/// </summary>
public sealed class EventTrigger : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
{
    [Authored] public Listeners<PointerEvent> Entered { get; private set; } = new();

    [Authored] public Listeners<PointerEvent> Exited { get; private set; } = new();

    [Authored] public Listeners<PointerEvent> Pressed { get; private set; } = new();

    [Authored] public Listeners<PointerEvent> Released { get; private set; } = new();

    [Authored] public Listeners<PointerEvent> Clicked { get; private set; } = new();

    void IPointerEnter.OnPointerEnter(PointerEvent e) => Entered.Invoke(e);

    void IPointerExit.OnPointerExit(PointerEvent e) => Exited.Invoke(e);

    void IPointerDown.OnPointerDown(PointerEvent e) => Pressed.Invoke(e);

    void IPointerUp.OnPointerUp(PointerEvent e) => Released.Invoke(e);

    void IPointerClick.OnPointerClick(PointerEvent e) => Clicked.Invoke(e);
}
