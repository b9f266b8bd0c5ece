/*
 * Edits the pattern object that Design hands out, in place. TryToInitialize fetches it together
 * with a snapshot, the allowed ranges and the view; StartCustomization and what follows use these
 * unguarded, so it must have returned true before. Between StartCustomization and
 * StopCustomization the view's events reach the handlers, which clamp to the template, write into
 * currentPattern and notify the design. KeepChange compares currentPattern with the snapshot and
 * registers the difference as one command, on submit or on leaving.
 */
using System.Numerics;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.Customization.Designer;

/// <summary>Place, size and colours of a pattern. It changes on the cloth while somebody tries; all of a visit is one step to undo.</summary>
public sealed class PatternCustomizationController(Lazy<ICustomWearableService> designing, MoxariInteractionController? interaction = null)
    : CustomizationControllerBase
{
    /// <summary>Smaller changes don't count.</summary>
    private const float Least = 0.01f;

    /// <summary>
    /// The order is that of the tabs, and the first is the one that opens. Attribute.Size stands
    /// for the pad that moves the pattern and Attribute.Scale for its size, so the names shown
    /// don't follow the enum.
    /// </summary>
    private static readonly (PatternCustomizationView.Attribute Attribute, string Icon, string DisplayName)[] attributeTabs =
    [
        (PatternCustomizationView.Attribute.Size, "open_with", "Place"), (PatternCustomizationView.Attribute.Scale, "photo_size_select_small", "Size"),
        (PatternCustomizationView.Attribute.Hue, "palette", "Hue"), (PatternCustomizationView.Attribute.Saturation, "invert_colors", "Color"),
        (PatternCustomizationView.Attribute.Gain, "contrast", "Light"),
    ];

    private Customizer customizer = null!;
    private PatternCustomizationView view = null!;
    /// <summary>
    /// Empty again after Dispose, which ShowPreviewAsync takes as the sign that its picture has
    /// come too late.
    /// </summary>
    private List<NavBarNodeButtonData> attributeNavOptions = [];
    /// <summary>
    /// Reset goes back to the first, discard to the last. The middle one is the very object
    /// GetCurrentPattern returned, so Set fills it and doesn't swap it for another.
    /// </summary>
    private Pattern defaultPattern = new(), currentPattern = new(), previousPattern = new();
    private PatternTemplate template = new();
    private Ref<Texture> preview;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        // Without a pattern, or ranges for its region, this ends before any field is set.
        if (Design.GetCurrentPattern() is not { } pattern || Design.GetCurrentRegionTemplate()?.StyleTemplate?.PatternTemplate is not { } ranges)
            return Task.FromResult(false);
        (this.customizer, template, currentPattern, previousPattern) = (customizer, ranges, pattern, pattern.DeepCopy());
        // A reset is about place, size and colours. The default takes over the texture in use, or
        // Set would wipe the chosen picture as well.
        defaultPattern = designing.Value.Validator.CreateDefaultPattern();
        (defaultPattern.TextureId, defaultPattern.TextureRemoteUrl) = (pattern.TextureId, pattern.TextureRemoteUrl);
        // OnPan goes by the type, so a picture has to stay one after a reset.
        if (pattern.Type == PatternType.Picture) defaultPattern.Type = PatternType.Picture;
        view = customizer.View.GetOrCreateViewInLayer<PatternCustomizationView>("ugc-pattern-editor-view",
            CustomizerViewLayer.CustomizationEditor, PatternViewTemplate.Template)!;
        view.SetActive(false);
        attributeNavOptions = [.. attributeTabs.Select((tab, i) => new NavBarNodeButtonData
        {
            displayName = tab.DisplayName, icon = Icon.ToSprite(tab.Icon), isSelected = i == 0,
            clickCommand = () => view.EnableAttributeControls(tab.Attribute, tab.DisplayName),
        })];
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.PatternCustomizationStarted);
        view.SetActive(true);
        // Filled before the handlers are attached, so whatever the sliders tell meanwhile doesn't
        // reach the pattern.
        RefreshView();
        view.EnableAttributeControls(attributeTabs[0].Attribute, attributeTabs[0].DisplayName);
        ShowPreviewAsync(currentPattern.TextureId).Forget();
        interaction?.SetEnabled(true);
        interaction?.SmoothReset();
        view.ScaleUpdated += OnScaleUpdated;
        view.OnPanGesture += OnPan;
        view.OnZoomGesture += OnZoom;
        view.OnRotateGesture += OnRotate;
        view.HueUpdated += OnHueUpdated;
        view.SaturationUpdated += OnSaturationUpdated;
        view.GainUpdated += OnGainUpdated;
    }

    public override void StopCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.PatternCustomizationStopped);
        // The view may be the same one on the next visit. A handler left on it would then be there
        // twice, and a drag would move the pattern twice as far.
        view.ScaleUpdated -= OnScaleUpdated;
        view.OnPanGesture -= OnPan;
        view.OnZoomGesture -= OnZoom;
        view.OnRotateGesture -= OnRotate;
        view.HueUpdated -= OnHueUpdated;
        view.SaturationUpdated -= OnSaturationUpdated;
        view.GainUpdated -= OnGainUpdated;
        view.SetActive(false);
        interaction?.SetEnabled(true);
        // Whoever leaves by another way keeps the change, and can undo it like any other.
        KeepChange();
    }

    public override void Dispose()
    {
        attributeNavOptions = [];
        preview.Dispose();
    }

    public override IReadOnlyList<NavBarNodeButtonData> GetCustomNavBarOptions() => attributeNavOptions;

    public override Task<bool> OnSubmit()
    {
        // Brings the snapshot up to date, so the KeepChange in StopCustomization finds nothing new
        // and it stays a single step.
        KeepChange();
        return Task.FromResult(true);
    }

    public override bool HasDiscardAction() => true;

    public override Task<bool> OnDiscardAsync()
    {
        // Once the pattern equals the snapshot again, KeepChange registers nothing for it.
        Set(previousPattern);
        return Task.FromResult(true);
    }

    /// <summary>
    /// The snapshot stays as it was, so a reset is a change like others: KeepChange registers it
    /// and a discard takes it back.
    /// </summary>
    public override void OnResetAllChanges()
    {
        Set(defaultPattern);
        RefreshView();
    }

    private void Set(Pattern pattern)
    {
        pattern.DeepCopy(currentPattern);
        Design.NotifyWearableUpdate();
    }

    private void KeepChange()
    {
        if (currentPattern.IsEquivalentTo(previousPattern)) return;
        // Has to come before the snapshot is renewed, while previousPattern still holds the state
        // to go back to.
        customizer.RegisterCommand(new UgcEditingStyleCommand(Design, currentPattern, previousPattern), onMainStack: false);
        previousPattern = currentPattern.DeepCopy();
    }

    private async Task ShowPreviewAsync(string? id)
    {
        if (string.IsNullOrEmpty(id)) return;
        var picture = await designing.Value.StyleAssets.LoadPictureAsync(id);
        // During the wait another texture may have been chosen, or Dispose may have run. The late
        // picture is then released instead of shown.
        if (currentPattern.TextureId != id || attributeNavOptions.Count == 0)
        {
            picture.Dispose();
            return;
        }
        preview.Dispose();
        preview = picture;
        view.SetTexturePreview(picture.Item);
    }

    private void RefreshView()
    {
        view.SetScaleRange(template.Scale.Min, template.Scale.Max);
        view.SetHueRange(template.Hue.Min, template.Hue.Max);
        view.SetSaturationRange(template.Saturation.Min, template.Saturation.Max);
        view.SetGainRange(template.Gain.Min, template.Gain.Max);
        ShowScale(currentPattern.Scale);
        view.SetHue(currentPattern.Hue, null);
        ShowSaturation(currentPattern.Saturation);
        ShowGain(currentPattern.Gain);
    }

    private void ShowScale(float value) => view.SetScale(value, template.SayScale(value));

    private void ShowSaturation(float value) => view.SetSaturation(value, template.SaySaturation(value));

    private void ShowGain(float value) => view.SetGain(value, template.SayGain(value));

    /// <summary>
    /// The way comes in shares of the screen's height. For a pattern it is turned and scaled first:
    /// with scale 2 and rotation 90, (0.1, 0) becomes (0, 0.2), while a picture moves by (0.1, 0).
    /// </summary>
    private void OnPan(Vector2 way)
    {
        // Pictures are moved before they are sized and turned, patterns after that.
        if (currentPattern.Type != PatternType.Picture)
            way = currentPattern.Scale * Vector2.Transform(way, Matrix3x2.CreateRotation(float.DegreesToRadians(currentPattern.Rotation)));
        // Added without the threshold of Change, so the tiny steps of a slow drag add up.
        currentPattern.Offset = template.Offset.Clamp(currentPattern.Offset + way);
        Design.NotifyWearableUpdate();
    }

    private void OnRotate(float degrees)
    {
        // Beyond the half circle it goes on at the other end.
        var turned = (currentPattern.Rotation + degrees + 180) % 360;
        // Keeps the angle from -180 up to just below 180: 170 and 20 more give 10, then -170. The
        // remainder of a negative number is negative, so -170 and 20 less give -10, then 350, then
        // 170.
        Change(ref currentPattern.Rotation, template.Rotation.Clamp((turned < 0 ? turned + 360 : turned) - 180));
    }

    private void OnZoom(float factor)
    {
        // A step is a tenth of the scale but at least 0.5, times the factor. With -0.4, scale 2
        // goes to 1.8 and scale 10 to 9.6, before clamping.
        var scale = template.Scale.Clamp(currentPattern.Scale + Math.Max(0.1f * currentPattern.Scale, 0.5f) * factor);
        if (Math.Abs(scale - currentPattern.Scale) >= Least) OnScaleUpdated(scale);
    }

    private void OnScaleUpdated(float value)
    {
        // Clamped first, so that slider, label and pattern get the same number. Zooming comes
        // through here too, which moves the slider along.
        ShowScale(value = template.Scale.Clamp(value));
        Change(ref currentPattern.Scale, value);
    }

    private void OnHueUpdated(float value)
    {
        view.SetHue(value = template.Hue.Clamp(value), null);
        Change(ref currentPattern.Hue, value);
    }

    private void OnSaturationUpdated(float value)
    {
        ShowSaturation(value = template.Saturation.Clamp(value));
        Change(ref currentPattern.Saturation, value);
    }

    private void OnGainUpdated(float value)
    {
        ShowGain(value = template.Gain.Clamp(value));
        Change(ref currentPattern.Gain, value);
    }

    // The sliders tell once more what they were set to, which ends here.
    private static void Change(ref float number, float value)
    {
        // Measured against the stored number, not the last event, so a slow slider still gets
        // through: from 1, 1.004 is dropped but 1.012 is taken.
        if (Math.Abs(value - number) < Least) return;
        number = value;
        Design.NotifyWearableUpdate();
    }
}
