/*
 * Edits a copy of a Pattern with sliders and keeps their numbers within the template's ranges.
 * TakeOver makes and validates the copy, UpdateView gives the view its ranges and values, and each
 * slider event goes through Change, which shows, stores and announces the number. Confirming
 * settles the Decision with the edited pattern, while discarding and Dispose settle it with null;
 * WaitForUserConfirmationAsync hands out that result.
 */
using System.Globalization;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IPatternEditorPresenter"/>
public sealed class PatternEditorPresenter(ITemplateValidator templateValidator)
    : LevelPresenter<Pattern, PatternTemplate, IPatternEditorView>, IPatternEditorPresenter
{
    private readonly Decision<Pattern> decision = new();
    /// <summary>
    /// The working copy, null before the first TakeOver. The slider handlers rely on it being
    /// there.
    /// </summary>
    private Pattern? pattern;

    protected override Pattern? Model => pattern;

    public Task<Pattern?> WaitForUserConfirmationAsync() => decision.WaitAsync();

    public override void Dispose()
    {
        base.Dispose();
        decision.Make(null);
    }

    protected override bool TakeOver(Pattern? model, PatternTemplate template)
    {
        // Copied so that neither validation nor the sliders touch the caller's pattern. Without a
        // model, editing starts from the validator's default.
        pattern = model?.DeepCopy() ?? templateValidator.CreateDefaultPattern();
        templateValidator.ValidatePattern(pattern, template);
        return true;
    }

    protected override void Subscribe(IPatternEditorView view)
    {
        view.ScaleUpdated += OnScaleUpdated;
        view.RotationUpdated += OnRotationUpdated;
        view.HueUpdated += OnHueUpdated;
        view.SaturationUpdated += OnSaturationUpdated;
        view.GainUpdated += OnGainUpdated;
        view.DiscardClicked += OnDiscardClicked;
        view.ConfirmedClicked += OnConfirmedClicked;
        view.ResetChangesClicked += OnResetChangesClicked;
    }

    protected override void Unsubscribe(IPatternEditorView view)
    {
        view.ScaleUpdated -= OnScaleUpdated;
        view.RotationUpdated -= OnRotationUpdated;
        view.HueUpdated -= OnHueUpdated;
        view.SaturationUpdated -= OnSaturationUpdated;
        view.GainUpdated -= OnGainUpdated;
        view.DiscardClicked -= OnDiscardClicked;
        view.ConfirmedClicked -= OnConfirmedClicked;
        view.ResetChangesClicked -= OnResetChangesClicked;
    }

    protected override void UpdateView()
    {
        if (View is not { } view || pattern == null || Template is not { } ranges) return;
        // Ranges go first, because a value set before them could lie outside the range that a
        // slider still has from an earlier template.
        view.SetScaleRange(ranges.Scale.Min, ranges.Scale.Max);
        view.SetRotationRange(ranges.Rotation.Min, ranges.Rotation.Max);
        view.SetHueRange(ranges.Hue.Min, ranges.Hue.Max);
        view.SetSaturationRange(ranges.Saturation.Min, ranges.Saturation.Max);
        view.SetGainRange(ranges.Gain.Min, ranges.Gain.Max);
        ShowScale(pattern.Scale);
        ShowRotation(pattern.Rotation);
        ShowHue(pattern.Hue);
        ShowSaturation(pattern.Saturation);
        ShowGain(pattern.Gain);
    }

    private void ShowScale(float value) => View!.SetScale(value, Template!.SayScale(value));

    /// <summary>
    /// Only the text is rounded, to whole degrees: 44.6 reads "45º" while the pattern keeps 44.6.
    /// The invariant culture makes it the same in each locale.
    /// </summary>
    private void ShowRotation(float value) => View!.SetRotation(value, string.Create(CultureInfo.InvariantCulture, $"{value:0}º"));

    private void ShowHue(float value) => View!.SetHue(value, "");

    private void ShowSaturation(float value) => View!.SetSaturation(value, Template!.SaySaturation(value));

    private void ShowGain(float value) => View!.SetGain(value, Template!.SayGain(value));

    /// <summary>
    /// Clamped before it is shown or stored: in a range from 0.5 to 2, a slider value of 2.3
    /// becomes 2. The number is passed by reference, so Change can serve all five sliders.
    /// </summary>
    private void OnScaleUpdated(float value) => Change(ref pattern!.Scale, Template!.Scale.Clamp(value), ShowScale);

    private void OnRotationUpdated(float value) => Change(ref pattern!.Rotation, Template!.Rotation.Clamp(value), ShowRotation);

    private void OnHueUpdated(float value) => Change(ref pattern!.Hue, Template!.Hue.Clamp(value), ShowHue);

    private void OnSaturationUpdated(float value) => Change(ref pattern!.Saturation, Template!.Saturation.Clamp(value), ShowSaturation);

    private void OnGainUpdated(float value) => Change(ref pattern!.Gain, Template!.Gain.Clamp(value), ShowGain);

    /// <summary>
    /// Shows the value even if it equals the stored one, so a slider pulled too far is set back.
    /// With 2 stored and 2 as the maximum, 2.3 arrives here as 2: the view gets 2 again, but
    /// nothing is stored and no edit is announced.
    /// </summary>
    private void Change(ref float number, float value, Action<float> show)
    {
        show(value);
        if (number == value) return;
        number = value;
        TellEdited();
    }

    private void OnResetChangesClicked()
    {
        // Overwrites the numbers in the same pattern object and leaves the rest of it alone.
        // DuoContrast returns to its default too, though UpdateView doesn't show it.
        var (edited, ranges) = (pattern!, Template!);
        (edited.Scale, edited.Rotation, edited.Hue) = (ranges.Scale.Default, ranges.Rotation.Default, ranges.Hue.Default);
        (edited.Saturation, edited.Gain, edited.DuoContrast) = (ranges.Saturation.Default, ranges.Gain.Default, ranges.DuoContrast.Default);
        UpdateView();
        // Announced once for the whole reset, and also when the numbers already had their
        // defaults.
        TellEdited();
    }

    /// <summary>
    /// Hands over the working pattern itself, without copying it first.
    /// </summary>
    private void OnConfirmedClicked() => decision.Make(pattern);

    private void OnDiscardClicked() => decision.Make(null);
}
