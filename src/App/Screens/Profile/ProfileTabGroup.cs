/*
 * Builds a row of two tabs, Outfits and Designs, and keeps track of which one is selected. Make
 * creates the tabs, but Initialize has to run before one is selected: it hands each tab the group,
 * whose colours it paints itself with, and SelectTab as its click handler. A tap then goes from
 * the button through Click to SelectTab, which recolours the tabs and tells the page through
 * SelectPage. Counts take a separate path and touch neither the selection nor the colours.
 */
using System.Globalization;
using Moxaris.Engine.Text;

namespace Moxaris.Screens;

/// <summary>The tabs of a profile, each with how many things it has.</summary>
public sealed class ProfileTabGroup : Component
{
    [Authored] public Color DefaultTabBgColour, SelectedTabBgColour, DefaultTabTxtColour, SelectedTabTxtColour;
    /// <summary>
    /// RefreshTabTxtCount matches counts to tabs by position, so the order here is part of its
    /// contract: Outfits first, then Designs.
    /// </summary>
    [Authored] public List<ProfileTabButton> _profileTabBtns = [];

    public enum ProfileTabType { None = 0, Outfits = 1, Designs = 2 }

    public ProfileTabType SelectedTabType { get; private set; } = ProfileTabType.Outfits;

    public Action<ProfileTabType>? SelectPage { get; private set; }

    public static ProfileTabGroup Make(Area area, string name)
    {
        const float Height = 56;
        var row = area.Row(name, StyleSheet.Gap).Sized(-1, Height);
        return row.Node.Add<ProfileTabGroup>(set =>
        {
            (set.DefaultTabBgColour, set.SelectedTabBgColour) = (Color.Clear, area.Colors.Raised);
            (set.DefaultTabTxtColour, set.SelectedTabTxtColour) = (area.Colors.SecondText, area.Colors.Text);
            set._profileTabBtns = [Tab(ProfileTabType.Outfits), Tab(ProfileTabType.Designs)];
        });

        ProfileTabButton Tab(ProfileTabType type)
        {
            var tab = row.Free(type.ToString(), 0, Height).Stretched();
            var back = tab.Node.Add<Panel>(set => set.CornerRadius = StyleSheet.SmallCorner);
            var text = tab.Label("Text", "", StyleSheet.Small, align: HorizontalAlign.Center);
            text.Rect.Fill();
            (text.IsTabular, text.IsRich) = (true, true);
            var button = tab.Node.Add<Button>();
            return tab.Node.Add<ProfileTabButton>(set => (set._button, set._text, set._bgImage, set.ProfileTabType) = (button, text, back, type));
        }
    }

    public void Initialize(Action<ProfileTabType> pageSelect)
    {
        SelectPage = pageSelect;
        foreach (var tab in _profileTabBtns) tab.Init(SelectTab, this);
    }

    /// <summary>
    /// Repaints each tab. SelectedTabType is set before SelectPage runs, so the callback already
    /// reads the new value. Selecting the current tab again calls SelectPage again; a type that no
    /// tab has deselects them all and leaves SelectedTabType as it was.
    /// </summary>
    public void SelectTab(ProfileTabType type)
    {
        foreach (var tab in _profileTabBtns)
        {
            if (tab.ProfileTabType != type)
            {
                tab.Deselect();
                continue;
            }
            SelectedTabType = type;
            SelectPage?.Invoke(type);
            tab.Select();
        }
    }

    /// <summary>In the order of the tabs; those without a count keep theirs.</summary>
    public void RefreshTabTxtCount(params ReadOnlySpan<int> counts)
    {
        // A single count, say 12, changes only Outfits; counts beyond the last tab are ignored.
        for (var i = 0; i < Math.Min(counts.Length, _profileTabBtns.Count); i++) _profileTabBtns[i].RefreshText(counts[i]);
    }

    /// <summary>Until they are known again, no tab claims to have nothing.</summary>
    public void ForgetCounts()
    {
        foreach (var tab in _profileTabBtns) tab.RefreshText(null);
    }
}

public sealed class ProfileTabButton : Component
{
    [Authored] public Button _button = null!;
    [Authored] public Text _text = null!;
    [Authored] public Graphic _bgImage = null!;
    [Authored] public ProfileTabGroup.ProfileTabType ProfileTabType;

    private const int TextSize = 19;

    private ProfileTabGroup group = null!;

    public Action<ProfileTabGroup.ProfileTabType>? OnTabClicked { get; private set; }

    public void Init(Action<ProfileTabGroup.ProfileTabType> onClick, ProfileTabGroup grp)
    {
        (group, OnTabClicked) = (grp, onClick);
        RefreshText(0);
        // Removed first, so that a second Init doesn't make one tap count twice.
        _button.Clicked.Remove(Click);
        _button.Clicked.Add(Click);
    }

    /// <summary>
    /// Writes the number in its own size above the name, which needs the rich text set in Make. 1
    /// gives "1" and "Outfit", 0 gives "0" and "Outfits", null gives a dash and "Outfits".
    /// </summary>
    public void RefreshText(int? count)
    {
        if (ProfileTabType != ProfileTabGroup.ProfileTabType.None)
            _text.Content = $"<size={TextSize}>{count?.ToString(CultureInfo.InvariantCulture) ?? "–"}</size>\n {NameOf(count)}";
    }

    /// <summary>
    /// The enum names are the words on screen. The singular just drops the last letter, so a new
    /// type needs a plural that ends in a lone "s".
    /// </summary>
    private string NameOf(int? count) => count == 1 ? $"{ProfileTabType}"[..^1] : $"{ProfileTabType}";

    public void Click() => OnTabClicked?.Invoke(ProfileTabType);

    public void Select() => (_bgImage.Color, _text.Color) = (group.SelectedTabBgColour, group.SelectedTabTxtColour);

    public void Deselect() => (_bgImage.Color, _text.Color) = (group.DefaultTabBgColour, group.DefaultTabTxtColour);
}
