using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>All countries, to choose whose numbers one has. Typed letters lead to the first country that begins with them.</summary>
public sealed class CountryCodeScreen : TavrelScreen<CountryCodeBehaviour>, IScreenLayout<CountryCodeScreen>, ITypedSearch, IArrowKeys
{
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public MoxarisButton _okButton = null!;
    [Authored] public CollectionView countryCollectionView = null!;
    [Authored] public CountryCodeEntry _item = null!;

    /// <summary>Where OK and back lead to.</summary>
    public string previousScreen => Logic.ReturnScreen;

    /// <summary>The country of the moment, at which the list opens.</summary>
    public CountryCodeInfo? Present { get; set; }

    private SingleSelectionGroupViewFromTemplate<CountryCodeInfo> countries = null!;

    public static void Build(CountryCodeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        var bar = page.TopRow("Bar");
        screen._backButton = bar.IconButton("Back", "arrow_back");
        bar.Push();
        screen._okButton = bar.AnimatedButton("Ok", StyleSheet.Touch, StyleSheet.Touch,
            group => group.Label("Label", "OK", StyleSheet.Strong, group.Colors.AccentText, HorizontalAlign.Center).Rect.Fill()).PressedBy(Key.Enter);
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

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        if (Present == null || CountryCodes.All.FirstOrDefault(country => country.ISOCode == Present.ISOCode) is not { } present) return;
        OnItemClicked(present);
        countries.FocusSelectedItem(smoothTransition: false);
    }

    /// <summary>Selects the first country with that letter and scrolls to it; without one nothing changes.</summary>
    public void SetCountryCodeFocusBySearch(char letter) => Find(letter.ToString());

    public bool Find(string letters)
    {
        if (countries.ViewableCollection.FirstOrDefault(country => SearchController.Begins(country.Country, letters)) is not { } found)
            return false;
        Choose(found);
        // Enter confirms it now.
        Pointers.Selected = null;
        return true;
    }

    /// <summary>From the chosen country up or down to the next.</summary>
    public bool OnArrow(Vector2 way)
    {
        if (way.Y == 0 || countries.SelectedItem is not { } chosen) return false;
        var all = countries.ViewableCollection;
        Choose(all[Math.Clamp(all.IndexOf(chosen) - (int)way.Y, 0, all.Count - 1)]);
        return true;
    }

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Logic.OnBackButtonClick(previousScreen));
        _okButton.onClick.Add(() => Logic.OnOkButtonClick(previousScreen));
    }

    protected override void OnReleased() => countries?.Dispose();

    private void Choose(CountryCodeInfo country)
    {
        OnItemClicked(country);
        countries.FocusSelectedItem();
    }

    private void OnItemClicked(CountryCodeInfo country) => Logic.SelectedCountryCode = countries.SelectedItem = country;
}

public sealed class CountryCodeBehaviour(CountryCodeScreen screen, IScreenService screens) : BehaviourBase(screen)
{
    /// <summary>Null until one was pressed.</summary>
    public CountryCodeInfo? SelectedCountryCode { get; set; }

    public string ReturnScreen => screens.PreviousScreenId;

    public Task OnOkButtonClick(string returnScreen)
    {
        EventBusSingleton.EventBus.Fire(EventTypes.CountryCodeConfirmed, SelectedCountryCode);
        return screens.TransitionTo(returnScreen, StyleSheet.Light.Background, TransitionType.SlideDown);
    }

    public Task OnBackButtonClick(string returnScreen) => screens.TransitionTo(returnScreen, StyleSheet.Light.Background, TransitionType.SlideRight);
}
