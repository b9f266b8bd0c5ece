using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

public class Button : Control, IPointerClick
{
    [Authored] public Listeners Clicked { get; private set; } = new();

    /// <summary>Several quick clicks do it as often. Without this, two of them are meant as one.</summary>
    [Authored] public bool CountsEachClick { get; set; }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable) Clicked.Invoke();
    }
}
