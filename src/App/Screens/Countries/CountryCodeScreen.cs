using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>All countries, to choose whose numbers one has. A letter on the keyboard leads to the first country with it.</summary>
public sealed class CountryCodeScreen : TavrelScreen, IScreenLayout<CountryCodeScreen>
{
    private const int RowsAFrame = 12;

    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public MoxarisButton _okButton = null!;
    [Authored] public ScrollView countryCollectionView = null!;
    [Authored] public Node list = null!;

    private readonly List<CountryCodeEntry> _entries = [];

    /// <summary>Where OK and back lead to.</summary>
    public string previousScreen = ScreenName.SignInScreen;

    private CountryCodeBehaviour Flow => (CountryCodeBehaviour)Behaviour!;

    public static void Build(CountryCodeScreen screen, Node root)
    {
        var page = Area.Page(root, Look.Light, Look.Gap);
        var bar = page.Row("Bar").Sized(-1, Look.Touch);
        screen._backButton = bar.AnimatedIconButton("Back", "ArrowLeft");
        bar.Push();
        screen._okButton = bar.AnimatedButton("Ok", 60, Look.Touch, group => group.Label("Label", "OK", Look.Strong, Look.Light.Accent, HorizontalAlign.Center).Rect.Fill());
        page.Label("Title", "Your country", Look.Headline);
        var rows = page.Scroll("Countries", 0);
        (screen.list, screen.countryCollectionView) = (rows.Node, rows.Node.Parent!.Get<ScrollView>()!);
    }

    public override void OnScreenReady()
    {
        base.OnScreenReady();
        Fill().Forget();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen) => previousScreen = fromScreen?.ScreenId ?? previousScreen;

    /// <summary>Selects the first country with that letter and scrolls to it; without one nothing changes.</summary>
    public void SetCountryCodeFocusBySearch(char letter)
    {
        var at = _entries.FindIndex(entry => entry.CountryCodeInfo.Country.StartsWith(letter));
        if (at < 0) return;
        Select(_entries[at]);
        var hidden = list.Rect!.Rect.Size.Y - countryCollectionView.Viewport!.Rect.Size.Y;
        if (hidden > 0) countryCollectionView.TweenScroll(new(0, 1 - Math.Clamp(at * CountryCodeEntry.Height / hidden, 0, 1)), Look.Quick);
    }

    protected override void CreateScreenBehaviour() => Behaviour = new CountryCodeBehaviour(this);

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Flow.OnBackButtonClick(previousScreen).Forget());
        _okButton.onClick.Add(() => Flow.OnOkButtonClick(previousScreen).Forget());
    }

    protected override void OnUpdate()
    {
        foreach (var e in Keyboard.Events)
            if (e.Text is [var letter, ..] && char.IsLetter(letter)) SetCountryCodeFocusBySearch(char.ToUpperInvariant(letter));
    }

    /// <summary>A few rows in each frame, so that the screen comes in smoothly.</summary>
    private async Task Fill()
    {
        foreach (var rows in CountryCodes.All.Chunk(RowsAFrame))
        {
            foreach (var country in rows)
            {
                var entry = CountryCodeEntry.Make(new(list, Look.Light), country);
                entry.Node.Get<Button>()!.Clicked.Add(() => Select(entry));
                _entries.Add(entry);
            }
            await Waits.NextFrame(Lifetime);
        }
    }

    private void Select(CountryCodeEntry chosen)
    {
        foreach (var entry in _entries) entry.Selected = entry == chosen;
        Flow.SelectedCountryCode = chosen.CountryCodeInfo;
    }
}

/// <summary>A country in the list.</summary>
public sealed class CountryCodeEntry : Component
{
    public const float Height = 52;

    private Text _country = null!, _code = null!;
    private Panel _background = null!;

    public CountryCodeInfo CountryCodeInfo { get; private set; } = null!;

    public bool Selected
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _background.Color = value ? Look.Light.Tint : Color.Clear;
            (_country.Color, _code.Color) = value ? (Look.Light.Accent, Look.Light.Accent) : (Look.Light.Text, Look.Light.SecondText);
        }
    }

    public static CountryCodeEntry Make(Area list, CountryCodeInfo country)
    {
        var row = list.Row(country.Country, Look.Gap, new(12, 12, 0, 0)).Sized(-1, Height);
        var background = row.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (Color.Clear, Look.SmallCorner));
        var name = row.Label("Country", country.Country, Look.Body);
        var code = row.Push().Label("Code", country.CountryCode, Look.Body, Look.Light.SecondText);
        row.Node.Add<Button>(button => button.PressedScale = 1);
        return row.Node.Add<CountryCodeEntry>(entry => (entry.CountryCodeInfo, entry._country, entry._code, entry._background) = (country, name, code, background));
    }
}

public sealed class CountryCodeBehaviour(CountryCodeScreen screen) : BehaviourBase(screen)
{
    /// <summary>Null until one was pressed.</summary>
    public CountryCodeInfo? SelectedCountryCode { get; set; }

    public Task OnOkButtonClick(string returnScreen)
    {
        EventBusSingleton.EventBus.Fire(EventTypes.CountryCodeConfirmed, SelectedCountryCode);
        return ServiceManager.Get<IScreenService>()!.TransitionTo(returnScreen, Color.Black, TransitionType.SlideDown);
    }

    public Task OnBackButtonClick(string returnScreen) => ServiceManager.Get<IScreenService>()!.TransitionTo(returnScreen, Color.Black, TransitionType.SlideRight);
}
