/*
 * Switches a chip between icon with title and title with percentage, by moving the title and
 * fading the other parts. OnCreated notes the frame's colour, connects the button and puts the
 * chip in its collapsed look. From then on Tap, Expand and Collapse change IsTagged and IsExpanded
 * first and then the look, through Show and ResetTag. Only Tap leads to TagClicked; Expand and
 * Collapse are for the chip's owner and raise nothing.
 */
using System.Numerics;
using System.Globalization;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>
/// The chip of a kind of tag. Collapsed it shows icon and title; once the user has rated, the title moves over and a bar
/// and a number tell how many share that view.
/// </summary>
public sealed class Tag : Component
{
    public const float Height = 36;
    private const float AnimationDuration = 0.17f;

    [Authored] public MoxarisButton _button = null!;
    [Authored] public Panel _frame = null!;
    [Authored] public Color _selectedColor;
    [Authored] public RawImage _gradient = null!;
    [Authored] public CanvasGroup _gradientGroup = null!;
    [Authored] public Text _title = null!;
    [Authored] public Text _percentageText = null!;
    [Authored] public CanvasGroup _percentageGroup = null!;
    [Authored] public Image _icon = null!;
    [Authored] public CanvasGroup _iconGroup = null!;
    [Authored] public float _spacerSize = 9.2f;
    [Authored] public float _iconAndTextOffset = 7;

    /// <summary>Whether a rating can be taken back here.</summary>
    [Authored] public bool ClickableWhenExpandedOrTagged = true;

    /// <summary>Always wears its colours, with icon and title in the middle; a tap changes nothing.</summary>
    [Authored] public bool DisplayOnly;

    /// <summary>Follows its title in width.</summary>
    [Authored] public bool AutoFit = true;

    private Material? material;
    /// <summary>
    /// The frame's colour while not selected, read from the frame in OnCreated; ResetTag and
    /// SetSelected go back to it.
    /// </summary>
    private Color frameColor;
    private float offset;

    /// <summary>The user tapped it: whether it is tagged now.</summary>
    public event Action<bool>? TagClicked;

    public string TagType { get; set; } = "";

    public string Title => _title.Content;

    public float Percentage { get; private set; }

    /// <summary>
    /// Becomes true by a tap on this chip, while IsExpanded comes from Expand. Both are true when
    /// the owner expands a chip that was tapped.
    /// </summary>
    public bool IsTagged { get; private set; }

    public bool IsExpanded { get; private set; }

    public bool IsSelected { get; private set; }

    /// <summary>Width beyond what the content needs.</summary>
    public float Offset
    {
        get => offset;
        set
        {
            offset = value;
            UpdateWidth();
        }
    }

    public Vector2 TagSize => new(ContentWidth + offset, Node.Rect!.Size.Y);

    public Vector2 TagPosition => Node.Rect!.AnchoredPosition;

    /// <summary>
    /// The number counts with the width of its rect, not of its text, so the chip stays as wide
    /// when the number changes. With the default spacings, a title of 60 and a number of 40 need 60
    /// + 40 + 2 * (9.2 + 7) = 132.4.
    /// </summary>
    private float ContentWidth => _title.PreferredWidth + _percentageText.Rect.Size.X + 2 * (_spacerSize + _iconAndTextOffset);

    /// <summary>With the gap between it and the title.</summary>
    private float IconWidth => _icon.Rect.Size.X + _iconAndTextOffset;

    private Material Material => material ??= _gradient.Material = new(Shader.Get("Custom/FilledChip"));

    public void SetTitle(string title)
    {
        _title.Content = title;
        if (AutoFit) UpdateWidth();
        if (DisplayOnly) CenterIconAndTitle();
    }

    /// <summary>From 0 to 100.</summary>
    public void SetPercentage(float percentage)
    {
        Percentage = Math.Clamp(percentage, 0, 100);
        // The cast cuts the decimals off while the fill keeps them: 66.9 reads 66% and fills
        // 0.669.
        _percentageText.Content = string.Create(CultureInfo.InvariantCulture, $"{(int)Percentage}%");
        Material.Properties.SetFloat("_Fill", Percentage / 100);
    }

    public void SetProgressColors(Color colorA, Color colorB)
    {
        Material.Properties.SetColor("_ColorA", colorA);
        Material.Properties.SetColor("_ColorB", colorB);
    }

    public void SetBlendWidth(float width) => Material.Properties.SetFloat("_BlendWidth", width);

    public void SetIconTexture(Sprite? sprite)
    {
        _icon.Sprite = sprite;
        _icon.Enabled = sprite != null;
        if (DisplayOnly) CenterIconAndTitle();
    }

    public void SetPosition(float x, float y) => Node.Rect!.AnchoredPosition = new(x, y);

    /// <summary>Also where a layout places the chip.</summary>
    public void SetWidth(int width)
    {
        Node.Rect!.SetSize(0, width);
        Node.GetOrAdd<LayoutElement>().PreferredWidth = width;
    }

    public void UpdateWidth() => Node.Rect!.SetSize(0, TagSize.X);

    public void SetSelected(bool value)
    {
        IsSelected = value;
        ColorFrame(value ? _selectedColor : frameColor, immediate: true);
    }

    public void Expand(bool immediate = false)
    {
        if (IsExpanded) return;
        IsExpanded = true;
        Show(isRated: true, immediate);
        if (!ClickableWhenExpandedOrTagged) _button.SetButtonEnabled(false);
    }

    public void Collapse(bool immediate = false)
    {
        if (!IsExpanded && !IsTagged) return;
        (IsExpanded, IsTagged) = (false, false);
        ResetTag(immediate);
    }

    /// <summary>Back to icon and title.</summary>
    public void ResetTag(bool immediate = false)
    {
        // Expand or Tap may have disabled the button. The flags IsExpanded and IsTagged are left
        // to the callers, which clear them first.
        _button.SetButtonEnabled(true);
        IsSelected = false;
        ColorFrame(frameColor, immediate);
        Show(isRated: false, immediate);
    }

    /// <summary>Shows all of the colours, on a chip that only displays.</summary>
    public void SetDisplayMode()
    {
        if (!DisplayOnly) return;
        SetPercentage(100);
        _gradientGroup.Alpha = 1;
    }

    public void CenterIconAndTitle()
    {
        _percentageGroup.Alpha = 0;
        var iconWidth = _icon.Enabled ? IconWidth : 0;
        // In a width of 150, with 27 for the icon and 60 for the title, the icon starts at 31.5.
        // In a width of 80 the half would be negative, so the icon starts at _spacerSize instead.
        var left = Math.Max((Node.Rect!.Size.X - iconWidth - _title.PreferredWidth) / 2, _spacerSize);
        _icon.Rect.AnchoredPosition = _icon.Rect.AnchoredPosition with { X = left };
        _title.Rect.AnchoredPosition = _title.Rect.AnchoredPosition with { X = left + iconWidth };
    }

    protected override void OnCreated()
    {
        // Must come before ResetTag, which paints the frame with this colour.
        frameColor = _frame.BorderColor;
        _button.onClick.Add(Tap);
        ResetTag(immediate: true);
        SetDisplayMode();
        if (DisplayOnly) Node.Rect!.SizeChanged += CenterIconAndTitle;
    }

    /// <summary>
    /// Goes by the field, because the property would make a material just to destroy it.
    /// </summary>
    protected override void OnDestroyed() => material?.Destroy();

    private void Tap()
    {
        if ((IsExpanded || IsTagged) && !ClickableWhenExpandedOrTagged) return;
        // A tap on an expanded chip takes the rating back, even when it was given with another
        // chip: both flags end up false and TagClicked reports false.
        if (IsExpanded)
        {
            IsExpanded = false;
            SetTagged(false);
            return;
        }
        SetTagged(!IsTagged);
        // IsTagged is read again, as a handler of TagClicked may have collapsed the chip
        // meanwhile.
        if (IsTagged && !DisplayOnly) ColorFrame(_selectedColor, immediate: false);
        if (IsTagged && !ClickableWhenExpandedOrTagged) _button.SetButtonEnabled(false);
    }

    private void SetTagged(bool value)
    {
        IsTagged = value;
        if (DisplayOnly) { }
        else if (value) Show(isRated: true, immediate: false);
        else ResetTag();
        CrashReporter.Guard(() => TagClicked?.Invoke(value));
    }

    private void Show(bool isRated, bool immediate)
    {
        // Room for the icon is kept even while it has no sprite, so the title needn't move when
        // one arrives. With an icon of 20 and the default spacings, the title stands at 9.2 + 20 +
        // 7 = 36.2 collapsed and at 9.2 rated.
        var titleX = _spacerSize + (isRated ? 0 : IconWidth);
        var time = immediate ? 0 : AnimationDuration;
        Fade(_iconGroup, isRated ? 0 : 1, time);
        Fade(_gradientGroup, isRated || DisplayOnly ? 1 : 0, time);
        Fade(_percentageGroup, isRated ? 1 : 0, time);
        // Here the title's place belongs to CenterIconAndTitle.
        if (DisplayOnly) return;
        _title.Rect.KillTweens();
        if (immediate) _title.Rect.AnchoredPosition = _title.Rect.AnchoredPosition with { X = titleX };
        else _title.Rect.TweenAnchoredX(titleX, time);
    }

    private static void Fade(CanvasGroup group, float alpha, float time)
    {
        group.KillTweens();
        if (time > 0) group.TweenAlpha(alpha, time);
        else group.Alpha = alpha;
    }

    private void ColorFrame(Color color, bool immediate)
    {
        _frame.KillTweens();
        Tweens.Value(() => _frame.BorderColor, value => _frame.BorderColor = value, color, immediate ? 0 : AnimationDuration, _frame);
    }
}
