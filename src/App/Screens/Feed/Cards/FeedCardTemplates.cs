/*
 * Builds the two card templates from one frame. Build lays full-size layers over each other, from
 * the picture at the bottom to the cover of a reported post on top, and then adds the card
 * component and hands it the parts. What differs comes in through addBelow, which fills the end of
 * the lower column, and through checks for the card with tags. FeedCard itself calls AddMenu and
 * AddWait later, when a menu or a wait is needed.
 */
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
    /// <summary>What the other things in the row leave to a name.</summary>
    public const float NameWidth = 150;

    private const float PictureSize = 40;
    private const float FollowWidth = 86;
    /// <summary>
    /// The height kept free for tags, counted in rows of one touch height each.
    /// </summary>
    private const int TagRows = 3;

    public static Template Plain { get; } = new("FeedCard", root => Build<FeedScrollerItem>(root, (card, below) =>
        card._likeButton = below.Row("Likes").Push().LikeButton("Like")));

    public static Template WithTags { get; } = new("FeedCardWithTags", root => Build<FeedScrollerItemWithTags>(root, (card, below) =>
    {
        var tags = below.Free("Tags").Sized(-1, TagRows * StyleSheet.Touch);
        card._tagsContainer = tags.Node.Add<TagsContainerWidget>(set => set._content = tags.Rect);
    }));

    /// <summary>
    /// Above the button that opens it, with the one thing that can be done about a post. It lies over the screen's own buttons, too: Escape
    /// closes it before it leads back.
    /// </summary>
    public static PopupMenu AddMenu(this FeedCard card)
    {
        // Without a screen above it, the menu hangs from the card itself.
        var menu = new Area(card.Node.GetAbove<Screen>()?.Node ?? card.Node, StyleSheet.Dark).Menu("Menu", new MenuItemData("Report", Icon.ToSprite("error")));
        // The button's place measured from the card's centre. With the button at (150, -300), the
        // menu goes to (70, -244): 80 to the left and 56 up. FeedCard keeps the menu, so this is
        // worked out once.
        var button = card.Node.ToLocalPoint(card._moreButton.Node.Position).Xy() - card.RectTransform.Rect.Center;
        menu.Node.Rect!.AnchoredPosition = button + new Vector2(-80, 56);
        return menu;
    }

    /// <summary>Over the card while something is fetched.</summary>
    public static PopupWidget AddWait(this FeedCard card) =>
        new Area(card.Node, StyleSheet.Dark).Dialog<PopupWidget>("PleaseWait", "One moment", "", (panel, _) =>
            panel.Row("Ring", alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch).Spinner("Spinner"));

    /// <summary>
    /// The order of the calls is the order of the layers: what is added later lies over what came
    /// before. Moving a block changes what covers what.
    /// </summary>
    private static void Build<T>(Node root, Action<T, Area> addBelow) where T : FeedCard, new()
    {
        var card = new Area(root, StyleSheet.Dark);
        card.Rect.Fill();
        // Neither this picture nor the video's is a hit target, which leaves touches to the tap
        // area.
        var picture = card.Free("Picture").Node.Add<RawImage>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Cover, false));
        picture.Rect.Fill();
        var loading = card.LoadingSpinner("Loading");
        var missing = card.Nothing("Missing", StandIn.FailureSymbol, "This look can't be loaded right now.").InTheMiddle();
        // Comes after the spinner and the notice of a missing picture, so a playing video hides
        // both.
        var video = card.Free("Video");
        video.Rect.Fill();
        video.Node.Add<RawImage>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Cover, false));
        var player = video.Node.Add<VideoPlayerWidget>(set => set.IsLooping = true);
        card.ShadeEdges();
        // Invisible, and the size of the card. It lies over the video but under the column, so the
        // buttons there get their presses before it does.
        var taps = card.Box("Taps", Color.Clear);
        taps.Rect.Fill();
        var area = taps.Node.Add<UIInputDetectorArea>();

        // The column is packed towards the bottom, and the space for the navigation bar keeps its
        // last row clear of that bar.
        var below = card.Column("Below", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, BarTemplates.NavBarSpace), ChildAlignment.LowerCenter);
        below.Rect.Fill();
        // OnCreated of the cards subscribes to the buttons and the tags, so every part it uses has
        // to be assigned in here.
        root.Add<T>(set =>
        {
            (set._picture, set._videoPlayer, set._inputArea) = (picture, player, area);
            (set._loading, set._missing) = (loading, missing.Node);
            // Added before the person's row to stand above it. SetFeedElement decides for each
            // post whether it shows.
            if (set is FeedScrollerItemWithTags withTags) withTags._thriftingCTA = below.ThriftingButton();
            AddPerson(below.Row("Person", gap: 0).Sized(-1, StyleSheet.Touch), set);
            addBelow(set, below);
            // Last, so that it lies over the buttons as well as the look.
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
            // Only the card with tags has a face; on the other the names start the line.
            if (withTags != null)
            {
                withTags._defaultProfileIcon = Icon.ToSprite("account_circle-fill");
                // A corner of 20 on a square of 40 makes a circle. It isn't a hit target, so a
                // press on the face counts for the profile button.
                withTags._profileIcon = line.Free("Face", PictureSize, PictureSize).Node
                    .Add<Image>(set => (set.CornerRadius, set.IsHitTarget) = (PictureSize / 2, false));
            }
            var names = line.Column("Names", 0, alignment: ChildAlignment.MiddleLeft);
            (card._usernameText, card._fullNameText) = (names.Label("Name", "", StyleSheet.Strong), names.Label("FullName", "", StyleSheet.Caption));
            (card._usernameText.MaxLines, card._fullNameText.MaxLines) = (1, 1);
            // Stays away until ShowFullName gets a name that isn't empty.
            card._fullNameText.Node.IsActive = false;
            card._star = line.Glint();
        });
        new Area(card._goToProfileButton.Node, row.Colors).Stretched();
        card._followButton = row.AnimatedButton("Follow", FollowWidth, StyleSheet.Touch, group =>
        {
            // Both pills lie in the same button and one is active at a time. It starts with
            // Follow, and the card swaps them when it learns the state.
            card._notFollowingView = group.Pill("Follow", row.Colors.Accent, "Follow");
            card._followingView = group.Pill("Following", Color.White.WithAlpha(0.2f), "Following");
            card._followingView.IsActive = false;
        });
        card._shareButton = row.IconButton("Share", "share");
        card._moreButton = row.IconButton("More", "more_horiz");
    }

    // At the right edge above the rest, on the few looks from which something may be taken.
    private static MoxarisButton ThriftingButton(this Area below) => below.Row("Thrifting").Push().DiscButton("Thrift", "checkroom");

    // Over the end of the name, where it takes no room from it.
    private static StarGlint Glint(this Area line)
    {
        var place = line.Free("Glint", 0, 0);
        // Fully transparent to begin with; the card starts the glint when its video plays.
        var star = place.Icon("Star", "kid_star-fill", line.Colors.Pink, 16);
        (star.Color, star.Rect.AnchoredPosition) = (star.Color.WithAlpha(0), new(0, 10));
        return star.Node.Add<StarGlint>(set => set._star = star);
    }

    private static Node Pill(this Area group, string name, Color color, string label)
    {
        const float Height = 32;
        // Half the height as corner gives round ends. The anchors stretch the pill across the
        // button and centre it, so it is 86 wide and 32 high while the button around it keeps the
        // full touch height.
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
        // Hidden until the card finds the post among the blocked ones or somebody reports it.
        cover.Node.IsActive = false;
        return cover;
    }
}
