using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>Says once that stored data was damaged, what is missing now, and where the damaged data lies.</summary>
internal static class DamageNotice
{
    public static void ShowLost(string file)
    {
        // What was only kept to be there sooner is fetched again.
        if (!file.StartsWith(Folders.Downloads, StringComparison.Ordinal)) Show("What was in this file is missing", file);
    }

    /// <param name="missing">Null for everything, and empty when it is nothing that anybody would miss.</param>
    public static void ShowMended(string? missing, string folder)
    {
        if (missing == "") return;
        Show(missing == null ? "None of it can be read any more, so everything begins anew" : $"Missing: {missing}. All else is here", folder);
    }

    /// <summary>On any thread.</summary>
    private static void Show(string loss, string place) => LoopContext.Post(() => ShowWhenStarted(loss, place).Forget());

    private static async Task ShowWhenStarted(string loss, string place)
    {
        CrashReporter.LogError($"Stored data was damaged. {loss}. It is kept in {place}.");
        // Popups need the app, and somebody who has seen it start.
        await Waits.Until(() => MoxarisAppManager.AppFinishInitialization);
        ServiceManager.Get<IPopupSystem>()?.Show(new PopupConfig(PopupLayout.SingleButton, "Some data was damaged",
            $"{loss}. The damaged data is kept: {place}", null, ["OK"], HasCloseButton: false));
    }
}
