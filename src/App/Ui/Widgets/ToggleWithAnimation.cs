/*
 * Makes a button for each label from a template and moves a marker to the chosen one. Presses and
 * outside callers meet in SelectOption, which stores the index, tells listeners if asked to and
 * then moves the marker. MoveMarker reads the stored index and does nothing while the node is
 * inactive, so OnEnabled places the marker afresh. SetOptions has to come first, as there are no
 * buttons before it.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A row of words of which one is chosen. The mark behind it slides along.</summary>
public sealed class ToggleWithAnimation : Component
{
    [Authored] public ToggleWithAnimationOptionButton optionButtonTemplate = null!;
    [Authored] public RectTransform selectionMarker = null!;
    [Authored] public float markerTransitionDuration = 0.25f;

    private ToggleWithAnimationOptionButton[] buttons = [];

    public event Action<int>? OptionSelected;

    public int SelectedOptionIndex { get; private set; }

    /// <summary>
    /// Throws while there are no buttons, so it may be read only after SetOptions was given labels.
    /// </summary>
    public string SelectedOptionLabel => buttons[SelectedOptionIndex].Label;

    /// <summary>An empty list changes nothing.</summary>
    public void SetOptions(IReadOnlyList<string>? labels)
    {
        if (labels is not { Count: > 0 }) return;
        foreach (var button in buttons) button.Node.DestroyImmediate();
        buttons = [.. labels.Select((label, index) =>
        {
            // The copies stand beside the template under the same parent. The template is not in
            // the buttons array and so outlives the next SetOptions.
            var node = optionButtonTemplate.Node.Copy(optionButtonTemplate.Node.Parent);
            (node.Name, node.IsActive) = (label, true);
            var button = node.Get<ToggleWithAnimationOptionButton>()!;
            button.Set(index, label);
            button.Clicked += OnButtonClicked;
            return button;
        })];
        // Back to the first option without raising OptionSelected; a caller that depends on the
        // event has to treat this choice itself.
        SelectedOptionIndex = 0;
        PlaceMarkerAsync().Forget();
    }

    public void SelectOption(int optionIndex, bool notifyOptionSelected, bool animatedTransition)
    {
        if (optionIndex < 0 || optionIndex >= buttons.Length) return;
        // Stored before the event, so that listeners read the new index and a nested SelectOption
        // is not undone afterwards. Choosing the same option again still notifies.
        SelectedOptionIndex = optionIndex;
        if (notifyOptionSelected) OptionSelected?.Invoke(optionIndex);
        // Whoever was told may have chosen another one.
        MoveMarker(animatedTransition);
    }

    protected override void OnEnabled() => PlaceMarkerAsync().Forget();

    /// <summary>
    /// The marker may stop halfway; the next OnEnabled puts it in its place without animation.
    /// </summary>
    protected override void OnDisabled() => selectionMarker.KillTweens();

    // With two options, any press changes to the other one.
    private void OnButtonClicked(int index) =>
        SelectOption(buttons.Length == 2 && index == SelectedOptionIndex ? 1 - index : index, notifyOptionSelected: true, animatedTransition: true);

    private async Task PlaceMarkerAsync()
    {
        // The buttons have their places after the next layout.
        await Waits.NextFrame();
        // The component may have been destroyed during the frame that was waited for.
        if (this.IsAlive()) MoveMarker(isAnimated: false);
    }

    private void MoveMarker(bool isAnimated)
    {
        if (!Node.IsActiveInHierarchy || buttons.Length == 0) return;
        selectionMarker.KillTweens();
        var (goal, duration) = (buttons[SelectedOptionIndex].RectTransform, isAnimated ? markerTransitionDuration : 0);
        var (x, size) = (goal.Node.LocalPosition.X, selectionMarker.SizeDelta with { X = goal.Rect.Width });
        if (isAnimated)
        {
            selectionMarker.TweenSize(size, duration).With(Ease.InOutSine);
            // Only X is animated. PutMarker reads the other coordinates anew at each step and
            // leaves them as they are.
            Tweens.Value(() => selectionMarker.Node.LocalPosition.X, PutMarker, x, duration, selectionMarker).With(Ease.InOutSine);
        }
        else
        {
            selectionMarker.SizeDelta = size;
            PutMarker(x);
        }
    }

    private void PutMarker(float x) => selectionMarker.Node.LocalPosition = selectionMarker.Node.LocalPosition with { X = x };
}

/// <summary>One word of the row, as wide as it needs to be.</summary>
public sealed class ToggleWithAnimationOptionButton : Component
{
    [Authored] public Button button = null!;
    [Authored] public Text text = null!;
    [Authored] public float horizontalMargin = 16;

    public event Action<int>? Clicked;

    public int Index { get; private set; }

    public string Label { get; private set; } = "";

    public RectTransform RectTransform => Node.Rect!;

    public void Set(int index, string label)
    {
        (Index, Label, text.Content) = (index, label, label);
        // Measured after the new text was set: a word 50 wide with a margin of 16 asks for 82.
        Node.GetOrAdd<LayoutElement>().PreferredWidth = text.PreferredWidth + 2 * horizontalMargin;
    }

    /// <summary>
    /// Index is read at the press, so this may be registered before Set has run.
    /// </summary>
    protected override void OnCreated() => button.Clicked.Add(() => Clicked?.Invoke(Index));
}
