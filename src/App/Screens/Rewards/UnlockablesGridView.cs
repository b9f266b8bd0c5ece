/*
 * Shows a list as a scrolling column of tiles and makes only those near the middle. TiledGridView
 * keeps the items and a dictionary of tiles by index; each late update works out the middle from
 * the scroll position, and when it changes, Select destroys the distant tiles, makes the near ones
 * and marks the middle one. A click on another tile or an arrow key scrolls the grid, while the
 * button of the selected tile raises ItemClicked. UnlockablesGridView and UnlockableGridViewItem
 * fill this in for rewards, with each tile loading its own picture.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Service.Rewards;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Tiles that hang one below the other, a little askew. The one in the middle of the view is selected, and the only one
/// that can be opened. Only those near the view exist.
/// </summary>
public abstract class TiledGridView<T> : Widget where T : class
{
    private const float TileHeight = 240, SmallestScale = 0.8f, SnapTime = 0.2f;

    /// <summary>So many tiles to each side of the middle exist: more than any screen shows.</summary>
    private const int Near = 4;

    [Authored] public ScrollView _scrollRect = null!;
    [Authored] public int VerticalOffset = 200;
    [Authored] public float RotationAngle = 2.7f, HorizontalOffset = 30;

    private readonly List<T> items = [];
    /// <summary>
    /// The key is the index in items. Items are only added at the end or cleared together with the
    /// tiles, so a key stays right as long as its tile exists.
    /// </summary>
    private readonly Dictionary<int, TiledGridViewItem<T>> tiles = [];
    /// <summary>
    /// Minus one until a tile is selected. Middle never gives that, so the next late update with
    /// items has to select, and this makes the first tiles.
    /// </summary>
    private int selected = -1;
    private float usedEdge;

    public event Action<T>? ItemClicked;

    public IReadOnlyList<T> Data => items;

    protected IEnumerable<TiledGridViewItem<T>> Tiles => tiles.Values;

    private RectTransform Content => _scrollRect.Content!;

    // So that the first and the last tile can come to the middle, too.
    private float Edge => (_scrollRect.Node.Rect!.Size.Y - TileHeight) / 2;

    /// <summary>
    /// The nearest tile: with an offset of 200, position 290 gives 1 and 310 gives 2. There must be
    /// at least one item, since Math.Clamp throws when its upper bound is -1.
    /// </summary>
    private int Middle => Math.Clamp((int)MathF.Round(Content.AnchoredPosition.Y / VerticalOffset), 0, items.Count - 1);

    public void AddNewItems(IEnumerable<T> added)
    {
        items.AddRange(added);
        LayOut();
    }

    public void ClearItems()
    {
        // Walks a copy of the keys, since Remove takes entries out of the dictionary.
        foreach (var index in tiles.Keys.ToArray()) Remove(index);
        items.Clear();
        (selected, Content.AnchoredPosition) = (-1, default);
    }

    public void SnapToItem(T itemData)
    {
        // Jumps there at once, where MoveTo glides. An item that isn't in the list is ignored.
        if (items.IndexOf(itemData) is >= 0 and var index) Content.AnchoredPosition = new(0, index * VerticalOffset);
    }

    /// <summary>To the next tile, up or down. False where there is none.</summary>
    internal bool Move(Vector2 way)
    {
        // The list runs downwards, so a way of 1 leads from tile 3 to tile 2. Moves to the side
        // are refused below.
        var next = Middle - (int)way.Y;
        if (way.Y == 0 || next < 0 || next >= items.Count) return false;
        MoveTo(next);
        return true;
    }

    internal void MoveTo(T item) => MoveTo(items.IndexOf(item));

    protected abstract TiledGridViewItem<T> MakeTile(Area tile);

    protected override void OnLateUpdate()
    {
        // Middle can't be asked for without items.
        if (items.Count == 0) return;
        // What stands above it comes and goes.
        if (Edge != usedEdge) LayOut();
        // Selection comes before scaling, so that tiles made in this update get their size in it
        // too.
        var middle = Middle;
        if (middle != selected) Select(middle);
        foreach (var (index, tile) in tiles)
        {
            // As a part of the view's height; the 1 keeps a view without height from dividing by
            // zero.
            var distance = MathF.Abs(index * VerticalOffset - Content.AnchoredPosition.Y) / Math.Max(_scrollRect.Node.Rect!.Size.Y, 1);
            // Full size in the middle, and 0.8 from half a view's height away. A quarter away
            // gives 1 - 0.2 * 0.5 = 0.9.
            tile.Node.LocalScale = new Vector3(1 - (1 - SmallestScale) * Math.Clamp(2 * distance, 0, 1));
        }
    }

    private void MoveTo(int index)
    {
        // Otherwise an earlier move would go on pulling towards its own tile.
        Content.KillTweens();
        Content.TweenAnchoredY(index * VerticalOffset, SnapTime);
    }

    private void LayOut()
    {
        // Remembered so that OnLateUpdate lays out again only when the height of the view has
        // changed.
        usedEdge = Edge;
        // In a view 800 high the edge is 280, so three items need 560 + 240 + 400 = 1200. That
        // leaves 400 to scroll, just the position of the third tile.
        Content.SizeDelta = Content.SizeDelta with { Y = 2 * Edge + TileHeight + Math.Max(items.Count - 1, 0) * VerticalOffset };
        foreach (var (index, tile) in tiles) tile.Node.Rect!.AnchoredPosition = PlaceOf(index);
    }

    private static int SideOf(int index) => index % 2 == 0 ? 1 : -1;

    /// <summary>
    /// Measured from the content's top centre to the tile's middle. With an edge of 280, tile 0
    /// lies at -400 and tile 1 at -600.
    /// </summary>
    private Vector2 PlaceOf(int index) => new(SideOf(index) * HorizontalOffset, -Edge - TileHeight / 2 - index * VerticalOffset);

    private void Select(int middle)
    {
        selected = middle;
        foreach (var index in tiles.Keys.Where(index => Math.Abs(index - middle) > Near).ToArray()) Remove(index);
        // Each is drawn over those that are further from the middle.
        for (var away = Near; away >= 0; away--)
            foreach (var index in (int[])[middle + away, middle - away])
            {
                // The places next to the first and the last tile are empty. When away is 0 both
                // entries are the middle itself, and the second pass changes nothing.
                if (index < 0 || index >= items.Count) continue;
                if (!tiles.TryGetValue(index, out var tile)) tiles[index] = tile = Make(index);
                tile.Node.MoveLast();
                if (tile.IsSelected != (away == 0)) tile.SetSelected(away == 0);
            }
        // Whoever came here by keys goes on with them.
        if (Pointers.Selected is { } focus && tiles.Values.Any(tile => tile.Node == focus)) Pointers.Selected = tiles[middle].Node;
    }

    private TiledGridViewItem<T> Make(int index)
    {
        var tile = MakeTile(new(new Node("Tile", Content.Node), StyleSheet.Light));
        var rect = tile.Node.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (new(0.5f, 1), new(0.5f, 1), new(0.5f), new(260, TileHeight));
        rect.AnchoredPosition = PlaceOf(index);
        // Neighbours lean opposite ways, as they also stand on opposite sides.
        tile.Node.LocalEuler = new(0, 0, -SideOf(index) * RotationAngle);
        tile.ItemClicked += chosen => CrashReporter.Guard(() => ItemClicked?.Invoke(chosen));
        tile.SetData(items[index], this);
        return tile;
    }

    private void Remove(int index)
    {
        // Destroying the node also ends the tile, which releases its picture in OnDestroyed.
        if (tiles.Remove(index, out var tile)) tile.Node.Destroy();
    }
}

public abstract class TiledGridViewItem<T> : Component, IArrowKeys, IPointerClick where T : class
{
    private TiledGridView<T> owner = null!;

    public event Action<T>? ItemClicked;

    public T Data { get; private set; } = null!;

    public bool IsSelected { get; private set; }

    public virtual void SetData(T data, TiledGridView<T> owner) => (Data, this.owner) = (data, owner);

    public virtual void SetSelected(bool value) => IsSelected = value;

    public abstract void Dispose();

    public bool OnArrow(Vector2 way) => owner.Move(way);

    // Only the one in the middle opens. Others come there first.
    void IPointerClick.OnPointerClick(PointerEvent e)
    {
        // A click on the selected tile is left to its button, which leads to InvokeOnItemClick.
        if (!IsSelected) owner.MoveTo(Data);
    }

    protected void InvokeOnItemClick() => CrashReporter.Guard(() => ItemClicked?.Invoke(Data));
}

public sealed class UnlockablesGridView : TiledGridView<UnlockableData>
{
    public static UnlockablesGridView Make(Area page, string name)
    {
        var view = page.Free(name).Stretched();
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        view.Node.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset));
        var content = view.Free("Tiles");
        content.Rect.HangFromTop(0, 0);
        var scroll = view.Node.Add<ScrollView>(set => (set.Content, set.Viewport) = (content.Rect, view.Rect));
        // A notch of the wheel is a tile.
        return view.Node.Add<UnlockablesGridView>(set => (set._scrollRect, scroll.Sensitivity) = (scroll, set.VerticalOffset));
    }

    /// <summary>Shows whether it is claimed by now, and its picture if that is missing.</summary>
    public void Refresh(UnlockableData data) => (Tiles.FirstOrDefault(tile => tile.Data == data) as UnlockableGridViewItem)?.Refresh();

    protected override TiledGridViewItem<UnlockableData> MakeTile(Area tile)
    {
        var colors = tile.Colors;
        tile.Box("Card", colors.Floating, StyleSheet.CardCorner, colors.Shadow).Rect.Fill();
        var words = tile.Column("Words", 2, new(16), ChildAlignment.UpperCenter);
        words.Rect.Fill();
        var picture = words.Free("Picture", -1, 140).Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        var (title, designer) = (words.Label("Title", "", StyleSheet.Strong, align: HorizontalAlign.Center),
            words.Label("Designer", "", StyleSheet.Small, colors.SecondText, HorizontalAlign.Center));
        (title.MaxLines, designer.MaxLines, designer.IsRich) = (1, 1, true);
        // Marks the selected tile; SetSelected turns it on and off. It lies over the whole card
        // and therefore takes no hits.
        var frame = tile.Box("Frame", Color.Clear, StyleSheet.CardCorner);
        frame.Rect.Fill();
        (frame.BorderWidth, frame.BorderColor, frame.IsHitTarget) = (2, colors.Accent, false);
        var check = tile.Icon("Claimed", "check_circle-fill", colors.Good);
        (check.Rect.AnchorMin, check.Rect.AnchorMax, check.Rect.AnchoredPosition) = (Vector2.One, Vector2.One, new(-24));
        tile.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = tile.Node.Add<Button>().PressedBy(Key.Enter);
        // OnCreated reads _button, so the fields have to be set in the initializer.
        return tile.Node.Add<UnlockableGridViewItem>(set =>
        {
            set._icon = picture;
            set._titleLabel = title;
            set._designedByLabel = designer;
            set._frame = frame.Node;
            set._checkmark = check.Node;
            set._button = press;
        });
    }
}

public sealed class UnlockableGridViewItem : TiledGridViewItem<UnlockableData>
{
    [Authored] public Image _icon = null!;
    [Authored] public Text _titleLabel = null!, _designedByLabel = null!;
    [Authored] public Node _frame = null!, _checkmark = null!;
    [Authored] public Button _button = null!;

    private Ref<OutfitAssetUiData> piece;

    public override void SetData(UnlockableData data, TiledGridView<UnlockableData> owner)
    {
        base.SetData(data, owner);
        (_titleLabel.Content, _designedByLabel.Content) = (data.Title, $"Designed by <b>@{data.DesignedBy}</b>");
        // The frame is built visible. Select calls SetSelected only on a change, and IsSelected
        // starts out false, so without this line a new tile beside the middle would look selected.
        SetSelected(false);
        Refresh();
    }

    public override void SetSelected(bool value)
    {
        base.SetSelected(value);
        (_frame.IsActive, _button.Interactable) = (value, value);
    }

    public void Refresh()
    {
        _checkmark.IsActive = Data.Claimed == true;
        // Loads only while there is no picture, so a later Refresh tries again after one that
        // brought none.
        if (_icon.Sprite == null) ShowIcon(Data).Forget();
    }

    public override void Dispose() => piece.Dispose();

    protected override void OnCreated() => _button.Clicked.Add(InvokeOnItemClick);

    protected override void OnDestroyed() => Dispose();

    private async Task ShowIcon(UnlockableData data)
    {
        var loaded = await ServiceManager.Need<UserOutfitUiDataProvider>().GetUnlockableDataAsyncFromGUID(data.RewardItemId);
        // The tile is destroyed when it is scrolled far away, which may happen during the load.
        // Its reward stays the same for life, so that needs no check.
        if (!this.IsAlive())
        {
            loaded.Dispose();
            return;
        }
        // Two loads can overlap when Refresh comes again before the first is done. The later one
        // takes over and releases what the earlier one brought.
        piece.Dispose();
        piece = loaded;
        (_icon.Sprite, _icon.Enabled) = (loaded.Item?.Thumbnail, loaded.Item?.Thumbnail != null);
    }
}
