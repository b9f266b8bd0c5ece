using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Ui;

/// <summary>
/// The steps in which a text was written. What is typed or deleted without a pause is one step, and each word begins another;
/// so does whatever changes at once, as a text that is pasted.
/// </summary>
internal sealed class WritingHistory
{
    private const float Pause = 1;

    private readonly Stack<Moment> past = [], future = [];
    private Moment? last;
    private Way lastWay;
    private float changedAt;

    public enum Way { Typed, Deleted, AtOnce }

    public void Note(Moment before, Moment after, Way way)
    {
        var goesOn = way != Way.AtOnce && way == lastWay && before == last && Clock.RealTime - changedAt < Pause;
        if (!goesOn || (way == Way.Typed && BeginsWord())) past.Push(before);
        future.Clear();
        (last, lastWay, changedAt) = (after, way, Clock.RealTime);

        bool BeginsWord() => before.Caret > 0 && char.IsWhiteSpace(before.Text[before.Caret - 1]) && !char.IsWhiteSpace(after.Text[before.Caret]);
    }

    /// <summary>Whoever is told of a change may put it into a form, which is no step.</summary>
    public void Follow(Moment now)
    {
        if (last != null) last = now;
    }

    /// <returns>What was there before the latest step; null when there was none.</returns>
    public Moment? Undo(Moment now) => Go(past, future, now);

    public Moment? Redo(Moment now) => Go(future, past, now);

    public void Clear()
    {
        past.Clear();
        future.Clear();
        last = null;
    }

    private Moment? Go(Stack<Moment> from, Stack<Moment> to, Moment now)
    {
        last = null;
        if (!from.TryPop(out var found)) return null;
        to.Push(now);
        return found;
    }

    /// <param name="Anchor">Where the selection began; without one, the caret.</param>
    public readonly record struct Moment(string Text, int Anchor, int Caret);
}
