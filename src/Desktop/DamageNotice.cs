using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>Says once that stored data was damaged, what is missing now, and where the damaged data lies.</summary>
internal static class DamageNotice
{
    /// <param name="missing">In words; empty when nothing is.</param>
    public static async Task Show(string missing, string place)
    {
        CrashReporter.LogError($"Stored data was damaged. It is kept in {place}.");
        if (missing == "") return;
        // Popups need the app, and somebody who has seen it start.
        await Waits.Until(() => MoxarisAppManager.AppFinishInitialization);
        ServiceManager.Get<IPopupSystem>()?.Show(new PopupConfig(PopupLayout.SingleButton, "Some data was damaged",
            $"Missing: {missing}. All else is here. A copy of the damaged data lies in {place}", null, ["OK"], HasCloseButton: false));
    }
}
