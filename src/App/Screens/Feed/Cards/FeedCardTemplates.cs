using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>
/// How the cards look: the look fills the screen, and what stands on it keeps to the lowest third, so that nothing
/// covers a face.
/// </summary>
public static class FeedCardTemplates
{
    private const float PictureSize = 40;
    private const int TagRows = 3;

    private static readonly Texture shade = MakeShade();

    public static Template Plain { get; } = new("FeedCard", root => Build<FeedScrollerItem>(root, (card, below) =>
        card._likeButton = below.LikeButton("Like")));

    public static Template WithTags { get; } = new("FeedCardWithTags", root => Build<FeedScrollerItemWithTags>(root, (card, below) =>
    {
        var tags = below.Free("Tags").Sized(-1, TagRows * StyleSheet.Touch);
        card._tagsContainer = tags.Node.Add<TagsContainerWidget>(set => set._content = tags.Rect);
    }));

    /// <summary>Over the card, with the one thing that can be done about a post.</summary>
    public static PopupMenu AddMenu(this FeedCard card)
    {
        var menu = new Area(card.Node, StyleSheet.Dark).Menu("Menu", new MenuItemData("Report", Icon.ToSprite("error")));
        (menu.Node.Rect!.AnchorMin, menu.Node.Rect.AnchorMax) = (new(1, 0), new(1, 0));
        menu.Node.Rect.AnchoredPosition = new(-120, BarTemplates.NavBarSpace + 230);
        return menu;
    }

    /// <summary>Over the card while something is fetched.</summary>
    public static PopupWidget AddWait(this FeedCard card) => new Area(card.Node, StyleSheet.Dark).Dialog<PopupWidget>("PleaseWait", "One moment", "", (panel, _) =>
        panel.Row("Ring", alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch).Spinner("Spinner"));

    private static void Build<T>(Node root, Action<T, Area> addBelow) where T : FeedCard, new()
    {
        var card = new Area(root, StyleSheet.Dark);
        card.Rect.Fill();
        var picture = card.Free("Picture").Node.Add<RawImage>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Cover, false));
        picture.Rect.Fill();
        var video = card.Free("Video");
        video.Rect.Fill();
        video.Node.Add<RawImage>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Cover, false));
        var player = video.Node.Add<VideoPlayerWidget>(set => set.IsLooping = true);
        var ground = card.Free("Shade").Node.Add<RawImage>(set => (set.Texture, set.IsHitTarget) = (shade, false));
        (ground.Rect.AnchorMin, ground.Rect.AnchorMax, ground.Rect.Pivot) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0));
        ground.Rect.SizeDelta = new(0, 420);
        var taps = card.Box("Taps", Color.Clear);
        taps.Rect.Fill();
        var area = taps.Node.Add<UIInputDetectorArea>();

        var below = card.Column("Below", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, BarTemplates.NavBarSpace), ChildAlignment.LowerCenter);
        below.Rect.Fill();
        root.Add<T>(set =>
        {
            (set._picture, set._videoPlayer, set._inputArea) = (picture, player, area);
            AddPerson(below.Row("Person").Sized(-1, StyleSheet.Touch), set);
            addBelow(set, below);
            set._filteredOverlay = card.ReportedCover().Node;
        });
    }

    private static void AddPerson(Area row, FeedCard card)
    {
        var withTags = card as FeedScrollerItemWithTags;
        card._goToProfileButton = row.AnimatedButton("Profile", -1, StyleSheet.Touch, group =>
        {
            var line = group.Row("Line");
            line.Rect.Fill();
            if (withTags != null)
            {
                withTags._defaultProfileIcon = Icon.ToSprite("account_circle-fill");
                withTags._profileIcon = line.Free("Face", PictureSize, PictureSize).Node.Add<Image>(set => (set.CornerRadius, set.IsHitTarget) = (PictureSize / 2, false));
            }
            card._usernameText = line.Label("Name", "", StyleSheet.Strong);
            card._usernameText.MaxLines = 1;
            var star = line.Icon("Star", "kid_star-fill", row.Colors.Pink, 16);
            star.Color = star.Color.WithAlpha(0);
            card._star = star.Node.Add<StarGlint>(set => set._star = star);
        });
        new Area(card._goToProfileButton.Node, row.Colors).Stretched();
        card._followButton = row.AnimatedButton("Follow", 80, StyleSheet.Touch, group =>
        {
            card._notFollowingView = group.Pill("Follow", row.Colors.Accent, "Follow");
            card._followingView = group.Pill("Following", Color.White.WithAlpha(0.2f), "Following");
            card._followingView.IsActive = false;
        });
        if (withTags != null) withTags._thriftingCTA = row.IconButton("Thrift", "checkroom");
        card._shareButton = row.IconButton("Share", "share");
        card._moreButton = row.IconButton("More", "more_horiz");
    }

    private static Node Pill(this Area group, string name, Color color, string label)
    {
        const float Height = 32;
        var pill = group.Box(name, color, Height / 2);
        (pill.Rect.AnchorMin, pill.Rect.AnchorMax, pill.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, Height));
        new Area(pill.Node, group.Colors).Label("Label", label, StyleSheet.Small with { Weight = 600 }, align: HorizontalAlign.Center).Rect.Fill();
        return pill.Node;
    }

    private static Area ReportedCover(this Area card)
    {
        var cover = card.Column("Reported", StyleSheet.Gap, alignment: ChildAlignment.MiddleCenter);
        cover.Rect.Fill();
        cover.Node.Add<Panel>(set => set.Color = card.Colors.Background.WithAlpha(0.94f));
        cover.Label("Text", "You reported this look.", StyleSheet.Title, align: HorizontalAlign.Center);
        cover.Node.IsActive = false;
        return cover;
    }

    // Darker towards the lower edge, so that white words read on any look.
    private static Texture MakeShade()
    {
        const int Steps = 64;
        var texture = new Texture(1, Steps, "shade") { Wrap = WrapMode.Clamp };
        for (var y = 0; y < Steps; y++)
        {
            var height = (float)y / (Steps - 1);
            texture.SetPixel(0, y, StyleSheet.Dark.Background.WithAlpha(0.8f * (1 - height) * (1 - height) * (1 + 2 * height)));
        }
        return texture;
    }
}
