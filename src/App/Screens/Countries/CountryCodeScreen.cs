using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>All countries, to choose whose numbers one has. A letter on the keyboard leads to the first country with it.</summary>
public sealed class CountryCodeScreen : TavrelScreen<CountryCodeBehaviour>, IScreenLayout<CountryCodeScreen>
{
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public MoxarisButton _okButton = null!;
    [Authored] public CountryList countryCollectionView = null!;

    /// <summary>Where OK and back lead to.</summary>
    public string previousScreen = ScreenName.SignInScreen;

    public static void Build(CountryCodeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        var bar = page.TopRow("Bar");
        screen._backButton = bar.IconButton("Back", "arrow_back");
        bar.Push();
        screen._okButton = bar.AnimatedButton("Ok", StyleSheet.Touch, StyleSheet.Touch, group => group.Label("Label", "OK", StyleSheet.Strong, group.Colors.AccentText, HorizontalAlign.Center).Rect.Fill());
        page.Label("Title", "Your country", StyleSheet.Headline);
        screen.countryCollectionView = CountryList.Make(page, "Countries");
    }

    public override void OnScreenReady()
    {
        base.OnScreenReady();
        countryCollectionView.ItemClicked += country => Logic.SelectedCountryCode = country;
        countryCollectionView.Fill(CountryCodes.All).Forget();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen) => previousScreen = fromScreen?.ScreenId ?? previousScreen;

    public void SetCountryCodeFocusBySearch(char letter) => countryCollectionView.Focus(letter);

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Logic.OnBackButtonClick(previousScreen));
        _okButton.onClick.Add(() => Logic.OnOkButtonClick(previousScreen));
    }

    protected override void OnUpdate()
    {
        foreach (var e in Keyboard.Events)
            if (e.Key is >= Key.A and <= Key.Z) SetCountryCodeFocusBySearch(e.Key.ToString()[0]);
    }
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
