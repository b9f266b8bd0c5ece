/*
 * Lets the user adjust one pattern at a time on a private copy, and saves or drops the result. An
 * id arrives through two static events, OpenAsync loads its record and texture, and
 * InitializeEditor copies the pattern and fills the view. The view's events then change the copy
 * by way of Change, which raises Edited so that a listener can fetch it with Export. Saving and
 * cancelling both finish in End. A view has to be set before a pattern can be opened by its id,
 * and Dispose ends the static subscriptions.
 */
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="ICustomPatternPresenter"/>
public sealed class CustomPatternPresenter : ICustomPatternPresenter
{
    // As each was last saved.
    private readonly Dictionary<string, Pattern> newest = [];
    private ICustomPatternEditorView? view;
    private PatternTemplate? template;
    /// <summary>
    /// The working copy. It stays after the editor closes, as SaveAsync still compares its texture
    /// id.
    /// </summary>
    private Pattern? pattern;

    // What the style had when the editor opened.
    private Pattern? previous;
    /// <summary>
    /// Owned here. It outlives the closing of the editor, until the next pattern is opened or
    /// Dispose releases it.
    /// </summary>
    private Ref<Texture> picture;
    private bool isOpen;

    public CustomPatternPresenter()
    {
        // These events are static, so they keep this presenter reachable until Dispose
        // unsubscribes.
        UgcwCategorizedIds.OnEditRequest += ShowCustomPatternEditor;
        CustomPatternView.OnCustomPatternEditRequest += ShowCustomPatternEditor;
    }

    public event Action? Edited;

    public event Action? OnCustomPatternEditorOpen;

    public event Action? OnCustomPatternEditorClose;

    public event Action<Pattern?>? OnCustomPatternApplied;

    public IStyleEditorPresenter? StyleEditorPresenter { get; set; }

    public ICustomPatternService CustomPatternService => ServiceManager.Need<ICustomPatternService>(this);

    public void SetView(ICustomPatternEditorView view)
    {
        // Setting the present view again must not attach the handlers twice, or a rotation would
        // count double.
        if (view == null || view == this.view) return;
        Unsubscribe();
        this.view = view;
        view.OnScaleUpdated += OnScaleUpdated;
        view.OnTintUpdated += OnTintUpdated;
        view.OnSaturationUpdated += OnSaturationUpdated;
        view.OnBrightnessUpdated += OnBrightnessUpdated;
        view.OnRotateGesture += OnRotateGesture;
        view.OnSaveClicked += OnSaveClicked;
        view.OnCancelClicked += OnCancelClicked;
    }

    public void ShowCustomPatternEditor(string patternId) => OpenAsync(patternId).Forget();

    public void InitializeEditor(PatternTemplate? template, ICustomPatternEditorView? view) => InitializeEditor(null, template, view);

    /// <summary>
    /// The pattern is copied, so the caller's object stays as it was while the user edits; null
    /// starts a new one. A null view keeps the one set earlier, and without either nothing opens.
    /// </summary>
    public void InitializeEditor(Pattern? pattern, PatternTemplate? template, ICustomPatternEditorView? view)
    {
        if (view != null) SetView(view);
        if (this.view == null) return;
        (this.template, this.pattern, isOpen) = (template, pattern?.DeepCopy() ?? new(), true);
        UpdateView();
        OnCustomPatternEditorOpen?.Invoke();
        Edited?.Invoke();
    }

    public void Withdraw()
    {
        // Beginning a choice makes an OpenAsync that still loads out of date, so it can't open the
        // editor after the withdrawal.
        StyleEditorPresenter?.BeginChoice();
        OnCancelClicked();
    }

    public void Import(Pattern? pattern)
    {
        // Writes into the existing working copy. Before the first opening there is none, and
        // nothing happens. Neither the view nor Edited is touched.
        if (this.pattern != null) pattern?.DeepCopy(this.pattern);
    }

    public Pattern? Export() => pattern?.DeepCopy();

    /// <summary>
    /// Without a working copy, the destination keeps what it had.
    /// </summary>
    public void Export(ref Pattern? destination) => pattern?.DeepCopy(ref destination);

    public void Dispose()
    {
        UgcwCategorizedIds.OnEditRequest -= ShowCustomPatternEditor;
        CustomPatternView.OnCustomPatternEditRequest -= ShowCustomPatternEditor;
        Unsubscribe();
        picture.Dispose();
        picture = default;
    }

    private async Task OpenAsync(string id)
    {
        if (string.IsNullOrEmpty(id) || view == null
            || StyleEditorPresenter is not { PatternTemplate: { } ranges, Visit.IsCancellationRequested: false } style) return;
        // Taken before the first await, so that whatever is chosen during the loading cancels this
        // token.
        var newer = style.BeginChoice();
        // A missing record is no obstacle, as a new one takes the id. Only a missing texture stops
        // the opening.
        var record = await CustomPatternService.LoadCustomPatternAsync(id) ?? new();
        record.TextureId = id;
        var loaded = await CustomPatternService.LoadCustomPatternTextureAsync(id);
        // It would come upon another region, or upon what was chosen since.
        if (newer.IsCancellationRequested)
        {
            loaded.Dispose();
            return;
        }
        if (!loaded.IsAlive)
        {
            PassingNotice.ShowError("This pattern can't be opened now.", () => ShowCustomPatternEditor(id), () => !newer.IsCancellationRequested);
            return;
        }
        // The old picture is let go only once the new one is there, so a failed load leaves it in
        // place.
        picture.Dispose();
        picture = loaded;
        view.SetTexturePreview(loaded.Item);
        // Read after the loading, so that cancelling restores the style as it was at the opening.
        // Null means that it had no pattern, and cancelling then applies null.
        previous = style.Export()?.Pattern;
        // The one that is on the cloth may have been adjusted there.
        InitializeEditor(previous?.TextureId == id ? previous : record, ranges, view);
    }

    private void Unsubscribe()
    {
        if (view == null) return;
        view.OnScaleUpdated -= OnScaleUpdated;
        view.OnTintUpdated -= OnTintUpdated;
        view.OnSaturationUpdated -= OnSaturationUpdated;
        view.OnBrightnessUpdated -= OnBrightnessUpdated;
        view.OnRotateGesture -= OnRotateGesture;
        view.OnSaveClicked -= OnSaveClicked;
        view.OnCancelClicked -= OnCancelClicked;
        view = null;
    }

    private void UpdateView()
    {
        // Ranges go before values, so that each value is shown against the range of this template
        // and not of the last one.
        if (view == null || pattern == null || template == null) return;
        view.SetScaleRange(template.Scale.Min, template.Scale.Max);
        view.SetTintRange(template.Hue.Min, template.Hue.Max);
        view.SetSaturationRange(template.Saturation.Min, template.Saturation.Max);
        view.SetBrightnessRange(template.Gain.Min, template.Gain.Max);
        ShowScale(pattern.Scale);
        ShowRotation(pattern.Rotation);
        ShowTint(pattern.Hue);
        ShowSaturation(pattern.Saturation);
        ShowBrightness(pattern.Gain);
    }

    private void ShowScale(float value) => view!.SetScale(value, template!.SayScale(value));

    private void ShowRotation(float value) => view!.SetRotation(value);

    private void ShowTint(float value) => view!.SetTint(value, "");

    private void ShowSaturation(float value) => view!.SetSaturation(value, template!.SaySaturation(value));

    private void ShowBrightness(float value) => view!.SetBrightness(value, template!.SayGain(value));

    private void OnScaleUpdated(float value) => Change(ref pattern!.Scale, template!.Scale.Clamp(value), ShowScale);

    private void OnTintUpdated(float value) => Change(ref pattern!.Hue, template!.Hue.Clamp(value), ShowTint);

    private void OnSaturationUpdated(float value) => Change(ref pattern!.Saturation, template!.Saturation.Clamp(value), ShowSaturation);

    private void OnBrightnessUpdated(float value) => Change(ref pattern!.Gain, template!.Gain.Clamp(value), ShowBrightness);

    /// <summary>
    /// The gesture brings a difference, where the other handlers get the whole value: at 30, a
    /// gesture of 15 asks for 45, which the template's range may still limit. Before the first
    /// opening there is no pattern to turn, hence the check.
    /// </summary>
    private void OnRotateGesture(float degrees)
    {
        if (isOpen) Change(ref pattern!.Rotation, template!.Rotation.Clamp(pattern.Rotation + degrees), ShowRotation);
    }

    private void Change(ref float number, float value, Action<float> show)
    {
        // Shown even if nothing changes: when a value beyond the maximum is clamped to the maximum
        // already stored, the view still has to return to it, but Edited isn't raised.
        show(value);
        if (number == value) return;
        number = value;
        Edited?.Invoke();
    }

    private void OnSaveClicked()
    {
        if (!isOpen || picture.Item is not { } image) return;
        // Whole tiles, which nobody sees.
        if (pattern!.Type != PatternType.Picture) pattern.Offset = template!.Offset.Clamp(new(image.Width / 2, image.Height / 2));
        // Saves a copy, as the working copy can be edited or replaced during the upload. SaveAsync
        // runs up to its first await before End tells the listeners, so it has its hold on the
        // picture by then.
        SaveAsync(pattern.DeepCopy()).Forget();
        End(pattern);
    }

    private async Task SaveAsync(Pattern saved)
    {
        // Noted before any await. If saves A and B of the same pattern both fail, only B is still
        // the entry here, so the condition for retrying A no longer holds and old values don't
        // replace newer ones.
        newest[saved.TextureId!] = saved;
        // The next visit may show another one by now. Otherwise the save begins at once, or a deletion could overtake it.
        using var image = pattern?.TextureId == saved.TextureId && picture.IsAlive ? picture.New()
            : await CustomPatternService.LoadCustomPatternTextureAsync(saved.TextureId!);
        var id = await Reported.OrDefault(() => CustomPatternService.CreateOrUpdateCustomPatternAsync(image.Item!, saved, saved.TextureId));
        if (string.IsNullOrEmpty(id))
            PassingNotice.ShowError("The pattern wasn't saved.", () => SaveAsync(saved).Forget(), () => newest[saved.TextureId!] == saved);
    }

    private void OnCancelClicked()
    {
        if (isOpen) End(previous);
    }

    private void End(Pattern? applied)
    {
        // Cleared first, so that a listener which cancels or withdraws in turn doesn't end the
        // visit a second time. The result is handed over before the closing is told.
        isOpen = false;
        OnCustomPatternApplied?.Invoke(applied);
        OnCustomPatternEditorClose?.Invoke();
    }
}
