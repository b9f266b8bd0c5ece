using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>Takes a colour as eight digits, which stand there in that very colour. What can't be read counts as white.</summary>
public sealed class PasteColorPopup : OkCancelPopupWidget
{
    [Authored] public InputField _inputField = null!;
    [Authored] public MoxarisButton _copyButton = null!;

    private BehaviorSetting behaviorSetting;

    public readonly record struct BehaviorSetting(Color InitializedColor, Action<Color>? ApplyAction, Action<Color>? CopyAction);

    private Color CurrentColor => _inputField.Label.Color;

    public void Initialize(BehaviorSetting setting)
    {
        behaviorSetting = setting;
        _inputField.Value = setting.InitializedColor.ToHex()[1..];
        Show(setting.InitializedColor);
        // The field is full: what is pasted takes the place of that.
        _inputField.SelectAll();
        _inputField.Activate();
    }

    protected override void OnShown()
    {
        base.OnShown();
        _inputField.Filter = ColorCodes.DigitOf;
        _inputField.Changed.Add(Read);
        _copyButton.onClick.Add(Copy);
    }

    protected override void OnHidden()
    {
        _inputField.Changed.Remove(Read);
        _copyButton.onClick.Remove(Copy);
        base.OnHidden();
    }

    protected override void Ok()
    {
        behaviorSetting.ApplyAction?.Invoke(CurrentColor);
        base.Ok();
    }

    private void Copy() => behaviorSetting.CopyAction?.Invoke(CurrentColor);

    private void Read(string text) => Show(Color.TryParseHex("#" + text, out var color) && color.A > 0 ? color : Color.White);

    // On a ground on which it can be read.
    private void Show(Color color)
    {
        _inputField.Label.Color = color;
        var isLight = color.R * 0.3f + color.G * 0.6f + color.B * 0.1f > 0.6f;
        _inputField.Get<Panel>()!.Color = isLight ? StyleSheet.Dark.Raised : StyleSheet.Light.Raised;
    }
}
