/*
 * Builds ready-wired widgets out of nodes, layouts and buttons. Each method creates the visible
 * parts first and adds the controlling component last, handing it the parts it needs in the set
 * callback. Items that repeat, such as crumbs, wheel labels and filter chips, are built once and
 * passed on as templates. Colours come mostly from the area and sizes from StyleSheet, so the
 * methods hold just the layout and the wiring.
 */
using System.Numerics;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.Widgets;

/// <summary>Adds the trail, the date picker, filters and the small stage window to templates.</summary>
public static class PickerTemplates
{
    /// <summary>
    /// A wheel shows five rows of 40, so the date picker is 200 high.
    /// </summary>
    private const float CrumbHeight = 36, WheelRow = 40, WheelRows = 5;
    private const int CrumbGap = 12;

    public static Breadcrumbs Breadcrumbs(this Area area, string name)
    {
        var (left, right) = (area.Colors.Tint, area.Colors.Accent);
        var bar = area.Free(name).Sized(-1, StyleSheet.Touch);
        var row = bar.Row("Items", CrumbGap);
        row.Rect.Fill();
        var item = row.AnimatedButton<BreadcrumbItem>("Item", 60, StyleSheet.Touch, group =>
        {
            // The coloured pill is only 36 high. The insets split the rest of the touch height
            // evenly above and below it, and a corner of half its height makes the ends round.
            group.WideTouch().Box("Middle", left, CrumbHeight / 2).Rect.Fill(0, (StyleSheet.Touch - CrumbHeight) / 2, 0, (StyleSheet.Touch - CrumbHeight) / 2);
            group.Label("Text", "", StyleSheet.Small, align: Engine.Text.HorizontalAlign.Center).Rect.Fill();
            // Hangs on the right edge at mid-height, moved out by half the gap (6 of 12), so that
            // it sits between this crumb and the next.
            var separator = group.Icon("Separator", "chevron_right", area.Colors.SecondText, 12);
            (separator.Rect.AnchorMin, separator.Rect.AnchorMax, separator.Rect.AnchoredPosition) = (new(1, 0.5f), new(1, 0.5f), new(CrumbGap / 2, 0));
        }, set =>
        {
            // Finds the parts by the names given above; a renamed part would be null here and fail
            // while the template is built.
            var group = set.Node.Find("Group")!;
            (set._middle, set._textMesh, set._rightSeparator) = (group.Child("Middle")!.Get<Panel>()!,
                group.Child("Text")!.Get<Engine.Text.Text>()!, group.Child("Separator")!.Get<Icon>()!);
            (set.ClickColor, set.OnClickAnimation.time) = (area.Colors.Background, StyleSheet.Slow);
        });
        var menu = bar.Menu("Menu");
        // The crumbs run from the tint to a colour 35 percent of the way to the accent, not to the
        // full accent.
        return bar.Node.Add<Breadcrumbs>(set =>
        {
            (set._itemTemplate, set._container, set._popupMenu) = (item.Node, row.Node, menu);
            (set.LeftItemColor, set.RightItemColor) = (left, Color.Lerp(left, right, 0.35f));
        });
    }

    public static BirthdayPickerWidget BirthdayPicker(this Area area, string name)
    {
        var picker = area.Row(name, 0).Sized(-1, WheelRow * WheelRows);
        var mark = picker.Box("Selected", area.Colors.Tint, StyleSheet.SmallCorner);
        // Without this the row would lay the mark out as another column beside the wheels. It
        // spans the width instead, one row high, across the middle.
        mark.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        (mark.Rect.AnchorMin, mark.Rect.AnchorMax, mark.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, WheelRow));
        // The numbers are shares of the width: of 4.4 in all, the month gets 2, the day 1 and the
        // year 1.4.
        var (month, day, year) = (Wheel("Month", 2), Wheel("Day", 1), Wheel("Year", 1.4f));
        return picker.Node.Add<BirthdayPickerWidget>(set =>
        {
            (set.MonthScrollGroup, set.DayScrollGroup, set.YearScrollGroup) = (month, day, year);
            (set._selectedItemColor, set._unselectedItemColor, set.InvalidDateColor) = (area.Colors.AccentText, area.Colors.SecondText, area.Colors.Bad);
        });

        BirthdayWidgetScrollGroup Wheel(string wheelName, float share)
        {
            // Blank rows at both ends let the first and last entries scroll to the marked middle
            // row.
            var empty = (int)WheelRow * BirthdayWidgetScrollGroup.EmptyRows;
            var list = picker.Scroll(wheelName, 0, new(0, 0, empty, empty));
            // The list grows with its labels, so the fixed height, the share of the width and the
            // scroll group go on the view around it.
            var view = list.Node.Parent!;
            new Area(view, area.Colors).Sized(1, WheelRow * WheelRows).Stretched(share);
            var label = list.Label("Label", "", StyleSheet.Title, area.Colors.SecondText, Engine.Text.HorizontalAlign.Center);
            // Digits of equal width keep the numbers from shifting sideways as they change.
            label.IsTabular = true;
            label.Rect.SizeDelta = new(0, WheelRow);
            new Area(label.Node, area.Colors).Sized(-1, WheelRow);
            // The label is the pattern for the entries, and the list's column layout is where they
            // are stacked.
            return view.Add<BirthdayWidgetScrollGroup>(set => (set.textLabelToInstantiate, set.labelLayoutGroup) = (label, list.Node.Get<ColumnLayout>()!));
        }
    }

    /// <param name="isStacked">Puts the filters below each other.</param>
    public static FilterController Filters(this Area area, string name, bool isStacked = false)
    {
        var colors = area.Colors;
        var control = area.Column(name, StyleSheet.Gap, alignment: ChildAlignment.UpperLeft);
        // Filled by the first callback of the button below and read by its second, so the parts
        // must be built before the component is set up.
        Graphic background = null!, outline = null!;
        // A large button with nothing to see, for presses beside the popup. The controller gets it
        // through PressedBeside.
        var overlay = control.AnimatedButton("Overlay", 4000, 4000, _ => { });
        // Its 4000 by 4000 would otherwise blow up the column and push the line and the body away.
        overlay.Node.Get<LayoutElement>()!.IsIgnored = true;
        var open = control.Row("Line").AnimatedButton<OpenFilterButton>("Open", 108, StyleSheet.Touch, group =>
        {
            group.Box("Ground", colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
            var fill = group.Box("Fill", colors.Tint, StyleSheet.Touch / 2);
            fill.Rect.Fill();
            // A clear fill with a border of 2 leaves just a ring over the ground and the tinted
            // fill.
            var ring = group.Box("Ring", Color.Clear, StyleSheet.Touch / 2);
            ring.Rect.Fill();
            ring.BorderWidth = 2;
            ring.BorderColor = colors.Accent;
            (background, outline) = (fill, ring);
            var row = group.Row("Words", 6, alignment: ChildAlignment.MiddleCenter);
            row.Rect.Fill();
            row.Icon("Icon", "filter_list");
            row.Label("Text", "Filter", StyleSheet.Strong);
        }, set =>
        {
            (set.background, set.outline) = (background, outline);
            (set.backgroundColor, set.backgroundSelectedColor, set.outlineColor, set.outlineSelectedColor) =
                (colors.Raised, colors.Tint, Color.Clear, Color.Clear);
        });
        // The choice affects only how the chips are arranged; panel, fade group and popup are
        // wired alike for both.
        var body = isStacked ? control.Column("Body", StyleSheet.Gap, new(12), ChildAlignment.UpperLeft) : control.Row("Body", StyleSheet.Gap, new(12));
        // The colours of the chips are made for a dark ground.
        var panel = body.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (StyleSheet.Dark.Floating, StyleSheet.CardCorner, colors.Shadow));
        // Sits on the body, so one alpha fades the panel together with its chips.
        var fade = body.Node.Add<CanvasGroup>();
        var chip = body.AnimatedButton<Filter>("Chip", 60, StyleSheet.Touch, group =>
        {
            group.WideTouch().Box("Fill", colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
            group.Label("Text", "", StyleSheet.Small, Color.White, Engine.Text.HorizontalAlign.Center).Rect.Fill();
        }, set => (set._chip, set._filterText) = (set.Node.Find("Fill")!.Get<Panel>()!, set.Node.Find("Text")!.Get<Engine.Text.Text>()!));
        // The chip is the pattern for each filter, and the body is where the popup puts them.
        var popup = control.Node.Add<FilterPopup>(set => (set._filterPrefab, set._filterPopupBody) = (chip.Node, body.Node));
        // The popup widget lives on the control but works on the body: its panel, its rectangle
        // and its fade group are all the body's.
        var window = control.Node.Add<PopupWidget>(set => (set.panelRectTransform, set.rectTransform, set.fadeGroup) = (panel.Rect, panel.Rect, fade));
        return control.Node.Add<FilterController>(
            set => (set._openFilterButton, set._filterPopup, set.Popup, set._filterPopupOverlay) = (open, popup, window, overlay.PressedBeside()));
    }

    /// <summary>The stage in a window over everything else on the canvas.</summary>
    public static PictureInPictureController StageWindow(this Area screen, string name, float width = 110, float height = 150)
    {
        var colors = screen.Colors;
        var window = screen.Free(name);
        // Fills the canvas and shows nothing itself. It serves the controller as canvasRT, the
        // area around the small frame.
        window.Rect.Fill();
        var frame = window.Box("Frame", colors.Floating, StyleSheet.SmallCorner, colors.Shadow);
        frame.Rect.SizeDelta = new(width, height);
        var inside = new Area(frame.Node, colors);
        var video = inside.Free("Video");
        // Eight less each way leaves a rim of 4 around the picture: 102 by 142 in the default
        // frame of 110 by 150.
        video.Rect.SizeDelta = new(width - 8, height - 8);
        var picture = video.Node.Add<RawImage>();
        var turn = video.Node.Add<InteractionController>();
        // Both are assigned while the size button is built and handed to the controller at the
        // end, so the button has to come first.
        Panel back = null!;
        Icon icon = null!;
        var size = inside.AnimatedButton("Size", StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            back = group.Box("Fill", colors.Text, 14);
            // The visible circle is 28 wide with a corner of 14, while the button around it keeps
            // the full touch size.
            back.Rect.SizeDelta = new(28);
            icon = group.Icon("Icon", "open_in_full", Color.White, 16);
        });
        var corner = size.Node.Rect!;
        corner.Pin(Vector2.One);
        corner.SizeDelta = new(StyleSheet.Touch);
        // The controller sits on the window, not on the frame, and gets both: the frame as the
        // picture and the window as its canvas.
        return window.Node.Add<PictureInPictureController>(set =>
        {
            set.pipInteractionController = turn;
            set.changeSizeButton = size;
            set.changeSizeRT = corner;
            set.backgroundImage = back;
            set.iconImage = icon;
            set.canvasRT = window.Rect;
            set.pictureRT = frame.Rect;
            set.previewImage = frame;
            set.videoRT = video.Rect;
            set.videoImage = picture;
            (set.smallButtonPosition, set.bigButtonPosition) = (new(2), new(-4));
        });
    }
}
