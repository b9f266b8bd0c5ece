using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.Service.Rewards;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Tiles that hang one below the other, a little askew. The one in the middle of the view is selected, and the only one
/// that can be opened.
/// </summary>
public abstract class TiledGridView<T> : Widget where T : class
{
    private const float TileHeight = 240, SmallestScale = 0.8f;

    [Authored] public ScrollView _scrollRect = null!;
    [Authored] public int VerticalOffset = 200;
    [Authored] public float RotationAngle = 2.7f, HorizontalOffset = 30;

    private readonly List<TiledGridViewItem<T>> items = [];

    public event Action<T>? ItemClicked;

    public IReadOnlyList<T> Data => [.. items.Select(item => item.Data)];

    protected IReadOnlyList<TiledGridViewItem<T>> Items => items;

    // So that the first and the last tile can come to the middle, too.
    private float Edge => (_scrollRect.Node.Rect!.Size.Y - TileHeight) / 2;

    public void AddNewItems(IEnumerable<T> added)
    {
        foreach (var data in added)
        {
            var tile = MakeTile(new(new Node("Tile", _scrollRect.Content!.Node), StyleSheet.Light));
            var rect = tile.Node.Rect!;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0.5f, 1), new(0.5f, 1), new(0.5f));
            rect.SizeDelta = new(260, TileHeight);
            var side = items.Count % 2 == 0 ? 1 : -1;
            rect.AnchoredPosition = new(side * HorizontalOffset, -Edge - TileHeight / 2 - items.Count * VerticalOffset);
            tile.Node.LocalEuler = new(0, 0, -side * RotationAngle);
            tile.ItemClicked += chosen => CrashReporter.Guard(() => ItemClicked?.Invoke(chosen));
            tile.SetData(data);
            items.Add(tile);
        }
        var content = _scrollRect.Content!;
        content.SizeDelta = content.SizeDelta with { Y = 2 * Edge + TileHeight + Math.Max(items.Count - 1, 0) * VerticalOffset };
    }

    public void ClearItems()
    {
        foreach (var item in items)
        {
            item.Dispose();
            item.Node.Destroy();
        }
        items.Clear();
    }

    public void SnapToItem(T itemData)
    {
        var index = items.FindIndex(item => item.Data == itemData);
        if (index >= 0) _scrollRect.Content!.AnchoredPosition = new(0, index * VerticalOffset);
    }

    protected abstract TiledGridViewItem<T> MakeTile(Area tile);

    protected override void OnLateUpdate()
    {
        if (items.Count == 0) return;
        var middle = Math.Clamp((int)MathF.Round(_scrollRect.Content!.AnchoredPosition.Y / VerticalOffset), 0, items.Count - 1);
        for (var i = 0; i < items.Count; i++)
        {
            var distance = MathF.Abs(i * VerticalOffset - _scrollRect.Content.AnchoredPosition.Y) / Math.Max(_scrollRect.Node.Rect!.Size.Y, 1);
            items[i].Node.LocalScale = new Vector3(1 - (1 - SmallestScale) * Math.Clamp(2 * distance, 0, 1));
            if (items[i].IsSelected == (i == middle)) continue;
            items[i].SetSelected(i == middle);
            // Drawn over its neighbours.
            if (i == middle) items[i].Node.MoveLast();
        }
    }
}

public abstract class TiledGridViewItem<T> : Component where T : class
{
    public event Action<T>? ItemClicked;

    public T Data { get; private set; } = null!;

    public bool IsSelected { get; private set; }

    public virtual void SetData(T data) => Data = data;

    public virtual void SetSelected(bool value) => IsSelected = value;

    public abstract void Dispose();

    protected void InvokeOnItemClick() => CrashReporter.Guard(() => ItemClicked?.Invoke(Data));
}

public sealed class UnlockablesGridView : TiledGridView<UnlockableData>
{
    public static UnlockablesGridView Make(Area page, string name)
    {
        var view = page.Free(name).Stretched();
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        view.Node.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, 0));
        var content = view.Free("Tiles");
        (content.Rect.AnchorMin, content.Rect.AnchorMax, content.Rect.Pivot, content.Rect.SizeDelta) = (Vector2.UnitY, Vector2.One, new(0.5f, 1), default);
        var scroll = view.Node.Add<ScrollView>(set => (set.Content, set.Viewport) = (content.Rect, view.Rect));
        // A notch of the wheel is a tile.
        return view.Node.Add<UnlockablesGridView>(set => (set._scrollRect, scroll.Sensitivity) = (scroll, set.VerticalOffset));
    }

    public void ClaimItem(UnlockableData data) => (Items.FirstOrDefault(item => item.Data == data) as UnlockableGridViewItem)?.SetClaimed(data.Claimed);

    protected override TiledGridViewItem<UnlockableData> MakeTile(Area tile)
    {
        var colors = tile.Colors;
        tile.Box("Card", colors.Floating, StyleSheet.CardCorner, colors.Shadow).Rect.Fill();
        var words = tile.Column("Words", 2, new(16), ChildAlignment.UpperCenter);
        words.Rect.Fill();
        var picture = words.Free("Picture", -1, 140).Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        var (title, designer) = (words.Label("Title", "", StyleSheet.Title, align: HorizontalAlign.Center), words.Label("Designer", "", StyleSheet.Small, colors.SecondText, HorizontalAlign.Center));
        title.MaxLines = 1;
        var frame = tile.Box("Frame", Color.Clear, StyleSheet.CardCorner);
        frame.Rect.Fill();
        (frame.BorderWidth, frame.BorderColor, frame.IsHitTarget) = (2, colors.Accent, false);
        var check = tile.Icon("Claimed", "check_circle-fill", colors.Good);
        (check.Rect.AnchorMin, check.Rect.AnchorMax, check.Rect.AnchoredPosition) = (Vector2.One, Vector2.One, new(-24));
        tile.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = tile.Node.Add<Button>();
        return tile.Node.Add<UnlockableGridViewItem>(set =>
            (set._icon, set._titleLabel, set._designedByLabel, set._frame, set._checkmark, set._button) = (picture, title, designer, frame.Node, check.Node, press));
    }
}

public sealed class UnlockableGridViewItem : TiledGridViewItem<UnlockableData>
{
    [Authored] public Image _icon = null!;
    [Authored] public Text _titleLabel = null!, _designedByLabel = null!;
    [Authored] public Node _frame = null!, _checkmark = null!;
    [Authored] public Button _button = null!;

    private Ref<OutfitAssetUiData> piece;

    public override void SetData(UnlockableData data)
    {
        base.SetData(data);
        (_titleLabel.Content, _designedByLabel.Content) = (data.Title, "Designed by @" + data.DesignedBy);
        SetClaimed(data.Claimed);
        SetSelected(false);
        ShowIcon(data).Forget();
    }

    public override void SetSelected(bool value)
    {
        base.SetSelected(value);
        (_frame.IsActive, _button.Interactable) = (value, value);
    }

    public void SetClaimed(bool? value)
    {
        Data.Claimed = value;
        _checkmark.IsActive = value == true;
    }

    public override void Dispose() => piece.Dispose();

    protected override void OnCreated() => _button.Clicked.Add(InvokeOnItemClick);

    private async Task ShowIcon(UnlockableData data)
    {
        var loaded = await ServiceManager.Get<UserOutfitUiDataProvider>()!.GetUnlockableDataAsyncFromGUID(data.RewardItemId);
        if (!this.IsAlive())
        {
            loaded.Dispose();
            return;
        }
        piece = loaded;
        (_icon.Sprite, _icon.Enabled) = (loaded.Item?.Thumbnail, loaded.Item?.Thumbnail != null);
    }
}
