/*
 * Slides a panel between two heights and remembers in isOpened which way it was last sent, so that
 * repeated calls to Open or Close do nothing.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>A panel at the lower edge that slides in and out.</summary>
public class SlidingPopupWidget : Widget
{
    private const float Duration = 0.25f;

    [Authored] public float HiddenY = -1000, ShownY = -448.5f;

    private bool isOpened;

    public async void Open()
    {
        if (isOpened) return;
        (Node.IsActive, isOpened) = (true, true);
        await RectTransform.TweenAnchoredY(ShownY, Duration).With(Ease.OutSine);
    }

    public async void Close()
    {
        if (!isOpened) return;
        isOpened = false;
        await RectTransform.TweenAnchoredY(HiddenY, Duration).With(Ease.InSine);
        // Open may have been called while the slide ran; it sets isOpened again, and the panel
        // then has to stay active.
        if (!isOpened) Hide();
    }

    public void Hide() => (isOpened, Node.IsActive) = (false, false);

    public virtual void HideImmediate()
    {
        if (!isOpened) return;
        RectTransform.KillTweens();
        (isOpened, RectTransform.AnchoredPosition) = (false, RectTransform.AnchoredPosition with { Y = HiddenY });
    }
}
