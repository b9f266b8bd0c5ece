/*
 * Buttons whose look follows the pointer and comes from settings assets, and a component that
 * slides a button while it is pressed. ThemedButton turns pointer events and changes of
 * interactability into one of the states its subclass lists in States, and the subclass paints
 * that in Apply. LinkButton and MobileButton override UpdateButton to set their sizes first and
 * then call the base, which paints the resting state and sets the words. That order matters,
 * because Apply computes from the frame size that was just set. LinkButton also picks its theme
 * there, so UpdateButton has to run before its first Apply.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Themes;

/// <summary>Moves a button aside while it is pressed.</summary>
public sealed class ButtonAnimator : Component, IPointerDown, IPointerUp
{
    [Authored] public RectTransform buttonRectTransform = null!;
    [Authored] public Vector2 offset = new(10, -10);
    [Authored] public float duration = 0.2f;
    [Authored] public Ease easeType = Ease.InOutQuad;

    /// <summary>
    /// Read once in OnStart. Both moves are measured from it and not from the current position, so
    /// quick presses don't add up their offsets.
    /// </summary>
    private Vector2 originalPosition;
    private Tween? activeTween;

    public void OnPointerDown(PointerEvent e) => MoveTo(originalPosition + offset);

    public void OnPointerUp(PointerEvent e) => MoveTo(originalPosition);

    protected override void OnStart() => originalPosition = buttonRectTransform.AnchoredPosition;

    private void MoveTo(Vector2 place)
    {
        // A release can come before the press has finished moving. Without this, two tweens would
        // write the same position at once.
        activeTween?.Kill();
        activeTween = buttonRectTransform.TweenAnchoredPosition(place, duration).With(easeType);
    }
}

/// <summary>A button whose look follows the pointer. Its sizes and colours come from settings.</summary>
public abstract class ThemedButton<TState> : Button where TState : struct, Enum
{
    [Authored] public string ButtonText = "";
    [Authored] public RectTransform outerFrameTransform = null!;
    [Authored] public Graphic outerFrameImage = null!;
    [Authored] public Text text = null!;

    /// <summary>
    /// Says which state to paint in each situation. Two situations may share a state, as Hover and
    /// Pressed do in LinkButton.
    /// </summary>
    protected abstract (TState Default, TState Hover, TState Pressed, TState Disabled) States { get; }

    /// <summary>
    /// Brings the look in line with the fields. Nothing here watches them, so call it after
    /// changing ButtonText, the size or the theme.
    /// </summary>
    public virtual void UpdateButton()
    {
        Apply(IsInteractable ? States.Default : States.Disabled);
        text.Content = ButtonText;
    }

    public override void OnPointerEnter(PointerEvent e)
    {
        base.OnPointerEnter(e);
        ApplyIfEnabled(States.Hover);
    }

    public override void OnPointerExit(PointerEvent e)
    {
        base.OnPointerExit(e);
        ApplyIfEnabled(States.Default);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        ApplyIfEnabled(States.Pressed);
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        // Goes to Default even if the pointer is still over the button; Hover returns with the
        // next enter.
        ApplyIfEnabled(States.Default);
    }

    /// <summary>
    /// Paints one state completely, since it isn't told which state came before.
    /// </summary>
    protected abstract void Apply(TState state);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Calls Apply directly, because ApplyIfEnabled would drop the Disabled state just when it
        // is needed.
        InteractableChanged.Add(isOn => Apply(isOn ? States.Default : States.Disabled));
    }

    /// <summary>
    /// Keeps the Disabled look in place when the pointer moves over or presses a button that isn't
    /// interactable.
    /// </summary>
    private void ApplyIfEnabled(TState state)
    {
        if (IsInteractable) Apply(state);
    }
}

/// <summary>
/// Holds four values for each size, of which SetSize takes one group. The text offset becomes the
/// horizontal position of the words.
/// </summary>
public sealed class LinkButtonSizes : DataAsset
{
    public Vector2 Large, Medium, Small;
    public float LargeArrowOffset, LargeFontSize, LargeTextOffset;
    public float MediumArrowOffset, MediumFontSize, MediumTextOffset;
    public float SmallArrowOffset, SmallFontSize, SmallTextOffset;
}

/// <summary>
/// Colours and arrow positions for one size of link. The text colour also paints the arrow, and a
/// larger arrow position moves it further right.
/// </summary>
public sealed class LinkButtonTheme : DataAsset
{
    public Color defaultOuterFrame, defaultTextColor, hoverOuterFrame, hoverTextColor, disabledOuterFrame, disabledTextColor;
    public float defaultArrowPosition, hoverArrowPosition, disabledArrowPosition;
}

/// <summary>Words with an arrow that moves when one points at them.</summary>
public sealed class LinkButton : ThemedButton<LinkButton.ButtonState>
{
    /// <summary>One for each size.</summary>
    [Authored] public List<LinkButtonTheme> themes = [];
    [Authored] public ButtonSize buttonSize;
    [Authored] public LinkButtonSizes sizes = null!;
    [Authored] public RectTransform arrowTransform = null!;
    [Authored] public Graphic arrowImage = null!;

    private LinkButtonTheme currentTheme = null!;
    /// <summary>
    /// How far the arrow is set back from half the frame's width. SetSize replaces the 14 with the
    /// value for the chosen size.
    /// </summary>
    private float arrowOffset = 14;

    public enum ButtonState { Default = 0, Hover = 1, Disabled = 2 }

    /// <summary>
    /// The numbers are indices into themes, so the list must run Large, Medium, Small, and a new
    /// size needs an entry there and a case in SetSize.
    /// </summary>
    public enum ButtonSize { Large = 0, Medium = 1, Small = 2 }

    /// <summary>
    /// A link has no look of its own for being pressed, so it keeps that of Hover.
    /// </summary>
    protected override (ButtonState Default, ButtonState Hover, ButtonState Pressed, ButtonState Disabled) States =>
        (ButtonState.Default, ButtonState.Hover, ButtonState.Hover, ButtonState.Disabled);

    public override void UpdateButton()
    {
        // Size and theme come before the base call, whose Apply reads the frame's width,
        // arrowOffset and currentTheme.
        SetSize(buttonSize);
        currentTheme = themes[(int)buttonSize];
        base.UpdateButton();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Sets currentTheme, which is null until then, so that later pointer events find a theme
        // to paint with.
        UpdateButton();
    }

    protected override void Apply(ButtonState state)
    {
        var (frame, ink, arrow) = state switch
        {
            ButtonState.Default => (currentTheme.defaultOuterFrame, currentTheme.defaultTextColor, currentTheme.defaultArrowPosition),
            ButtonState.Hover => (currentTheme.hoverOuterFrame, currentTheme.hoverTextColor, currentTheme.hoverArrowPosition),
            ButtonState.Disabled => (currentTheme.disabledOuterFrame, currentTheme.disabledTextColor, currentTheme.disabledArrowPosition),
            _ => throw new ArgumentOutOfRangeException(nameof(state)),
        };
        (outerFrameImage.Color, text.Color, arrowImage.Color) = (frame, ink, ink);
        // Measured from half the width, so the arrow keeps its distance to the edge at each size.
        // With a width of 200, an offset of 14 and a theme position of 4 it lands at 100 - 14 + 4
        // = 90.
        arrowTransform.AnchoredPosition = new(outerFrameTransform.SizeDelta.X * 0.5f - arrowOffset + arrow, 0);
    }

    /// <summary>
    /// Must run before Apply, which places the arrow by the frame size and arrowOffset stored here.
    /// </summary>
    private void SetSize(ButtonSize size)
    {
        (outerFrameTransform.SizeDelta, arrowOffset, text.Size, var textOffset) = size switch
        {
            ButtonSize.Large => (sizes.Large, sizes.LargeArrowOffset, sizes.LargeFontSize, sizes.LargeTextOffset),
            ButtonSize.Medium => (sizes.Medium, sizes.MediumArrowOffset, sizes.MediumFontSize, sizes.MediumTextOffset),
            ButtonSize.Small => (sizes.Small, sizes.SmallArrowOffset, sizes.SmallFontSize, sizes.SmallTextOffset),
            _ => throw new ArgumentOutOfRangeException(nameof(size)),
        };
        text.Rect.AnchoredPosition = new(textOffset, 0);
    }
}

/// <summary>
/// Sizes of the outer frame. The inner one has no entry, as Apply derives it from the outer frame
/// and the outline width.
/// </summary>
public sealed class MobileButtonSizes : DataAsset
{
    public Vector2 XL, Large, Medium;
}

/// <summary>
/// Colours and outline widths for one grade. An outline width is the whole difference between the
/// two frames, so with a centred inner frame a width of 4 shows as 2 on each side.
/// </summary>
public sealed class MobileButtonTheme : DataAsset
{
    public Color defaultOuterFrame, defaultInnerFrame, defaultTextColor, hoverOuterFrame, hoverInnerFrame, hoverTextColor;
    public Color selectedOuterFrame, selectedInnerFrame, selectedTextColor, disabledOuterFrame, disabledInnerFrame, disabledTextColor;
    public float defaultOutlineWidth, hoverOutlineWidth, selectedOutlineWidth, disabledOutlineWidth;
}

/// <summary>A framed button in three grades of importance.</summary>
public sealed class MobileButton : ThemedButton<MobileButton.ButtonState>
{
    [Authored] public ButtonTheme buttonTheme;
    [Authored] public ButtonSize buttonSize;
    [Authored] public MobileButtonSizes sizes = null!;
    [Authored] public RectTransform innerFrameTransform = null!;
    [Authored] public Graphic innerFrameImage = null!;
    [Authored] public List<MobileButtonTheme> themes = [];

    /// <summary>
    /// The numbers are indices into themes, so the list must run Primary, Secondary, Tertiary.
    /// </summary>
    public enum ButtonTheme { Primary = 0, Secondary = 1, Tertiary = 2 }

    public enum ButtonState { Default = 0, Hover = 1, Selected = 2, Disabled = 3 }

    public enum ButtonSize { XL = 0, Large = 1, Medium = 2 }

    /// <summary>
    /// Selected is the look while the button is held down; it doesn't last after the release.
    /// </summary>
    protected override (ButtonState Default, ButtonState Hover, ButtonState Pressed, ButtonState Disabled) States =>
        (ButtonState.Default, ButtonState.Hover, ButtonState.Selected, ButtonState.Disabled);

    public override void UpdateButton()
    {
        // Both frames get the full size here, and the base call then shrinks the inner one through
        // Apply, so it has to come last.
        outerFrameTransform.SizeDelta = innerFrameTransform.SizeDelta = buttonSize switch
        {
            ButtonSize.XL => sizes.XL,
            ButtonSize.Large => sizes.Large,
            ButtonSize.Medium => sizes.Medium,
            _ => throw new InvalidOperationException("There is no such size."),
        };
        base.UpdateButton();
    }

    protected override void Apply(ButtonState state)
    {
        // Looked up at each call, so a changed buttonTheme shows with the next state, while a
        // changed buttonSize waits for UpdateButton.
        var theme = themes[(int)buttonTheme];
        (outerFrameImage.Color, innerFrameImage.Color, text.Color, var outline) = state switch
        {
            ButtonState.Default => (theme.defaultOuterFrame, theme.defaultInnerFrame, theme.defaultTextColor, theme.defaultOutlineWidth),
            ButtonState.Hover => (theme.hoverOuterFrame, theme.hoverInnerFrame, theme.hoverTextColor, theme.hoverOutlineWidth),
            ButtonState.Selected => (theme.selectedOuterFrame, theme.selectedInnerFrame, theme.selectedTextColor, theme.selectedOutlineWidth),
            ButtonState.Disabled => (theme.disabledOuterFrame, theme.disabledInnerFrame, theme.disabledTextColor, theme.disabledOutlineWidth),
            _ => throw new ArgumentOutOfRangeException(nameof(state)),
        };
        // Starts from the outer frame and not from the inner frame's own size, or it would shrink
        // with each change of state. An outer frame of 300 by 80 with an outline of 4 gives 296 by
        // 76.
        innerFrameTransform.SizeDelta = outerFrameTransform.SizeDelta - new Vector2(outline);
    }
}
