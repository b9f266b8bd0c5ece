/*
 * Stores the chosen garment's id in the app state, logs the choice and then moves to the editor
 * screen.
 */
using Moxaris.Models;

namespace Moxaris.CustomWearables.View;

/// <summary>Leads to the editor with a garment to design something on.</summary>
public static class TemplateChoice
{
    public static void Open(UgcTemplate template, string eventName)
    {
        var screens = ServiceManager.Need<IScreenService>();
        // A second press during a transition is dropped before it can change the stored id or be
        // logged again.
        if (screens.IsInTransition) return;
        ServiceManager.Need<MoxarisAppStateManager>().SetState(StateNames.TemplateId, template.AssetId);
        AnalyticsReporter.LogEvent(eventName, ("templateName", template.AssetId), ("category", template.Slot), ("subcategory", template.Subcategory));
        screens.TransitionTo(ScreenName.CustomWearableEditScreen).Forget();
    }
}
