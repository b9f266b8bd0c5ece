using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>All countries, to choose whose numbers one has. A letter on the keyboard leads to the first country with it.</summary>
public sealed class CountryCodeScreen : TavrelScreen<CountryCodeBehaviour>, IScreenLayout<CountryCodeScreen>
{
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public MoxarisButton _okButton = null!;
    [Authored] public CollectionView countryCollectionView = null!;
    [Authored] public CountryCodeEntry _item = null!;

    /// <summary>Where OK and back lead to.</summary>
    public string previousScreen = ScreenName.SignInScreen;

    private SingleSelectionGroupViewFromTemplate<CountryCodeInfo> countries = null!;

    public static void Build(CountryCodeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        var bar = page.TopRow("Bar");
        screen._backButton = bar.IconButton("Back", "arrow_back");
        bar.Push();
        screen._okButton = bar.AnimatedButton("Ok", StyleSheet.Touch, StyleSheet.Touch, group => group.Label("Label", "OK", StyleSheet.Strong, group.Colors.AccentText, HorizontalAlign.Center).Rect.Fill());
        page.Label("Title", "Your country", StyleSheet.Headline);
        var list = page.Free("Room").Stretched().Collection<GridLayout>("Countries", CountryCodeEntry.Height, set => set.FocusPosition = 0);
        // The names stand in line with what is above them; the mark of the chosen one reaches beyond.
        list.RectTransform.Fill(-CountryCodeEntry.Inset, 0, -CountryCodeEntry.Inset);
        (screen.countryCollectionView, screen._item) = (list, CountryCodeEntry.Template(new(list.Node, page.Colors)));
    }

    public override void OnScreenReady()
    {
        base.OnScreenReady();
        countries = new(countryCollectionView, _item);
        countries.ViewableCollection.AddRange(CountryCodes.All);
        countries.ItemClicked += OnItemClicked;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen) => previousScreen = fromScreen?.ScreenId ?? previousScreen;

    /// <summary>Selects the first country with that letter and scrolls to it; without one nothing changes.</summary>
    public void SetCountryCodeFocusBySearch(char letter)
    {
        if (countries.ViewableCollection.FirstOrDefault(country => country.Country.StartsWith(letter)) is not { } found) return;
        OnItemClicked(found);
        countries.FocusSelectedItem();
    }

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Logic.OnBackButtonClick(previousScreen));
        _okButton.onClick.Add(() => Logic.OnOkButtonClick(previousScreen));
    }

    protected override void OnReleased() => countries?.Dispose();

    protected override void OnUpdate()
    {
        foreach (var e in Keyboard.Events)
            if (e.Key is >= Key.A and <= Key.Z) SetCountryCodeFocusBySearch(e.Key.ToString()[0]);
    }

    private void OnItemClicked(CountryCodeInfo country) => Logic.SelectedCountryCode = countries.SelectedItem = country;
}

public sealed class CountryCodeBehaviour(CountryCodeScreen screen, IScreenService screens) : BehaviourBase(screen)
{
    /// <summary>Null until one was pressed.</summary>
    public CountryCodeInfo? SelectedCountryCode { get; set; }

    public Task OnOkButtonClick(string returnScreen)
    {
        EventBusSingleton.EventBus.Fire(EventTypes.CountryCodeConfirmed, SelectedCountryCode);
        return screens.TransitionTo(returnScreen, Color.Black, TransitionType.SlideDown);
    }

    public Task OnBackButtonClick(string returnScreen) => screens.TransitionTo(returnScreen, Color.Black, TransitionType.SlideRight);
}
