namespace Moxaris.UI.Widgets;

/// <summary>A sentence over whatever screen is shown, which goes by itself.</summary>
public static class PassingNotice
{
    private const int Order = 900;
    private const float Seconds = 3;

    public static void ShowSuccess(string text, string name = nameof(PassingNotice)) =>
        Show(toast => toast.ShowMessageSuccess(StyleSheet.Quick, Seconds, text), name);

    public static void ShowError(string text) => Show(toast => toast.ShowMessageError(StyleSheet.Quick, Seconds, text));

    private static void Show(Action<ToastMessage> say, string name = nameof(PassingNotice))
    {
        var canvas = Canvas.Make(name, sortingOrder: Order);
        say(new Area(canvas.Node, StyleSheet.Light).ToastPlace().Toast("Toast"));
        Leave().Forget();

        async Task Leave()
        {
            await Waits.Seconds(Seconds + 1);
            if (canvas.IsAlive()) canvas.Node.Destroy();
        }
    }
}
