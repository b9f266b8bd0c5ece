/*
 * Builds the small text bubbles in which tooltips and short messages are shown. Each public method
 * hands a name and a callback to one shared builder, which makes a plain holder with the coloured
 * bubble inside it. The popup widget sits on the holder, but the rectangle and the fade group it
 * is given are those of the bubble. The callback runs last and adds the labels.
 */
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds small bubbles that explain what is beside them. Hidden until they are shown.</summary>
public static class HintTemplates
{
    private const float Width = 280;

    /// <summary>Stays while the finger is on it.</summary>
    public static TooltipPopupWidget Tooltip(this Area area, string name, params TooltipData[] texts) =>
        area.Bubble<TooltipPopupWidget>(name, (bubble, tooltip) =>
        {
            tooltip.MessageText = bubble.Label("Message", "", StyleSheet.Small, area.Colors.Background);
            tooltip.ConfirmText = bubble.Label("Confirm", "", StyleSheet.Caption, area.Colors.Disabled);
            // The hints go into a component of their own on the bubble; both labels above start
            // empty.
            tooltip.TooltipDataList = bubble.Node.Add<TooltipDataList>(list => list.tooltipList = [.. texts]);
        });

    /// <summary>Goes with the first touch.</summary>
    public static StoreTooltipPopupWidget StoreTooltip(this Area area, string name, string text) =>
        area.Bubble<StoreTooltipPopupWidget>(name, (bubble, _) => bubble.Label("Message", text, StyleSheet.Small, area.Colors.Background));

    /// <summary>A word or two that go by themselves.</summary>
    public static InfoWidget Info(this Area area, string name, string title) =>
        area.Bubble<InfoWidget>(name, (bubble, info) => (info.Title, info._title) =
            (title, bubble.Label("Title", "", StyleSheet.Strong, area.Colors.Background, HorizontalAlign.Center)));

    private static T Bubble<T>(this Area area, string name, Action<Area, T> fill) where T : PopupWidget, new()
    {
        var place = area.Column(name);
        // If the holder stretched what lies in it, the bubble would not keep the fixed width it is
        // given below.
        place.Node.Get<ColumnLayout>()!.StretchesAcross = false;
        var bubble = place.Column("Bubble", 4, new(16, 16, 12, 12));
        bubble.Sized(Width);
        bubble.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Text, StyleSheet.CardCorner));
        var fade = bubble.Node.Add<CanvasGroup>();
        return place.Node.Add<T>(set =>
        {
            (set.panelRectTransform, set.rectTransform, set.fadeGroup) = (bubble.Rect, bubble.Rect, fade);
            fill(bubble, set);
        });
    }
}
