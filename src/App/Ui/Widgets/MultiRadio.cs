/*
 * Moves a selector to the height of whichever button is clicked, and gives each button one
 * replaceable action. The slides are attached only while the component is enabled; the actions
 * from AddListener are kept apart from them and outlast disabling.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>Buttons below each other with a mark that slides to the pressed one. Each carries one action.</summary>
public sealed class MultiRadio : Component
{
    [Authored] public float _selectorTransitionSpeed = 0.1f;
    [Authored] public RectTransform _selector = null!;
    [Authored] public MoxarisButton[] _buttons = [];

    private readonly Dictionary<MoxarisButton, Action> buttonToAction = [];
    private readonly Dictionary<MoxarisButton, Action> slides = [];

    /// <summary>Takes the place of the button's action before.</summary>
    public void AddListener(int buttonIndex, Action action)
    {
        if (buttonIndex >= _buttons.Length)
        {
            CrashReporter.LogError("Not enough buttons for that index");
            return;
        }
        var button = _buttons[buttonIndex];
        if (buttonToAction.TryGetValue(button, out var old)) button.onClick.Remove(old);
        button.onClick.Add(action);
        buttonToAction[button] = action;
    }

    protected override void OnEnabled()
    {
        foreach (var button in _buttons)
        {
            // Keeps the very delegate that was added, since OnDisabled needs the same one to
            // remove it. A new lambda would not match, and slides would pile up with each
            // enabling.
            slides[button] = () => SlideTo(button);
            button.onClick.Add(slides[button]);
        }
    }

    protected override void OnDisabled()
    {
        foreach (var (button, slide) in slides) button.onClick.Remove(slide);
        slides.Clear();
    }

    private void SlideTo(MoxarisButton button)
    {
        // A slide still running to another button would pull against the new one.
        _selector.KillTweens();
        _selector.Node.TweenLocalY(button.Node.LocalPosition.Y, _selectorTransitionSpeed);
    }
}
