/*
 * Builds a row of tabs and keeps one of them lit. MakeRow makes the tabs through Make, lights the
 * first and gives each tab's OnTabClicked a handler that recolours the whole row. A press on a
 * tab's button raises that event, and callers subscribe to the same event to bring up the page
 * that belongs to the tab.
 */
using Moxaris.Engine.Text;

namespace Moxaris.Screens;

/// <summary>Leads to one page of the own profile: a word with a line below it.</summary>
public sealed class MyProfileTabButton : Component
{
    [Authored] public Button _button = null!;
    [Authored] public Graphic _background = null!, _highlight = null!;
    [Authored] public Color _defaultBgColour, _selectedBgColour, _defaultHighlightColour, _selectedHighlightColour;

    public event Action? OnTabClicked;

    /// <summary>All pages of the profile; the first one is selected.</summary>
    public static MyProfileTabButton[] MakeRow(Area page, string name, params string[] pages)
    {
        var row = page.Row(name, StyleSheet.Gap).Sized(-1, StyleSheet.Touch);
        MyProfileTabButton[] tabs = [.. pages.Select(label => Make(row, label))];
        for (var i = 0; i < tabs.Length; i++)
        {
            // A copy for each pass. The handler would otherwise capture the loop's single i, which
            // equals tabs.Length by the time of a press, and no tab would be lit.
            var own = i;
            // Lights the first tab without raising OnTabClicked, so a caller has to show the first
            // page by itself.
            tabs[i].SetSelected(i == 0);
            tabs[i].OnTabClicked += () =>
            {
                for (var other = 0; other < tabs.Length; other++) tabs[other].SetSelected(other == own);
            };
        }
        return tabs;
    }

    public void SetSelected(bool isSelected)
    {
        _background.Color = isSelected ? _selectedBgColour : _defaultBgColour;
        _highlight.Color = isSelected ? _selectedHighlightColour : _defaultHighlightColour;
    }

    /// <summary>
    /// The event is read at the moment of the press, so handlers added after creation are called
    /// too.
    /// </summary>
    protected override void OnCreated() => _button.Clicked.Add(() => OnTabClicked?.Invoke());

    private static MyProfileTabButton Make(Area row, string label)
    {
        var colors = row.Colors;
        var tab = row.Free(label, 0, StyleSheet.Touch).Stretched();
        var back = tab.Node.Add<Panel>(set => set.CornerRadius = StyleSheet.SmallCorner);
        tab.Label("Text", label, StyleSheet.Strong, align: HorizontalAlign.Center).Rect.Fill();
        var line = tab.Box("Line", Color.Clear, 2);
        line.Rect.Pin(new(0.5f, 0));
        line.Rect.SizeDelta = new(24, 3);
        line.IsHitTarget = false;
        var button = tab.Node.Add<Button>();
        return tab.Node.Add<MyProfileTabButton>(set =>
        {
            (set._button, set._background, set._highlight) = (button, back, line);
            (set._defaultBgColour, set._selectedBgColour) = (Color.Clear, colors.Raised);
            (set._defaultHighlightColour, set._selectedHighlightColour) = (colors.Accent.WithAlpha(0), colors.Accent);
        });
    }
}
