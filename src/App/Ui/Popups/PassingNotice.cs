namespace Moxaris.UI.Widgets;

/// <summary>A sentence over whatever screen is shown, which goes by itself.</summary>
public static class PassingNotice
{
    private const int Order = 900;
    private const float Seconds = 3, SecondsToDecide = 6;

    /// <summary>What is done by then needs no words.</summary>
    private const float Moment = 0.5f;

    // The next one takes its place. Those that offer another try stay.
    private static (Canvas? Notice, string Text) told;

    static PassingNotice() => ProcessStatics.OnReset(() => (told, IsHeldBack) = (default, false));

    /// <summary>After the app began anew, until somebody enters it: what is still told then is meant for who was there before.</summary>
    public static bool IsHeldBack { get; set; }

    /// <summary>
    /// Does what people want done, and tells them when it fails, wherever they are by then. While they try again, they are no longer told
    /// how the try before turned out.
    /// </summary>
    /// <param name="wish">Null, false or an exception when it failed.</param>
    /// <param name="isOfUse">When it no longer is, nobody is told.</param>
    public static async Task<T?> UnlessDone<T>(string problem, Func<Task<T?>> wish, Func<bool>? isOfUse = null)
    {
        Withdraw(problem);
        var ended = ServiceManager.Ended;
        var answer = await Reported.OrDefault(wish);
        // Whoever signs in next didn't want it.
        if (EqualityComparer<T>.Default.Equals(answer, default) && !ended.IsCancellationRequested && isOfUse?.Invoke() != false) ShowError(problem);
        return answer;
    }

    /// <inheritdoc cref="UnlessDone{T}"/>
    public static Task<bool> UnlessDone(string problem, Func<Task> wish, Func<bool>? isOfUse = null) =>
        UnlessDone(problem, () => CrashReporter.GuardAsync(wish), isOfUse);

    /// <returns>The notice, which is alive until it goes.</returns>
    public static Canvas ShowSuccess(string text, string name = nameof(PassingNotice)) =>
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

    /// <inheritdoc cref="ShowError(string, Action, Func{bool}?)"/>
    /// <param name="tryAgain">Nothing else shows that it goes on, so people are told when it takes longer than a moment.</param>
    public static Canvas ShowError(string text, Func<Task> tryAgain, Func<bool>? isOfUse = null) =>
        ShowError(text, () => TellWhile(tryAgain()).Forget(), isOfUse);

    /// <summary>It isn't true any more.</summary>
    public static void Withdraw(string text)
    {
        if (told.Notice.IsAlive() && text == told.Text) told.Notice.Node.Destroy();
    }

    private static async Task TellWhile(Task work)
    {
        if (!await work.EndsWithin(Moment)) Show(place => place.WaitingToast("Toast", "Trying again..."), float.MaxValue, isOfUse: () => !work.IsCompleted);
        await work;
    }

    private static Canvas Tell(string text, Action<ToastMessage> say, string name = nameof(PassingNotice))
    {
        Withdraw(told.Text);
        var notice = Show(place => say(place.Toast("Toast")), Toasts.TimeFor(text, Seconds), name);
        told = (notice, text);
        return notice;
    }

    private static Canvas Show(Action<Area> say, float seconds, string name = nameof(PassingNotice), Func<bool>? isOfUse = null)
    {
        var canvas = Canvas.Make(name, sortingOrder: Order);
        if (IsHeldBack)
        {
            canvas.Node.Destroy();
            return canvas;
        }
        Say().Forget();
        return canvas;

        async Task Say()
        {
            // Its time begins when somebody can read it.
            if (!Display.IsSeen) await Waits.Until(() => Display.IsSeen, canvas.Lifetime);
            say(new Area(canvas.Node, StyleSheet.Light).AboveTheBar("Toasts"));
            var shown = 0f;
            await Waits.Until(() => isOfUse?.Invoke() == false || (shown += Clock.Delta) >= seconds + 1);
            if (canvas.IsAlive()) canvas.Node.Destroy();
        }
    }
}
