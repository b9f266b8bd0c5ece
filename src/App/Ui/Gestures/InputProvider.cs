using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>Hears each phase of the app's input actions.</summary>
public interface IInputReceiver
{
    void OnTapAndHold(InputAction action);

    void OnScreenPosition(InputAction action);
}

/// <summary>The app's own input actions: pressing for a moment, and where the pointer is.</summary>
public sealed class InputControls : IDisposable
{
    private IReadOnlyList<IInputReceiver> receivers = [];

    public InputControls()
    {
        Tell(TapAndHold, (receiver, action) => receiver.OnTapAndHold(action));
        Tell(ScreenPosition, (receiver, action) => receiver.OnScreenPosition(action));

        void Tell(InputAction action, Action<IInputReceiver, InputAction> tell)
        {
            action.Started += TellAll;
            action.Performed += TellAll;
            action.Cancelled += TellAll;

            void TellAll(InputAction changed)
            {
                foreach (var receiver in receivers) tell(receiver, changed);
            }
        }
    }

    public InputActionSet Asset { get; } = new(
    [
        new InputAction("TapAndHold", isButton: true, 0.05f, new("<Touchscreen>/primaryTouch/press", "Touch"), new("<Mouse>/leftButton", "Mouse")),
        new InputAction("ScreenPosition", isButton: false, 0, new("<Touchscreen>/primaryTouch/position", "Touch"), new("<Mouse>/position", "Mouse")),
    ], new("Touch", "Touch", "Touchscreen"), new("Mouse", "Mouse"));

    /// <summary>A press anywhere in the window, whatever lies there, once it has lasted for a moment. Drags begin with it.</summary>
    public InputAction TapAndHold => Asset.Actions[0];

    public InputAction ScreenPosition => Asset.Actions[1];

    /// <summary>One that is there already stays there once.</summary>
    public void AddReceiver(IInputReceiver receiver) => receivers = [.. receivers.Union([receiver])];

    /// <summary>Takes the place of all others. Null leaves nobody.</summary>
    public void SetReceiver(IInputReceiver? receiver) => receivers = receiver == null ? [] : [receiver];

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
