using System.Collections;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Shows whether something is on: a knob on a track. Whoever owns it decides when it changes.</summary>
public sealed class ToggleIndicator : Component
{
    [Authored] public Graphic _backround = null!;
    [Authored] public Graphic _slider = null!;
    [Authored] public float _animationDuration = StyleSheet.Quick;
    [Authored] public Color _isOnColor, _isOffColor;
    [Authored] public bool _isOn;

    private Vector2 offPosition;

    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (value == _isOn) return;
            _isOn = value;
            _slider.Node.KillTweens();
            _backround.KillTweens();
            _slider.Node.TweenLocalX(value ? -offPosition.X : offPosition.X, _animationDuration).With(Ease.InExpo);
            _backround.TweenColor(value ? _isOnColor : _isOffColor, _animationDuration).With(Ease.InExpo);
        }
    }

    protected override void OnCreated() => offPosition = _slider.Node.LocalPosition.Xy();
}

/// <summary>Asks before somebody is signed out. Its shade is plain black.</summary>
public sealed class LogoutDialog : OkCancelPopupWidget
{
    protected override void OnEnabled()
    {
        base.OnEnabled();
        shadowColor = Color.Black;
    }
}

/// <summary>The options of the account. A press anywhere on them closes them.</summary>
public sealed class MyAccountOptions : Widget, IPointerClick
{
    public event Action? OnOptionsCloseClick;

    public void OnPointerClick(PointerEvent e) => OnOptionsCloseClick?.Invoke();
}

/// <summary>Deletes an account only for those who type the word.</summary>
public sealed class DeleteAccountPopup : OkCancelPopupWidget
{
    private const string DefaultCode = "delete";
    private const int ReadingMilliseconds = 2000;

    [Authored] public InputField _codeConfirmation = null!;
    [Authored] public Graphic _validation = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _validation.Node.IsActive = false;
    }

    /// <summary>Whoever opens it again has to type the word again.</summary>
    protected override void OnHidden()
    {
        base.OnHidden();
        _codeConfirmation.SetSilently("");
    }

    protected override void Ok()
    {
        if (_codeConfirmation.Value == DefaultCode) base.Ok();
        else SayWhatToType().Forget();
    }

    private async Task SayWhatToType()
    {
        _validation.Node.IsActive = true;
        await Waits.Milliseconds(ReadingMilliseconds, Lifetime);
        _validation.Node.IsActive = false;
    }
}
