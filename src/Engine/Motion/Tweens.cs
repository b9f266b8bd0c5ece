/*
 * Creates tweens for values, nodes and interface parts, and holds the list of those that move on
 * their own. The makers wrap a property in a read and a write delegate and end in Start, which
 * lists the tween. Run then advances each listed tween and drops the ended ones. A sequence is
 * listed like any other tween, but its parts leave the list through TakeOver and are moved by the
 * sequence. KillTweens finds tweens by their owner, which Owner settles when they are made.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Motion;

/// <summary>
/// Makes tweens and moves them on in every frame. Without another ease they slow down towards the end
/// (<see cref="Ease.OutQuad"/>). Those of a node's rectangle count as the node's own.
/// </summary>
public static class Tweens
{
    private static readonly List<Tween> running = [];

    /// <summary>
    /// The goal is fixed at this call, but read is called once, when the tween begins. Without a
    /// target the tween is bound to no object's destruction, so an endless one runs until its own
    /// Kill.
    /// </summary>
    public static Tween Value(Func<float> read, Action<float> write, float goal, float duration, EngineObject? target = null) =>
        Add(target, read, write, goal, Mix, duration);

    public static Tween Value(Func<Vector2> read, Action<Vector2> write, Vector2 goal, float duration, EngineObject? target = null) =>
        Add(target, read, write, goal, Vector2.Lerp, duration);

    public static Tween Value(Func<Vector3> read, Action<Vector3> write, Vector3 goal, float duration, EngineObject? target = null) =>
        Add(target, read, write, goal, Vector3.Lerp, duration);

    public static Tween Value(Func<Color> read, Action<Color> write, Color goal, float duration, EngineObject? target = null) =>
        Add(target, read, write, goal, Mix, duration);

    /// <summary>
    /// Add the parts before the next Run: a sequence that is still empty and has no delay lasts 0
    /// seconds and ends there.
    /// </summary>
    public static TweenSequence Sequence() => (TweenSequence)Start(new TweenSequence());

    public static Tween TweenLocalPosition(this Node node, Vector3 goal, float duration) =>
        Value(() => node.LocalPosition, value => node.LocalPosition = value, goal, duration, node);

    /// <summary>
    /// Y and z are read anew at each write, so this can run beside TweenLocalY on the same node.
    /// TweenLocalPosition writes all three and would compete with it.
    /// </summary>
    public static Tween TweenLocalX(this Node node, float goal, float duration) =>
        Value(() => node.LocalPosition.X, value => node.LocalPosition = node.LocalPosition with { X = value }, goal, duration, node);

    public static Tween TweenLocalY(this Node node, float goal, float duration) =>
        Value(() => node.LocalPosition.Y, value => node.LocalPosition = node.LocalPosition with { Y = value }, goal, duration, node);

    public static Tween TweenScale(this Node node, Vector3 goal, float duration) =>
        Value(() => node.LocalScale, value => node.LocalScale = value, goal, duration, node);

    public static Tween TweenScale(this Node node, float goal, float duration) => node.TweenScale(new Vector3(goal), duration);

    /// <summary>Turns the short way to a local rotation.</summary>
    public static Tween TweenRotation(this Node node, Quaternion goal, float duration) =>
        Add(node, () => node.LocalRotation, value => node.LocalRotation = value, goal, Quaternion.Slerp, duration);

    /// <summary>Turns by that many degrees around each axis, more than a full turn too.</summary>
    public static Tween TweenTurn(this Node node, Vector3 degrees, float duration)
    {
        // Both delegates below share these. The tween mixes angles and not quaternions, because a
        // quaternion can't hold more than a full turn: 720 degrees around y at progress 0.25
        // writes start turned by 180.
        var (start, turned) = (Quaternion.Identity, Vector3.Zero);
        return Start(new ValueTween<Vector3>(node,
            () =>
            {
                (start, turned) = (node.LocalRotation, Vector3.Zero);
                // Being relative, the tween reads again at each round of an endless run. The angle
                // begins at zero, but start takes the pose reached so far, so rounds of 90 degrees
                // go on to 180 and 270.
                return turned;
            },
            value => node.LocalRotation = start * Rotation.FromEuler(value), _ => degrees, Vector3.Lerp, duration, isRelative: true));
    }

    public static Tween TweenAnchoredPosition(this RectTransform rect, Vector2 goal, float duration) =>
        Value(() => rect.AnchoredPosition, value => rect.AnchoredPosition = value, goal, duration, rect);

    public static Tween TweenAnchoredX(this RectTransform rect, float goal, float duration) =>
        Value(() => rect.AnchoredPosition.X, value => rect.AnchoredPosition = new(value, rect.AnchoredPosition.Y), goal, duration, rect);

    public static Tween TweenAnchoredY(this RectTransform rect, float goal, float duration) =>
        Value(() => rect.AnchoredPosition.Y, value => rect.AnchoredPosition = new(rect.AnchoredPosition.X, value), goal, duration, rect);

    public static Tween TweenSize(this RectTransform rect, Vector2 sizeDelta, float duration) =>
        Value(() => rect.SizeDelta, value => rect.SizeDelta = value, sizeDelta, duration, rect);

    public static Tween TweenPivot(this RectTransform rect, Vector2 goal, float duration) =>
        Value(() => rect.Pivot, value => rect.Pivot = value, goal, duration, rect);

    public static Tween TweenAlpha(this CanvasGroup group, float goal, float duration) =>
        Value(() => group.Alpha, value => group.Alpha = value, goal, duration, group);

    public static Tween TweenColor(this Graphic graphic, Color goal, float duration) =>
        Value(() => graphic.Color, value => graphic.Color = value, goal, duration, graphic);

    /// <summary>
    /// Only A is replaced in the colour of the moment. A TweenColor on the same graphic writes A
    /// too, and the later one in the list wins.
    /// </summary>
    public static Tween TweenAlpha(this Graphic graphic, float goal, float duration) =>
        Value(() => graphic.Color.A, value => graphic.Color = graphic.Color.WithAlpha(value), goal, duration, graphic);

    /// <summary>To a normalised position.</summary>
    public static Tween TweenScroll(this ScrollView scroll, Vector2 goal, float duration) =>
        Value(() => scroll.NormalizedPosition, value => scroll.NormalizedPosition = value, goal, duration, scroll);

    /// <summary>Ends all tweens of the target where they are.</summary>
    public static void KillTweens(this EngineObject target)
    {
        target = Owner(target)!;
        // Kill only marks a tween, so no places shift here, and tweens added meanwhile lie beyond
        // the count and live on. A sequence passes the call to its parts and itself runs on to its
        // end.
        for (int i = 0, count = running.Count; i < count; i++) running[i].KillFor(target);
    }

    internal static void Run()
    {
        if (running.Count == 0) return;
        // The count is taken first, so tweens that a callback adds at the end wait for the next
        // Run. Ended ones keep their place until the loop is over, and advancing them again does
        // nothing.
        for (int i = 0, count = running.Count; i < count; i++) Loop.Guard.Run(running[i].Advance);
        running.RemoveAll(static tween => !tween.IsRunning);
    }

    /// <summary>A sequence moves the tween on from now on.</summary>
    internal static void TakeOver(Tween tween) => running.Remove(tween);

    /// <summary>
    /// Forgets the tweens without ending them: no OnCompleted action is called, and nobody who
    /// awaits one is resumed.
    /// </summary>
    internal static void Reset() => running.Clear();

    /// <summary>
    /// The goal ignores the start value and the tween is not relative, so an endless one repeats
    /// the same way from the first start.
    /// </summary>
    private static Tween Add<T>(EngineObject? target, Func<T> read, Action<T> write, T goal, Func<T, T, float, T> mix, float duration) =>
        Start(new ValueTween<T>(Owner(target), read, write, _ => goal, mix, duration, isRelative: false));

    private static Tween Start(Tween tween)
    {
        running.Add(tween);
        return tween;
    }

    /// <summary>
    /// Makes a rectangle and its node one owner, so KillTweens on either ends the same tweens.
    /// Other targets, such as the graphic in TweenColor, own theirs themselves, and killing those
    /// of the node leaves them running.
    /// </summary>
    private static EngineObject? Owner(EngineObject? target) => target is RectTransform rect ? rect.Node : target;

    /// <summary>
    /// Hits the goal exactly at t = 1 and goes on beyond it: from 0 to 10 with t = 1.1 gives 11.
    /// </summary>
    private static float Mix(float from, float to, float t) => from * (1 - t) + to * t;

    // Curves may overshoot, so the parts are not cut to 0..1.
    private static Color Mix(Color from, Color to, float t) =>
        new(Mix(from.R, to.R, t), Mix(from.G, to.G, t), Mix(from.B, to.B, t), Mix(from.A, to.A, t));
}
