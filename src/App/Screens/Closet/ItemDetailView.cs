/*
 * Shows one piece of the closet over the whole screen: its picture, its texts and buttons for what
 * can be done with it. Make builds the nodes and hands them to the view. Then SetActive(true)
 * opens it empty with a spinner, and SetupItem fills it once there is data. This order matters,
 * since opening clears whatever was set before. Presses only leave as events; the view neither
 * closes itself nor changes the screen.
 */
using System.Globalization;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Closet;

/// <summary>What the closet knows of a piece by now; more may come.</summary>
/// <param name="assetId">Its title.</param>
/// <param name="created">Seconds since 1970.</param>
/// <param name="isNft">It was bought, or what it was designed on.</param>
public readonly record struct ItemDetailData(
    string? assetId, Sprite? thumbnail, string? authorName, string? ownerName, string? description, decimal? created, bool isNft, bool isEditable);

/// <summary>A piece of the closet, large, with who made it and what can be done with it.</summary>
public sealed class ItemDetailView : Component
{
    public enum DetailsBehavior { CreatedWearable = 0, StaticNft = 1 }

    [Authored] public PopupWidget _popupWidget = null!;
    [Authored] public MoxarisButton _backButton = null!, _multiOptionButton = null!;
    [Authored] public OutlineButton _createLookButton = null!;
    [Authored] public ItemDetailViewIcon _thumb = null!;
    [Authored] public Text _title = null!, _author = null!, _owner = null!, _description = null!, _created = null!, _nftInfo = null!;
    [Authored] public Node _nftInfoPanel = null!;

    public event Action? BackButtonClicked;

    public event Action? MultiOptionButtonClicked;

    public event Action? CreateLookClicked;

    /// <summary>Over the whole screen, hidden until it is asked for.</summary>
    public static ItemDetailView Make(Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        var panel = whole.Free("Panel");
        panel.Rect.Fill();
        panel.Node.Add<Image>(set => set.Color = screen.Colors.Background);
        var popup = whole.Node.Add<PopupWidget>(set => (set.panelRectTransform, set.rectTransform, set.fadeGroup, set.scaleFactor) =
            (panel.Rect, panel.Rect, panel.Node.Add<CanvasGroup>(), 0.96f));
        var page = Area.Overlay(panel.Node, screen.Colors, StyleSheet.Gap);
        var bar = page.Row("Bar", 0, new(-10, -10, 0, 0)).Sized(-1, StyleSheet.Touch);
        var back = bar.IconButton("Back", "arrow_back");
        bar.Push();
        var options = bar.IconButton("Options", "more_horiz");
        var icon = ItemDetailViewIcon.Make(page);
        page.Gap(StyleSheet.Gap);
        var title = page.Label("Title", "", StyleSheet.Headline);
        var author = page.Label("Author", "", StyleSheet.Strong);
        var owner = page.Label("Owner", "", StyleSheet.Small, screen.Colors.SecondText);
        var description = page.Label("Description", "", StyleSheet.Body);
        // Long words of others mustn't push the button away.
        (title.MaxLines, author.MaxLines, owner.MaxLines, description.MaxLines) = (2, 1, 1, 4);
        var created = page.Label("Created", "", StyleSheet.Small, screen.Colors.SecondText);
        var bought = page.Row("Collectible", StyleSheet.Gap, new(0, 0, StyleSheet.Gap, 0));
        bought.Icon("Icon", "diamond-fill", screen.Colors.AccentText);
        var about = bought.Label("Text", "", StyleSheet.Small, screen.Colors.SecondText);
        new Area(about.Node, screen.Colors).Stretched();
        page.Push();
        var create = page.MainButton("CreateLook", "Make a look");
        // OnCreated hooks into the three buttons, so the fields are set in this callback and not
        // after Add has returned.
        return whole.Node.Add<ItemDetailView>(set =>
        {
            set._popupWidget = popup;
            set._backButton = back;
            set._multiOptionButton = options;
            set._createLookButton = create;
            set._thumb = icon;
            set._title = title;
            set._author = author;
            set._owner = owner;
            set._description = description;
            set._created = created;
            set._nftInfoPanel = bought.Node;
            set._nftInfo = about;
        });
    }

    /// <summary>Until it is told what it shows, it waits for that.</summary>
    public void SetActive(bool isActive)
    {
        // Hiding leaves the content as it is; it is cleared when the view opens again.
        if (!isActive)
        {
            _popupWidget.Hide();
            return;
        }
        // Everything of the last piece is cleared here, or its words would stand beside the
        // spinner until the next data comes. For the same reason a SetupItem made before this call
        // would be lost.
        _popupWidget.Show();
        _thumb.SetState(ItemDetailViewIcon.ItemState.NotInitialized);
        foreach (var label in (Text[])[_title, _author, _owner, _description, _created]) Show(label, "");
        _nftInfoPanel.IsActive = false;
    }

    /// <summary>
    /// Can be called again when more is known. Each call replaces all texts and the picture, so
    /// later data must repeat what earlier data had, or that disappears. The parameter assetId goes
    /// only to the debugging label; the title comes from data.assetId.
    /// </summary>
    public void SetupItem(string assetId, ItemDetailData data)
    {
        // A piece that is both isNft and isEditable was made from a collectible: it gets the panel
        // with that text, but no badge. With isNft alone it gets the panel and the badge, and
        // without isNft neither.
        SetComponentBehavior(data.isNft ? DetailsBehavior.StaticNft : DetailsBehavior.CreatedWearable);
        _nftInfo.Content = data.isEditable ? "Made from a collectible." : "A collectible: you wear it just as it was made.";
        _thumb.SetDebuggingAssetLabel(assetId);
        (_thumb.thumbnail.Sprite, _thumb.thumbnail.Enabled) = (data.thumbnail, data.thumbnail != null);
        // Initialized touches neither the debugging label nor the badge, so the label set above
        // stays.
        _thumb.SetState(ItemDetailViewIcon.ItemState.Initialized);
        _thumb.SetNftBadgeActive(data is { isNft: true, isEditable: false });
        Show(_title, data.assetId);
        Show(_author, NameOf(data.authorName));
        Show(_owner, data.ownerName == data.authorName || string.IsNullOrEmpty(data.ownerName) ? "" : "Belongs to " + NameOf(data.ownerName));
        Show(_description, data.description);
        // What has no words of its own at least tells how old it is.
        var hasWords = !string.IsNullOrEmpty(data.assetId) || !string.IsNullOrEmpty(data.description);
        // Needs a time and neither title nor description. The cast drops fractions of a second and
        // the day is counted in UTC: 86400.9 becomes 86400 and reads "created 01/02/1970". The
        // invariant culture keeps the slashes the same on every device.
        Show(_created, hasWords || data.created is not { } time ? ""
            : "created " + DateTimeOffset.FromUnixTimeSeconds((long)time).ToString("MM/dd/yyyy", CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Switches only the panel; its text is set by SetupItem.
    /// </summary>
    public void SetComponentBehavior(DetailsBehavior behavior) => _nftInfoPanel.IsActive = behavior == DetailsBehavior.StaticNft;

    protected override void OnCreated()
    {
        // The events are read at the moment of the press, so listeners may be added after the view
        // was made, and without any nothing happens.
        _backButton.onClick.Add(() => BackButtonClicked?.Invoke());
        _multiOptionButton.onClick.Add(() => MultiOptionButtonClicked?.Invoke());
        _createLookButton.onClick.Add(() => CreateLookClicked?.Invoke());
    }

    /// <summary>
    /// No name gives an empty text and not a lone "@", so that Show hides the label.
    /// </summary>
    private static string NameOf(string? user) => string.IsNullOrEmpty(user) ? "" : "@" + user;

    /// <summary>
    /// Null counts as empty. An empty label is switched off as well, so that it isn't left in the
    /// page as a blank line.
    /// </summary>
    private static void Show(Text label, string? text) => (label.Content, label.Node.IsActive) = (text ?? "", !string.IsNullOrEmpty(text));
}
