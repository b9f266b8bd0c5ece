/*
 * Renders the stage camera into a picture within a screen, with a spinner or a failure message in
 * its place when told so. Make builds the nodes; the owner then calls ShowLoading, ShowFailure or
 * Show as loading proceeds. Show starts the renderer, connects turning and sets the focus cameras
 * to full screen, and Hide undoes this, also on destruction.
 */
using Moxaris.Engine.Text;
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.Widgets;

/// <summary>Shows the stage within a screen that covers it, or why nobody stands there. A finger turns the avatar.</summary>
public sealed class StageView : Component
{
    [Authored] public RawImage Picture = null!;
    [Authored] public InteractionController Turn = null!;
    [Authored] public Node Spinner = null!;
    [Authored] public Text FailureText = null!;
    [Authored] public MoxarisButton AgainButton = null!;

    /// <summary>
    /// Set only while the stage is rendered; Show and Hide both go by it.
    /// </summary>
    private VideoTextureRenderer? picture;

    private static VirtualCameraController<MoxarisVirtualCameraCatalog>? Cameras => ServiceManager.TryGet<VirtualCameraController<MoxarisVirtualCameraCatalog>>();

    public static StageView Make(Area area, string name)
    {
        var view = area.Free(name);
        var picture = view.Free("Picture").Node.Add<RawImage>();
        picture.Rect.Fill();
        var words = view.Column("Words", StyleSheet.Gap, new(StyleSheet.Margin), ChildAlignment.MiddleCenter);
        words.Rect.Fill();
        var spinner = words.Spinner("Spinner");
        var failure = words.Label("Failure", "Your avatar could not be loaded.", StyleSheet.Body, area.Colors.SecondText, HorizontalAlign.Center);
        var again = words.TextButton("Again", "Try again");
        return view.Node.Add<StageView>(set =>
            (set.Picture, set.Turn, set.Spinner, set.FailureText, set.AgainButton) = (picture, picture.Node.Add<InteractionController>(), spinner.Node, failure, again));
    }

    /// <summary>
    /// Only the words change; a picture already running goes on until Hide.
    /// </summary>
    public void ShowLoading() => Tell(isLoading: true, hasFailed: false);

    public void ShowFailure() => Tell(isLoading: false, hasFailed: true);

    /// <summary>Whoever stands on the stage.</summary>
    public void Show()
    {
        Tell(isLoading: false, hasFailed: false);
        // A repeated Show keeps the running renderer. Without a camera nothing is set up, so a
        // later Show can try again.
        if (picture != null || ServiceManager.Get<PictureInPictureCameraProvider>()?.Camera.OrNull() is not { } camera) return;
        // Twice the view's size on each axis: 300 by 400 gives a video of 600 by 800. It is
        // measured once, so later resizing doesn't change the video.
        var size = Node.Rect!.Size * 2;
        picture = new(camera, new() { targetImage = Picture, previewGroup = Node.Rect!, videoGroup = Picture.Rect, videoWidth = (int)size.X, videoHeight = (int)size.Y });
        Turn.Controllable = ServiceManager.Get<MoxariInteractionController>()?.Controllable;
        (Picture.Enabled, Picture.Rect.SizeDelta) = (true, default);
        Cameras?.SetFullScreenModeInFocusCameras(true);
    }

    public void Hide()
    {
        // Allows repeated calls, and a view that never started a picture leaves the cameras' mode
        // alone.
        if (picture == null) return;
        picture.CleanCamera();
        (picture, Picture.Enabled, Turn.Controllable) = (null, false, null);
        Cameras?.SetFullScreenModeInFocusCameras(false);
    }

    protected override void OnCreated() => Picture.Enabled = false;

    protected override void OnDestroyed() => Hide();

    /// <summary>
    /// The message and its button share one flag, so they appear and vanish together.
    /// </summary>
    private void Tell(bool isLoading, bool hasFailed) => (Spinner.IsActive, FailureText.Node.IsActive, AgainButton.Node.IsActive) = (isLoading, hasFailed, hasFailed);
}
