/*
 * Shows the stage camera's picture in a screen between Show and Hide. Show takes a renderer and a
 * hold on the whole view, and Hide gives up both. The renderer's field tells whether they are
 * held, so a repeated Show makes no second one and a repeated Hide returns early.
 */
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.Widgets;

/// <summary>Shows the stage within a screen that covers it, or why nobody stands there. A finger turns the avatar.</summary>
public sealed class StageView : Component
{
    [Authored] public RawImage Picture = null!;
    [Authored] public InteractionController Turn = null!;
    [Authored] public AvatarNotice Notice = null!;

    private VideoTextureRenderer? picture;
    private Ref wholeView;

    public static StageView Make(Area area, string name)
    {
        var view = area.Free(name);
        var picture = view.Free("Picture").Node.Add<RawImage>();
        picture.Rect.Fill();
        var notice = AvatarNotice.Make(view);
        return view.Node.Add<StageView>(set => (set.Picture, set.Turn, set.Notice) = (picture, picture.Node.Add<InteractionController>(), notice));
    }

    /// <summary>Whoever stands on the stage.</summary>
    public void Show()
    {
        Notice.Hide();
        // Without a living stage camera nothing is taken, so a later call can try again.
        if (picture != null || ServiceManager.TryGet<PictureInPictureCameraProvider>() is not { } stage || !stage.Camera.IsAlive()) return;
        // Measured only when a renderer is made: an area of 360 by 640 asks for 720 by 1280.
        var size = Node.Rect!.Size * 2;
        picture = new(stage.Camera,
            new() { targetImage = Picture, previewGroup = Node.Rect!, videoGroup = Picture.Rect, videoWidth = (int)size.X, videoHeight = (int)size.Y });
        Turn.Controllable = ServiceManager.TryGet<MoxariInteractionController>()?.Controllable;
        Picture.Rect.SizeDelta = default;
        // Stays default when nobody offers a hold; Hide disposes it either way.
        wholeView = stage.HoldWhole?.Invoke() ?? default;
    }

    public void Hide()
    {
        if (picture == null) return;
        picture.Dispose();
        (picture, Turn.Controllable) = (null, null);
        wholeView.Dispose();
    }

    protected override void OnCreated() => Picture.Enabled = false;

    /// <summary>
    /// Ends the hold if the screen goes while still showing.
    /// </summary>
    protected override void OnDestroyed() => Hide();
}
