/*
 * Shows an error toast on a canvas of its own, at sorting order 900, and removes that canvas later
 * without making the caller wait.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.Service.DeepLink;

/// <summary>Says that a link leads nowhere, over whatever screen is shown.</summary>
internal static class LinkNotice
{
    private const int Order = 900;
    private const float Seconds = 3;

    public static void Show()
    {
        var canvas = Canvas.Make("LinkNotice", sortingOrder: Order);
        new Area(canvas.Node, StyleSheet.Light).Toast("Toast").ShowMessageError(StyleSheet.Quick, Seconds, "This can't be opened right now.");
        Leave().Forget();

        async Task Leave()
        {
            // One second longer than the toast, 4 in all, so the canvas outlasts it.
            await Waits.Seconds(Seconds + 1);
            // Something else may have destroyed it during the wait.
            if (canvas.IsAlive()) canvas.Node.Destroy();
        }
    }
}
