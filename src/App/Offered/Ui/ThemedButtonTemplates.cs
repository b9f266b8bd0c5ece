using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Themes;

/// <summary>Adds buttons whose looks come from settings, in the app's own look.</summary>
public static class ThemedButtonTemplates
{
    private static readonly MobileButtonSizes mobileSizes = new() { XL = new(374, 56), Large = new(220, 52), Medium = new(160, 44) };

    public static LinkButton LinkButton(this Area area, string name, string label, LinkButton.ButtonSize size)
    {
        var colors = area.Colors;
        var theme = new LinkButtonTheme
        {
            defaultOuterFrame = Color.Clear, defaultTextColor = colors.AccentText,
            hoverOuterFrame = colors.Tint, hoverTextColor = colors.AccentText, hoverArrowPosition = 4,
            disabledOuterFrame = Color.Clear, disabledTextColor = colors.Disabled,
        };
        var (button, frame, text) = area.ThemedFrame(name);
        var arrow = button.Icon("Arrow", "arrow_forward");
        return button.Node.Add<LinkButton>(set =>
        {
            Fill(set, label, frame, text);
            (set.themes, set.sizes, set.buttonSize) = ([theme, theme, theme], LinkSizes(text, label), size);
            (set.arrowTransform, set.arrowImage) = (arrow.Rect, arrow);
        });
    }

    public static MobileButton MobileButton(this Area area, string name, string label, MobileButton.ButtonTheme theme, MobileButton.ButtonSize size)
    {
        var colors = area.Colors;
        var (button, frame, text) = area.ThemedFrame(name);
        var inner = button.Box("Inner", Color.Clear, frame.CornerRadius);
        inner.IsHitTarget = false;
        inner.Node.SiblingIndex = 1;
        return button.Node.Add<MobileButton>(set =>
        {
            Fill(set, label, frame, text);
            (set.innerFrameTransform, set.innerFrameImage) = (inner.Rect, inner);
            (set.sizes, set.buttonTheme, set.buttonSize) = (mobileSizes, theme, size);
            var (main, second) = (ButtonStyle.Of(colors, ButtonTone.Main), ButtonStyle.Of(colors, ButtonTone.Second));
            var framed = second with { Face = colors.Background, PressedFace = colors.Tint };
            set.themes = [Theme(main, main.Face, 0), Theme(framed, main.Face, 4), Theme(second, second.Face, 0)];
        });

        static MobileButtonTheme Theme(ButtonStyle style, Color frame, float outline) => new()
        {
            defaultOuterFrame = frame, defaultInnerFrame = style.Face, defaultTextColor = style.Ink, defaultOutlineWidth = outline,
            hoverOuterFrame = frame, hoverInnerFrame = Color.Lerp(style.Face, style.PressedFace, 0.5f), hoverTextColor = style.Ink, hoverOutlineWidth = outline,
            selectedOuterFrame = frame, selectedInnerFrame = style.PressedFace, selectedTextColor = style.Ink, selectedOutlineWidth = outline,
            disabledOuterFrame = style.OffFace, disabledInnerFrame = style.OffFace, disabledTextColor = style.OffInk,
        };
    }

    /// <summary>The frame goes around the words and the arrow right behind them.</summary>
    private static LinkButtonSizes LinkSizes(Text text, string label)
    {
        const float Arrow = StyleSheet.Gap + StyleSheet.IconSize, Inset = StyleSheet.Margin + StyleSheet.IconSize / 2;
        text.Content = label;
        return new()
        {
            Large = Frame(StyleSheet.Title), LargeArrowOffset = Inset, LargeFontSize = StyleSheet.Title.Size, LargeTextOffset = -Arrow / 2,
            Medium = Frame(StyleSheet.Body), MediumArrowOffset = Inset, MediumFontSize = StyleSheet.Body.Size, MediumTextOffset = -Arrow / 2,
            Small = Frame(StyleSheet.Small), SmallArrowOffset = Inset, SmallFontSize = StyleSheet.Small.Size, SmallTextOffset = -Arrow / 2,
        };

        Vector2 Frame(TypeStyle style)
        {
            text.Size = style.Size;
            return new(2 * StyleSheet.Margin + text.PreferredWidth + Arrow, StyleSheet.Touch);
        }
    }

    private static (Area Button, Panel Frame, Text Text) ThemedFrame(this Area area, string name)
    {
        var button = area.Free(name);
        var frame = button.Box("Frame", Color.Clear, ButtonStyle.Of(area.Colors, ButtonTone.Main).Corner);
        return (button, frame, button.Label("Label", "", StyleSheet.Strong, align: HorizontalAlign.Center));
    }

    private static void Fill<T>(ThemedButton<T> button, string label, Panel frame, Text text) where T : struct, Enum =>
        (button.ButtonText, button.outerFrameTransform, button.outerFrameImage, button.text) = (label, frame.Rect, frame, text);
}
