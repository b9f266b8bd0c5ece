using System.Globalization;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IPatternEditorPresenter"/>
public sealed class PatternEditorPresenter(ITemplateValidator templateValidator) : IPatternEditorPresenter
{
    private readonly Decision<Pattern> decision = new();
    private Pattern? pattern;
    private PatternTemplate? template;
    private IPatternEditorView? view;

    public event Action? Edited;

    public void InitializeEditor(PatternTemplate? template, IPatternEditorView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(Pattern? pattern, PatternTemplate? template, IPatternEditorView? view)
    {
        if (template == null || view == null)
        {
            Log.Error($"[{nameof(PatternEditorPresenter)}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        (this.pattern, this.template) = (pattern?.DeepCopy() ?? templateValidator.CreateDefaultPattern(), template);
        templateValidator.ValidatePattern(this.pattern, template);
        Unsubscribe();
        this.view = view;
        view.ScaleUpdated += OnScaleUpdated;
        view.RotationUpdated += OnRotationUpdated;
        view.HueUpdated += OnHueUpdated;
        view.SaturationUpdated += OnSaturationUpdated;
        view.GainUpdated += OnGainUpdated;
        view.DiscardClicked += OnDiscardClicked;
        view.ConfirmedClicked += OnConfirmedClicked;
        view.ResetChangesClicked += OnResetChangesClicked;
        UpdateView();
    }

    public Task<Pattern?> WaitForUserConfirmationAsync() => decision.WaitAsync();

    public void Import(Pattern? pattern)
    {
        if (this.pattern != null) pattern?.DeepCopy(this.pattern);
        UpdateView();
        Edited?.Invoke();
    }

    public Pattern? Export() => pattern?.DeepCopy();

    public void Export(ref Pattern? destination) => pattern.DeepCopy(ref destination);

    public void Dispose()
    {
        Unsubscribe();
        decision.Make(null);
    }

    internal static string Percent(float share) => string.Create(CultureInfo.InvariantCulture, $"{share * 100:0}%");

    private void Unsubscribe()
    {
        if (view == null) return;
        view.ScaleUpdated -= OnScaleUpdated;
        view.RotationUpdated -= OnRotationUpdated;
        view.HueUpdated -= OnHueUpdated;
        view.SaturationUpdated -= OnSaturationUpdated;
        view.GainUpdated -= OnGainUpdated;
        view.DiscardClicked -= OnDiscardClicked;
        view.ConfirmedClicked -= OnConfirmedClicked;
        view.ResetChangesClicked -= OnResetChangesClicked;
        view = null;
    }

    private void UpdateView()
    {
        if (view == null || pattern == null || template == null) return;
        view.SetScaleRange(template.Scale.Min, template.Scale.Max);
        view.SetRotationRange(template.Rotation.Min, template.Rotation.Max);
        view.SetHueRange(template.Hue.Min, template.Hue.Max);
        view.SetSaturationRange(template.Saturation.Min, template.Saturation.Max);
        view.SetGainRange(template.Gain.Min, template.Gain.Max);
        ShowScale(pattern.Scale);
        ShowRotation(pattern.Rotation);
        ShowHue(pattern.Hue);
        ShowSaturation(pattern.Saturation);
        ShowGain(pattern.Gain);
    }

    // Scales count how often the picture repeats, so twice the scale is half the size.
    private void ShowScale(float value) => view!.SetScale(value, Percent(template!.Scale.Default / value));

    private void ShowRotation(float value) => view!.SetRotation(value, string.Create(CultureInfo.InvariantCulture, $"{value:0}º"));

    private void ShowHue(float value) => view!.SetHue(value, "");

    private void ShowSaturation(float value) => view!.SetSaturation(value, Percent(value / template!.Saturation.Default));

    private void ShowGain(float value) => view!.SetGain(value, Percent(value / template!.Gain.Default));

    private void OnScaleUpdated(float value) => Change(ref pattern!.Scale, template!.Scale.Clamp(value), ShowScale);

    private void OnRotationUpdated(float value) => Change(ref pattern!.Rotation, template!.Rotation.Clamp(value), ShowRotation);

    private void OnHueUpdated(float value) => Change(ref pattern!.Hue, template!.Hue.Clamp(value), ShowHue);

    private void OnSaturationUpdated(float value) => Change(ref pattern!.Saturation, template!.Saturation.Clamp(value), ShowSaturation);

    private void OnGainUpdated(float value) => Change(ref pattern!.Gain, template!.Gain.Clamp(value), ShowGain);

    private void Change(ref float number, float value, Action<float> show)
    {
        show(value);
        if (number == value) return;
        number = value;
        Edited?.Invoke();
    }

    private void OnResetChangesClicked()
    {
        var (edited, ranges) = (pattern!, template!);
        (edited.Scale, edited.Rotation, edited.Hue) = (ranges.Scale.Default, ranges.Rotation.Default, ranges.Hue.Default);
        (edited.Saturation, edited.Gain, edited.DuoContrast) = (ranges.Saturation.Default, ranges.Gain.Default, ranges.DuoContrast.Default);
        UpdateView();
        Edited?.Invoke();
    }

    private void OnConfirmedClicked() => decision.Make(pattern);

    private void OnDiscardClicked() => decision.Make(null);
}
