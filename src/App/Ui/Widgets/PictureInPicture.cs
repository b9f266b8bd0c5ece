using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.Widgets;

public enum PictureInPictureSizeMode { Small = 0, Big = 1 }

/// <summary>Whose picture the window shows.</summary>
/// <param name="HoldWhole">The camera shows everything, also what is behind the screens, until that is let go.</param>
public sealed record PictureInPictureCameraProvider(Camera Camera, Func<Ref>? HoldWhole = null);

/// <summary>
/// A small window over the screens that shows the stage while something else is edited. It is dragged to a corner, or
/// tucked away beside one; big, it lets the avatar be turned.
/// </summary>
public sealed class PictureInPictureController : Component
{
    [Authored] public InteractionController? pipInteractionController;
    [Authored] public MoxarisButton changeSizeButton = null!;
    [Authored] public RectTransform changeSizeRT = null!;
    [Authored] public Graphic backgroundImage = null!;
    [Authored] public Icon iconImage = null!;
    [Authored] public string enlargeIcon = "open_in_full", shrinkIcon = "close_fullscreen";
    [Authored] public Color enlargeBGColor = Color.FromRgb(0x4B494A), enlargeIconColor = Color.White;
    [Authored] public Color shrinkBGColor = Color.White, shrinkIconColor = Color.Black;
    [Authored] public Vector2 bigButtonPosition = new(-27.5f), smallButtonPosition = new(-10);
    [Authored] public float iconTransitionTime = 0.5f;
    [Authored] public RectTransform canvasRT = null!;
    [Authored] public RectTransform pictureRT = null!;
    [Authored] public Panel previewImage = null!;
    [Authored] public RectTransform videoRT = null!;
    [Authored] public RawImage videoImage = null!;
    [Authored] public float padding = 25, resizeMultiplier = 2, peekabooDetectionMultiplier = 0.5f, hiddenPercentage = 0.75f;
    [Authored] public float CornerSmall = StyleSheet.SmallCorner, CornerBig = StyleSheet.CardCorner;
    [Authored] public float anchoringDuration = 0.25f, resizeDuration = 0.5f, showDuration = 0.75f;

    private Vector2 canvasSize, pictureSize, videoSize, lastPosition, dragOffset;
    private float barSpace, smallScale = 1;
    private PictureInPictureSizeMode currentSizeMode;
    private VideoTextureRenderer? picture;
    private Ref wholeView;
    private Tween? pictureTween, videoTween, anchoringTween;
    private bool isDragging, isTransitioning;

    public event Action<PictureInPictureSizeMode>? OnSizeModeChanged;

    /// <summary>Until it has shrunk away.</summary>
    public bool IsEnabled { get; private set; }

    /// <summary>For those who open and close it for others; the window itself doesn't look at it.</summary>
    public bool canBeDisabled { get; set; }

    private static InputProvider? Input => ServiceManager.TryGet<InputProvider>();

    /// <param name="room">How much a screen without the bar leaves free at its lower end, for the window to fill. 0 is the usual size above the bar.</param>
    public void Enable(float room = 0)
    {
        StopResizing();
        smallScale = room > 0 ? (room - 2 * padding) / pictureSize.Y : 1;
        canvasRT.OffsetMin = new(0, room > 0 ? 0 : barSpace);
        canvasSize = canvasRT.Rect.Size;
        // It may still be open, or on its way to close.
        changeSizeButton.onClick.Remove(ChangeSize);
        changeSizeButton.onClick.Add(ChangeSize);
        IsEnabled = true;
        pictureRT.AnchoredPosition = lastPosition;
        Node.MoveLast();
        if (pipInteractionController != null) pipInteractionController.Controllable = ServiceManager.TryGet<MoxariInteractionController>()?.Controllable;
        StartRender();
        previewImage.Node.IsActive = changeSizeRT.Node.IsActive = true;
        ScaleButton();
        SetSizeMode(PictureInPictureSizeMode.Small);
    }

    public void Disable()
    {
        if (!IsEnabled) return;
        changeSizeButton.onClick.RemoveAll();
        // Its last picture shrinks with it.
        picture?.CleanCamera();
        wholeView.Dispose();
        if (pipInteractionController != null)
        {
            pipInteractionController.SetEnabled(false);
            pipInteractionController.Controllable = null;
        }
        StopResizing();
        // It would stay large while the window shrinks.
        changeSizeRT.Node.IsActive = false;
        SetIsTransitioning(true);
        pictureTween = pictureRT.TweenSize(Vector2.Zero, showDuration);
        videoTween = videoRT.TweenSize(Vector2.Zero, showDuration).OnCompleted(() =>
        {
            SetIsTransitioning(false);
            IsEnabled = false;
            previewImage.Node.IsActive = false;
            StopRender();
        });
    }

    /// <summary>While it closes, the window isn't dragged.</summary>
    public void SetIsTransitioning(bool isTransitioning) => this.isTransitioning = isTransitioning;

    public void ChangeSize()
    {
        SetSizeMode(currentSizeMode == PictureInPictureSizeMode.Small ? PictureInPictureSizeMode.Big : PictureInPictureSizeMode.Small);
        OnSizeModeChanged?.Invoke(currentSizeMode);
    }

    public void SetSizeMode(PictureInPictureSizeMode mode)
    {
        StopResizing();
        var isBig = mode == PictureInPictureSizeMode.Big;
        currentSizeMode = mode;
        pipInteractionController?.SetEnabled(isBig);
        changeSizeButton.PressedBy(isBig ? [Key.Escape] : []);
        var scale = ScaleOf(mode);
        pictureTween = pictureRT.TweenSize(pictureSize * scale, resizeDuration);
        videoTween = videoRT.TweenSize(videoSize * scale, resizeDuration);
        iconImage.Symbol = isBig ? shrinkIcon : enlargeIcon;
        iconImage.TweenColor(isBig ? shrinkIconColor : enlargeIconColor, iconTransitionTime);
        backgroundImage.TweenColor(isBig ? shrinkBGColor : enlargeBGColor, iconTransitionTime);
        changeSizeRT.TweenAnchoredPosition(isBig ? bigButtonPosition : smallButtonPosition, iconTransitionTime);
        Tweens.Value(() => previewImage.CornerRadius, SetCorner, isBig ? CornerBig : CornerSmall, iconTransitionTime, previewImage);
        Place(allowPeekaboo: true, anchoringDuration);
    }

    public void StartRender()
    {
        StopRender();
        videoImage.Color = Color.White;
        if (ServiceManager.TryGet<PictureInPictureCameraProvider>() is not { } stage || !stage.Camera.IsAlive()) return;
        var size = videoSize * ScaleOf(PictureInPictureSizeMode.Big) * 2;
        picture = new(stage.Camera,
            new() { targetImage = videoImage, previewGroup = videoRT, videoGroup = videoRT, videoWidth = (int)size.X, videoHeight = (int)size.Y });
        wholeView = stage.HoldWhole?.Invoke() ?? default;
    }

    public void StopRender()
    {
        picture?.Dispose();
        wholeView.Dispose();
        (picture, videoImage.Color) = (null, Color.Clear);
    }

    /// <summary>Only the small window moves; in the big one the finger turns the avatar.</summary>
    public void BeginDrag()
    {
        if (!IsEnabled || isTransitioning || currentSizeMode != PictureInPictureSizeMode.Small
            || Input is not { } input || !input.CheckIfTapIsInRectTransform(videoRT)) return;
        isDragging = true;
        anchoringTween?.Kill();
        dragOffset = pictureRT.AnchoredPosition - Finger(input);
    }

    public void EndDrag()
    {
        if (!isDragging) return;
        isDragging = false;
        Place(allowPeekaboo: true, anchoringDuration);
    }

    /// <summary>The corner of the quadrant that the window was left in; far beyond it, most of the window goes off the side.</summary>
    internal Vector2 FindPlace(Vector2 position, Vector2 size, bool allowPeekaboo)
    {
        var side = position.X < 0 ? -1 : 1;
        // On the middle line the left side goes up and the right side down.
        var end = position.Y < 0 || position.Y == 0 && side > 0 ? -1 : 1;
        var corner = (canvasSize - size) / 2 - new Vector2(padding);
        var beyond = new Vector2(side * position.X, end * position.Y) - corner;
        if (allowPeekaboo && (beyond.X > size.X * peekabooDetectionMultiplier || beyond.Y > size.Y * peekabooDetectionMultiplier))
            corner.X += size.X * hiddenPercentage;
        return new(side * corner.X, end * corner.Y);
    }

    protected override void OnCreated()
    {
        ServiceManager.RegisterSelf(this);
        // It may be drawn before it starts.
        previewImage.Node.IsActive = false;
    }

    protected override void OnStart()
    {
        canBeDisabled = true;
        (canvasSize, barSpace, pictureSize, videoSize) = (canvasRT.Rect.Size, canvasRT.OffsetMin.Y, pictureRT.SizeDelta, videoRT.SizeDelta);
        if (Input?.TapAndHold() is { } hold)
        {
            hold.Performed += OnHeld;
            hold.Cancelled += OnReleased;
        }
        videoImage.Color = Color.Clear;
        pictureRT.SizeDelta = videoRT.SizeDelta = Vector2.Zero;
        Place(allowPeekaboo: false, 0);
    }

    protected override void OnUpdate()
    {
        if (isDragging && Input is { } input) pictureRT.AnchoredPosition = Finger(input) + dragOffset;
        if (IsEnabled) ScaleButton();
    }

    protected override void OnDestroyed()
    {
        StopRender();
        if (Input?.TapAndHold() is not { } hold) return;
        hold.Performed -= OnHeld;
        hold.Cancelled -= OnReleased;
    }

    private void OnHeld(InputAction action) => BeginDrag();

    private void OnReleased(InputAction action) => EndDrag();

    private Vector2 Finger(InputProvider input) => canvasRT.ToLocal(input.ScreenPosition()) ?? Vector2.Zero;

    // The big one stays on the canvas.
    private float ScaleOf(PictureInPictureSizeMode mode) => mode == PictureInPictureSizeMode.Small ? smallScale
        : MathF.Min(smallScale * resizeMultiplier, (canvasSize.X - 2 * padding) / pictureSize.X);

    /// <summary>It grows with the window.</summary>
    private void ScaleButton() => changeSizeRT.Node.LocalScale = new(Math.Min(pictureRT.SizeDelta.X / pictureSize.X, 1));

    private void Place(bool allowPeekaboo, float duration)
    {
        anchoringTween?.Kill();
        var isSmall = currentSizeMode == PictureInPictureSizeMode.Small;
        lastPosition = FindPlace(pictureRT.AnchoredPosition, pictureSize * ScaleOf(currentSizeMode), allowPeekaboo && isSmall);
        if (duration > 0) anchoringTween = pictureRT.TweenAnchoredPosition(lastPosition, duration);
        else pictureRT.AnchoredPosition = lastPosition;
    }

    /// <summary>The picture's corners run beside those of its frame.</summary>
    private void SetCorner(float radius)
    {
        previewImage.CornerRadius = radius;
        videoImage.CornerRadius = MathF.Max(0, radius - (pictureRT.SizeDelta.X - videoRT.SizeDelta.X) / 2);
    }

    private void StopResizing()
    {
        pictureTween?.Kill();
        videoTween?.Kill();
        SetIsTransitioning(false);
    }
}
