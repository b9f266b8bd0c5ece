/*
 * Plays mouse and keyboard input into real controls and checks their values and events. Input goes
 * through InputQueue and takes effect in Step, so the helpers Press, Tap, Focus and Send queue it
 * and then step. The constructor makes one canvas, on which Make, MakeField and MakeDropDown place
 * controls, measured in units from the middle of the screen. Handlers write into the list heard,
 * which lets a test compare the order of events as well as their number.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Label = Moxaris.Engine.Text.Text;

namespace Moxaris.Engine.Tests.Ui;

public class ControlTests : EngineTest
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so this log and the canvas start afresh.
    /// </summary>
    private readonly List<string> heard = [];
    private readonly Canvas canvas;

    public ControlTests() => canvas = Canvas.Make("canvas");

    [Fact]
    public void A_press_elsewhere_ends_the_edit_before_its_own_click()
    {
        var field = MakeField();
        field.Selected.Add(_ => heard.Add("selected"));
        field.Changed.Add(value => heard.Add($"changed {value}"));
        field.EditEnded.Add(value => heard.Add($"ended {value}"));
        field.Deselected.Add(_ => heard.Add("deselected"));
        field.Submitted.Add(value => heard.Add($"submitted {value}"));
        // Stands clear of the field, so a tap here is a press elsewhere for it.
        Make<Button>("button", new(0, 200)).Clicked.Add(() => heard.Add("clicked"));
        Tap(Vector2.Zero);
        InputQueue.Type("a");
        Step();
        // The field has to finish its edit before the button hears the click, so that a handler
        // such as a "Save" one would find the final value.
        Tap(new(0, 200));
        Assert.Equal(["selected", "changed a", "ended a", "deselected", "clicked"], heard);

        heard.Clear();
        // The focus comes with a later step, not with the call, which is why two steps pass before
        // Enter.
        field.Activate();
        Assert.False(field.IsFocused);
        Step(2);
        InputQueue.KeyDown(Key.Enter);
        Step();
        Assert.Equal(["selected", "submitted a", "ended a", "deselected"], heard);
    }

    /// <summary>Keys are told as "Left", "Ctrl+A"; anything else is typed; "~" before a text is composed.</summary>
    [Theory]
    [InlineData("type at the caret", "ac", "Left b", "abc")]
    [InlineData("an emoji goes as a whole", "hi👩🏽‍🎤", "Backspace", "hi")]
    [InlineData("a letter with its mark too", "ae\u0301b", "Home Right Delete", "ab")]
    [InlineData("words", "one two", "Ctrl+Backspace", "one ")]
    [InlineData("words between wide spaces", "東京　大阪", "Ctrl+Left x Ctrl+Backspace Home Ctrl+Delete", "　大阪")]
    [InlineData("Backspace takes a mark in Hindi", "हिन्दी", "Backspace", "हिन्द")]
    [InlineData("in Thai", "น้ำ", "Backspace Backspace", "น")]
    [InlineData("and in Hebrew", "שָ", "Backspace", "ש")]
    [InlineData("Delete takes all of a letter", "น้ำใจ", "Home Delete", "ใจ")]
    [InlineData("Left goes left", "אבג", "Home Left Left x Shift+Left y Right Right Right z", "zאבxy")]
    [InlineData("also where the direction changes", "abc אבג def", "Left Left Left Left Left x", "abc אxבג def")]
    [InlineData("and by words", "אב גד הו", "Home Ctrl+Left x Ctrl+Left y Ctrl+Right z", "אבx zגדy הו")]
    [InlineData("cut and paste", "ab", "Ctrl+A Ctrl+X Ctrl+V Shift+Insert", "abab")]
    [InlineData("typing replaces the selection", "abc", "Shift+Left Shift+Left x", "ax")]
    [InlineData("composed text counts when it is done", "x", "~に ~にほ ~ 日本", "x日本")]
    public void Fields_edit_text(string what, string before, string keys, string after)
    {
        // Each case starts with the caret at the end of its text. In "Left goes left", Home puts
        // it before the first Hebrew letter, which is on the right; two Lefts pass two letters, x
        // goes in there, then Shift+Left marks the third letter and y replaces it.
        var field = MakeField(before);
        Focus(field);
        // Spaces part the keys, so a case cannot type a space of its own.
        foreach (var key in keys.Split(' ')) Send(key);
        Assert.True(after == field.Value, $"{what}: {field.Value}");
    }

    [Fact]
    public void What_is_being_composed_stands_in_the_field_and_stays_there_when_one_goes_on_elsewhere()
    {
        var field = MakeField("ab");
        Focus(field);
        Send("~に");
        // Composed text is shown by the label but is not yet part of the value.
        Assert.Equal(("abに", "ab"), (field.Label.Content, field.Value));
        // Still inside the field, at its left edge. The press takes the composed text into the
        // value and puts the caret at the start, where the next text is composed.
        Tap(new(-99, 0));
        Assert.Equal("abに", field.Value);
        Send("~ほ");
        Tap(new(0, 200));
        Pointers.Selected = null;
        Assert.Equal("ほabに", field.Value);
    }

    [Fact]
    public void The_middle_button_pastes_what_was_marked_last()
    {
        var field = MakeField("ab\tc");
        Focus(field);
        // Marks the tab and the c, then drops the mark with Right. What was marked is remembered
        // without a copy command.
        foreach (var key in (string[])["Shift+Left", "Shift+Left", "Right"]) Send(key);
        InputQueue.Move(VirtualScreen.Size / 2 - new Vector2(99, 0) * canvas.ScaleFactor);
        InputQueue.Press(MouseButton.Middle);
        Step();
        // The pasted tab comes in as a space, while the one already in the value stays.
        Assert.Equal(" cab\tc", field.Value);
    }

    [Fact]
    public void Words_pauses_and_pasted_texts_are_steps_to_undo()
    {
        var field = MakeField("so ");
        Focus(field);
        foreach (var letter in "one two") Send($"{letter}");
        // The pause parts the next letter from the word before, though no space lies between them.
        Step(70);
        // After the s, two Backspaces leave "so one tw". The first paste replaces that with itself
        // and the second appends it again.
        foreach (var key in (string[])["s", "Backspace", "Backspace", "Ctrl+A", "Ctrl+C", "Ctrl+V", "Ctrl+V"]) Send(key);
        // Undo takes back the second paste, then both Backspaces together, then the s, then each
        // word. The first paste changed nothing and makes no step, and the last undo finds nothing
        // left to do.
        foreach (var before in (string[])["so one tw", "so one twos", "so one two", "so one ", "so ", "so "])
        {
            Send("Ctrl+Z");
            Assert.Equal(before, field.Value);
        }
        Send("Ctrl+Y");
        Assert.Equal("so one ", field.Value);
        // Typing after an undo discards what could be redone, so the Ctrl+Y that follows does
        // nothing.
        Send("3");
        Send("Ctrl+Y");
        Assert.Equal("so one 3", field.Value);
    }

    [Fact]
    public void A_double_press_selects_the_word_and_a_triple_one_the_line()
    {
        var field = MakeField("one two three");
        // Finds the place after the t of "two" on the screen, then turns it back into the units
        // from the middle that Tap expects.
        var letter = field.Label.Node.ToWorldPoint(field.Label.CaretAt("one t".Length).Position.WithZ()).Xy();
        var word = (letter - VirtualScreen.Size / 2) / canvas.ScaleFactor;
        Tap(word);
        Tap(word);
        Send("2");
        Assert.Equal("one 2 three", field.Value);

        // Two quick presses with one elsewhere between them are no double press.
        Tap(word);
        Tap(new(0, 200));
        Tap(word);
        Send("3");
        // One character more means that the 3 was inserted; had a word been selected, it would
        // have been replaced.
        Assert.Equal("one 2 three".Length + 1, field.Value.Length);

        field.SetSilently("one\ntwo three");
        // The third press widens the selection from the word to its line, and the line before the
        // break stays.
        Tap(word);
        Tap(word);
        Tap(word);
        Send("4");
        Assert.Equal("one\n4", field.Value);
    }

    [Fact]
    public void Filters_and_limits_see_every_character_that_comes_in()
    {
        // The filter drops spaces and raises the first letter. The line break is dropped too,
        // though the filter lets it through, as this field has no lines.
        var field = MakeField();
        (field.CharacterLimit, field.Filter) = (4, (text, at, character) => character == ' ' ? null : at == 0 ? char.ToUpperInvariant(character) : character);
        Focus(field);
        // Of the emoji only half would fit.
        InputQueue.Type("a b\ncd😀");
        Step();
        Assert.Equal("Abcd", field.Value);
        // Leaves room for one char, while the emoji takes two. It has to stay out whole, or half a
        // surrogate pair would be left in the value.
        field.CharacterLimit = 5;
        InputQueue.Type("😀");
        Step();
        Assert.Equal("Abcd", field.Value);
        (field.CharacterLimit, field.Filter) = (9, null);
        // After the e there is room for four chars, which would hold the first two parts of this
        // joined emoji. It takes seven, so all of it is left out.
        InputQueue.Type("e👩🏽‍🎤");
        Step();
        Assert.Equal("Abcde", field.Value);
    }

    [Fact]
    public void A_pasted_book_does_not_halt_the_frame()
    {
        var field = MakeField("ab");
        Focus(field);
        // Taken after the focus, so that setting up the field does not count.
        var before = GC.GetAllocatedBytesForCurrentThread();
        InputQueue.Type(new string('m', 100_000));
        Step();
        Assert.Equal(100_002, field.Value.Length);
        // A copy of it for each of its characters would be ten times as much.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000_000_000);
    }

    [Fact]
    public void A_long_text_scrolls_with_the_caret()
    {
        var field = MakeField(new string('m', 100));
        Focus(field);
        // The field is 200 units wide, so the caret has been scrolled to just inside its right
        // edge.
        Assert.InRange(CaretPlace(), 190, 200);
        Send("Home");
        Assert.Equal(0, CaretPlace());
        Send("End");
        for (var i = 0; i < 95; i++) Send("Backspace");
        // Five letters are left and fit, so the label has to return to its start instead of
        // staying scrolled.
        Assert.Equal(0, field.Label.Rect.AnchoredPosition.X);

        // Turns pixels into units and takes off the field's left edge, 107 units from that of the
        // screen, so 0 is the start of the field and 200 its end.
        float CaretPlace() => field.Caret.Node.Position.X / 2 - (207 - 100);
    }

    [Fact]
    public void A_field_with_lines_wraps_and_scrolls_to_the_line_with_the_caret()
    {
        var field = MakeField(string.Join(' ', Enumerable.Repeat("wide", 40)));
        (field.HasLines, field.Label.VerticalAlign) = (true, VerticalAlign.Top);
        Focus(field);
        var (view, lines) = (field.Label.Rect.Parent!.Rect, field.Label.LineCount);
        Assert.True(lines > 3 && field.Label.LaidOutWidth <= view.Width);
        // Adds the label's scroll to the caret's place within the label, which gives its height in
        // the view; it has to lie between the view's lower and upper side.
        Assert.InRange(field.Label.Rect.AnchoredPosition.Y + field.Label.CaretAt(field.Value.Length).Position.Y, view.Min.Y, view.Max.Y);
        // That many presses have to bring the first line back into view, with the scroll at 0
        // again.
        for (var line = 1; line < lines; line++) Send("Ctrl+Up");
        Assert.InRange(field.Label.Rect.AnchoredPosition.Y, 0, 1);
        // From the first line, one more press puts the caret before its first letter, as the typed
        // a proves.
        Send("Ctrl+Up");
        Send("a");
        Assert.StartsWith("aw", field.Value);
    }

    [Fact]
    public void In_a_field_with_lines_Enter_begins_one_and_with_Control_submits()
    {
        var field = MakeField("one");
        (field.HasLines, field.Label.VerticalAlign) = (true, VerticalAlign.Top);
        field.Submitted.Add(value => heard.Add(value));
        Focus(field);
        // Measured before the new line is added. The label is aligned to its top, so the first
        // line stays where it is, and a lower line has a smaller y.
        var first = field.Label.CaretAt(3).Position.Y;
        Send("Enter");
        Assert.True(field.Label.CaretAt(4).Position.Y < first);
        // The text is "one\n\nt" when it is copied. Right drops the selection and leaves the caret
        // at the end, so the paste is appended with both its line breaks.
        foreach (var key in (string[])["Enter", "t", "Ctrl+A", "Ctrl+C", "Right", "Ctrl+V"]) Send(key);
        Assert.Empty(heard);
        Send("Ctrl+Enter");
        Assert.Equal(["one\n\ntone\n\nt"], heard);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void A_pressed_button_shrinks_and_is_still_hit_at_its_edge()
    {
        var button = Make<Button>("button", Vector2.Zero);
        button.Node.LocalScale = new(1.5f);
        button.Clicked.Add(() => heard.Add("clicked"));
        // The button is 300 units wide at this scale, so its edge is at 150. Pressed, it shrinks
        // to 0.96 of that and ends at 144, so the pointer is then outside what is drawn and the
        // click has to count all the same.
        Press(new(149, 0));
        Step(10);
        Assert.Equal(1.5f * 0.96f, button.Node.LocalScale.X, 0.001f);
        InputQueue.Release();
        // Long enough for the button to grow back to exactly the scale it had, not to 1.
        Step(60);
        Assert.Equal(1.5f, button.Node.LocalScale.X);
        Assert.Equal(["clicked"], heard);

        var group = canvas.Node.Add<CanvasGroup>();
        // Either switch alone, the group's or the button's own, has to stop the click.
        group.IsInteractable = false;
        Tap(Vector2.Zero);
        (group.IsInteractable, button.Interactable) = (true, false);
        Tap(Vector2.Zero);
        Assert.Equal(["clicked"], heard);
    }

    [Fact]
    public void A_slider_tells_real_changes_only()
    {
        var slider = Make<Slider>("slider", Vector2.Zero);
        (slider.Max, slider.HasWholeNumbers) = (10, true);
        slider.Changed.Add(value => heard.Add($"{value}"));
        // The left end stands for 0, the value it has already, so nothing is told.
        Press(new(-100, 0));
        InputQueue.Move(At(new(0, 0)));
        Step();
        // Two units to the right would be 5.1, which rounds to the 5 it has, so no event follows.
        // Far outside, at 500, the value stops at 10.
        InputQueue.Move(At(new(2, 0)));
        Step();
        InputQueue.Move(At(new(500, 0)));
        Step();
        // The lower limit brings the value down from 10 without telling, and SetSilently does not
        // tell either.
        slider.Max = 5;
        slider.SetSilently(3);
        Assert.Equal(["5", "10"], heard);
        Assert.Equal(3, slider.Value);
        slider.IsReversed = true;
        InputQueue.Move(At(new(-100, 0)));
        Step();
        // Reversed, the left end stands for the highest value. The share still goes by the place
        // along the slider, so it is 0 there while the value is 5.
        Assert.Equal((5, 0), (slider.Value, slider.Share));
    }

    [Fact]
    public void A_geometric_slider_changes_by_factors()
    {
        var slider = Make<Slider>("slider", Vector2.Zero);
        (slider.IsGeometric, slider.Max, slider.Min) = (true, 100, 1);
        Press(new(0, 0));
        // The middle is the geometric mean of the ends, sqrt(1 * 100) = 10, not 50.5.
        Assert.Equal((10, 0.5f), (slider.Value, slider.Share));
    }

    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var group = canvas.Node.Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            // Spaced 120 units apart at a height of 100, so a tap reaches one toggle.
            var toggle = Make<Toggle>($"{i}", new(0, i * 120));
            toggle.Changed.Add(isOn => heard.Add($"{i} {isOn}"));
            toggle.Group = group;
            return toggle;
        }).ToArray();
        toggles[0].IsOn = true;
        Tap(new(0, 120));
        // The toggle that is on cannot be tapped off, so this tells nothing.
        Tap(new(0, 120));
        Assert.Equal(["0 True", "0 False", "1 True"], heard);

        // Set up while it is out of sight.
        toggles[2].Node.IsActive = false;
        toggles[2].SetSilently(true);
        // The group has to sort itself out when the toggle comes back, though it was set silently
        // and while inactive.
        toggles[2].Node.IsActive = true;
        Assert.Equal([false, false, true], toggles.Select(toggle => toggle.IsOn));
    }

    [Theory, InlineData(0, -70), InlineData(-380, 70)]
    public void A_drop_down_opens_where_there_is_room(float y, float secondRow)
    {
        // The list needs 120 units for its three rows. At 0 it opens downward; at -380 the box
        // ends at -400 and just 48 units are left above the screen's lower edge, so it opens
        // upward. Either way the rows run from top to bottom, and "Prod" lies 70 units away.
        var choice = MakeDropDown(new(0, y));
        choice.Changed.Add(value => heard.Add(choice.Options[value]));
        choice.AddOptions("QA", "Prod", "Dev");
        Tap(new(0, y));
        Assert.True(choice.IsOpen);
        Tap(new(0, y + secondRow));
        Assert.False(choice.IsOpen);
        Tap(new(0, y));
        Tap(new(0, y + secondRow));
        // Adding the options and choosing the same one again are both silent, so one event is
        // heard.
        Assert.Equal(["Prod"], heard);
        Assert.Equal("Prod", choice.Label.Content);
    }

    /// <summary>
    /// Turns units from the middle into pixels from the lower left corner, at two pixels to the
    /// unit.
    /// </summary>
    private static Vector2 At(Vector2 fromMiddle) => VirtualScreen.Size / 2 + fromMiddle * 2;

    private static void Press(Vector2 fromMiddle)
    {
        // The pointer has to be in place before the button goes down, as the press acts where the
        // pointer is.
        InputQueue.Move(At(fromMiddle));
        InputQueue.Press();
        Step();
    }

    private static void Tap(Vector2 fromMiddle)
    {
        Press(fromMiddle);
        // Released in a frame of its own, so that controls see the press first.
        InputQueue.Release();
        Step();
    }

    private static void Focus(InputField field)
    {
        Pointers.Selected = field.Node;
        // Puts the caret at the end and, through the steps in Send, lets the new selection take
        // effect.
        Send("End");
    }

    private static void Send(string key)
    {
        var parts = key.Split('+');
        var modifiers = parts[0] switch { "Ctrl" => KeyModifiers.Control, "Shift" => KeyModifiers.Shift, _ => KeyModifiers.None };
        // The caret of the composed text is set to its end. A lone "~" passes an empty text, which
        // ends the composing.
        if (key.StartsWith('~')) InputQueue.Compose(key[1..], key.Length - 1);
        else if ((modifiers != 0 || key.Length > 2) && Enum.TryParse<Key>(parts[^1], out var known))
        {
            InputQueue.KeyDown(known, modifiers);
            InputQueue.KeyUp(known);
        }
        else InputQueue.Type(key);
        Step(2);
    }

    private T Make<T>(string name, Vector2 place) where T : Component, new()
    {
        // The image comes first because it gives the control an area that the pointer can hit.
        var image = new Node(name, canvas.Node).Add<Image>();
        (image.Rect.SizeDelta, image.Rect.AnchoredPosition) = (new(200, 100), place);
        return image.Node.Add<T>();
    }

    private InputField MakeField(string value = "")
    {
        var box = new Node("field", canvas.Node).Add<Image>();
        box.Rect.SizeDelta = new(200, 40);
        T Part<T>() where T : Graphic, new()
        {
            var part = new Node("part", box.Node).Add<T>();
            // Presses have to reach the box with the field on it, not the parts that lie over it.
            part.IsHitTarget = false;
            (part.Rect.AnchorMin, part.Rect.AnchorMax, part.Rect.Pivot, part.Rect.SizeDelta) = (new(0, 0), new(0, 1), new(0, 0.5f), Vector2.Zero);
            return part;
        }
        var field = box.Node.Add<InputField>(set => (set.Label, set.Caret, set.Selection) = (Part<Label>(), Part<Image>(), Part<Marking>()));
        field.Label.Wraps = false;
        // Set before the test can add handlers, so the first value is not heard.
        field.Value = value;
        return field;
    }

    private DropDown MakeDropDown(Vector2 place)
    {
        var box = new Node("choice", canvas.Node).Add<Image>();
        (box.Rect.SizeDelta, box.Rect.AnchoredPosition) = (new(200, 40), place);
        // Inactive, so the list starts closed.
        var opened = new Node("opened", box.Node, active: false);
        opened.Add<RectTransform>().Fill();
        var list = new Node("list", opened).Add<ColumnLayout>();
        list.Node.Add<SizeFitter>().FitsHeight = true;
        // An inactive row takes no place in the list, so just the options count for its height.
        var row = new Node("row", list.Node, active: false).Add<Image>();
        row.Rect.SizeDelta = new(200, 40);
        new Node("text", row.Node).Add<Label>();
        return box.Node.Add<DropDown>(set =>
        {
            (set.Label, set.Opened, set.List) = (new Node("label", box.Node).Add<Label>(), opened, list.Node.Rect!);
            set.Row = row.Node.Add<Toggle>();
        });
    }
}
