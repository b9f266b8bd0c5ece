/*
 * Lays out two picture grids, one of posted looks and one of designs, each with its own kind of
 * cell. A grid builds the cell's parts in MakeCell and hands them to the cell component, which
 * fills itself from an item and loads the picture through ImageLoader. The designs grid also keeps
 * one selection: its owner sets Selected, calls ShowWorn once the avatar wears the design, and
 * hears of closet marks through CheckmarkChanged. A cell can change its item, so selection and
 * late colours are checked against the item it holds at that moment.
 */
using System.Numerics;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Text;
using Moxaris.Thrifting;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;

namespace Moxaris.Screens;

/// <summary>The looks that somebody posted, the newest first.</summary>
public class UserProfileOutfitGridLayout : PictureGrid<FeedData, UserFeedGridObject>
{
    /// <summary>
    /// Keeps the proportion 194 to 314 in whole units: a cell 194 wide is 314 high.
    /// </summary>
    protected override float CellHeight => MathF.Round(CellWidth * 314 / 194);

    protected override void MakeCell(Area cell)
    {
        cell.Box("Ground", cell.Colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
        // Not a hit target, so that a tap on the picture goes to the cell's button.
        var picture = cell.Free("Picture").Node
            .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
        picture.Rect.Fill();
        // The anchors below stretch it along the cell's lower edge, 32 high, with its content
        // starting 10 from the left.
        var likes = cell.Row("Likes", 4, new(10, 0, 0, 0));
        (likes.Rect.AnchorMin, likes.Rect.AnchorMax, likes.Rect.Pivot, likes.Rect.SizeDelta) = (default, new(1, 0), default, new(0, 32));
        likes.Icon("Heart", "favorite-fill", Color.White, 16);
        var count = likes.Label("Count", "", StyleSheet.Small, Color.White);
        cell.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = cell.Node.Add<Button>();
        cell.Node.Add<UserFeedGridObject>(set => (set.button, set.picture, set.likesCountGroup, set.likesTxt) = (press, picture, likes.Node, count));
    }

    protected override string? IdOf(FeedData item) => item.FeedId;
}

public sealed class UserFeedGridObject : PictureCell<FeedData>
{
    [Authored] public Node likesCountGroup = null!;
    [Authored] public Text likesTxt = null!;

    protected override void OnPopulated(FeedData item)
    {
        // A missing count fails the comparison, so the group hides for null as it does for 0, and
        // for any count while LookRating is on.
        likesCountGroup.IsActive = item.CountOfLikes >= 1 && !FeatureManager.IsOn(TavrelFeatureFlags.LookRating);
        // The cast cuts off a fraction, and a missing count becomes 0.
        likesTxt.Content = $"{(int)(item.CountOfLikes ?? 0)}";
    }

    protected override Task<Ref<Sprite>> LoadPicture(FeedData item) => ServiceManager.Need<ImageLoader>().LoadLookPictureAsync(item.Look.ThumbnailUrl);
}

/// <summary>What somebody designed. A tapped design is tried on; other people's can be taken into the closet.</summary>
public class UserProfileDesignsGridLayout : PictureGrid<ThriftedItemData, UserProfileDesignGridObject>
{
    /// <summary>
    /// True from each setting of Selected until ShowWorn; it shows only on the selected cell.
    /// </summary>
    private bool isComing;

    /// <summary>The design's new state in the user's closet, as the user wants it.</summary>
    public event Action<ThriftedItemData, bool>? CheckmarkChanged;

    /// <summary>Whether designs can be taken.</summary>
    public bool AreThriftable { get; set; }

    /// <summary>The id of the design that is tried on. It counts as on its way until <see cref="ShowWorn"/>.</summary>
    public string? Selected
    {
        get;
        // Setting the same id again also starts the waiting anew. Null takes ring and busy badge
        // from all cells found.
        set
        {
            (field, isComing) = (value, true);
            ShowSelection();
        }
    }

    /// <summary>What a cell has below the design.</summary>
    protected virtual float FootHeight => 0;

    /// <summary>
    /// Only the design's part is rounded; the foot is added as it is. A width of 194 gives 190 plus
    /// FootHeight.
    /// </summary>
    protected override float CellHeight => MathF.Round(CellWidth * 190 / 194) + FootHeight;

    /// <summary>The avatar has the selected design on.</summary>
    public void ShowWorn()
    {
        // No id is passed, so this must be called only while the design that has arrived is still
        // the selected one.
        isComing = false;
        ShowSelection();
    }

    /// <summary>Shows the mark as the closet has it.</summary>
    public void RefreshMark(ThriftedItemData item)
    {
        foreach (var cell in Node.GetAllBelow<UserProfileDesignGridObject>().Where(cell => cell.Item == item)) cell.SetThriftedToggle(item.IsThrifted);
    }

    protected override void MakeCell(Area cell)
    {
        const float Size = 146, Inset = 16;
        var colors = cell.Colors;
        var design = cell.Free("Design");
        // Leaves the foot free at the bottom; with a FootHeight of 0 the design fills the cell.
        design.Rect.Fill(0, 0, 0, FootHeight);
        design.Box("Ground", colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
        // A corner radius of half the size, 73 for 146, makes the square a circle.
        var circle = design.Box("Circle", colors.Line, Size / 2);
        circle.Rect.SizeDelta = new(Size);
        var picture = design.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        picture.Rect.Fill(Inset, Inset, Inset, Inset);
        // Only its border is seen. Like the circle, it lets taps through to the button.
        var ring = design.Box("Selected", Color.Clear, StyleSheet.SmallCorner);
        ring.Rect.Fill();
        (ring.BorderWidth, ring.BorderColor, ring.IsHitTarget, circle.IsHitTarget) = (2, colors.Accent, false, false);
        var coming = design.BusyBadge();
        design.Node.Add<Image>(set => set.Color = Color.Clear);
        // Sits on the design, not on the cell, so the foot isn't part of it.
        var press = design.Node.Add<Button>();
        var place = design.Free("Corner");
        place.Rect.Pin(Vector2.One);
        place.Rect.SizeDelta = new(StyleSheet.Touch);
        var mark = place.CheckBox("Checkmark");
        cell.Node.Add<UserProfileDesignGridObject>(set =>
        {
            set.button = press;
            set.picture = picture;
            set.background = circle;
            set.selectedView = ring.Node;
            set.comingView = coming;
            set._checkmark = mark;
        });
        // The item is looked up at the moment of the change, since the cell may hold another one
        // than before. A cell without an item raises nothing.
        mark.Changed.Add(isOn =>
        {
            if (cell.Node.Get<UserProfileDesignGridObject>()!.Item is { } item) CheckmarkChanged?.Invoke(item, isOn);
        });
    }

    /// <summary>
    /// The same id that Selected is compared with.
    /// </summary>
    protected override string? IdOf(ThriftedItemData item) => item.WearableId;

    protected override void OnShown(ThriftedItemData item, UserProfileDesignGridObject cell)
    {
        ShowSelection(cell);
        // AreThriftable is read only here, so it has to be set before the items are shown. The
        // user's own designs get no mark.
        cell._checkmark.Node.IsActive = AreThriftable && !item.IsItemCreatedByCurrentUser;
        cell.SetThriftedToggle(item.IsThrifted);
    }

    private void ShowSelection()
    {
        foreach (var cell in Node.GetAllBelow<UserProfileDesignGridObject>()) ShowSelection(cell);
    }

    private void ShowSelection(UserProfileDesignGridObject cell)
    {
        // Without the null check, a cell without an item would count as selected whenever nothing
        // is, as null equals null. While "a" is on its way, its cell has ring and badge; after
        // ShowWorn only the ring is left.
        var isSelected = Selected != null && cell.Item?.WearableId == Selected;
        (cell.selectedView.IsActive, cell.comingView.IsActive) = (isSelected, isSelected && isComing);
    }
}

public sealed class UserProfileDesignGridObject : PictureCell<ThriftedItemData>
{
    /// <summary>So much of a design's strongest colour lies behind it.</summary>
    private const float Tint = 0.35f;

    [Authored] public Panel background = null!;
    [Authored] public Node selectedView = null!;
    [Authored] public Node comingView = null!;
    [Authored] public Toggle _checkmark = null!;

    /// <summary>Only where makers are shown.</summary>
    [Authored] public Node? _creator;
    [Authored] public Text? _creatorName;
    [Authored] public Image? _creatorIcon;

    /// <summary>
    /// Set silently, so that showing the closet's state isn't reported as a wish of the user
    /// through CheckmarkChanged.
    /// </summary>
    public void SetThriftedToggle(bool isThrifted) => _checkmark.SetSilently(isThrifted);

    protected override void OnPopulated(ThriftedItemData item)
    {
        // The colour goes with the picture of the design that was here.
        if (picture.Sprite == null) background.Color = StyleSheet.Light.Line;
    }

    /// <summary>
    /// A design without an icon address gets an empty reference, and nothing is requested.
    /// </summary>
    protected override async Task<Ref<Sprite>> LoadPicture(ThriftedItemData item) =>
        string.IsNullOrEmpty(item.ItemIconUrl) ? default
            : await ServiceManager.Need<ImageLoader>().LoadImageAsSpriteAsync(ApiUtils.FormatUrlToHttps(item.ItemIconUrl));

    protected override void OnPictureShown(Sprite sprite) => ShowTint(sprite).Forget();

    private async Task ShowTint(Sprite sprite)
    {
        // Without the colour service the circle keeps the colour it has.
        if (ServiceManager.TryGet<IProminentColorResourcesService>() is not { } colors) return;
        // Remembered before the wait, during which the cell may be given another design.
        var shown = Item;
        var found = await colors.TryGetColor(shown?.ItemIconUrl, sprite.Texture, TintTemplate);
        // A colour that comes too late for its design is dropped. Otherwise the circle moves 0.35
        // of the way from the ground's colour to the found one: a channel at 1 with a found value
        // of 0 ends at 0.65.
        if (this.IsAlive() && Item == shown) background.Color = Color.Lerp(StyleSheet.Light.Raised, found.Color, Tint);
    }

    /// <summary>
    /// Made at the first use and then shared by all cells, as the field is static.
    /// </summary>
    private static Material TintTemplate => tintTemplate ??= new(Shader.Get("Moxaris/ColorPresetIcon"));

    private static Material? tintTemplate;
}
