/*
 * Runs the options sheet for the style of the current region: it saves that style, lays a saved
 * one on the region, and copies or pastes its colour. StartCustomization takes the button, sheet,
 * gallery and toast of the step in use and has to come before the other calls; StopCustomization
 * takes the handlers off again. While the gallery is open, each pick is written straight into the
 * design as a preview. previousStyle, copied just before the gallery opens, is what a discard puts
 * back and what the command gets beside the new style on submit.
 */
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Utils;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>
/// What can be done with the style of an area: keep it, take a kept one, copy its colour. There is one, which the steps that offer it fill
/// with their own buttons and sheets.
/// </summary>
public sealed class StyleOptionsMenu
{
    private const float FadeTime = 0.5f, MessageTime = 1;

    private Customizer customizer = null!;
    private MoxarisButton optionsButton = null!;
    private MultiOptionPopupWidget optionsPopup = null!;
    private StylesGallery stylesGallery = null!;
    private ToastMessage toastMessage = null!;
    private Style? previousStyle;

    /// <summary>The area has a kept style now.</summary>
    public event Action? StyleApplied;

    /// <summary>Somebody wants to type a colour in place of this one.</summary>
    public event Action<Color>? PasteColorClicked;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public void StartCustomization(Customizer customizer, MoxarisButton optionsButton,
        MultiOptionPopupWidget optionsPopup, StylesGallery stylesGallery, ToastMessage toastMessage)
    {
        this.customizer = customizer;
        this.optionsButton = optionsButton;
        this.optionsPopup = optionsPopup;
        this.stylesGallery = stylesGallery;
        this.toastMessage = toastMessage;
        optionsButton.onClick.Add(OnOptionsButtonClicked);
        stylesGallery.StyleSelected += Preview;
        stylesGallery.CloseAndDiscardRequested += TakeBack;
        stylesGallery.CloseAndSubmitRequested += Apply;
        // Stays inactive until OnApplySavedStyleClicked turns it on.
        stylesGallery.Node.IsActive = false;
    }

    public void StopCustomization()
    {
        optionsButton.onClick.Remove(OnOptionsButtonClicked);
        // Whoever leaves while it is open chose nothing.
        stylesGallery.Hide();
        // These come off after Hide, because hiding an open gallery raises
        // CloseAndDiscardRequested, and TakeBack must still hear it to put the style back.
        stylesGallery.StyleSelected -= Preview;
        stylesGallery.CloseAndDiscardRequested -= TakeBack;
        stylesGallery.CloseAndSubmitRequested -= Apply;
    }

    public void Refresh()
    {
        optionsPopup.SetHeader("Style Options", "Easy tools to save, copy, and apply styles.");
        // Built anew at each call, so the paste entry depends on whether PasteColorClicked has a
        // subscriber at that moment.
        List<ActionDrawerOption> options =
        [
            new() { displayName = "Save This Style", onClick = () => SaveStyleAsync().Forget(), getOptionEnabled = CanSaveOrApplyStyle },
            new() { displayName = "Apply Saved Style", onClick = OnApplySavedStyleClicked, getOptionEnabled = CanSaveOrApplyStyle },
            new() { displayName = "Copy This Color", onClick = OnCopyColorClicked, getOptionEnabled = CanCopyOrPasteColor },
        ];
        // Not every step can take one.
        if (PasteColorClicked != null)
            options.Add(new()
            {
                displayName = "Paste Color",
                onClick = () => PasteColorClicked?.Invoke(Design.GetCurrentStyle()!.Color),
                getOptionEnabled = CanCopyOrPasteColor,
            });
        optionsPopup.SetOptions(options);
    }

    public bool CanSaveOrApplyStyle() => true;

    /// <summary>
    /// True means that there is a style, which the copy and paste entries rely on when they read
    /// its Color without a null check.
    /// </summary>
    public bool CanCopyOrPasteColor() =>
        Design is { StyleCustomizationOption: StyleCustomizationView.CustomizationOption.Color } && Design.GetCurrentStyle() != null;

    private void OnOptionsButtonClicked()
    {
        Refresh();
        optionsPopup.Show();
    }

    private async Task SaveStyleAsync()
    {
        // Without a style nothing is saved and no message appears.
        if (Design.GetCurrentStyle() is not { } style) return;
        // The same style again is no second one.
        var kept = await ServiceManager.Need<IDataRepository<Style>>().CreateAsync(style.DeepCopy());
        if (kept != null) toastMessage.ShowMessageSuccess(FadeTime, MessageTime, "New style was saved.");
        else toastMessage.ShowMessageError(FadeTime, MessageTime, "The style wasn't saved. Please try again.");
    }

    private void OnApplySavedStyleClicked()
    {
        // A deep copy, because Preview writes through the region's own Style and a plain reference
        // could change along with it.
        previousStyle = Design.GetCurrentStyle()?.DeepCopy();
        stylesGallery.Node.IsActive = true;
        stylesGallery.Show(customizer.View.MoxariEditingRect);
    }

    private void Preview(Style? style)
    {
        if (Design.GetCurrentRegion() is not { } region || style == null) return;
        style.DeepCopy(ref region.Style);
        Design.NotifyWearableUpdate();
    }

    /// <summary>
    /// The style handed over is the one picked in the gallery and is ignored; what goes back is the
    /// copy taken before it opened.
    /// </summary>
    private void TakeBack(Style? style) => Preview(previousStyle);

    private void Apply(Style? style)
    {
        // The one that still shows was deleted.
        if (style == null) TakeBack(null);
        else ApplyAsync(style).Forget();
    }

    private async Task ApplyAsync(Style style)
    {
        // The region already holds the preview by now, so the style from before is passed along.
        // StyleApplied waits for the command, so its listeners read the finished change.
        await customizer.DoAsync(new UgcEditingStyleCommand(Design, style, previousStyle));
        StyleApplied?.Invoke();
    }

    private void OnCopyColorClicked()
    {
        var color = Design.GetCurrentStyle()!.Color.ToHex();
        toastMessage.ShowMessageSuccess(FadeTime, MessageTime, color + " was copied");
        // The message shows the whole text, while the clipboard gets it without its first
        // character.
        ClipboardService.SetText(color[1..]);
    }
}
