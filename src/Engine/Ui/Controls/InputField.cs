using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Device;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// A line to write in, or a few. Its text part shows the value and scrolls with the caret; a press elsewhere ends the edit.
/// </summary>
public sealed class InputField : Control, IPointerClick, IPotentialDrag, IDrag
{
    private const float BlinkSeconds = 0.53f, DoublePressSeconds = 0.4f;

    // Who doesn't type for so long looks elsewhere. The caret stays, and the screen is at rest.
    private const float BlinkingTime = 10;

    private readonly WritingHistory history = new();

    [Authored] private string value = "";
    private string composed = "";
    private int caret, anchor, composedCaret, quickPresses;
    private float caretShownSince, pressedAt = float.MinValue;

    /// <summary>Shows the value. It may be wider than its parent, which clips it.</summary>
    [Authored] public Text.Text Label { get; set; } = null!;

    [Authored] public Graphic? Placeholder { get; set; }

    [Authored] public Graphic Caret { get; set; } = null!;

    [Authored] public Marking Selection { get; set; } = null!;

    /// <summary>What is too long for one line goes on in the next, and Enter begins another. With Control it does what it does elsewhere.</summary>
    [Authored] public bool HasLines { get; set; }

    /// <summary>0 is without limit.</summary>
    [Authored] public int CharacterLimit { get; set; }

    /// <summary>Gets the text, the place and the character to come in; gives the one to take, or null for none.</summary>
    public Func<string, int, char, char?>? Filter { get; set; }

    [Authored] public Listeners<string> Changed { get; private set; } = new();

    [Authored] public Listeners<string> EditEnded { get; private set; } = new();

    [Authored] public Listeners<string> Submitted { get; private set; } = new();

    [Authored] public Listeners<string> Selected { get; private set; } = new();

    [Authored] public Listeners<string> Deselected { get; private set; } = new();

    public bool IsFocused { get; private set; }

    public string Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            SetSilently(value);
            Changed.Invoke(this.value);
        }
    }

    private WritingHistory.Moment Now => new(value, anchor, caret);

    private string Marked => value[Math.Min(anchor, caret)..Math.Max(anchor, caret)];

    public void SetSilently(string newValue)
    {
        value = newValue ?? "";
        caret = anchor = Math.Min(caret, value.Length);
        if (!IsFocused) caret = anchor = value.Length;
        if (IsFocused) history.Follow(Now);
        else history.Clear();
        Show();
    }

    /// <summary>Takes the focus at the end of the frame, after whatever else happens in it.</summary>
    public async void Activate()
    {
        await Waits.EndOfFrame();
        if (this.IsAlive() && IsInteractable) Pointers.Selected = Node;
    }

    public void Deactivate()
    {
        if (Pointers.Selected == Node) Pointers.Selected = null;
    }

    public void SelectAll()
    {
        (anchor, caret) = (0, value.Length);
        Show();
    }

    public override void OnSelect()
    {
        if (!IsInteractable || IsFocused) return;
        IsFocused = true;
        Show();
        Selected.Invoke(value);
    }

    public override void OnDeselect()
    {
        if (!IsFocused) return;
        TakeComposed();
        IsFocused = false;
        anchor = caret;
        pressedAt = float.MinValue;
        TextEntry.Area = null;
        Show();
        EditEnded.Invoke(value);
        Deselected.Invoke(value);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (!IsInteractable) return;
        TakeComposed();
        Move(CharacterAt(e.Position), Keyboard.IsHeld(Key.Shift));
        quickPresses = Clock.RealTime - pressedAt < DoublePressSeconds ? quickPresses + 1 : 1;
        if (quickPresses == 2) SelectAround(char.IsWhiteSpace);
        else if (quickPresses > 2) SelectAround(character => character == '\n');
        pressedAt = Clock.RealTime;
    }

    public void OnPointerClick(PointerEvent e) { }

    public void OnPotentialDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        if (IsFocused) Move(CharacterAt(e.Position), extends: true);
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Deactivate();
        OnDeselect();
    }

    protected internal override void OnUpdate()
    {
        if (Mouse.IsDown(MouseButton.Middle) && Pointers.FieldBelow == this) PasteMarked();
        if (!IsFocused) return;
        // Something else was pressed meanwhile: the next press here is a first one.
        if (Mouse.IsDown() && pressedAt != Clock.RealTime) pressedAt = float.MinValue;
        for (var i = 0; i < Keyboard.Events.Count && IsFocused; i++) React(Keyboard.Events[i]);
        var shown = Clock.RealTime - caretShownSince;
        Caret.Enabled = IsFocused && anchor == caret && (shown > BlinkingTime || shown % (2 * BlinkSeconds) < BlinkSeconds);
    }

    private void React(in KeyboardEvent e)
    {
        if (e.IsComposition)
        {
            if (!string.IsNullOrEmpty(e.Text)) Delete(caret);
            (composed, composedCaret) = (e.Text ?? "", e.Caret);
            Show();
            return;
        }
        if (e.Text != null)
        {
            composed = "";
            Insert(e.Text);
            return;
        }
        var isCommand = (e.Modifiers & (KeyModifiers.Control | KeyModifiers.Command)) != 0;
        var extends = e.Modifiers.HasFlag(KeyModifiers.Shift);
        switch (e.Key)
        {
            case Key.Left: Move(Aside(-1, isCommand, extends), extends); break;
            case Key.Right: Move(Aside(1, isCommand, extends), extends); break;
            case Key.Home: Move(0, extends); break;
            case Key.End: Move(value.Length, extends); break;
            case Key.Up: Move(Beside(1, 0), extends); break;
            case Key.Down: Move(Beside(-1, value.Length), extends); break;
            case Key.Backspace: Delete(anchor != caret ? caret : isCommand ? WordEdge(-1) : LastPart()); break;
            case Key.Delete: Delete(anchor != caret ? caret : isCommand ? WordEdge(1) : Next(caret)); break;
            case Key.Enter when HasLines && !isCommand: Insert("\n"); break;
            case Key.Enter:
                if (Submitted.IsEmpty) KeyFocus.PressMain();
                Submitted.Invoke(value);
                Deactivate();
                break;
            case Key.Escape: Deactivate(); break;
            case Key.A when isCommand: Mark(0, value.Length); break;
            case Key.C when isCommand: Copy(); break;
            case Key.X when isCommand && Copy(): Delete(caret); break;
            case Key.V when isCommand: Paste(Clipboard.Text); break;
            case Key.Insert when extends: Paste(Clipboard.Text); break;
            case Key.Z when isCommand && !extends: GoTo(history.Undo(Now)); break;
            case Key.Z or Key.Y when isCommand: GoTo(history.Redo(Now)); break;
        }
    }

    private bool Copy()
    {
        if (anchor == caret) return false;
        Clipboard.Text = Marked;
        return true;
    }

    private void Paste(string text) => Insert(text.ReplaceLineEndings(HasLines ? "\n" : " ").Replace('\t', ' '), WritingHistory.Way.AtOnce);

    private void PasteMarked()
    {
        Pointers.Selected = Node;
        TakeComposed();
        Move(CharacterAt(Mouse.Position), extends: false);
        Paste(Clipboard.Marked);
    }

    /// <summary>Whoever goes on elsewhere keeps what was being composed, and the system begins anew.</summary>
    private void TakeComposed()
    {
        if (composed.Length == 0) return;
        TextEntry.Area = null;
        var text = composed;
        composed = "";
        Insert(text);
    }

    private void GoTo(WritingHistory.Moment? moment)
    {
        if (moment is not { } found) return;
        (value, anchor, caret) = (found.Text, found.Anchor, found.Caret);
        Show();
        Changed.Invoke(value);
    }

    private void Insert(string text, WritingHistory.Way way = WritingHistory.Way.Typed)
    {
        var before = Now;
        value = value.Remove(Math.Min(anchor, caret), Math.Abs(anchor - caret));
        anchor = caret = Math.Min(anchor, caret);
        var written = string.Concat(text.Where(character => !char.IsControl(character) || (HasLines && character == '\n')));
        // All at once: one by one, the characters of a long text would take minutes.
        if (Filter == null) Add(written);
        else foreach (var character in written) if (Filter(value, caret, character) is { } taken) Add(taken.ToString());
        // Filters see halves of characters, of which the second may not fit.
        if (caret > 0 && char.IsHighSurrogate(value[caret - 1])) value = value.Remove(anchor = --caret, 1);
        Show();
        if (value == before.Text) return;
        history.Note(before, Now, way);
        Changed.Invoke(value);

        void Add(string added)
        {
            if (CharacterLimit > 0) added = Start(added, CharacterLimit - value.Length);
            value = value.Insert(caret, added);
            anchor = caret += added.Length;
        }
    }

    /// <summary>What fits of a text. Half an emoji would be another one.</summary>
    private static string Start(string text, int length)
    {
        if (text.Length <= length) return text;
        var end = 0;
        for (var next = 0; next <= length; next += StringInfo.GetNextTextElementLength(text.AsSpan(next))) end = next;
        return text[..end];
    }

    /// <summary>The word or the line there.</summary>
    private void SelectAround(Func<char, bool> isBorder)
    {
        var (start, end) = (caret, caret);
        while (start > 0 && !isBorder(value[start - 1])) start--;
        while (end < value.Length && !isBorder(value[end])) end++;
        Mark(start, end);
    }

    private void Delete(int until)
    {
        var (from, to) = (Math.Min(anchor, until), Math.Max(anchor, until));
        if (from == to) return;
        var before = Now;
        value = value.Remove(from, to - from);
        caret = anchor = from;
        history.Note(before, Now, before.Anchor == before.Caret ? WritingHistory.Way.Deleted : WritingHistory.Way.AtOnce);
        Show();
        Changed.Invoke(value);
    }

    private void Move(int to, bool extends) => Mark(extends ? anchor : to, to);

    /// <summary>What people mark themselves can be pasted anywhere, without being copied first.</summary>
    private void Mark(int from, int to)
    {
        (anchor, caret) = (from, to);
        if (from != to) Clipboard.Marked = Marked;
        Show();
    }

    /// <summary>The next place to the left (-1) or right (1) of the caret, or the next edge of a word; of what is marked, the edge there.</summary>
    private int Aside(int way, bool isWord, bool extends)
    {
        var (first, last) = (Math.Min(anchor, caret), Math.Max(anchor, caret));
        if (first != last && !extends) return Label.PlacesBeside(first, way).FirstOrDefault() > first ? last : first;
        var to = caret;
        foreach (var place in Label.PlacesBeside(caret, way))
        {
            var isForward = place > to;
            to = place;
            if (!isWord || IsWordEdge(place, isForward)) break;
        }
        return to;
    }

    /// <summary>Whoever goes forward stops after a word, and before it on the way back.</summary>
    private bool IsWordEdge(int at, bool isForward)
    {
        if (at == 0 || at == value.Length) return true;
        var (before, after) = (char.IsWhiteSpace(value[at - 1]), char.IsWhiteSpace(value[at]));
        return before != after && after == isForward;
    }

    private int WordEdge(int step)
    {
        var at = Math.Clamp(caret + step, 0, value.Length);
        while (!IsWordEdge(at, step > 0)) at += step;
        return at;
    }

    // What a reader takes for one character can be several: letters with marks, most emoji.
    private int Next(int from) => from + StringInfo.GetNextTextElementLength(value.AsSpan(from));

    /// <summary>Where the last thing before the caret begins that was typed by itself: a letter, a mark on one, a whole emoji.</summary>
    private int LastPart()
    {
        var at = 0;
        for (var next = 0; next < caret; next = Next(next)) at = next;
        return caret > 0 && char.IsLetter(value, at) ? caret - (char.IsLowSurrogate(value[caret - 1]) ? 2 : 1) : at;
    }

    /// <summary>The place above or below the caret; on the last line that way, its end.</summary>
    private int Beside(int up, int last)
    {
        var (place, height) = Label.CaretAt(caret);
        return Label.CaretAt(last).Position.Y == place.Y ? last : Label.CharacterAt(place + new Vector2(0, (0.5f + up) * height));
    }

    private int CharacterAt(Vector2 pixel) =>
        Math.Min(Label.CharacterAt(Label.Node.ToLocalPoint(pixel.WithZ()).Xy()), value.Length);

    private void Show()
    {
        if (Node == null || Label == null) return;
        caretShownSince = Clock.RealTime;
        var shown = composed.Length > 0 ? value.Insert(caret, composed) : value;
        Label.Content = shown;
        // At rest, what doesn't fit ends in an ellipsis.
        Label.Wraps = !IsFocused || HasLines;
        Label.Rect.AnchorMax = Label.Rect.AnchorMax with { X = Label.Wraps ? 1 : 0 };
        if (Placeholder != null) Placeholder.Enabled = shown.Length == 0;
        if (!IsFocused)
        {
            (Caret.Enabled, Selection.Enabled) = (false, false);
            Label.Rect.AnchoredPosition = Vector2.Zero;
            return;
        }
        var (end, height) = Label.CaretAt(composed.Length > 0 ? caret + composedCaret : caret);
        Selection.Enabled = anchor != caret || composed.Length > 0;
        Caret.Enabled = anchor == caret;
        // The part around the caret stays in sight, and no room is left empty that text could fill.
        var (view, own) = (Label.Rect.Parent!.Rect, Label.Rect);
        var place = end.X - own.Rect.Min.X;
        var aside = Math.Clamp(own.AnchoredPosition.X, -place, Math.Max(view.Width - 2 - place, -place));
        aside = Math.Clamp(aside, Math.Min(view.Width - 2 - Label.LaidOutWidth, 0), 0);
        var up = Math.Clamp(own.AnchoredPosition.Y, own.Rect.Min.Y - end.Y, Math.Max(own.Rect.Max.Y - end.Y - height, own.Rect.Min.Y - end.Y));
        up = HasLines ? Math.Clamp(up, 0, Math.Max(Label.PreferredHeight - view.Height, 0)) : 0;
        own.AnchoredPosition = new(aside, up);
        // Caret and selection lie beside the label, which hangs at the left edge.
        (Caret.Rect.AnchorMin, Caret.Rect.AnchorMax, Caret.Rect.Pivot) = (own.Pivot, own.Pivot, Vector2.Zero);
        (Caret.Rect.AnchoredPosition, Caret.Rect.SizeDelta) = (end + own.AnchoredPosition, new(2, height));
        (Selection.Rect.AnchorMin, Selection.Rect.AnchorMax, Selection.Rect.Pivot) = (own.AnchorMin, own.AnchorMax, own.Pivot);
        (Selection.Rect.AnchoredPosition, Selection.Rect.SizeDelta) = (own.AnchoredPosition, own.SizeDelta);
        // What is still being composed is underlined.
        Selection.Mark(Label.BoxesOf(Math.Min(anchor, caret), Math.Max(anchor, caret) + composed.Length), composed.Length > 0);
        var corner = Label.Node.ToWorldPoint(end.WithZ());
        TextEntry.Area = new(corner.Xy(), new Vector2(2, height) * Label.Node.LossyScale.Xy());
    }
}
