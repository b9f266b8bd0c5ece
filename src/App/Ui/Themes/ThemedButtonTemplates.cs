/*
 * Builds link and mobile buttons out of plain areas, boxes and labels, and hands the finished
 * parts to the button component with its colours and sizes. Both kinds start from ThemedFrame,
 * which makes the clickable area, the frame and the label. Fill then passes on what the two
 * components have in common, and each method adds its own parts: an arrow or an inner frame.
 * Colours come from the area the button is placed in, read once when it is built.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.UI.Themes;

/// <summary>Adds buttons whose looks come from settings, in the app's own look.</summary>
public static class ThemedButtonTemplates
{
    private static readonly LinkButtonSizes linkSizes = new()
    {
        Large = new(160, 48), LargeArrowOffset = 22, LargeFontSize = 20, LargeTextOffset = -10,
        Medium = new(132, 44), MediumArrowOffset = 20, MediumFontSize = 16, MediumTextOffset = -10,
        Small = new(118, 44), SmallArrowOffset = 18, SmallFontSize = 14, SmallTextOffset = -10,
    };

    private static readonly MobileButtonSizes mobileSizes = new() { XL = new(374, 56), Large = new(220, 52), Medium = new(160, 44) };

    public static LinkButton LinkButton(this Area area, string name, string label, LinkButton.ButtonSize size)
    {
        var colors = area.Colors;
        // The frame is clear except under the pointer, where it takes the tint, so at rest the
        // button looks like bare text with an arrow.
        var theme = new LinkButtonTheme
        {
            defaultOuterFrame = Color.Clear, defaultTextColor = colors.AccentText,
            hoverOuterFrame = colors.Tint, hoverTextColor = colors.AccentText, hoverArrowPosition = 4,
            disabledOuterFrame = Color.Clear, disabledTextColor = colors.Disabled,
        };
        var (button, frame, text) = area.ThemedFrame(name);
        var arrow = button.Icon("Arrow", "arrow_forward", size: 18);
        return button.Node.Add<LinkButton>(set =>
        {
            // The same theme goes into all three places of the list, so the choice among them
            // makes no difference to a link button's look.
            Fill(set, label, frame, text);
            (set.themes, set.sizes, set.buttonSize) = ([theme, theme, theme], linkSizes, size);
            (set.arrowTransform, set.arrowImage) = (arrow.Rect, arrow);
        });
    }

    public static MobileButton MobileButton(this Area area, string name, string label, MobileButton.ButtonTheme theme, MobileButton.ButtonSize size)
    {
        var colors = area.Colors;
        var (button, frame, text) = area.ThemedFrame(name);
        var inner = button.Box("Inner", Color.Clear, Look.MainButtonHeight / 2);
        // The inner box lies over the frame and must not take the pointer from the button.
        inner.IsHitTarget = false;
        // ThemedFrame has already added the frame and the label, so a new box would come last and
        // cover the words. Index 1 puts it between the two.
        inner.Node.SiblingIndex = 1;
        return button.Node.Add<MobileButton>(set =>
        {
            Fill(set, label, frame, text);
            (set.innerFrameTransform, set.innerFrameImage) = (inner.Rect, inner);
            (set.sizes, set.buttonTheme, set.buttonSize) = (mobileSizes, theme, size);
            // In order: filled with the accent, outlined in the accent with a line of 4 around the
            // background colour, and filled with the tint. The order of the entries matters to
            // whoever picks one by its place.
            set.themes =
            [
                Theme(colors.Accent, colors.Accent, colors.OnAccent, colors.AccentPressed, 0),
                Theme(colors.Accent, colors.Background, colors.AccentText, colors.Tint, 4),
                Theme(colors.Tint, colors.Tint, colors.AccentText, colors.Line, 0),
            ];
        });

        // Derives the four states from a few colours. Hover lies halfway between rest and pressed:
        // a channel of 0.2 at rest and 0.6 pressed gives 0.4. The disabled colours are the same
        // for each look.
        MobileButtonTheme Theme(Color outer, Color inside, Color ink, Color pressed, float outline) => new()
        {
            defaultOuterFrame = outer, defaultInnerFrame = inside, defaultTextColor = ink, defaultOutlineWidth = outline,
            hoverOuterFrame = outer, hoverInnerFrame = Color.Lerp(inside, pressed, 0.5f), hoverTextColor = ink, hoverOutlineWidth = outline,
            selectedOuterFrame = outer, selectedInnerFrame = pressed, selectedTextColor = ink, selectedOutlineWidth = outline,
            disabledOuterFrame = colors.Line, disabledInnerFrame = colors.Line, disabledTextColor = colors.Disabled,
        };
    }

    private static (Area Button, Panel Frame, Text Text) ThemedFrame(this Area area, string name)
    {
        // The frame starts clear and the label empty; the button component gets both through Fill,
        // along with the words to show.
        var button = area.Free(name);
        var frame = button.Box("Frame", Color.Clear, Look.MainButtonHeight / 2);
        return (button, frame, button.Label("Label", "", Look.Strong, align: HorizontalAlign.Center));
    }

    private static void Fill<T>(ThemedButton<T> button, string label, Panel frame, Text text) where T : struct, Enum =>
        (button.ButtonText, button.outerFrameTransform, button.outerFrameImage, button.text) = (label, frame.Rect, frame, text);
}
