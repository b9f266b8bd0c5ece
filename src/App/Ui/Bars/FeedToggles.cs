/*
 * Turns clicks on the tabs of a ScrollableToggleBar into events, and passes selection and
 * visibility on to that bar. Both components hook up the buttons by position in OnCreated. The
 * rankings one also restyles labels and resizes the selector's centre: a click and SetSelected
 * both lead to SetBoldAndAdjustSelectorSize, which relies on the labels gathered in OnCreated and
 * on the one highlighted last.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Bars;

/// <summary>The tabs of the home feed: All, For you, Trending. The feed decides which of them there are.</summary>
public sealed class FeedToggle : Component
{
    [Authored] public ScrollableToggleBar _scrollableToggleBar = null!;

    public event Action? AllClick;

    public event Action? ForYouClick;

    public event Action? TrendingClick;

    public int LastSelectedIndex => _scrollableToggleBar.LastSelectedIndex;

    public void SetSelected(int index) => _scrollableToggleBar.SetSelected(index);

    public void EnableButton(int index, bool enabled) => _scrollableToggleBar.ShowButton(index, enabled);

    protected override void OnCreated()
    {
        // The event is read at the click, so handlers added after creation count too.
        _scrollableToggleBar.Buttons[0].onClick.Add(() => CrashReporter.Guard(AllClick));
        _scrollableToggleBar.Buttons[1].onClick.Add(() => CrashReporter.Guard(ForYouClick));
        _scrollableToggleBar.Buttons[2].onClick.Add(() => CrashReporter.Guard(TrendingClick));
    }
}

/// <summary>Rate or Rankings: the chosen label stands out, and the selector is as wide as its tab.</summary>
public sealed class FeedToggleRankings : Component
{
    private const float nonActiveItemOpacity = 0.6f;
    private const float activeItemOpacity = 1;

    [Authored] public ScrollableToggleBar _scrollableToggleBar = null!;
    [Authored] public RectTransform _leftSelectorImageRT = null!;
    [Authored] public RectTransform _centerSelectorImageRT = null!;
    [Authored] public RectTransform _rightSelectorImageRT = null!;

    /// <summary>
    /// In the order of the buttons, with null for a tab without a label, so that indexes match.
    /// </summary>
    private readonly List<Text?> buttonTexts = [];
    private Text? prevHighlightedText;

    public event Action? RateClick;

    public event Action? LeaderBoardClick;

    public int LastSelectedIndex => _scrollableToggleBar.LastSelectedIndex;

    public void SetSelected(int index)
    {
        // The tabs have their widths after that.
        _scrollableToggleBar.SetSelected(index);
        SetBoldAndAdjustSelectorSize(index);
    }

    public void EnableButton(int index, bool enabled) => _scrollableToggleBar.ShowButton(index, enabled);

    public void SetBoldAndAdjustSelectorSize(int index)
    {
        // Before OnCreated the list is empty, so every index ends here.
        if (index < 0 || index >= buttonTexts.Count || _scrollableToggleBar.Buttons.ElementAtOrDefault(index) is not { } tab) return;
        SetSelectedItemTextBold(index);
        AdjustSelectorSize(tab.Node.Rect!.Size.X, _scrollableToggleBar.SelectorAnimationDuration);
    }

    public void SetSelectedItemTextBold(int index)
    {
        // The old label fades first, so choosing the same tab again leaves it strong.
        Mark(prevHighlightedText, StyleSheet.Body.Weight, nonActiveItemOpacity);
        prevHighlightedText = buttonTexts[index];
        Mark(prevHighlightedText, StyleSheet.Strong.Weight, activeItemOpacity);
    }

    public void AdjustSelectorSize(float newSize, float duration)
    {
        // With a tab of 106 and caps of 16 each, the centre becomes 74.
        var caps = _leftSelectorImageRT.Size.X + _rightSelectorImageRT.Size.X;
        // Otherwise a quick second choice would leave two tweens pulling at the same size.
        _centerSelectorImageRT.KillTweens();
        _centerSelectorImageRT.TweenSize(new(newSize - caps, _centerSelectorImageRT.SizeDelta.Y), duration);
    }

    protected override void OnCreated()
    {
        var tabs = _scrollableToggleBar.Buttons;
        tabs[0].onClick.Add(() => Choose(0, RateClick));
        tabs[1].onClick.Add(() => Choose(1, LeaderBoardClick));
        foreach (var tab in tabs)
        {
            var text = tab.Node.GetBelow<Text>(includeInactive: true);
            buttonTexts.Add(text);
            // The first label is skipped, as it is highlighted right after the loop.
            if (buttonTexts.Count > 1) Mark(text, StyleSheet.Body.Weight, nonActiveItemOpacity);
        }
        SetSelectedItemTextBold(0);
    }

    private void Choose(int index, Action? clicked) => CrashReporter.Guard(() =>
    {
        // Comes before the event, so the tab is marked even when a handler throws.
        SetBoldAndAdjustSelectorSize(index);
        clicked?.Invoke();
    });

    private static void Mark(Text? text, int weight, float opacity)
    {
        if (text != null) (text.Weight, text.Color) = (weight, text.Color.WithAlpha(opacity));
    }
}
