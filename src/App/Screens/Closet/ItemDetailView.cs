using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What the closet knows of a piece by now; more may come.</summary>
public readonly record struct ItemDetailData(
    string assetId, Sprite? thumbnail, string? authorName, string? ownerName, string? description, decimal? created, bool isNft, bool isEditable);

/// <summary>A piece of the closet, large, with who made it and what can be done with it.</summary>
public sealed class ItemDetailView : Component
{
    private const float PictureSize = 280;

    [Authored] public MoxarisButton _backButton = null!, _multiOptionButton = null!;
    [Authored] public OutlineButton _createLookButton = null!;
    [Authored] public Image _thumb = null!;
    [Authored] public Text _title = null!, _author = null!, _owner = null!, _description = null!, _created = null!;
    [Authored] public Node _nftBadge = null!;

    public event Action? BackButtonClicked;

    public event Action? MultiOptionButtonClicked;

    public event Action? CreateLookClicked;

    public static ItemDetailView Make(Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        whole.Node.Add<Image>(set => set.Color = screen.Colors.Background);
        var page = Area.Overlay(whole.Node, screen.Colors, StyleSheet.Gap);
        var bar = page.Row("Bar", 0, new(-10, -10, 0, 0)).Sized(-1, StyleSheet.Touch);
        var back = bar.IconButton("Back", "arrow_back");
        bar.Push();
        var options = bar.IconButton("Options", "more_horiz");
        var frame = page.Free("Picture").Sized(-1, PictureSize + 40);
        frame.Box("Ground", screen.Colors.Raised, StyleSheet.CardCorner).Rect.Fill();
        var picture = frame.Free("Thumbnail").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        picture.Rect.SizeDelta = new(PictureSize);
        var badge = frame.Icon("Bought", "diamond-fill", screen.Colors.AccentText);
        (badge.Rect.AnchorMin, badge.Rect.AnchorMax, badge.Rect.AnchoredPosition) = (Vector2.One, Vector2.One, new(-28));
        page.Gap(StyleSheet.Gap);
        var title = page.Label("Title", "", StyleSheet.Headline);
        var author = page.Label("Author", "", StyleSheet.Strong);
        var owner = page.Label("Owner", "", StyleSheet.Small, screen.Colors.SecondText);
        var description = page.Label("Description", "", StyleSheet.Body);
        description.MaxLines = 4;
        var created = page.Label("Created", "", StyleSheet.Small, screen.Colors.SecondText);
        page.Push();
        var create = page.MainButton("CreateLook", "Create look");
        whole.Node.Add<Entrance>();
        whole.Node.IsActive = false;
        return whole.Node.Add<ItemDetailView>(set =>
        {
            (set._backButton, set._multiOptionButton, set._createLookButton, set._thumb) = (back, options, create, picture);
            (set._title, set._author, set._owner, set._description, set._created, set._nftBadge) = (title, author, owner, description, created, badge.Node);
        });
    }

    public void SetActive(bool isActive) => Node.IsActive = isActive;

    public void SetupItem(ItemDetailData data)
    {
        (_thumb.Sprite, _thumb.Enabled, _nftBadge.IsActive) = (data.thumbnail, data.thumbnail != null, data is { isNft: true, isEditable: false });
        Show(_title, data.assetId);
        Show(_author, string.IsNullOrEmpty(data.authorName) ? "" : "@" + data.authorName);
        Show(_owner, string.IsNullOrEmpty(data.ownerName) || data.ownerName == data.authorName ? "" : "Belongs to @" + data.ownerName);
        Show(_description, data.description);
        Show(_created, data.created is { } time ? "created " + DateTimeOffset.FromUnixTimeSeconds((long)time).ToString("MM/dd/yyyy", CultureInfo.InvariantCulture) : "");
    }

    protected override void OnCreated()
    {
        _backButton.onClick.Add(() => BackButtonClicked?.Invoke());
        _multiOptionButton.onClick.Add(() => MultiOptionButtonClicked?.Invoke());
        _createLookButton.onClick.Add(() => CreateLookClicked?.Invoke());
    }

    private static void Show(Text label, string? text) => (label.Content, label.Node.IsActive) = (text ?? "", !string.IsNullOrEmpty(text));
}
