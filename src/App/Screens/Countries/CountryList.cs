using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Screens;

/// <summary>Countries to scroll through, of which one can be selected.</summary>
public sealed class CountryList : Component
{
    private const int RowsAFrame = 12;

    [Authored] public ScrollView view = null!;
    [Authored] public Palette colors = Look.Light;

    /// <summary>Shown while there is no country to show.</summary>
    [Authored] public Node nothing = null!;

    private readonly List<CountryCodeEntry> _entries = [];

    /// <summary>Gets the country that was pressed.</summary>
    public event Action<CountryCodeInfo>? ItemClicked;

    public static CountryList Make(Area page, string name)
    {
        // The names stand in line with what is above them; the mark of the chosen one reaches beyond.
        var rows = page.Scroll(name, 0, new(-CountryCodeEntry.Inset, -CountryCodeEntry.Inset, 0, 0));
        var nothing = rows.Row("Nothing", padding: new(CountryCodeEntry.Inset, CountryCodeEntry.Inset, 0, 0)).Sized(-1, CountryCodeEntry.Height);
        nothing.Label("Text", "No country begins like that.", Look.Body, page.Colors.SecondText);
        nothing.Node.IsActive = false;
        return rows.Node.Add<CountryList>(list => (list.view, list.colors, list.nothing) = (rows.Node.Parent!.Get<ScrollView>()!, page.Colors, nothing.Node));
    }

    /// <summary>Makes a few rows in each frame, so that the screen comes in smoothly.</summary>
    public async Task Fill(IEnumerable<CountryCodeInfo> countries)
    {
        foreach (var rows in countries.Chunk(RowsAFrame))
        {
            foreach (var country in rows)
            {
                var entry = CountryCodeEntry.Make(new(Node, colors), country);
                entry.Node.Get<Button>()!.Clicked.Add(() => Select(entry));
                _entries.Add(entry);
            }
            await Waits.NextFrame(Lifetime);
        }
    }

    /// <summary>Leaves only these, in their order.</summary>
    public void Show(IReadOnlyList<CountryCodeInfo> countries)
    {
        nothing.IsActive = countries.Count == 0;
        var places = countries.Select((country, place) => (country, place)).ToDictionary(item => item.country, item => item.place);
        foreach (var entry in _entries) entry.Node.IsActive = places.ContainsKey(entry.CountryCodeInfo);
        foreach (var entry in _entries.Where(entry => entry.Node.IsActive).OrderBy(entry => places[entry.CountryCodeInfo])) entry.Node.MoveLast();
        view.TweenScroll(new(0, 1), 0);
    }

    /// <summary>Selects the first country with that letter and scrolls to it; without one nothing changes.</summary>
    public void Focus(char letter)
    {
        var at = _entries.FindIndex(entry => entry.CountryCodeInfo.Country.StartsWith(letter));
        if (at < 0) return;
        Select(_entries[at]);
        var hidden = Node.Rect!.Rect.Size.Y - view.Viewport!.Rect.Size.Y;
        if (hidden > 0) view.TweenScroll(new(0, 1 - Math.Clamp(at * CountryCodeEntry.Height / hidden, 0, 1)), Look.Quick);
    }

    private void Select(CountryCodeEntry chosen)
    {
        foreach (var entry in _entries) entry.Selected = entry == chosen;
        ItemClicked?.Invoke(chosen.CountryCodeInfo);
    }
}

/// <summary>A country in the list.</summary>
public sealed class CountryCodeEntry : Component
{
    public const float Height = 52;
    public const int Inset = 12;

    private Palette _colors = null!;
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
            _background.Color = value ? _colors.Tint : Color.Clear;
            (_country.Color, _code.Color) = value ? (_colors.AccentText, _colors.AccentText) : (_colors.Text, _colors.SecondText);
        }
    }

    public static CountryCodeEntry Make(Area list, CountryCodeInfo country)
    {
        var row = list.Row(country.Country, Look.Gap, new(Inset, Inset, 0, 0)).Sized(-1, Height);
        var background = row.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (Color.Clear, Look.SmallCorner));
        var name = row.Label("Country", country.Country, Look.Body);
        var code = row.Push().Label("Code", country.CountryCode, Look.Body, list.Colors.SecondText);
        code.IsTabular = true;
        row.Node.Add<Button>(button => button.PressedScale = 1);
        return row.Node.Add<CountryCodeEntry>(entry => (entry.CountryCodeInfo, entry._colors, entry._country, entry._code, entry._background) = (country, list.Colors, name, code, background));
    }
}
