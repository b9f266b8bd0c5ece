namespace Moxaris.UI.Widgets;

/// <summary>A sentence over whatever screen is shown, which goes by itself.</summary>
public static class PassingNotice
{
    private const int Order = 900;
    private const float Seconds = 3;

    public static void ShowError(string text)
    {
        var canvas = Canvas.Make("PassingNotice", sortingOrder: Order);
        new Area(canvas.Node, StyleSheet.Light).Toast("Toast").ShowMessageError(StyleSheet.Quick, Seconds, text);
        Leave().Forget();

        async Task Leave()
        {
            await Waits.Seconds(Seconds + 1);
            if (canvas.IsAlive()) canvas.Node.Destroy();
        }
    }
}
