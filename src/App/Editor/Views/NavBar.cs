using Moxaris.Engine.Input;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.Navigation;

/// <summary>
/// Shows where one can go from here in the editor: a button for each place, or one that leads back to the editor around
/// this one. Each of these clears what was there before.
/// </summary>
public sealed class NavBar : Component
{
    [Authored] public RectTransform _contentRt = null!;
    [Authored] public ScrollableToggleBar _toggleBar = null!;
    [Authored] public Button _continueButton = null!;
    [Authored] public NavBarNodeButton _nodeTemplate = null!;
    [Authored] public MoxarisButton _createItemButton = null!;

    private readonly List<NavBarNodeButton> nodes = [];
    private CancellationTokenSource filling = new();

    // While the bar is being filled it can't show that yet.
    private int selected = -1;

    public IReadOnlyList<NavBarNodeButton> Buttons => nodes;

    /// <inheritdoc cref="ScrollableToggleBar.ScrollPosition"/>
    public float ScrollPosition => _toggleBar.ScrollPosition;

    /// <param name="scrollPosition">Where people left these options. Without it the selected one is in the middle.</param>
    public void SetOptions(IReadOnlyList<NavBarNodeButtonData> options, Action? createItem, float? scrollPosition)
    {
        // Whoever came here by keys goes on from the new ones.
        if (nodes.Exists(node => node.Node == Pointers.Selected)) KeyFocus.Enter(_contentRt.Node);
        Dispose();
        _toggleBar.Node.IsActive = true;
        foreach (var option in options) nodes.Add(MakeButton(option));
        if (createItem != null) _createItemButton.onClick.Add(createItem);
        _createItemButton.Node.IsActive = createItem != null;
        selected = options.ToList().FindIndex(option => option.isSelected);
        ShowButtons(scrollPosition, filling.Token).Forget();
    }

    public void ShowContinueOption(Action? continueCommand)
    {
        Dispose();
        if (continueCommand != null) _continueButton.Clicked.Add(continueCommand);
        _continueButton.Node.IsActive = true;
        _toggleBar.Node.IsActive = false;
    }

    /// <param name="index">-1 for none.</param>
    public void SetSelected(int index)
    {
        selected = index;
        if (index < 0) _toggleBar.Deselect();
        else _toggleBar.SetSelected(index);
    }

    /// <summary>Buttons that are only words need less room.</summary>
    public void SetIsFlat(bool isFlat)
    {
        Node.Rect!.SetSize(1, isFlat ? EditorBarTemplates.FlatNavBarHeight : EditorBarTemplates.NavBarHeight);
        _toggleBar._selector.AnchoredPosition = _toggleBar._selector.AnchoredPosition with { Y = isFlat ? 4 : 2 };
    }

    /// <summary>Clears the bar.</summary>
    public void Dispose()
    {
        filling.Cancel();
        filling = new();
        if (nodes.Count > 0) _toggleBar.Dispose();
        foreach (var node in nodes)
        {
            node.Dispose();
            node.Node.Destroy();
        }
        nodes.Clear();
        _continueButton.Clicked.RemoveAll();
        _createItemButton.onClick.RemoveAll();
        (_continueButton.Node.IsActive, _createItemButton.Node.IsActive) = (false, false);
    }

    private NavBarNodeButton MakeButton(NavBarNodeButtonData option)
    {
        var button = (option.overrideTemplate ?? _nodeTemplate).Node.Copy(_contentRt.Node, name: option.displayName).Get<NavBarNodeButton>()!;
        button.Node.IsActive = true;
        button.Initialize(option);
        return button;
    }

    private async Task ShowButtons(float? scrollPosition, CancellationToken newerFill)
    {
        await _toggleBar.SetButtons([.. nodes]);
        newerFill.ThrowIfCancellationRequested();
        _toggleBar.Show();
        if (scrollPosition is { } first) _toggleBar.ScrollPosition = first;
        // The selector goes to where the layout has put the button by then.
        await Waits.Frames(2, newerFill);
        SetSelected(selected);
        if (scrollPosition is { } left) _toggleBar.ScrollPosition = left;
    }
}
