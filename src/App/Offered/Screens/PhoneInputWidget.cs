/*
 * Takes a phone number together with a country and hands a valid one to the account model.
 * PhoneInputWidget.Make builds the field, the message and the popup, and OnCreated wires them. The
 * end of an edit and the popup's submit both lead to PhoneEndEdit, which has PhoneNumberFormatter
 * check the text against the selected country and PhoneInputView show the result. Only a valid
 * number reaches the model and raises AccountUpdated.
 */
using Moxaris.Apps;
using Moxaris.Engine.Text;

namespace Moxaris.Screens;

/// <summary>A phone number with its country, for any screen. A complete number goes to the user's account model.</summary>
public sealed class PhoneInputWidget : Component
{
    [Authored] public PhoneInputView view = null!;
    [Authored] public CountryCodePopup countryCodePopup = null!;

    private CountryCodeInfo selectedCountryCode = CountryCodeInfo.Default();

    public event Action? AccountUpdated;

    public static PhoneInputWidget Make(Area area, string name)
    {
        var colors = area.Colors;
        var column = area.Column(name);
        var (open, label, field) = column.PhoneNumber();
        var outline = new Area(field.Node, colors).Box("Outline", Color.Clear, StyleSheet.SmallCorner);
        outline.Rect.Fill();
        outline.IsHitTarget = false;
        var message = column.Label("Invalid", "", StyleSheet.Small, colors.Bad);
        var view = column.Node.Add<PhoneInputView>(set =>
        {
            set.phoneNumberInput = field;
            set.countryCodeButton = open;
            set.displayedCountryCode = label;
            set.validationText = message.Node;
            set.outline = outline;
            (set.phoneInputSelectedColor, set.phoneInputDeselectedColor, set.phoneInputValidatedColor, set.phoneInputErrorColor) =
                (colors.Accent, colors.Line, colors.Good, colors.Bad);
        });
        var popup = CountryCodePopup.Make(column, "CountryPopup");
        return column.Node.Add<PhoneInputWidget>(set => (set.view, set.countryCodePopup) = (view, popup));
    }

    /// <summary>
    /// Keeps the country for later checks and shows its label. The number in the field isn't
    /// checked here; the submit handler calls PhoneEndEdit for that.
    /// </summary>
    public void SetCountryCode(CountryCodeInfo country) => view.displayedCountryCode.Content = (selectedCountryCode = country).Label;

    public void ShowCountryCodeScreen(bool show) => countryCodePopup.Node.IsActive = show;

    public void PhoneEndEdit(string text)
    {
        var isValid = PhoneNumberFormatter.TryRead(selectedCountryCode, text, out var international, out var shown);
        // An empty result leaves the user's text in the field as typed, so it can be corrected.
        if (shown.Length > 0 && shown != view.phoneNumberInput.Value) view.phoneNumberInput.SetSilently(shown);
        view.ShowResult(isValid);
        // An invalid number leaves the model alone, so a valid one entered earlier stays there.
        if (!isValid)
        {
            view.validationText.Get<Text>()!.Content = PhoneNumberFormatter.WhyInvalid(selectedCountryCode, text);
            return;
        }
        // Both forms are set before the event, so its handlers find the new number in the model.
        var model = MoxarisSceneContext.Context.UserAccountModel;
        model.SetUserPhone(international);
        model.SetFormattedPhone(shown);
        AccountUpdated?.Invoke();
    }

    protected override void OnCreated()
    {
        (view.phoneNumberInput.Filter, view.phoneNumberInput.CharacterLimit) = (PhoneNumberFormatter.Accept, PhoneNumberFormatter.MostCharacters);
        view.phoneNumberInput.EditEnded.Add(PhoneEndEdit);
        // Starts with the popup's own country, so the label and the checks agree with it before
        // anything is submitted.
        SetCountryCode(countryCodePopup.GetCountryCode());
        ShowCountryCodeScreen(false);
        // The number is checked again after the change, since one that fits the former country may
        // not fit the new one.
        countryCodePopup.SubmitClicked += () =>
        {
            SetCountryCode(countryCodePopup.GetCountryCode());
            ShowCountryCodeScreen(false);
            PhoneEndEdit(view.phoneNumberInput.Value);
        };
        // Cancel only hides the popup; selectedCountryCode stays as it was.
        countryCodePopup.CancelClicked += () => ShowCountryCodeScreen(false);
        view.countryCodeButton.Clicked.Add(() => ShowCountryCodeScreen(true));
    }
}

/// <summary>The field's frame tells how it stands with the number.</summary>
public sealed class PhoneInputView : Component
{
    private const float RestWidth = 2, ResultWidth = 1;

    [Authored] public InputField phoneNumberInput = null!;
    [Authored] public Panel outline = null!;
    [Authored] public Color phoneInputSelectedColor, phoneInputDeselectedColor, phoneInputValidatedColor, phoneInputErrorColor;
    [Authored] public Button countryCodeButton = null!;
    [Authored] public Text displayedCountryCode = null!;
    [Authored] public Node validationText = null!;

    /// <summary>
    /// The result stays visible until the field is selected again, when the handler from OnCreated
    /// hides the message and brings back the wider frame.
    /// </summary>
    public void ShowResult(bool isValid)
    {
        validationText.IsActive = !isValid;
        SetOutline(isValid ? phoneInputValidatedColor : phoneInputErrorColor, ResultWidth);
    }

    protected override void OnCreated()
    {
        validationText.IsActive = false;
        SetOutline(phoneInputDeselectedColor, RestWidth);
        phoneNumberInput.Selected.Add(_ =>
        {
            validationText.IsActive = false;
            SetOutline(phoneInputSelectedColor, RestWidth);
        });
    }

    private void SetOutline(Color color, float width) => (outline.BorderColor, outline.BorderWidth) = (color, width);
}
