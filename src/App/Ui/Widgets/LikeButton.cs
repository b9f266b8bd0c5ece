/*
 * Shows a like count and keeps it in step with the button's selected state. A click flips the
 * state and moves the count by one before the shared click animation begins, while code that
 * already knows the numbers sets them through SetLikesCount and SetLikedState.
 */
using System.Collections;
using System.Globalization;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Likes something and takes it back, and counts along.</summary>
public sealed class LikeButton : TheamedFloatingButton
{
    [Authored] public Text _likesCountText = null!;
    [Authored] public Color TextColor = Color.White;

    public decimal LikesCount { get; private set; }

    /// <summary>At most four digits: 999, 1.3K, 1.23M, 1.235B.</summary>
    public static string FormatBigNumbers(decimal number)
    {
        // The size without its sign picks the unit. 1250 becomes 1.25 and, rounded half away from
        // zero, 1.3K; -1500 becomes -1.5K.
        var (divisor, format) = Math.Abs(number) switch
        {
            > 999_999_999 => (1_000_000_000m, "0.###B"),
            > 999_999 => (1_000_000m, "0.##M"),
            > 999 => (1_000m, "0.#K"),
            _ => (1m, "0"),
        };
        return (number / divisor).ToString(format, CultureInfo.InvariantCulture);
    }

    public void SetLikesCount(decimal count)
    {
        LikesCount = Math.Max(count, 0);
        _likesCountText.Content = FormatBigNumbers(LikesCount);
    }

    public void SetLikedState(bool liked)
    {
        IsSelected = liked;
        SetButtonSelected(liked);
    }

    public void ApplyClickAnimation() => StartRoutine(DoingClickAnimation());

    protected override void OnEnabled()
    {
        _likesCountText.Color = TextColor;
        base.OnEnabled();
    }

    protected override IEnumerator DoingClickAnimation()
    {
        // Runs as soon as the method is called, since it has no yield of its own, so a click
        // raised after the animation finds the new count.
        IsSelected = !IsSelected;
        SetLikesCount(LikesCount + (IsSelected ? 1 : -1));
        return DoingButtonClickAnimation();
    }
}
