/*
 * Shows the page number with a bar, and moves between slides. The two widgets don't know each
 * other, so their owner keeps them in step: the pager counts from 1, the slider from 0. The pager
 * steps its own animation in OnUpdate, while the slides are moved by tweens. The pager needs its
 * total before its current page, since the bar's value is computed from both.
 */
using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Where one is among the pages, such as "01" of "04".</summary>
public sealed class PagerWidget : Widget
{
    private const float Duration = 0.25f;

    [Authored] public Slider _slider = null!;
    [Authored] public Text _currentPage = null!;
    [Authored] public Text _maxPages = null!;

    private readonly FloatAnimation sliderValueAnimation = new();
    private int currentPageIndex;
    /// <summary>
    /// Starting at 1 keeps the divisions below valid before a total is set.
    /// </summary>
    private int maxPagesCount = 1;

    public int MaxPagesCount
    {
        get => maxPagesCount;
        // Only the label changes here; the bar takes up the new total at the next page change or
        // reset.
        set => _maxPages.Content = TwoDigits(maxPagesCount = value);
    }

    /// <summary>The first page is 1.</summary>
    public int CurrentPageIndex
    {
        get => currentPageIndex;
        set
        {
            _currentPage.Content = TwoDigits(currentPageIndex = value);
            // Page 2 of 4 moves the bar to 0.5; the cast avoids integer division. It starts from
            // the bar's present value, so a change halfway doesn't jump.
            sliderValueAnimation.Animate(_slider.Value, (float)value / maxPagesCount, Duration);
        }
    }

    public void ResetPager()
    {
        // Stopped first, or the next OnUpdate would overwrite the value set below.
        sliderValueAnimation.Stop();
        _currentPage.Content = TwoDigits(currentPageIndex = 1);
        _slider.SetSilently(1f / maxPagesCount);
    }

    protected override void OnUpdate()
    {
        if (!sliderValueAnimation.IsRunning) return;
        sliderValueAnimation.UpdateAnimation(Clock.Delta);
        // The last step clears IsRunning but still gets here, so the end value reaches the bar.
        _slider.SetSilently(sliderValueAnimation.AnimatedValue);
    }

    private static string TwoDigits(int number) => number.ToString("00", CultureInfo.InvariantCulture);
}

/// <summary>Slides of which one is seen; the others wait beside it.</summary>
public sealed class TutorialSliderWidget : Widget
{
    private const float HiddenSlideOpacity = 0, LeavingSlideOpacity = 0.3f, Duration = 0.25f;
    /// <summary>
    /// X is how far a waiting slide stands aside, with its sign flipped for the other side. Y is
    /// shared by the visible slide too.
    /// </summary>
    private static readonly Vector2 HiddenSlidePosition = new(326.92f, -6.526794f);

    [Authored] public Node[] _slides = [];

    /// <summary>
    /// Both arrays run parallel to _slides and are empty until OnWidgetInitialized has filled them.
    /// </summary>
    private RectTransform[] rectsOfTheSlides = [];
    private CanvasGroup[] canvasGroupsOfTheSlides = [];

    public int SlidesCount => _slides.Length;

    public int CurrentSlideIndex { get; private set; }

    public override void OnWidgetInitialized()
    {
        rectsOfTheSlides = [.. _slides.Select(slide => slide.Rect!)];
        canvasGroupsOfTheSlides = [.. _slides.Select(slide => slide.GetOrAdd<CanvasGroup>())];
        ResetSlider();
    }

    public void ResetSlider()
    {
        CurrentSlideIndex = 0;
        for (var i = 0; i < _slides.Length; i++)
        {
            // A tween still running would pull the slide away from the position and opacity set
            // below.
            rectsOfTheSlides[i].KillTweens();
            canvasGroupsOfTheSlides[i].KillTweens();
            rectsOfTheSlides[i].AnchoredPosition = i == 0 ? HiddenSlidePosition with { X = 0 } : HiddenSlidePosition;
            canvasGroupsOfTheSlides[i].Alpha = i == 0 ? 1 : HiddenSlideOpacity;
        }
    }

    public void ShowNext() => Slide(CurrentSlideIndex + 1, -HiddenSlidePosition.X);

    public void ShowPrevious() => Slide(CurrentSlideIndex - 1, HiddenSlidePosition.X);

    /// <summary>
    /// The old slide leaves the same way as in ShowNext, even when the index is lower.
    /// </summary>
    public void ShowIndex(int index) => Slide(index, -HiddenSlidePosition.X);

    /// <summary>The next slide comes where this one goes, without moving.</summary>
    public void FadeInNext()
    {
        if (CurrentSlideIndex + 1 >= SlidesCount) return;
        canvasGroupsOfTheSlides[CurrentSlideIndex].TweenAlpha(0, Duration);
        CurrentSlideIndex++;
        var rect = rectsOfTheSlides[CurrentSlideIndex];
        // Ends a move that could carry the slide away from X 0 again.
        rect.KillTweens();
        rect.AnchoredPosition = rect.AnchoredPosition with { X = 0 };
        canvasGroupsOfTheSlides[CurrentSlideIndex].TweenAlpha(1, Duration);
    }

    private void Slide(int to, float outTo)
    {
        // Out-of-range targets are ignored, so ShowNext on the last slide and ShowPrevious on the
        // first do nothing.
        if (to < 0 || to >= SlidesCount || to == CurrentSlideIndex) return;
        // Number and person change at once: already in the next picture they no longer stand with the old title.
        canvasGroupsOfTheSlides[CurrentSlideIndex].Alpha = LeavingSlideOpacity;
        // Must come before the index changes, as it moves the old slide. For ShowNext that one
        // goes to -326.92 and the new one starts at 326.92.
        Move(CurrentSlideIndex, outTo, HiddenSlideOpacity);
        CurrentSlideIndex = to;
        // It comes from the side to which the other one doesn't go.
        rectsOfTheSlides[to].AnchoredPosition = rectsOfTheSlides[to].AnchoredPosition with { X = -outTo };
        Move(to, 0, 1);
    }

    private void Move(int slide, float x, float alpha)
    {
        // Old tweens go first so that two never drive the same property.
        rectsOfTheSlides[slide].KillTweens();
        canvasGroupsOfTheSlides[slide].KillTweens();
        rectsOfTheSlides[slide].TweenAnchoredX(x, Duration).With(Ease.OutSine);
        canvasGroupsOfTheSlides[slide].TweenAlpha(alpha, Duration).With(Ease.OutExpo);
    }
}
