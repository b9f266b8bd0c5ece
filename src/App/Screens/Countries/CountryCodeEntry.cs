/*
 * Draws one row of the country list, with the name on the left and the code on the right. Template
 * builds the row that the list copies; Bind then fills a row with a country, and
 * NotifyItemSelected colours it according to the list's selection.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.Screens;

/// <summary>A country in the list.</summary>
public sealed class CountryCodeEntry : SelectableItemView<CountryCodeInfo>
{
    public const float Height = 52;
    public const int Inset = 12;

    [Authored] private Palette colors = null!;
    [Authored] private Text country = null!, code = null!;
    [Authored] private Panel background = null!;

    /// <summary>The one that all rows are copies of, as wide as their list.</summary>
    public static CountryCodeEntry Template(Area list)
    {
        var row = list.Row("Country", StyleSheet.Gap, new(Inset, Inset, 0, 0));
        // The template itself is no country, so it stays out of sight.
        row.Node.IsActive = false;
        (row.Rect.AnchorMin, row.Rect.AnchorMax, row.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, Height));
        var background = row.Node.Add<Panel>(panel => panel.CornerRadius = StyleSheet.SmallCorner);
        var name = row.Label("Name", "", StyleSheet.Body);
        var code = row.Push().Label("Code", "", StyleSheet.Body);
        code.IsTabular = true;
        var entry = row.Node.Add<CountryCodeEntry>(set => (set.colors, set.country, set.code, set.background) = (list.Colors, name, code, background));
        row.Node.Add<Button>(button => button.PressedScale = 1).Clicked.Bind(entry, pressed => pressed.OnClicked());
        return entry;
    }

    /// <summary>
    /// NotifyItemSelected compares with Item, so the base has to be told of the country too.
    /// </summary>
    public override void Bind(CountryCodeInfo item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        (country.Content, code.Content) = (item.Country, item.CountryCode);
    }

    public override void NotifyItemSelected(CountryCodeInfo? selectedItem)
    {
        // Records compare by their values, so an equal country from another instance also counts
        // as selected. With null, a row that has a country loses its mark.
        var isSelected = selectedItem == Item;
        background.Color = isSelected ? colors.Tint : Color.Clear;
        (country.Color, code.Color) = isSelected ? (colors.AccentText, colors.AccentText) : (colors.Text, colors.SecondText);
    }
}
