using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

public sealed record MenuItemData(string Title, Sprite? Icon = null)
{
    public Color TextColor { get; init; } = Color.White;
}

public enum PopupMenuItemBGType : short { Top = 0, Middle = 1, Bottom = 2 }

/// <summary>A row of a <see cref="PopupMenu"/>. Its background may look different at the ends of the menu.</summary>
public sealed class PopupMenuItem : Component
{
    [Authored] public Texture? _topBG;
    [Authored] public Texture? _middleBG;
    [Authored] public Texture? _bottomBG;
    [Authored] public Image? _icon;
    [Authored] public Text _title = null!;
    [Authored] public Image? _background;

    private readonly Dictionary<PopupMenuItemBGType, Sprite> backgrounds = [];
    private PopupMenuItemBGType bgType;

    public string Title
    {
        get => _title.Content;
        set => _title.Content = value;
    }

    public Sprite? Icon
    {
        get => _icon?.Sprite;
        set
        {
            if (_icon == null) return;
            _icon.Sprite = value;
            _icon.Node.IsActive = value != null;
        }
    }

    public PopupMenuItemBGType BackgroundType
    {
        get => bgType;
        set
        {
            bgType = value;
            if (_background != null) _background.Sprite = backgrounds.GetValueOrDefault(value);
        }
    }

    public void Initialize()
    {
        _background ??= Get<Image>();
        foreach (var (type, texture) in new[]
        {
            (PopupMenuItemBGType.Top, _topBG), (PopupMenuItemBGType.Middle, _middleBG), (PopupMenuItemBGType.Bottom, _bottomBG),
        })
            if (texture != null && !backgrounds.ContainsKey(type)) backgrounds[type] = new(texture);
    }
}

/// <summary>
/// A list of things to do. Tells, when it is gone, which one was pressed, or that it was left without a choice.
/// </summary>
public sealed class PopupMenu : PopupWidget
{
    public const float VerticalOffset = 35;
    public const float EmptyPixelsOffset = 6;

    /// <summary>From top to bottom.</summary>
    [Authored] public List<MenuItemData> _menuItems = [];
    [Authored] public Node _menuItemTemplate = null!;

    /// <summary>The frame, as high as its items.</summary>
    [Authored] public Node _menuRoot = null!;
    [Authored] public bool InitializeOnLaunch = true;

    /// <summary>From one row to the next.</summary>
    [Authored] public float RowHeight = VerticalOffset;

    // Of the item pressed in this showing.
    private int? currentIndex;

    public event Action<int>? MenuItemPressed;

    public event Action? MenuDismissed;

    public void AddMenuItem(string title, Color titleColor, Sprite? icon) => _menuItems.Add(new(title, icon) { TextColor = titleColor });

    public void Cleanup()
    {
        foreach (var child in contentGroup!.Node.Children.ToArray())
            if (child.Get<PopupMenuItem>() != null) child.DestroyImmediate();
        _menuItems.Clear();
    }

    public void InitializeMenu()
    {
        var width = 0f;
        for (var i = 0; i < _menuItems.Count; i++) width = MakeItem(i);
        var size = new Vector2(width, _menuItems.Count * RowHeight);
        _menuRoot.Rect!.SetSize(size);
        Node.Rect!.SetSize(size);
    }

    public override void Show(float seconds = 0)
    {
        currentIndex = null;
        base.Show(seconds);
        KeyFocus.Enter(Node);
    }

    /// <summary>Shows it for one listener, who hears what is pressed this time.</summary>
    public void Offer(Action<int> pressed)
    {
        MenuItemPressed += Tell;
        MenuDismissed += Forget;
        Show();

        void Tell(int index)
        {
            Forget();
            pressed(index);
        }

        void Forget()
        {
            MenuItemPressed -= Tell;
            MenuDismissed -= Forget;
        }
    }

    protected override void OnCreated()
    {
        if (InitializeOnLaunch) InitializeMenu();
    }

    protected override void OnHidden()
    {
        var pressed = currentIndex;
        currentIndex = null;
        CrashReporter.Guard(() =>
        {
            if (pressed is { } index) MenuItemPressed?.Invoke(index);
            else MenuDismissed?.Invoke();
        });
        // A listener may have opened it anew.
        if (!shown) Node.IsActive = false;
    }

    private float MakeItem(int index)
    {
        var node = _menuItemTemplate.Copy(contentGroup!.Node, name: _menuItems[index].Title);
        node.IsActive = true;
        var item = node.Get<PopupMenuItem>()!;
        item.Initialize();
        (item.Title, item.Icon) = (_menuItems[index].Title, _menuItems[index].Icon);
        item.BackgroundType = index == 0 ? PopupMenuItemBGType.Top : index == _menuItems.Count - 1 ? PopupMenuItemBGType.Bottom : PopupMenuItemBGType.Middle;
        var size = node.Rect!.Size;
        node.Rect.AnchoredPosition = new(0, (_menuItems.Count / 2f - index) * RowHeight - size.Y / 2 + EmptyPixelsOffset);
        node.Get<Button>()!.Clicked.Add(() => Press(index));
        return size.X;
    }

    private void Press(int index)
    {
        // The menu may be on its way out already.
        if (!shown) return;
        currentIndex = index;
        Hide();
    }
}
