/*
 * Stores the garment's id in the app state, reports the choice to analytics, then starts the move
 * to the edit screen, in that order. While a transition runs, a call does nothing: no id is stored
 * and no event is logged.
 */
using Moxaris.Models;

namespace Moxaris.CustomWearables.View;

/// <summary>Leads to the editor with a garment to design something on.</summary>
public static class TemplateChoice
{
    public static void Open(UgcTemplate template, string eventName)
    {
        var screens = ServiceManager.Get<IScreenService>()!;
        if (screens.IsInTransition) return;
        ServiceManager.Get<MoxarisAppStateManager>()!.SetState(StateNames.TemplateId, template.AssetId);
        var told = new AnalyticProperties();
        told.AddProperty("templateName", template.AssetId ?? "");
        told.AddProperty("category", template.Slot ?? "");
        told.AddProperty("subcategory", template.Subcategory ?? "");
        AnalyticsReporter.LogEvent(eventName, told);
        screens.TransitionTo(ScreenName.CustomWearableEditScreen).Forget();
    }
}
