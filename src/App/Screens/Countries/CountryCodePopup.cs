/*
 * Lets the user search and pick a country inside another screen's layout. Make builds the card and
 * links the search controller and the data source back to the popup; OnCreated then shows all
 * countries. New search results replace the rows, a pressed row comes back through SetCountryCode,
 * and the two buttons only raise events, after which the caller reads GetCountryCode.
 */
using Moxaris.Customization.Framework.ItemPicker;

namespace Moxaris.Screens;

/// <summary>The countries in place, with a field to search them. Whoever shows it reads the choice from it.</summary>
public sealed class CountryCodePopup : Component
{
    [Authored] public Button backButton = null!;
    [Authored] public Button okButton = null!;
    [Authored] public SearchController searchController = null!;
    [Authored] public CountryCodeItemPickerDataSource countryCodeItemPickerDataSource = null!;
    [Authored] public ScrollingItemPicker countryCodeCellSource = null!;

    /// <summary>
    /// Null until a row is pressed or GetCountryCode fills in the default.
    /// </summary>
    private CountryCodeInfo? selectedCountryCode;

    public event Action? SubmitClicked;

    public event Action? CancelClicked;

    /// <summary>
    /// The qualifier is needed, as the bare name would mean this property itself.
    /// </summary>
    public IReadOnlyList<CountryCodeInfo> CountryCodes => Screens.CountryCodes.All;

    public static CountryCodePopup Make(Area area, string name)
    {
        var card = area.Card(name).Sized(-1, 360);
        var search = card.Field("Search", "Search");
        // The names stand in line with what is above them; the mark of the chosen one reaches beyond.
        var room = card.Free("Room").Stretched();
        var list = room.ItemColumn("Countries", "No country begins like that.");
        // Each cell pads its content by 12, and the -12 here cancels that at the sides.
        list.Node.Rect!.Fill(-CountryCodeCell.Inset, 0, -CountryCodeCell.Inset);
        var buttons = card.Row("Buttons").Sized(-1, StyleSheet.Touch);
        var (back, ok) = (buttons.TextButton("Back", "Cancel", card.Colors.SecondText), buttons.TextButton("Ok", "OK"));
        foreach (var button in (Button[])[back, ok]) new Area(button.Node, card.Colors).Stretched();
        var controller = search.Node.Add<SearchController>(set => set.input = search);
        return card.Node.Add<CountryCodePopup>(set =>
        {
            (set.backButton, set.okButton, set.searchController, set.countryCodeCellSource) = (back, ok, controller, list);
            // The source and the controller both need the popup, which exists only from here on.
            set.countryCodeItemPickerDataSource = set.Node.Add<CountryCodeItemPickerDataSource>(source => source.countryCodePopup = set);
            controller.countryCodePopup = set;
        });
    }

    /// <summary>The United States until another one is chosen.</summary>
    public CountryCodeInfo GetCountryCode() => selectedCountryCode ??= CountryCodeInfo.Default();

    /// <summary>
    /// Only stores the country; it raises no event, so the choice counts for the caller when OK is
    /// pressed.
    /// </summary>
    public void SetCountryCode(CountryCodeInfo countryCode) => selectedCountryCode = countryCode;

    /// <summary>
    /// The source gets its countries before the picker is shown, because the picker would otherwise
    /// count an empty list.
    /// </summary>
    protected override void OnCreated()
    {
        countryCodeItemPickerDataSource.SetDataSource(CountryCodes);
        countryCodeCellSource.Show(countryCodeItemPickerDataSource);
        searchController.NewSearchResults += UpdateResults;
        okButton.Clicked.Add(() => SubmitClicked?.Invoke());
        backButton.Clicked.Add(() => CancelClicked?.Invoke());
    }

    /// <summary>
    /// The results go in before the refresh, which reads the count and the cells from them. A
    /// country chosen earlier stays chosen even if the search doesn't find it.
    /// </summary>
    private void UpdateResults()
    {
        countryCodeItemPickerDataSource.SetDataSource(searchController.GetSearchResults());
        countryCodeCellSource.RefreshData().Forget();
    }
}
