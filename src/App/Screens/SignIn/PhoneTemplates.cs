/*
 * Lays out the row in which a phone number is typed, with the country's button on the left and the
 * field beside it. It returns the parts unwired: clicks, filter and limit are up to the caller.
 */
using Moxaris.Apps;
using Moxaris.Engine.Text;

namespace Moxaris.Screens;

internal static class PhoneTemplates
{
    /// <summary>A field for the number, beside the button that tells its country and lets one choose another.</summary>
    public static (Button Country, Text Code, InputField Number) PhoneNumber(this Area page)
    {
        var row = page.Row("Number").Sized(-1, StyleSheet.MainButtonHeight);
        var country = row.Row("Country", 4, new(16, 12, 0, 0)).Sized(124, StyleSheet.MainButtonHeight);
        country.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (page.Colors.Raised, StyleSheet.SmallCorner));
        // Begins with the default country; the caller must rewrite it when another is chosen.
        var code = country.Label("Code", CountryCodeInfo.Default().Label, StyleSheet.Body);
        country.Push().Icon("Arrow", "keyboard_arrow_down");
        var number = row.Field("Phone", "Phone number");
        new Area(number.Node, page.Colors).Stretched();
        return (country.Node.Add<Button>(), code, number);
    }
}
