/*
 * Builds the light and the dark theme from the style sheet's palettes, hands both to a
 * ThingSelectionThemeManager, and ties graphics to one of the theme's colours through Themed.
 */
using ThemeColor = Moxaris.UI.Themes.ThingSelectionThemeManager.ThingSelectionUIThemeType;

namespace Moxaris.UI.Themes;

/// <summary>Adds the app's light and dark theme, and what takes its colours from them.</summary>
public static class ThemeTemplates
{
    /// <summary>Before anything that is themed.</summary>
    public static void AddThemes() =>
        new Node("Themes").Add<ThingSelectionThemeManager>(set => (set.lightTheme, set.darkTheme) = (Theme(StyleSheet.Light), Theme(StyleSheet.Dark)));

    public static T Themed<T>(this T part, ThemeColor color, float duration = 0) where T : Graphic
    {
        // The component looks for its graphic on its own node, so it has to sit on the part's
        // node.
        part.Node.Add<ThingSelectionUIThemeComponent>(set => (set.selectedColorOption, set.duration) = (color, duration));
        return part;
    }

    /// <summary>
    /// Some uses share a palette colour: a new Background changes backgroundColor and
    /// backgroundBlurColor together, and Text also colours the home indicator.
    /// </summary>
    private static ThingSelectionUITheme Theme(Palette colors) => new()
    {
        surfaceColor = colors.Floating, backgroundColor = colors.Background, backgroundBlurColor = colors.Background, homeIndicatorColor = colors.Text,
        primaryTextColor = colors.Text, secondaryTextColor = colors.SecondText, borderColor = colors.Line,
        primaryButtonColor = colors.Accent, primaryButtonTextColor = colors.OnAccent,
        secondaryButtonColor = colors.Tint, secondaryButtonTextColor = colors.AccentText,
    };
}
