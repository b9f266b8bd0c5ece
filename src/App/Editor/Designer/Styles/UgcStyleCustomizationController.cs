/*
 * Runs the step in which an area of the current design gets a pattern or a palette colour. The
 * view receives this controller as both of its pickers, and what is picked becomes a
 * UgcEditingStyleCommand that the customizer carries out. TryToInitialize has to come first,
 * because it sets the customizer, view and menu that the other methods use. Fetching a pattern
 * takes time, so the counter of choices tells a late result that it is outdated. An own pattern
 * opens a menu to edit or delete it; another goes straight to the edit node.
 */
using System.Globalization;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>Pattern and colour of an area.</summary>
public sealed class UgcStyleCustomizationController(ICustomPatternService patterns, Lazy<ICustomWearableService> designing,
    PatternUiDataProviderFromAssetService? categories = null) : CustomizationControllerBase, IPatternPickerController, IColorPickerController
{
    private static readonly int[] colors =
    [
        0xFFFFFF, 0x22202B, 0x8E8A99, 0xD9D4E3, 0xEFE6D2, 0xC9A77C, 0x8B5E3C, 0x4B3328,
        0xFF8FBF, 0xFF4F9A, 0xE2455B, 0x8E1F3A, 0xFF7A59, 0xF59F00, 0xFFC94D, 0xFFF0A6,
        0xC7E59A, 0x7C8F5A, 0x2F8F7F, 0x9FE0D2, 0x8FC5E8, 0x2E6BD9, 0x1F2F5C, 0x6C3BFF,
    ];

    private Customizer customizer = null!;
    private StyleCustomizationView view = null!;
    private PopupMenu patternMenu = null!;
    private Pattern defaultPattern = new();

    // The user's own patterns take time to come. Only the newest choice counts, and only in the area for which it was made.
    private int choices;

    /// <summary>
    /// Converted once for each controller, in the order of the palette above.
    /// </summary>
    public IReadOnlyList<Color> Colors { get; } = [.. colors.Select(color => Color.FromRgb(color))];

    public bool HasPatternEditor => customizer.HasEditingNode;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        this.customizer = customizer;
        // The filter names the categories of the patterns.
        await CrashReporter.GuardAsync(() => categories?.InitializeAsync() ?? Task.CompletedTask);
        view = customizer.View.GetOrCreateViewInLayer<StyleCustomizationView>("ugc-style-editor-view",
            CustomizerViewLayer.CustomizationEditor, StyleTemplates.View)!;
        // The view stays hidden until StartCustomization, since initializing alone doesn't open
        // the step.
        view.Node.IsActive = false;
        patternMenu = customizer.View.Overlay<PopupMenu>("ugc-custom-patterns-popup", StyleTemplates.PatternMenu);
        // Needed before the first pick: fetching a pattern takes it as an argument, and an area
        // whose pattern is deleted falls back to it.
        defaultPattern = designing.Value.Validator.CreateDefaultPattern();
        view.Initialize(customizer, this, this);
        // Removing the handler first keeps a single subscription when this runs again on the same
        // menu. Otherwise one press would be handled twice.
        patternMenu.MenuItemPressed -= OnCustomPatternActionPressed;
        patternMenu.MenuItemPressed += OnCustomPatternActionPressed;
        return true;
    }

    public override void StartCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcStyleCustomizationStarted);
        RememberPattern();
        view.Node.IsActive = true;
        view.StartCustomization();
    }

    public override void StopCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcStyleCustomizationStopped);
        // Outdates a fetch or lookup that is still running. Design is read anew at each use, so a
        // pattern arriving after the step has closed could otherwise land on whatever is current
        // by then.
        choices++;
        patternMenu.MenuItemPressed -= OnCustomPatternActionPressed;
        view.StopCustomization();
        view.Node.IsActive = false;
    }

    public override void Dispose() { }

    /// <summary>The area gets the pattern that was chosen last.</summary>
    public override async Task<bool> OnSubmit()
    {
        await customizer.GetLastPick();
        return true;
    }

    public override void OnUndoRedo()
    {
        // The piece may have another form now, with areas of its own.
        customizer.View.ConfigureNavigationBar(customizer.CurrentNode!);
        // Comes before the refresh, so that the view doesn't draw from a picture kept from before
        // the undo.
        RememberPattern();
        view.RefreshData();
    }

    public override IReadOnlyList<NavBarNodeButtonData> GetCustomNavBarOptions() =>
    [
        new()
        {
            // The index counts from zero: index 0 is shown as "Area 1".
            displayName = $"Area {Design.CurrentRegionIndex + 1}",
            heading = Design.GetCurrentRegionTemplate()?.Name,
            icon = Icon.ToSprite("texture"),
            isSelected = true,
            clickCommand = () => { },
        },
    ];

    public async Task<bool> OnPatternSelectedAsync(string? patternId)
    {
        // Each pick takes its own number. If picks 1 and 2 follow quickly and the pattern of 1
        // arrives last, choices is already 2, so 1 returns false and changes nothing.
        var choice = ++choices;
        var pattern = await PassingNotice.UnlessDone(OwnPatterns.Missing,
            () => patterns.GetAdjustedAsync(patternId, Design.PatternCache, defaultPattern), () => choice == choices);
        // A pattern that could not be had ends here too, before any command or report.
        if (choice != choices || pattern == null) return false;
        await customizer.DoAsync(new UgcEditingStyleCommand(Design, pattern, previousPattern: null));
        Report(CustomizationAnalyticsEvents.UgcStylePatternSelectedEvent, ("PatternId", patternId));
        return true;
    }

    public void OnPatternEditRequested(string patternId) => EditPatternAsync(patternId).Forget();

    public void OnCreatePatternRequested() => CreatePatternAsync().Forget();

    public async Task<bool> OnColorSelectedAsync(Color color)
    {
        // A colour counts as a choice as well, so a pattern still being fetched can't be applied
        // after it.
        choices++;
        await customizer.DoAsync(new UgcEditingStyleCommand(Design, color));
        // The invariant culture keeps the decimal point: 0.5 is written as 0.500, where some
        // cultures would put a comma among the commas that separate the channels.
        Report(CustomizationAnalyticsEvents.UgcStyleColorSelectedEvent,
            ("Color", string.Create(CultureInfo.InvariantCulture, $"RGBA({color.R:F3}, {color.G:F3}, {color.B:F3}, {color.A:F3})")));
        return true;
    }

    public void OnCustomColorSelected() => customizer.GoToEditItemNode();

    /// <summary>Whoever adjusted it finds it so again after trying others.</summary>
    private void RememberPattern()
    {
        // An area without a pattern, or whose pattern has a null or empty texture id, has nothing
        // to remember.
        if (Design.GetCurrentPattern() is not { TextureId: { Length: > 0 } id } pattern) return;
        Design.PatternCache.CachePattern(pattern);
        // The id stays the same when a pattern is adjusted, so a picture kept under it may show
        // the earlier state.
        view.PatternSource.ForgetPicture(id);
    }

    // What the user brought can also be deleted.
    private async Task EditPatternAsync(string patternId)
    {
        // Reads the counter without raising it: asking to edit doesn't cancel a pick under way,
        // but a newer pick, or leaving the step, cancels this request.
        var choice = choices;
        var isOwn = await patterns.DoesCustomPatternExistAsync(patternId);
        if (choice != choices) return;
        if (isOwn) patternMenu.Show();
        else customizer.GoToEditItemNode();
    }

    private async Task CreatePatternAsync()
    {
        // The edit node opens after the new pattern is on the area. An import without a result, or
        // one overtaken by another choice, opens nothing.
        if (await view.ImportPatternAsync() is { TextureId: { } id } && await OnPatternSelectedAsync(id)) customizer.GoToEditItemNode();
    }

    private void OnCustomPatternActionPressed(int index)
    {
        // Item 0 edits and item 1 asks before deleting; any other index does nothing.
        if (index == 0) customizer.GoToEditItemNode();
        if (index != 1) return;
        var sheet = customizer.View.Overlay<MultiOptionPopupWidget>("multioptions-popup", StyleTemplates.OptionSheet);
        sheet.SetHeader("Are you sure?", "");
        sheet.SetOptions([new() { displayName = "Delete", onClick = () => DeletePatternAsync().Forget(), riskOption = true }]);
        sheet.Show();
    }

    private async Task DeletePatternAsync()
    {
        // The id comes from the area as it is when the deletion is confirmed, not from when the
        // menu opened.
        if (Design.GetCurrentPattern()?.TextureId is not { Length: > 0 } id) return;
        await patterns.DeleteAsync(id, customizer.View.BusySpinner(), () => OnPatternDeleted(id), () => view.IsActiveAndEnabled);
    }

    private void OnPatternDeleted(string id)
    {
        // Picker and cache let go of the pattern before the area is reset, so neither still offers
        // it when the page is refreshed.
        view.PatternSource.RemovePattern(id);
        Design.PatternCache.Forget(id);
        // The area that is open turns plain, all others keep it.
        if (Design.GetCurrentPattern()?.TextureId == id)
            customizer.DoAsync(new UgcEditingStyleCommand(Design, defaultPattern, previousPattern: null)).Forget();
        Report(CustomizationAnalyticsEvents.UgcStylePatternSelectedEvent, ("PatternId", defaultPattern.TextureId));
        // Deleting may end after StopCustomization has hidden the view, and then there is no page
        // to refresh.
        if (view.Node.IsActive) view.RefreshPage();
    }

    private static void Report(string name, (string Name, string? Value) detail)
    {
        AnalyticsReporter.LogEvent(name, ("WearableId", Design.WearableId), ("TemplateId", Design.Wearable?.TemplateId), (detail.Name, detail.Value));
    }
}
