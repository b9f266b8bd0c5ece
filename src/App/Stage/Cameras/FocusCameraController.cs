using Moxaris.Components.Avatars;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Components.Cameras;

/// <summary>Frames something so that it fills a part of the screen.</summary>
public sealed class FocusCameraController : Component, ICameraType
{
    public void ConfigureVirtualCamera() => throw new NotImplementedException();

    public void TriggerBehaviour(bool value) => throw new NotImplementedException();

    public void SetTargetFocusable(IFocusable? focusable) => throw new NotImplementedException();

    public void SetTargetViewport(RectTransform? viewport) => throw new NotImplementedException();

    public void SetFullScreen(bool isFullScreen) => throw new NotImplementedException();
}
