namespace Moxaris.UI.Widgets;

/// <summary>A sentence over whatever screen is shown, which goes by itself.</summary>
public static class PassingNotice
{
    private const int Order = 900;
    private const float Seconds = 3, SecondsToDecide = 6;

    // The next one takes its place. Those that offer another try stay.
    private static Canvas? told;

    static PassingNotice() => ProcessStatics.OnReset(() => told = null);

    public static void ShowSuccess(string text, string name = nameof(PassingNotice)) =>
        Tell(text, toast => toast.ShowMessageSuccess(StyleSheet.Quick, Seconds, text), name);

    public static void ShowError(string text) => Tell(text, toast => toast.ShowMessageError(StyleSheet.Quick, Seconds, text));

    /// <summary>The same where a press does once more what went wrong.</summary>
    /// <param name="isOfUse">When it no longer is, the notice goes.</param>
    /// <returns>The notice, which is alive until it goes.</returns>
    public static Canvas ShowError(string text, Action tryAgain, Func<bool>? isOfUse = null)
    {
        Canvas notice = null!;
        notice = Show(place => place.ActionToast("Toast").ShowMessageError(StyleSheet.Quick, SecondsToDecide, text, new(TryAgain, "Try again")),
            Toasts.TimeFor(text, SecondsToDecide), isOfUse: isOfUse);
        return notice;

        void TryAgain()
        {
            notice.Node.Destroy();
            tryAgain();
        }
    }

    /// <summary>For whoever tries again: how the try before turned out isn't true any more.</summary>
    public static void Withdraw()
    {
        if (told.IsAlive()) told.Node.Destroy();
    }

    private static void Tell(string text, Action<ToastMessage> say, string name = nameof(PassingNotice))
    {
        Withdraw();
        told = Show(place => say(place.Toast("Toast")), Toasts.TimeFor(text, Seconds), name);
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
