/*
 * Keeps a trail of visited places and shows it as a bar of items that lead back. SetBreadcrumb
 * only adds to the trail; RebuildUI brings the bar up to date and has to be called afterwards. It
 * lets Arrange choose what fits, adds or removes items at the end to match the count, and binds
 * each item anew to its place. Places left out go to a popup menu behind the "..." item. The trail
 * is static and shared by all bars, while the items and the menu's places belong to one bar.
 */
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A place on the user's way.</summary>
public interface IBreadcrumb
{
    string BreadcrumbId { get; }

    string Title { get; set; }

    /// <summary>Leads back there.</summary>
    void BreadcumbAction();
}

/// <summary>
/// Without a title it shows its id, and without an action it leads nowhere.
/// </summary>
public sealed class SimpleBreadcrumb(string breadcrumbId, string? title = null, Action? action = null) : IBreadcrumb
{
    public string BreadcrumbId => breadcrumbId;

    public string Title { get; set; } = title ?? breadcrumbId;

    public void BreadcumbAction() => action?.Invoke();
}

public enum ItemType { Middle = 0, First = 1, Last = 2, Single = 3 }

/// <summary>A place as the bar shows it: between round ends, or between separators.</summary>
public sealed class BreadcrumbItem : MoxarisButton
{
    [Authored] public Panel _middle = null!;
    [Authored] public Graphic _rightSeparator = null!;
    [Authored] public Text _textMesh = null!;
    [Authored] public float _fadingDuration = 0.25f;
    [Authored] public float _textMovingDuration = 0.35f;
    [Authored] public Color ClickColor = Color.White;
    [Authored] public Color MainColor = Color.FromRgb(0x3A3939);

    /// <summary>The margin on each side, in percent of the text.</summary>
    [Authored] public int Offset = 20;

    [Authored] public int MinCenterWidth = 60;

    /// <summary>
    /// True until the first Initialize, so an item that is bound again changes its text without
    /// coming in anew.
    /// </summary>
    private bool canAnimate = true;

    /// <summary>
    /// Setting a place takes over its title at that moment. A later change of the place's title
    /// shows only after it is set again.
    /// </summary>
    public IBreadcrumb? Breadcrumb
    {
        get;
        set
        {
            field = value;
            Title = value?.Title ?? "";
        }
    }

    public string Title { get => _textMesh.Content; set => _textMesh.Content = value; }

    public ItemType ItemType { get; set; }

    /// <summary>The text with its margins.</summary>
    public float Width => _textMesh.PreferredWidth + Math.Max(_textMesh.PreferredWidth, MinCenterWidth) / 100 * Offset * 2;

    /// <summary>Takes the width of the text, and comes in the first time.</summary>
    public void Initialize()
    {
        // A separator stands only where another item follows.
        _rightSeparator.Node.IsActive = ItemType is ItemType.First or ItemType.Middle;
        _middle.Color = MainColor;
        Node.GetOrAdd<LayoutElement>().PreferredWidth = Width;
        if (!canAnimate) return;
        canAnimate = false;
        canvasGroup!.Alpha = 0;
        canvasGroup.TweenAlpha(1, _fadingDuration);
        _textMesh.Rect.AnchoredPosition = new(-_textMesh.PreferredWidth, 0);
        _textMesh.Rect.TweenAnchoredPosition(Vector2.Zero, _textMovingDuration);
    }

    public async Task AnimateOut(Action onComplete)
    {
        // Only the fade is awaited. By default it ends after 0.25 seconds, before the text's 0.35,
        // and onComplete may then destroy the item, which is invisible by that time.
        _ = _textMesh.Rect.TweenAnchoredPosition(new(-_textMesh.PreferredWidth, 0), _textMovingDuration);
        await canvasGroup!.TweenAlpha(0, _fadingDuration);
        onComplete();
    }

    /// <summary>Lights up instead of growing.</summary>
    protected override float DoClickAnimation(float t)
    {
        // With nothing to scale or fade, Step only moves the time on.
        t = OnClickAnimation.Step(t, null, null);
        // The sine rises from 0 to 1 at half time and falls back to 0, so the color ends where it
        // began.
        _middle.Color = Color.Lerp(MainColor, ClickColor, MathF.Sin(MathF.PI * t));
        return t;
    }
}

/// <summary>Shows the places one came through and leads back to each. What doesn't fit waits behind "...".</summary>
public sealed class Breadcrumbs : Widget
{
    public const string ThreeDots = "...";

    /// <summary>One trail for all bars, the oldest place first.</summary>
    private static readonly List<IBreadcrumb> breadcrumbs = [];

    [Authored] public Node _itemTemplate = null!;
    [Authored] public Node _container = null!;
    [Authored] public PopupMenu _popupMenu = null!;
    [Authored] public int VisibleItems = 5;
    [Authored] public float PopupMenuOffset = 20;
    [Authored] public Color LeftItemColor = Color.FromRgb(0x3A3939), RightItemColor = Color.FromRgb(0x181617);

    private readonly List<BreadcrumbItem> breadcrumbVisibleItems = [];
    /// <summary>
    /// The places behind "...", in the order of the menu's entries, so that a pressed index finds
    /// its place.
    /// </summary>
    private List<IBreadcrumb> menuItems = [];

    /// <summary>
    /// The trail would otherwise outlive a reset, as it belongs to no single bar.
    /// </summary>
    static Breadcrumbs() => ProcessStatics.OnReset(breadcrumbs.Clear);

    /// <summary>A place that is on the trail already stays where it is.</summary>
    public void SetBreadcrumb(IBreadcrumb breadcrumb)
    {
        if (!breadcrumbs.Exists(known => known.BreadcrumbId == breadcrumb.BreadcrumbId)) breadcrumbs.Add(breadcrumb);
    }

    public void ClearBreadcrumbs(bool shouldRebuildUi = true)
    {
        // Without a rebuild the bar keeps its old items until the next RebuildUI.
        breadcrumbs.Clear();
        if (shouldRebuildUi) RebuildUI();
    }

    public void RebuildUI()
    {
        var shown = Arrange(breadcrumbs, VisibleItems, out menuItems);
        while (breadcrumbVisibleItems.Count > shown.Count)
        {
            var last = breadcrumbVisibleItems[^1];
            // Off the list at once, so the bar no longer counts it while it fades; its node is
            // destroyed when the fade is over.
            breadcrumbVisibleItems.RemoveAt(breadcrumbVisibleItems.Count - 1);
            last.AnimateOut(last.Node.Destroy).Forget();
        }
        while (breadcrumbVisibleItems.Count < shown.Count)
        {
            var made = _itemTemplate.Copy(_container);
            made.IsActive = true;
            breadcrumbVisibleItems.Add(made.Get<BreadcrumbItem>()!);
        }
        for (var i = 0; i < shown.Count; i++) Bind(breadcrumbVisibleItems[i], i, shown);
    }

    /// <summary>The places that are shown, null standing for "...", and those behind it.</summary>
    internal static List<IBreadcrumb?> Arrange(IReadOnlyList<IBreadcrumb> trail, int visible, out List<IBreadcrumb> hidden)
    {
        hidden = [];
        if (trail.Count <= visible) return [.. trail];
        // One slot goes to "...", and the rest is split around it. With 8 places and 5 visible, 2
        // stay before and 2 after, and 4 are hidden; with 4 visible it is 1 before and 2 after.
        var (before, after) = ((visible + 1) / 2 - 1, visible / 2);
        hidden = [.. trail.Skip(before).Take(trail.Count - before - after)];
        return [.. trail.Take(before), null, .. trail.Skip(trail.Count - after)];
    }

    public override void OnWidgetInitialized()
    {
        _itemTemplate.IsActive = false;
        // Reads the field when pressed, so it uses the list of the latest rebuild.
        _popupMenu.MenuItemPressed += index => Open(menuItems[index]);
    }

    private void Bind(BreadcrumbItem item, int at, List<IBreadcrumb?> shown)
    {
        var isLast = at == shown.Count - 1;
        // Of 5 items the first four stand at 0, 0.2, 0.4 and 0.6 between the two colors, and the
        // last one takes the right color in full.
        item.MainColor = isLast ? RightItemColor : Color.Lerp(LeftItemColor, RightItemColor, (float)at / shown.Count);
        item.ItemType = shown.Count == 1 ? ItemType.Single : at == 0 ? ItemType.First : isLast ? ItemType.Last : ItemType.Middle;
        item.Breadcrumb = shown[at];
        // Must follow the line above, which has just emptied the title for a null place.
        if (shown[at] == null) item.Title = ThreeDots;
        // Items are reused, so the click for their former place has to go first.
        item.onClick.RemoveAll();
        if (shown[at] is { } place) item.onClick.Add(() => Open(place));
        else item.onClick.Add(() => OpenMenu(item));
        item.Initialize();
    }

    /// <summary>Where one is already, one isn't led again.</summary>
    private void Open(IBreadcrumb place)
    {
        // The last item is where the user is now.
        if (place != breadcrumbVisibleItems[^1].Breadcrumb) CrashReporter.Guard(place.BreadcumbAction);
    }

    private void OpenMenu(BreadcrumbItem dots)
    {
        _popupMenu.Cleanup();
        foreach (var place in menuItems) _popupMenu.AddMenuItem(place.Title, Color.White, null);
        _popupMenu.InitializeMenu();
        var menu = _popupMenu.Node.Rect!;
        var parent = _popupMenu.Node.Parent!.Rect!;
        // Puts the menu above the dots, in the coordinates of its own parent. Its height is read
        // only after the entries are in.
        var above = parent.Node.ToLocalPoint(dots.Node.Position).Xy() + new Vector2(0, menu.Rect.Height / 2 + PopupMenuOffset);
        // It stays between the edges of its surroundings.
        var room = Math.Max(0, (parent.Rect.Width - menu.Rect.Width) / 2);
        // In a parent 400 wide and centered on 0, a menu 200 wide keeps its middle between -100
        // and 100. A menu wider than the parent gets no room and is centered; a negative room
        // would make Clamp throw.
        _popupMenu.Node.LocalPosition = new(Math.Clamp(above.X, parent.Rect.Center.X - room, parent.Rect.Center.X + room), above.Y, 0);
        _popupMenu.Show();
    }
}
