namespace Moxaris.UI.Widgets;

/// <summary>What becomes of a design that is done. A press beside it goes on with the design.</summary>
public class SaveUgcWearablePopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton saveAndEquipButton = null!;
    [Authored] public OutlineButton saveToClosetButton = null!;
    [Authored] public MoxarisButton? cancelButton;

    [Authored] public Listeners onSaveAndEquipButtonClicked { get; private set; } = new();

    [Authored] public Listeners onSaveToClosetButtonClicked { get; private set; } = new();

    [Authored] public Listeners onCancelButtonClicked { get; private set; } = new();

    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
    [
        (saveAndEquipButton, onSaveAndEquipButtonClicked), (saveToClosetButton, onSaveToClosetButtonClicked),
        (cancelButton, onCancelButtonClicked), (backgroundBlocker?.Node.Get<Button>(), onCancelButtonClicked),
    ];

    protected override void OnChosen(Listeners chosen)
    {
        if (chosen == onSaveAndEquipButtonClicked) AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.SaveAndEquipWearableCreationEvent);
        else if (chosen == onSaveToClosetButtonClicked) AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.SaveToClosetWearableCreationEvent);
    }
}

/// <summary>The same, for where a design can be given up as well.</summary>
public sealed class SaveOrDiscardUgcWearablePopupWidget : SaveUgcWearablePopupWidget
{
    [Authored] public OutlineButton discardChangesButton = null!;

    [Authored] public Listeners onDiscardChanges { get; private set; } = new();

    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices => [.. base.Choices, (discardChangesButton, onDiscardChanges)];

    protected override void OnChosen(Listeners chosen)
    {
        base.OnChosen(chosen);
        if (chosen == onDiscardChanges) AnalyticsReporter.LogEvent(AnalyticEvents.CancelWearableCreationEvent);
    }
}

public static class SaveWearableTemplates
{
    /// <summary>For all who are asked whether to save one.</summary>
    public const string AlsoPublic = "Saved designs are on your profile, where others can take them.";

    public static SaveUgcWearablePopupWidget SaveWearable(this Area area, string name) =>
        area.Dialog<SaveUgcWearablePopupWidget>(name, "Your design looks great!", AlsoPublic, AddButtons);

    public static SaveOrDiscardUgcWearablePopupWidget SaveOrDiscardWearable(this Area area, string name) =>
        area.Dialog<SaveOrDiscardUgcWearablePopupWidget>(name, "Your design looks great!", AlsoPublic, (panel, dialog) =>
        {
            AddButtons(panel, dialog);
            dialog.discardChangesButton = panel.OutlineButton("Discard", "Discard", ButtonTone.Bad);
        });

    private static void AddButtons(Area panel, SaveUgcWearablePopupWidget dialog)
    {
        dialog.saveAndEquipButton = panel.MainButton("SaveAndWear", "Save and wear");
        dialog.saveToClosetButton = panel.SecondButton("SaveToCloset", "Save to closet");
        dialog.cancelButton = panel.TextButton("Cancel", "Keep editing", panel.Colors.SecondText);
        dialog.backgroundBlocker!.Node.Add<Button>(set => set.PressedScale = 1);
    }
}
