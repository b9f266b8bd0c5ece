using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

public sealed class SlidingPopupOkCancel : SlidingPopupWidget
{
    [Authored] public Button? _okButton, _cancelButton;

    public event Action? OkButtonPressed;

    public event Action? CancelButtonPressed;

    public override void OnWidgetInitialized()
    {
        if (_okButton == null) throw new InvalidOperationException("_okButton was not set!");
        if (_cancelButton == null) throw new InvalidOperationException("_cancelButton was not set!");
        _okButton.Clicked.Add(() =>
        {
            Close();
            OkButtonPressed?.Invoke();
        });
        _cancelButton.Clicked.Add(() =>
        {
            Close();
            CancelButtonPressed?.Invoke();
        });
    }
}
