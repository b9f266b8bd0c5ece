/*
 * Shows short messages that fade in, stay long enough to be read and fade out. Both components
 * fill in their icon, colours and text, then hand their CanvasGroup to Toasts, which works out the
 * time and runs the fades. The group is set in OnCreated, so that has to run before a message is
 * shown. A new message restarts the fade from nothing, and disabling the component ends it.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A line that comes, is read and goes: something worked, or didn't. It never blocks what is under it.</summary>
public sealed class ToastMessage : Component
{
    [Authored] public Color colorSuccess, colorFailed;
    [Authored] public Sprite? iconSuccess, iconFailed;
    [Authored] public Graphic backgroundSelection = null!;
    [Authored] public Image icon = null!;
    [Authored] public Text messageLabel = null!;

    private CanvasGroup group = null!;

    public void ShowMessageSuccess(float delayFade, float secondsToShow, string message) => Show(iconSuccess, colorSuccess, delayFade, secondsToShow, message);

    public void ShowMessageError(float delayFade, float secondsToShow, string message) => Show(iconFailed, colorFailed, delayFade, secondsToShow, message);

    public void ShowMessage(float delayFade, float secondsToShow, string message)
    {
        Node.IsActive = true;
        messageLabel.Content = message;
        Toasts.Fade(group, delayFade, Toasts.TimeFor(message, secondsToShow));
    }

    protected override void OnCreated()
    {
        group = Node.GetOrAdd<CanvasGroup>();
        Toasts.Hide(group);
    }

    // Whoever comes back to its screen has done with it.
    protected override void OnDisabled() => Toasts.Hide(group);

    private void Show(Sprite? sprite, Color color, float delayFade, float secondsToShow, string message)
    {
        (icon.Sprite, icon.Color, backgroundSelection.Color) = (sprite, color, color);
        ShowMessage(delayFade, secondsToShow, message);
    }
}

/// <summary>A toast that can offer something to do. Only then, and only while it is seen, does it take presses.</summary>
public sealed class ToastMessageWithAction : Component
{
    [Authored] public Color colorSuccess, colorFailed, colorAction;
    [Authored] public Sprite? iconSuccess, iconFailed;
    [Authored] public Graphic? backgroundSelection;
    [Authored] public Image icon = null!;
    [Authored] public Text messageLabel = null!;
    [Authored] public Text actionLabel = null!;

    private CanvasGroup group = null!;
    private ActionConfig config;

    public readonly record struct ActionConfig(Action? Action, string? Title);

    public void ShowMessageSuccess(float delayFade, float secondsToShow, string message, ActionConfig config) =>
        Show(iconSuccess, colorSuccess, delayFade, secondsToShow, message, config);

    public void ShowMessageError(float delayFade, float secondsToShow, string message, ActionConfig config) =>
        Show(iconFailed, colorFailed, delayFade, secondsToShow, message, config);

    protected override void OnCreated()
    {
        group = Node.GetOrAdd<CanvasGroup>();
        Toasts.Hide(group);
        // Added once, on creation; it reads the field when pressed, so a press runs the action of
        // the latest message, or nothing when that has none.
        Node.GetOrAdd<Button>().Clicked.Add(() => config.Action?.Invoke());
    }

    protected override void OnDisabled() => Toasts.Hide(group);

    private void Show(Sprite? sprite, Color color, float delayFade, float secondsToShow, string message, ActionConfig config)
    {
        Node.IsActive = true;
        (icon.Sprite, icon.Color, messageLabel.Content, this.config) = (sprite, color, message, config);
        backgroundSelection?.Color = color;
        // The record compares by value, so the label is hidden only when both Action and Title are
        // null; a title alone still shows it.
        actionLabel.Node.IsActive = config != default;
        (actionLabel.Content, actionLabel.Color) = (config.Title ?? "", colorAction);
        Toasts.Fade(group, delayFade, Toasts.TimeFor(message, secondsToShow));
        // Must follow Fade, which begins with Hide and so sets BlocksHits to false. A toast
        // without an action lets presses through from the start.
        group.BlocksHits = config.Action != null;
    }
}

internal static class Toasts
{
    /// <summary>
    /// A message of 60 letters gets 2 + 60 / 20 = 5 seconds; with atLeast 8 it would get 8. The
    /// constants are floats, so 30 letters give 3.5 and not 3.
    /// </summary>
    private const float SecondsToNotice = 2, LettersInSecond = 20;

    /// <summary>Seconds in which everybody has read it.</summary>
    public static float TimeFor(string message, float atLeast) => Math.Max(atLeast, SecondsToNotice + message.Length / LettersInSecond);

    public static void Hide(CanvasGroup group)
    {
        group.KillTweens();
        (group.Alpha, group.BlocksHits) = (0, false);
    }

    /// <summary>In, a while, and out again; then nothing of it can be hit.</summary>
    public static void Fade(CanvasGroup group, float fade, float seconds)
    {
        Hide(group);
        // The fade out is made only when the fade in has ended, so the seconds count from full
        // visibility. Hits are given up after the fade out, not when it begins.
        group.TweenAlpha(1, fade).OnCompleted(() => group.TweenAlpha(0, fade).After(seconds).OnCompleted(() => group.BlocksHits = false));
    }
}
