using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>
/// A part of a template and the colours that it is drawn in. Its methods add things below it, each under the name by
/// which it is found, so that a template reads from top to bottom like the picture it makes.
/// </summary>
public readonly record struct Area(Node Node, Palette Colors)
{
    public RectTransform Rect => Node.GetOrAdd<RectTransform>();

    /// <summary>The whole screen: a background, and a column between the margins.</summary>
    public static Area Page(Node screen, Palette colors, int gap = StyleSheet.GroupGap)
    {
        new Area(screen, colors).Box("Background", colors.Background).Rect.Fill();
        return Overlay(screen, colors, gap);
    }

    /// <summary>A column between the margins over what the screen shows behind it.</summary>
    public static Area Overlay(Node screen, Palette colors, int gap = StyleSheet.GroupGap)
    {
        var column = new Area(screen, colors).Column("Content", gap, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset, StyleSheet.BottomInset));
        column.Rect.Fill();
        return column;
    }

    /// <summary>An empty part, for things that are placed by hand.</summary>
    public Area Free(string name, float width = -1, float height = -1)
    {
        var area = new Area(new Node(name, Node), Colors);
        area.Rect.SizeDelta = new(Math.Max(width, 0), Math.Max(height, 0));
        if (width >= 0 || height >= 0) area.Sized(width, height);
        return area;
    }

    public Area Column(string name, int gap = StyleSheet.Gap, Padding padding = default, ChildAlignment alignment = ChildAlignment.UpperCenter)
    {
        var area = Free(name);
        area.Node.Add<ColumnLayout>(set => (set.Spacing, set.Padding, set.Alignment, set.StretchesAcross) = (gap, padding, alignment, true));
        return area;
    }

    public Area Row(string name, int gap = StyleSheet.Gap, Padding padding = default, ChildAlignment alignment = ChildAlignment.MiddleLeft)
    {
        var area = Free(name);
        area.Node.Add<RowLayout>(set => (set.Spacing, set.Padding, set.Alignment) = (gap, padding, alignment));
        return area;
    }

    /// <summary>Cells of one size, as many beside each other as fit.</summary>
    public Area Grid(string name, float cellWidth, float cellHeight, int gap = StyleSheet.Gap, Padding padding = default)
    {
        var area = Free(name);
        area.Node.Add<Engine.Ui.GridLayout>(set => (set.CellSize, set.Spacing, set.Padding) = (new(cellWidth, cellHeight), new(gap), padding));
        return area;
    }

    /// <summary>
    /// A column that scrolls in the space that the others leave. Its <see cref="ScrollView"/> is on the node above.
    /// </summary>
    public Area Scroll(string name, int gap = StyleSheet.Gap, Padding padding = default)
    {
        var view = Free(name).Stretched();
        // Things on it may cast shadows or run out to the edges of the screen.
        view.Node.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, 0));
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        var content = view.Column("List", gap, padding);
        content.Rect.HangFromTop(0, 0);
        content.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        view.Node.Add<ScrollView>(set => (set.Content, set.Viewport) = (content.Rect, view.Rect));
        return content;
    }

    /// <summary>A row that scrolls sideways when it is too long. Its <see cref="ScrollView"/> is on the node above.</summary>
    public Area ScrollRow(string name, int gap = StyleSheet.Gap, float height = StyleSheet.Touch)
    {
        var view = Free(name).Sized(-1, height);
        // It runs out to the edges of the screen.
        view.Node.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, 0));
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        var content = view.Row("List", gap);
        (content.Rect.AnchorMin, content.Rect.AnchorMax, content.Rect.Pivot) = (Vector2.Zero, Vector2.UnitY, new(0, 0.5f));
        content.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        view.Node.Add<ScrollView>(set => (set.Content, set.Viewport, set.IsHorizontal, set.IsVertical) = (content.Rect, view.Rect, true, false));
        return content;
    }

    /// <summary>Gives the part a fixed size in the layout around it; -1 leaves an axis to what it holds.</summary>
    public Area Sized(float width = -1, float height = -1)
    {
        var element = Node.GetOrAdd<LayoutElement>();
        (element.PreferredWidth, element.PreferredHeight) = (width, height);
        return this;
    }

    /// <summary>Takes what the others in its row or column leave.</summary>
    public Area Stretched(float share = 1)
    {
        Node.GetOrAdd<LayoutElement>().Flexibility = share;
        return this;
    }

    /// <summary>Pushes what follows to the other end.</summary>
    public Area Push()
    {
        Free("Space").Stretched();
        return this;
    }

    public Area Gap(float size)
    {
        Free("Gap").Sized(size, size);
        return this;
    }

    public Panel Box(string name, Color color, float corner = 0, PanelShadow? shadow = null) =>
        new Node(name, Node).Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (color, corner, shadow));

    /// <summary>The same part in the colours for what lies on such a surface.</summary>
    public Area On(Color surface) => this with { Colors = Colors.On(surface) };

    /// <summary>A raised panel with a column on it.</summary>
    public Area Card(string name, int gap = StyleSheet.Gap, int padding = StyleSheet.Margin)
    {
        var area = Column(name, gap, new(padding));
        area.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.CardCorner));
        return area.On(Colors.Raised);
    }

    public Text Label(string name, string content, TypeStyle style, Color? color = null, HorizontalAlign align = HorizontalAlign.Left)
    {
        var ink = color ?? Colors.Text;
        return new Node(name, Node).Add<Text>(set =>
        {
            (set.Content, set.Size, set.Weight) = (content, style.Size, style.Weight);
            (set.Color, set.Align, set.IsHitTarget) = (ink, align, false);
        });
    }

    public Icon Icon(string name, string symbol, Color? color = null, float size = StyleSheet.IconSize)
    {
        var ink = color ?? Colors.Text;
        var icon = new Node(name, Node).Add<Icon>(set => (set.Symbol, set.Color, set.IsHitTarget) = (symbol, ink, false));
        icon.Rect.SizeDelta = new(size);
        new Area(icon.Node, Colors).Sized(size, size);
        return icon;
    }

    /// <summary>One line to write in, or a few, with a hint while it is empty.</summary>
    public InputField Field(string name, string hint, int lines = 1)
    {
        var (colors, lineHeight) = (Colors, 1.3f * StyleSheet.Body.Size);
        var area = Free(name).Sized(-1, StyleSheet.MainButtonHeight + (lines - 1) * lineHeight);
        var panel = area.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (colors.Raised, StyleSheet.SmallCorner));
        FieldStyle look = area.Node.Add<FieldStyle>(set => (set.Panel, set.Focused) = (panel, colors.Accent));
        var view = area.Free("View");
        var above = lines == 1 ? 0 : (StyleSheet.MainButtonHeight - lineHeight) / 2;
        view.Rect.Fill(StyleSheet.FieldPadding, above, StyleSheet.FieldPadding, above);
        view.Node.Add<RectMask>();
        var selection = view.Free("Selection").Node.Add<Marking>(set => set.Color = colors.Accent.WithAlpha(0.25f));
        var caret = view.Box("Caret", colors.Accent, 1);
        var placeholder = view.Label("Hint", hint, StyleSheet.Body, colors.Disabled);
        placeholder.Rect.Fill();
        placeholder.MaxLines = 1;
        var label = view.Label("Text", "", StyleSheet.Body);
        if (lines == 1) label.MaxLines = 1;
        else placeholder.VerticalAlign = label.VerticalAlign = VerticalAlign.Top;
        // Hangs at the left edge and grows to the right.
        (label.Rect.AnchorMin, label.Rect.AnchorMax, label.Rect.Pivot) = (new(0, 0), new(0, 1), new(0, 0.5f));
        label.Rect.SizeDelta = Vector2.Zero;
        (selection.IsHitTarget, caret.IsHitTarget) = (false, false);
        (selection.Enabled, caret.Enabled) = (false, false);
        return area.Node.Add<InputField>(set =>
        {
            (set.Label, set.Placeholder, set.Caret, set.Selection) = (label, placeholder, caret, selection);
            (set.HasLines, set.PressedScale) = (lines > 1, 1);
            set.Selected.Bind(look, (show, _) => show.Show(true));
            set.Deselected.Bind(look, (show, _) => show.Show(false));
        });
    }

    /// <summary>A switch that slides.</summary>
    public Toggle Switch(string name)
    {
        var colors = Colors;
        var area = Free(name, 52, StyleSheet.Touch);
        area.Node.Add<Image>(set => set.Color = Color.Clear);
        var (track, knob) = area.SwitchFace();
        SwitchStyle look = area.Node.Add<SwitchStyle>(set => (set.Track, set.Knob, set.On, set.Off) = (track, knob, colors.Accent, colors.Line));
        return area.Node.Add<Toggle>(set => set.Shown.Bind(look, (show, isOn) => show.Show(isOn)));
    }

    /// <summary>How a switch looks while it is off. Whoever adds it lets the knob slide.</summary>
    public (Panel Track, Panel Knob) SwitchFace()
    {
        var track = Box("Track", Colors.Line, 16);
        track.Rect.SizeDelta = new(52, 32);
        var knob = Box("Knob", Color.White, 13, new(1, 4, Color.Black.WithAlpha(0.2f)));
        (knob.Rect.SizeDelta, knob.Rect.AnchoredPosition) = (new(26), new(-10, 0));
        return (track, knob);
    }

    /// <summary>A small square with a tick.</summary>
    public Toggle CheckBox(string name) => Mark(name, 7, "check", 18);

    /// <summary>A small ring with a dot, for one of several.</summary>
    public Toggle RadioMark(string name) => Mark(name, StyleSheet.IconSize / 2, "circle-fill", 12);

    public Slider Slider(string name)
    {
        var colors = Colors;
        var area = Free(name).Sized(-1, StyleSheet.Touch);
        area.Node.Add<Image>(set => set.Color = Color.Clear);
        var track = area.Box("Track", colors.Line, 3);
        (track.Rect.AnchorMin, track.Rect.AnchorMax, track.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, 6));
        var fill = area.Box("Fill", colors.Accent, 3);
        (fill.Rect.AnchorMin, fill.Rect.AnchorMax, fill.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, 6));
        var handle = area.Box("Handle", Color.White, 14, new(2, 8, Color.Black.WithAlpha(0.25f)));
        (handle.Rect.AnchorMin, handle.Rect.AnchorMax, handle.Rect.SizeDelta) = (new(0, 0.5f), new(0, 0.5f), new(28));
        foreach (var part in (Graphic[])[track, fill, handle]) part.IsHitTarget = false;
        return area.Node.Add<Slider>(set => (set.Fill, set.Handle, set.Inset, set.PressedScale) = (fill.Rect, handle.Rect, 14, 1));
    }

    /// <summary>Shows one of several texts and opens the list of them.</summary>
    public DropDown Choice(string name, params IEnumerable<string> options)
    {
        var colors = Colors;
        var area = Free(name).Sized(-1, StyleSheet.MainButtonHeight);
        area.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (colors.Raised, StyleSheet.SmallCorner));
        var label = area.Label("Text", "", StyleSheet.Body);
        label.Rect.Fill(StyleSheet.FieldPadding, 0, StyleSheet.FieldPadding + StyleSheet.IconSize, 0);
        label.MaxLines = 1;
        var arrow = area.Icon("Arrow", "keyboard_arrow_down");
        (arrow.Rect.AnchorMin, arrow.Rect.AnchorMax, arrow.Rect.AnchoredPosition) =
            (new(1, 0.5f), new(1, 0.5f), new(-StyleSheet.FieldPadding - StyleSheet.IconSize / 4, 0));

        var opened = area.Free("Opened");
        opened.Rect.Fill();
        opened.Node.Add<Canvas>(set => (set.OverridesSorting, set.SortingOrder) = (true, 1000));
        opened.Node.Add<CanvasRaycaster>();
        var beside = opened.Free("Beside");
        beside.Rect.SizeDelta = new(4000);
        beside.Node.Add<Image>(set => set.Color = Color.Clear);
        var close = beside.Node.Add<Button>(set => set.PressedScale = 1).PressedBeside();
        var list = opened.Column("List", 0, new(StyleSheet.Gap));
        list.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (colors.Floating, StyleSheet.CardCorner, colors.Shadow));
        list.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        list.Rect.AnchoredPosition = new(0, -StyleSheet.Gap);
        var row = list.Row("Row", StyleSheet.Gap, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0)).Sized(-1, StyleSheet.Touch);
        row.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (Color.Clear, StyleSheet.SmallCorner));
        row.Label("Text", "", StyleSheet.Body);
        var tick = row.Push().Icon("Tick", "check", colors.AccentText);
        var toggle = row.Node.Add<Toggle>(set => set.Shown.Bind(tick, (mark, isOn) => mark.Enabled = isOn));
        (row.Node.IsActive, opened.Node.IsActive) = (false, false);

        var choice = area.Node.Add<DropDown>(set => (set.Label, set.Opened, set.List, set.Row) = (label, opened.Node, list.Rect, toggle));
        close.Clicked.Bind(choice, control => control.Close());
        choice.AddOptions(options);
        return choice;
    }

    /// <summary>Turns for as long as it is there.</summary>
    public Icon Spinner(string name, float size = 32)
    {
        var ring = TurningRing(name, size).Ring;
        ring.Node.Add<TweenSpinner>(set => set.degreesPerSecond = -400);
        return ring;
    }

    /// <summary>A faint ring with a strong piece of it, which whoever adds it lets turn.</summary>
    public (Icon Ring, Icon Piece) TurningRing(string name, float size)
    {
        var ring = Icon(name, "circle", Colors.AccentText.WithAlpha(0.2f), size);
        return (ring, new Area(ring.Node, Colors).Icon("Piece", "progress_activity", Colors.AccentText, size));
    }

    /// <summary>Lets a finger hit the part beyond its edges where it is smaller than one.</summary>
    public Area WideTouch()
    {
        Box("Touch", Color.Clear).Rect.SizeDelta = new(StyleSheet.Touch);
        return this;
    }

    public void Divider()
    {
        var line = Box("Line", Colors.Line);
        new Area(line.Node, Colors).Sized(-1, 1);
    }

    private Toggle Mark(string name, float corner, string symbol, float symbolSize)
    {
        var colors = Colors;
        var area = Free(name, StyleSheet.IconSize, StyleSheet.Touch);
        area.WideTouch();
        var frame = area.Box("Frame", Color.Clear, corner);
        (frame.Rect.SizeDelta, frame.BorderWidth, frame.BorderColor) = (new(StyleSheet.IconSize), 2, colors.Disabled);
        var fill = area.Box("Fill", colors.Accent, corner);
        fill.Rect.SizeDelta = new(StyleSheet.IconSize);
        new Area(fill.Node, colors).Icon("Tick", symbol, colors.OnAccent, symbolSize);
        return area.Node.Add<Toggle>(set => set.Shown.Bind(fill, (mark, isOn) => mark.Node.IsActive = isOn));
    }
}
