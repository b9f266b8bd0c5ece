using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

public class Button : Control, IPointerClick
{
    [Authored] public Listeners Clicked { get; private set; } = new();

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable) Clicked.Invoke();
    }
}
