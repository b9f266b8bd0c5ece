/*
 * Builds the node trees for several ways to choose and wires them to the components that run them.
 * Each method lays out its parts, adds the component last and hands it the parts it moves, colors
 * or copies. Markers and selection frames are taken out of the layout, so they can lie over their
 * neighbors instead of taking a place in the row or column. Where the number of choices is open,
 * as with chips and segments, an inactive template is built for the component to use.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds what one chooses with to templates: chips, a column of buttons, the switch of the body.</summary>
public static class ChoiceTemplates
{
    private const float ChipHeight = StyleSheet.Touch;

    /// <summary>A row of chips that scrolls sideways when it is too long.</summary>
    public static ToggleResponsive ChipRow(this Area area, string name, IEnumerable<ToggleConfig> toggles, bool hasIcons = true, bool hasCounts = false)
    {
        var content = area.ScrollRow(name);
        // The content lies inside the node that scrolls. The chip template and the
        // ToggleResponsive go on that outer node, so the template isn't one of the chips in the
        // content.
        var row = area with { Node = content.Node.Parent! };
        // Half the height as radius makes the ends fully round.
        var selector = content.Box("Selector", area.Colors.Tint, ChipHeight / 2);
        (selector.Rect.Pivot, selector.IsHitTarget) = (new(0, 0.5f), false);
        // Otherwise the row would give it a slot of its own beside the chips.
        selector.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var chip = row.ChipTemplate();
        // The configs are copied into a collection here, so a lazy sequence is run through now and
        // not later.
        return row.Node.Add<ToggleResponsive>(set =>
        {
            (set._toggleConfigs, set._chipTemplate, set._content) = ([.. toggles], chip, content.Rect);
            (set._scrollRect, set._selector, set.ItemsHasIcons, set.ItemsHasCount) = (set.Get<ScrollView>()!, selector.Rect, hasIcons, hasCounts);
        });
    }

    /// <summary>Icons below each other, one of them marked.</summary>
    public static MultiRadio RadioColumn(this Area area, string name, params (string Name, string Symbol)[] choices)
    {
        var column = area.Column(name, 4, new(4));
        // The buttons sit 4 inside the edge, so a radius larger by 4 keeps the outer curve
        // parallel to that of the round selector.
        column.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.Touch / 2 + 4));
        var selector = column.Box("Selector", area.Colors.On(area.Colors.Raised).Raised, StyleSheet.Touch / 2, area.Colors.Shadow);
        (selector.Rect.SizeDelta, selector.IsHitTarget) = (new(StyleSheet.Touch), false);
        selector.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // Over the first choice, until another one is pressed.
        (selector.Rect.AnchorMin, selector.Rect.AnchorMax) = (new(0.5f, 1), new(0.5f, 1));
        // Measured from the top middle: down by the padding of 4 and half a button, which is the
        // middle of the first one.
        selector.Rect.AnchoredPosition = new(0, -4 - StyleSheet.Touch / 2);
        MoxarisButton[] buttons = [.. choices.Select(choice => column.IconButton(choice.Name, choice.Symbol))];
        return column.Node.Add<MultiRadio>(set => (set._selector, set._buttons) = (selector.Rect, buttons));
    }

    /// <summary>Words beside each other, one of them on a white ground.</summary>
    public static ToggleWithAnimation Segments(this Area area, string name)
    {
        const float Inset = 4;
        // The inset is the padding around the marker; marker and options are lower than the row by
        // twice that.
        var row = area.Row(name, 0, new((int)Inset), ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
        row.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.Touch / 2));
        // The marker's radius is smaller by the inset, so its curve runs parallel to the ground's.
        // Its width starts at 0, as it depends on the option it will mark.
        var marker = row.Box("Marker", area.Colors.On(area.Colors.Raised).Raised, StyleSheet.Touch / 2 - Inset, area.Colors.Shadow);
        (marker.Rect.SizeDelta, marker.IsHitTarget) = (new(0, StyleSheet.Touch - 2 * Inset), false);
        marker.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var option = row.Free("Option").Sized(-1, StyleSheet.Touch - 2 * Inset);
        option.WideTouch();
        var label = option.Label("Label", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        label.Rect.Fill();
        var button = option.Node.Add<Button>();
        var template = option.Node.Add<ToggleWithAnimationOptionButton>(set => (set.button, set.text) = (button, label));
        // Only a pattern for the option buttons; it isn't shown itself.
        option.Node.IsActive = false;
        return row.Node.Add<ToggleWithAnimation>(set => (set.optionButtonTemplate, set.selectionMarker) = (template, marker.Rect));
    }

    public static BodyTypeToggle BodyTypeToggle(this Area area, string name)
    {
        const float Width = 88, Height = StyleSheet.Touch, Circle = 36;
        var colors = area.Colors;
        var toggle = area.Free(name, Width, Height);
        toggle.Node.Add<Image>(set => set.Color = Color.Clear);
        // The circle's middle goes from end to end of this part, so the track is longer by half a circle on each side.
        var back = toggle.Free("Way");
        // 88 less 36 leaves a way of 52. The track below reaches 18 beyond it at each end and so
        // covers the full 88.
        back.Rect.SizeDelta = new(Width - Circle, Height);
        var track = back.Box("Track", colors.Line, Height / 2);
        track.Rect.Fill(-Circle / 2, 0, -Circle / 2, 0);
        // Anchored below to the left middle of the way, because the toggle counts the circle's
        // position from there.
        var circle = back.Box("Circle", colors.Pink, Circle / 2);
        (circle.Rect.AnchorMin, circle.Rect.AnchorMax, circle.Rect.SizeDelta) = (new(0, 0.5f), new(0, 0.5f), new(Circle));
        // The icons are added after the way and so lie over the track and circle. They hang on the
        // toggle itself, and the background's scale doesn't reach them.
        var female = toggle.Icon("Female", "female");
        var male = toggle.Icon("Male", "male");
        (female.Rect.AnchoredPosition, male.Rect.AnchoredPosition) = (new(-(Width - Height) / 2, 0), new((Width - Height) / 2, 0));
        (track.IsHitTarget, circle.IsHitTarget) = (false, false);
        var button = toggle.Node.Add<Button>(set => set.PressedScale = 1);
        // The background's rectangle is the way, not the track: the toggle measures the circle's
        // path on it, and scaling it takes the track and circle along.
        return toggle.Node.Add<BodyTypeToggle>(set =>
        {
            (set.button, set.toggleBgImage, set.toggleBgRectT) = (button, track, back.Rect);
            (set.circleImage, set.circleRectT, set.femaleIcon, set.maleIcon) = (circle, circle.Rect, female, male);
            (set.femaleSelectedCircleColor, set.maleSelectedCircleColor) = (colors.Pink, colors.Accent);
            (set.femaleSelectedIconColor, set.maleSelectedIconColor) = (colors.OnAccent, colors.OnAccent);
            (set.toggleBgColor, set.unselectedIconColor, set.toggleTime) = (colors.Line, colors.SecondText, StyleSheet.Slow);
            // The background swells by 4 percent until half time and is back at its size at the
            // end.
            set.toggleAnimationCurve = new(new CurveKey(0, 1), new CurveKey(0.5f, 1.04f), new CurveKey(1, 1));
        });
    }

    private static Chip ChipTemplate(this Area area)
    {
        var colors = area.Colors;
        var chip = area.Row("Chip", StyleSheet.Gap, new(12, 16, 0, 0)).Sized(-1, ChipHeight);
        // With the pivot at the left edge, a chip whose text gets longer grows to the right.
        chip.Rect.Pivot = new(0, 0.5f);
        chip.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.BorderColor, set.BorderWidth) = (Color.Clear, ChipHeight / 2, colors.Line, 1));
        // A frame without filling, so the label and icon stay visible through it. Chip switches
        // this node on and off and reads from it whether it is selected.
        var selected = chip.Box("Selected", Color.Clear, ChipHeight / 2);
        selected.Rect.Fill();
        (selected.BorderColor, selected.BorderWidth, selected.IsHitTarget) = (colors.Accent, 2, false);
        selected.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var icon = chip.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node.Add<Image>(set => (set.Color, set.IsHitTarget) = (colors.Text, false));
        var label = chip.Label("Label", "", StyleSheet.Small);
        // The count has to be a direct child of the badge, because Chip shows and hides the count
        // through its parent.
        var badge = chip.Row("Badge", 0, new(8, 8, 0, 0), ChildAlignment.MiddleCenter).Sized(-1, 20);
        badge.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (colors.Line, 10, false));
        var count = badge.Label("Count", "...", StyleSheet.Caption);
        // Digits of equal width keep the badge from jittering when the count changes.
        count.IsTabular = true;
        chip.Node.Add<Button>();
        (selected.Node.IsActive, chip.Node.IsActive) = (false, false);
        return chip.Node.Add<Chip>(set => (set._label, set._count, set._selectedBackground, set._icon) = (label, count, selected, icon));
    }
}
