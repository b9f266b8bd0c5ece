namespace Moxaris.Screens;

/// <summary>The countries in place, with a field to search them. Whoever shows it reads the choice from it.</summary>
public sealed class CountryCodePopup : Component
{
    [Authored] public Button backButton = null!;
    [Authored] public Button okButton = null!;
    [Authored] public SearchController searchController = null!;
    [Authored] public CountryList List = null!;

    private CountryCodeInfo? selectedCountryCode;

    public event Action? SubmitClicked;

    public event Action? CancelClicked;

    public IReadOnlyList<CountryCodeInfo> CountryCodes => Screens.CountryCodes.All;

    public static CountryCodePopup Make(Area area, string name)
    {
        var card = area.Card(name).Sized(-1, 360);
        var search = card.Field("Search", "Search");
        var list = CountryList.Make(card, "Countries");
        var buttons = card.Row("Buttons").Sized(-1, StyleSheet.Touch);
        var (back, ok) = (buttons.TextButton("Back", "Cancel", card.Colors.SecondText), buttons.TextButton("Ok", "OK"));
        foreach (var button in (Button[])[back, ok]) new Area(button.Node, card.Colors).Stretched();
        var controller = search.Node.Add<SearchController>(set => set.input = search);
        return card.Node.Add<CountryCodePopup>(set =>
        {
            (set.backButton, set.okButton, set.searchController, set.List) = (back, ok, controller, list);
            controller.countryCodePopup = set;
        });
    }

    /// <summary>The United States until another one is chosen.</summary>
    public CountryCodeInfo GetCountryCode() => selectedCountryCode ??= CountryCodeInfo.Default();

    public void SetCountryCode(CountryCodeInfo countryCode) => selectedCountryCode = countryCode;

    protected override void OnCreated()
    {
        List.ItemClicked += SetCountryCode;
        searchController.NewSearchResults += () => List.Show(searchController.GetSearchResults());
        okButton.Clicked.Add(() => SubmitClicked?.Invoke());
        backButton.Clicked.Add(() => CancelClicked?.Invoke());
        List.Fill(CountryCodes).Forget();
    }
}
