using System.Collections;
using System.Globalization;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A button that takes its colours whenever it appears.</summary>
public class TheamedMoxarisButton : MoxarisButton
{
    [Authored] public Graphic? _background;
    [Authored] public Graphic? _icon;
    [Authored] public Text? _text;
    [Authored] public Color BackgroundColor = Color.White;
    [Authored] public Color IconColor = Color.White;
    [Authored] public Color TextColor = Color.White;

    protected override void OnEnabled()
    {
        if (_background != null) _background.Color = BackgroundColor;
        if (_icon != null) _icon.Color = IconColor;
        if (_text != null) _text.Color = TextColor;
        base.OnEnabled();
    }
}

/// <summary>Can show that there is something new. Pressing it takes the dot away.</summary>
public sealed class TheamedButtonWithRedDot : TheamedMoxarisButton
{
    [Authored] public Graphic? _redDot;

    public void ShowRedDot() => SetDot(true);

    public void HideRedDot() => SetDot(false);

    public override void OnPointerClick(PointerEvent e)
    {
        HideRedDot();
        base.OnPointerClick(e);
    }

    protected override void OnEnabled()
    {
        HideRedDot();
        base.OnEnabled();
    }

    private void SetDot(bool value)
    {
        if (_redDot != null) _redDot.Node.IsActive = value;
    }
}

public class TheamedFloatingButton : FloatingButton
{
    [Authored] public Graphic _background = null!;
    [Authored] public Graphic _icon = null!;
    [Authored] public Color BackgroundColor = Color.White;
    [Authored] public Color IconColor = Color.White;

    protected override void OnEnabled()
    {
        (_background.Color, _icon.Color) = (BackgroundColor, IconColor);
        base.OnEnabled();
    }
}

/// <summary>Likes something and takes it back, and counts along.</summary>
public sealed class LikeButton : TheamedFloatingButton
{
    [Authored] public Text _likesCountText = null!;
    [Authored] public Color TextColor = Color.White;

    public decimal LikesCount { get; private set; }

    /// <summary>At most four digits: 999, 1.3K, 1.23M, 1.235B.</summary>
    public static string FormatBigNumbers(decimal number)
    {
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
        IsSelected = !IsSelected;
        SetLikesCount(LikesCount + (IsSelected ? 1 : -1));
        return DoingButtonClickAnimation();
    }
}
