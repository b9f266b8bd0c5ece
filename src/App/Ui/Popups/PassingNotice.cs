namespace Moxaris.UI.Widgets;

/// <summary>A sentence over whatever screen is shown, which goes by itself.</summary>
public static class PassingNotice
{
    private const int Order = 900;
    private const float Seconds = 3, SecondsToDecide = 6;

    public static void ShowSuccess(string text, string name = nameof(PassingNotice)) =>
        Show(place => place.Toast("Toast").ShowMessageSuccess(StyleSheet.Quick, Seconds, text), Seconds, name);

    public static void ShowError(string text) => Show(place => place.Toast("Toast").ShowMessageError(StyleSheet.Quick, Seconds, text), Seconds);

    /// <summary>The same where a press does once more what went wrong.</summary>
    /// <param name="isOfUse">When it no longer is, the notice goes.</param>
    public static void ShowError(string text, Action tryAgain, Func<bool>? isOfUse = null)
    {
        Canvas notice = null!;
        notice = Show(place => place.ActionToast("Toast").ShowMessageError(StyleSheet.Quick, SecondsToDecide, text, new(TryAgain, "Try again")),
            SecondsToDecide, isOfUse: isOfUse);

        void TryAgain()
        {
            notice.Node.Destroy();
            tryAgain();
        }
    }

    private static Canvas Show(Action<Area> say, float seconds, string name = nameof(PassingNotice), Func<bool>? isOfUse = null)
    {
        var canvas = Canvas.Make(name, sortingOrder: Order);
        say(new Area(canvas.Node, StyleSheet.Light).AboveTheBar("Toasts"));
        Leave().Forget();
        return canvas;

        async Task Leave()
        {
            var shown = 0f;
            await Waits.Until(() => isOfUse?.Invoke() == false || (shown += Clock.Delta) >= seconds + 1);
            if (canvas.IsAlive()) canvas.Node.Destroy();
        }
    }
}
