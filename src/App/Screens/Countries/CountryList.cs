using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.Screens;

/// <summary>Countries to scroll through, of which one can be selected.</summary>
public sealed class CountryList : Component
{
    private const int RowsAFrame = 12;

    [Authored] public ScrollView view = null!;
    [Authored] public Palette colors = StyleSheet.Light;

    private readonly List<CountryCodeEntry> entries = [];

    /// <summary>Gets the country that was pressed.</summary>
    public event Action<CountryCodeInfo>? ItemClicked;

    public static CountryList Make(Area page, string name)
    {
        // The names stand in line with what is above them; the mark of the chosen one reaches beyond.
        var rows = page.Scroll(name, 0, new(-CountryCodeEntry.Inset, -CountryCodeEntry.Inset, 0, 0));
        return rows.Node.Add<CountryList>(list => (list.view, list.colors) = (rows.Node.Parent!.Get<ScrollView>()!, page.Colors));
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
                entries.Add(entry);
            }
            await Waits.NextFrame(Lifetime);
        }
    }

    /// <summary>Selects the first country with that letter and scrolls to it; without one nothing changes.</summary>
    public void Focus(char letter)
    {
        var at = entries.FindIndex(entry => entry.CountryCodeInfo.Country.StartsWith(letter));
        if (at < 0) return;
        Select(entries[at]);
        var hidden = Node.Rect!.Rect.Size.Y - view.Viewport!.Rect.Size.Y;
        if (hidden > 0) view.TweenScroll(new(0, 1 - Math.Clamp(at * CountryCodeEntry.Height / hidden, 0, 1)), StyleSheet.Quick);
    }

    private void Select(CountryCodeEntry chosen)
    {
        foreach (var entry in entries) entry.Selected = entry == chosen;
        ItemClicked?.Invoke(chosen.CountryCodeInfo);
    }
}

/// <summary>A country in the list.</summary>
public sealed class CountryCodeEntry : Component
{
    public const float Height = 52;
    public const int Inset = 12;

    private Palette colors = null!;
    private Text country = null!, code = null!;
    private Panel background = null!;

    public CountryCodeInfo CountryCodeInfo { get; private set; } = null!;

    public bool Selected
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            background.Color = value ? colors.Tint : Color.Clear;
            (country.Color, code.Color) = value ? (colors.AccentText, colors.AccentText) : (colors.Text, colors.SecondText);
        }
    }

    public static CountryCodeEntry Make(Area list, CountryCodeInfo country)
    {
        var row = list.Row(country.Country, StyleSheet.Gap, new(Inset, Inset, 0, 0)).Sized(-1, Height);
        var background = row.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (Color.Clear, StyleSheet.SmallCorner));
        var name = row.Label("Country", country.Country, StyleSheet.Body);
        var code = row.Push().Label("Code", country.CountryCode, StyleSheet.Body, list.Colors.SecondText);
        code.IsTabular = true;
        row.Node.Add<Button>(button => button.PressedScale = 1);
        return row.Node.Add<CountryCodeEntry>(entry => (entry.CountryCodeInfo, entry.colors, entry.country, entry.code, entry.background) = (country, list.Colors, name, code, background));
    }
}
