/*
 * Checks how keys move the focus, press buttons, write into fields and scroll, on a canvas that is
 * built anew for each test. The Make helpers put boxes, buttons and fields on the canvas, and a
 * button writes its name into a shared list when it is clicked. Send queues a key and runs frames
 * until its effect shows, and FocusAfter and Clicks read the outcome from the selected node or
 * from the list. Places are given in canvas units with y pointing up, and what is made later lies
 * on top.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Label = Moxaris.Engine.Text.Text;

namespace Moxaris.Engine.Tests.Input;

public class KeyFocusTests : EngineTest
{
    private readonly List<string> heard = [];
    private readonly Canvas canvas;

    public KeyFocusTests() => canvas = Canvas.Make("canvas");

    /// <summary>Arrows lead through it, Tab passes on.</summary>
    private sealed class Row : Component, IKeyList
    {
        /// <summary>
        /// While this is null no part counts as the entrance, and Tab and Shift+Tab both enter the
        /// row at its first button.
        /// </summary>
        public string? Entrance { get; set; }

        bool IKeyList.IsEntrance(Node part) => part.Name == Entrance;
    }

    [Fact]
    public void Tab_goes_over_what_can_be_pressed_in_reading_order()
    {
        // Made in another order than they stand in.
        MakeButton("low", new(0, -200));
        MakeButton("right", new(100, 200));
        MakeButton("left", new(-100, 210));
        // This one is skipped because it can't be pressed, and "covered" because the box made
        // after it lies over it.
        MakeButton("off", new(0, 100)).Interactable = false;
        MakeButton("covered", new(0, 0));
        MakeBox("cover", new(0, 0), canvas.Node);
        var row = MakeBox("row", new(0, -100), canvas.Node);
        row.Add<Row>();
        foreach (var (name, x) in new[] { ("first", -60), ("second", 0), ("third", 60) }) MakeButton(name, new(x, 0), row, 50);
        Assert.Equal("left right first low left low first",
            string.Join(" ", ((string[])["Tab", "Tab", "Tab", "Tab", "Tab", "Shift+Tab", "Shift+Tab"]).Select(FocusAfter)));
        // Arrows stop at the end of the row, so the third Right stays on "third". Tab then leaves
        // the row for "low", which Enter clicks.
        Assert.Equal("second third third second", string.Join(" ", ((string[])["Right", "Right", "Right", "Left"]).Select(FocusAfter)));
        Assert.Equal(["low"], Clicks("Tab", "Enter"));
        row.Get<Row>()!.Entrance = "second";
        Assert.Equal("second", FocusAfter("Shift+Tab"));
    }

    [Fact]
    public void Enter_and_Escape_press_what_lies_on_top()
    {
        MakeButton("next", new(0, 0)).Node.Add<Shortcut>(set => set.Keys = [Key.Enter]);
        var back = MakeButton("back", new(0, 200));
        back.Node.Add<Shortcut>(set => set.Keys = [Key.Escape]);
        // This shortcut is made last and would share Escape with "back", but it gives way and
        // answers only once "back" is inactive.
        MakeButton("home", new(0, -200)).Node.Add<Shortcut>(set => (set.Keys, set.GivesWay) = ([Key.Escape], true));
        Assert.Equal(["next", "back"], Clicks("Enter", "Escape"));
        back.Node.IsActive = false;
        Assert.Equal(["home"], Clicks("Escape"));
        // The shade covers the whole canvas, so Enter no longer reaches "next" below it, and
        // Escape goes to "close" on the shade.
        var shade = MakeBox("shade", Vector2.Zero, canvas.Node, 2000);
        MakeButton("close", new(0, 100), shade).Node.Add<Shortcut>(set => set.Keys = [Key.Escape]);
        Assert.Equal(["close"], Clicks("Enter", "Escape"));
    }

    [Fact]
    public void The_second_of_two_quick_Enters_presses_nothing_that_the_first_one_brought()
    {
        MakeButton("publish", new(0, 0)).Node.Add<Shortcut>(set => set.Keys = [Key.Enter]);
        MakeButton("field", new(0, 200));
        var shade = MakeBox("shade", Vector2.Zero, canvas.Node, 2000);
        var next = MakeButton("next", new(0, 100), shade);
        next.Node.Add<Shortcut>(set => set.Keys = [Key.Enter]);
        // The first Enter removes the shade and lays "publish" bare, which also listens to Enter.
        // The second one comes too soon after it and must not publish.
        next.Clicked.Add(() => shade.IsActive = false);
        Assert.Equal(["next"], Clicks("Enter", "Enter"));
        // Lets the double click time pass, so that the next Enter counts as a new one.
        FrameLoop.Step(Pointers.DoubleClick);
        // Whoever goes elsewhere between them means both.
        Assert.Equal(["publish", "field"], Clicks("Enter", "Tab", "Enter"));
    }

    [Fact]
    public void A_menu_opened_by_keys_gets_the_focus_and_gives_it_back()
    {
        MakeButton("more", new(0, 0));
        MakeButton("beside", new(0, -200));
        Assert.Equal("more", FocusAfter("Tab"));
        var menu = MakeBox("menu", Vector2.Zero, canvas.Node, 2000);
        MakeButton("report", new(0, 100), menu);
        MakeButton("block", new(0, 0), menu);
        // The focus goes to "report", from where Down leads to "block". Tab then wraps back to
        // "report" instead of leaving for "beside", which the menu covers.
        KeyFocus.Enter(menu);
        Assert.Equal("block report", FocusAfter("Down") + " " + FocusAfter("Tab"));
        menu.IsActive = false;
        // The frames are needed for the focus to notice that its menu is gone and to return to
        // "more".
        Step(2);
        Assert.Equal("more", Pointers.Selected!.Name);
    }

    [Fact]
    public void Control_and_a_letter_press_a_tool_unless_somebody_writes()
    {
        MakeButton("undo", new(0, 0)).Node.Add<Shortcut>(set => set.Keys = [Key.Z]);
        MakeButton("redo", new(0, 200)).Node.Add<Shortcut>(set => set.Keys = [Key.Y]);
        // Z and Alt+Z click nothing. Control+Shift+Z counts as redo, so the button that listens to
        // Y hears it as well.
        Assert.Equal(["undo", "redo", "redo"], Clicks("Control+Z", "Z", "Control+Y", "Control+Shift+Z", "Alt+Z"));
        Pointers.Selected = MakeField(new(0, -200)).Node;
        Assert.Empty(Clicks("Control+Z"));
    }

    [Fact]
    public void What_is_typed_before_and_after_a_tab_ends_up_in_two_fields()
    {
        var (name, place) = (MakeField(new(0, 100)), MakeField(new(0, 0)));
        Pointers.Selected = name.Node;
        // All in one frame, as on a slow machine.
        InputQueue.Type("nova");
        // The Tab has to move the focus before the second word is handed out, or "name" would end
        // up with both words.
        InputQueue.KeyDown(Key.Tab);
        InputQueue.Type("Köln");
        Step(3);
        Assert.Equal(("nova", "Köln"), (name.Value, place.Value));
    }

    [Fact]
    public void A_press_on_nothing_or_on_what_is_off_leaves_a_field_its_focus()
    {
        var field = MakeField(new(0, 100));
        var button = MakeButton("off", new(0, 0));
        button.Interactable = false;
        Pointers.Selected = field.Node;
        // Height 0 hits the button that is off, and -300 hits nothing at all.
        foreach (var y in (float[])[0, -300])
        {
            Press(y);
            Assert.True(field.IsFocused);
        }
        button.Interactable = true;
        Press(0);
        Assert.False(field.IsFocused);

        static void Press(float y)
        {
            // One canvas unit is two pixels of the virtual screen, so the place is doubled on its
            // way from the canvas to the pointer.
            InputQueue.Move(VirtualScreen.Size / 2 + new Vector2(0, y) * 2);
            InputQueue.Press();
            Step();
            InputQueue.Release();
            Step();
        }
    }

    /// <summary>
    /// The focused button lies in a view that scrolls only sideways, and the list is no ancestor of
    /// it. PageDown must find the list all the same, whether the view of the tabs is enabled or
    /// not.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_press_on_a_tab_keys_scroll_the_list_beside_it(bool tabsScroll)
    {
        var list = MakeView("list", Vector2.Zero, 600);
        var tabs = MakeView("tabs", new(0, 350), 100);
        (tabs.IsHorizontal, tabs.IsVertical, tabs.Enabled) = (true, false, tabsScroll);
        Pointers.Selected = MakeButton("tab", Vector2.Zero, tabs.Node).Node;
        Send("PageDown");
        Assert.True(list.Content!.AnchoredPosition.Y > 0);

        ScrollView MakeView(string name, Vector2 place, float size)
        {
            var view = MakeBox(name, place, canvas.Node, size).Add<ScrollView>();
            (view.Content = new Node("content", view.Node).Add<RectTransform>()).SizeDelta = new(size * 3);
            return view;
        }
    }

    /// <summary>
    /// Takes a key with modifiers before it, such as "Control+Shift+Z", which becomes the key Z
    /// with "Control,Shift,None". The added "None" keeps a key without modifiers valid, as
    /// Enum.Parse throws on an empty text.
    /// </summary>
    private static void Send(string key)
    {
        var parts = key.Split('+');
        InputQueue.KeyDown(Enum.Parse<Key>(parts[^1]), Enum.Parse<KeyModifiers>(string.Join(',', [.. parts[..^1], "None"])));
        InputQueue.KeyUp(Enum.Parse<Key>(parts[^1]));
        Step(3);
    }

    /// <summary>
    /// Needs something to be selected after the key, or reading the name throws.
    /// </summary>
    private static string FocusAfter(string key)
    {
        Send(key);
        return Pointers.Selected!.Name;
    }

    /// <summary>
    /// Empties the list first, so the result holds only the clicks that these keys caused, in their
    /// order.
    /// </summary>
    private string[] Clicks(params string[] keys)
    {
        heard.Clear();
        foreach (var key in keys) Send(key);
        return [.. heard];
    }

    private static Node MakeBox(string name, Vector2 place, Node parent, float size = 80)
    {
        var box = new Node(name, parent).Add<Image>();
        (box.Rect.SizeDelta, box.Rect.AnchoredPosition) = (new(size), place);
        return box.Node;
    }

    private Button MakeButton(string name, Vector2 place, Node? parent = null, float size = 80)
    {
        var button = MakeBox(name, place, parent ?? canvas.Node, size).Add<Button>();
        button.Clicked.Add(() => heard.Add(name));
        return button;
    }

    private InputField MakeField(Vector2 place)
    {
        var box = MakeBox("field", place, canvas.Node);
        // The parts are made while the field is being set up, so it has them from the start. They
        // are no hit targets, which leaves a press to the box that carries the field.
        return box.Add<InputField>(set => (set.Label, set.Caret, set.Selection) = (Part<Label>(), Part<Image>(), Part<Marking>()));

        T Part<T>() where T : Graphic, new()
        {
            var part = new Node("part", box).Add<T>();
            part.IsHitTarget = false;
            return part;
        }
    }
}
