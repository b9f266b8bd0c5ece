using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>The app's own input actions: pressing for a moment, and where the pointer is.</summary>
public sealed class InputControls : IDisposable
{
    public InputActionSet Asset { get; } = new(
    [
        new InputAction("TapAndHold", isButton: true, 0.05f, new("<Touchscreen>/primaryTouch/press", "Touch"), new("<Mouse>/leftButton", "Mouse")),
        new InputAction("ScreenPosition", isButton: false, 0, new("<Touchscreen>/primaryTouch/position", "Touch"), new("<Mouse>/position", "Mouse")),
    ], new("Touch", "Touch", "Touchscreen"), new("Mouse", "Mouse"));

    /// <summary>A press anywhere in the window, whatever lies there, once it has lasted for a moment. Drags begin with it.</summary>
    public InputAction TapAndHold => Asset.Actions[0];

    public InputAction ScreenPosition => Asset.Actions[1];

    public void Dispose() => Asset.Dispose();
}

/// <summary>Offers the input actions to the scene for as long as it is enabled.</summary>
public sealed class InputProvider : Component
{
    private readonly InputControls inputControls = new();

    public Vector2 ScreenPosition() => inputControls.ScreenPosition.Value;

    public InputAction TapAndHold() => inputControls.TapAndHold;

    public bool CheckIfTapIsInRectTransform(RectTransform rectTransform) => rectTransform.Contains(ScreenPosition());

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnEnabled() => inputControls.Asset.Enable();

    protected override void OnDisabled() => inputControls.Asset.Disable();
}
