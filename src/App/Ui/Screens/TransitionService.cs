/*
 * Animates position, scale and opacity of a target and gives a task that ends with the animation.
 * Both entry points first call Reset and then choose Slide, Scale or Fade by type; None and
 * unknown values end at once. After leaving, a target stays shifted, shrunk or transparent until
 * the next Reset.
 */
using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.UI;

public enum TransitionType { None = 0, SlideLeft = 1, SlideRight = 2, SlideUp = 3, SlideDown = 4, Scale = 5, ScaleIn = 6, ScaleOut = 7, Fade = 8 }

/// <summary>How screens and widgets enter and leave. Each animation begins with the target in its place, whole and opaque.</summary>
public sealed class TransitionService
{
    private const float DefaultInDuration = 0.33f;
    private const float DefaultOutDuration = 0.33f;

    public Task DoTransitionIn(ITransitionable target, TransitionType transitionType)
    {
        Reset(target);
        // ScaleIn scales only on entering and fades on leaving; ScaleOut does the reverse.
        return transitionType switch
        {
            TransitionType.SlideLeft or TransitionType.SlideRight or TransitionType.SlideUp or TransitionType.SlideDown =>
                Slide(target, Direction(transitionType), DefaultInDuration, finishOffscreen: false),
            TransitionType.Scale or TransitionType.ScaleIn => Scale(target, 0, 1, DefaultInDuration),
            TransitionType.ScaleOut or TransitionType.Fade => Fade(target, 0, 1, DefaultInDuration),
            _ => Task.CompletedTask,
        };
    }

    public Task DoTransitionOut(ITransitionable target, TransitionType transitionType)
    {
        Reset(target);
        return transitionType switch
        {
            TransitionType.SlideLeft or TransitionType.SlideRight or TransitionType.SlideUp or TransitionType.SlideDown =>
                Slide(target, Direction(transitionType), DefaultOutDuration, finishOffscreen: true),
            TransitionType.Scale or TransitionType.ScaleOut => Scale(target, 1, 0, DefaultOutDuration),
            TransitionType.ScaleIn or TransitionType.Fade => Fade(target, 1, 0, DefaultOutDuration),
            _ => Task.CompletedTask,
        };
    }

    /// <summary>Undoes whatever an animation left.</summary>
    public void Reset(ITransitionable target)
    {
        target.RectTransform.AnchoredPosition = Vector2.Zero;
        target.RectTransform.Node.LocalScale = Vector3.One;
        target.CanvasGroup.Alpha = 1;
    }

    /// <summary>
    /// The last case stands for SlideDown, as both callers pass only the four slides.
    /// </summary>
    private static Vector2 Direction(TransitionType type) => type switch
    {
        TransitionType.SlideLeft => -Vector2.UnitX,
        TransitionType.SlideRight => Vector2.UnitX,
        TransitionType.SlideUp => Vector2.UnitY,
        _ => -Vector2.UnitY,
    };

    private static async Task Slide(ITransitionable target, Vector2 direction, float duration, bool finishOffscreen)
    {
        var (rect, group) = (target.RectTransform, target.CanvasGroup);
        // The length is the target's size along the direction. SlideLeft at a width of 400 gives
        // (-400, 0): leaving goes from 0 to -400, entering from 400 to 0.
        var away = direction * (direction * rect.Size).Length();
        var (from, to) = finishOffscreen ? (Vector2.Zero, away) : (-away, Vector2.Zero);
        // The target may be destroyed between two frames, hence the check before each step.
        for (var t = 0f; t < 1 && rect.IsAlive(); await Waits.NextFrame())
        {
            t = Math.Clamp(t + Clock.Delta / duration, 0, 1);
            // Leaving starts slowly and speeds up, entering starts fast and slows down.
            var eased = finishOffscreen ? 1 - MathF.Cos(t * MathF.PI / 2) : MathF.Sin(t * MathF.PI / 2);
            rect.AnchoredPosition = from + (to - from) * Math.Clamp(eased, 0, 1);
            // Opacity changes only in the last fifth on leaving and in the first on entering: 0.5
            // at t = 0.9 and at t = 0.1.
            group.Alpha = finishOffscreen ? 1 - Math.Clamp((t - 0.8f) / 0.2f, 0, 1) : Math.Clamp(t / 0.2f, 0, 1);
        }
    }

    private static async Task Fade(ITransitionable target, float from, float to, float duration)
    {
        // Set before the first await, so that an entering target isn't seen opaque for a frame.
        target.CanvasGroup.Alpha = from;
        await target.CanvasGroup.TweenAlpha(to, duration);
    }

    private static async Task Scale(ITransitionable target, float from, float to, float duration)
    {
        var node = target.RectTransform.Node;
        node.LocalScale = new(from);
        await node.TweenScale(to, duration).With(Ease.InQuad);
        if (node.IsAlive()) node.LocalScale = new(to);
    }
}
