using Moxaris.Accounts;
using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>
/// A message, mostly with a code, as a phone would show it over any app. Here it comes from the local services. It stands above the
/// main button, where screens that wait for a code have nothing.
/// </summary>
internal static class PhoneMessage
{
    private const float Height = 76, Rise = 24;
    private const float Bottom = StyleSheet.BottomInset + StyleSheet.MainButtonHeight + StyleSheet.GroupGap;
    private static Canvas? canvas;

    /// <param name="code">The one in the text, if any. It is there until it was used, and a press fills it in.</param>
    public static void Show(string text, string? code = null)
    {
        canvas?.Node.Destroy();
        canvas = Canvas.Make("PhoneMessage", sortingOrder: 1000);
        Scenes.Keep(canvas.Node);
        var card = new Area(canvas.Node, StyleSheet.Light).Row("Message", 12, new(16, 16, 12, 12));
        card.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius, panel.Shadow) =
            (StyleSheet.Light.Background, StyleSheet.CardCorner, StyleSheet.Shadow));
        (card.Rect.AnchorMin, card.Rect.AnchorMax, card.Rect.Pivot) = (new(0, 0), new(1, 0), new(0.5f, 0));
        (card.Rect.SizeDelta, card.Rect.AnchoredPosition) = (new(-2 * StyleSheet.Margin, Height), new(0, Bottom - Rise));
        card.Icon("Icon", "sms");
        var words = card.Column("Words", 2).Stretched();
        words.Label("Sender", "Message · local services", StyleSheet.Caption, StyleSheet.Light.SecondText);
        words.Label("Text", text, StyleSheet.Strong);
        if (code != null)
        {
            card.Label("FillIn", "Fill in", StyleSheet.Strong, StyleSheet.Light.AccentText);
            var shown = canvas;
            card.Node.Add<Button>().Clicked.Add(() =>
            {
                ServiceManager.Need<IScreenService>().GetScreen<ConfirmationCodeScreen>()?.FillIn(code);
                Leave(shown);
            });
        }
        // Whatever it may cover can still be pressed.
        var group = canvas.Node.Add<CanvasGroup>(group => (group.Alpha, group.BlocksHits) = (0, false));
        group.TweenAlpha(1, StyleSheet.Slow);
        _ = card.Rect.TweenAnchoredY(Bottom, StyleSheet.Slow);
        LeaveLater(canvas, group, isCode: code != null).Forget();
    }

    private static async Task LeaveLater(Canvas shown, CanvasGroup group, bool isCode)
    {
        var (end, isWaitedFor) = (Clock.RealTime + (isCode ? 60 : 10), false);
        await Waits.Until(() => !shown.IsAlive() || Clock.RealTime > end || isCode && HasServed());
        Leave(shown);

        // Once the code was used or the screen that asks for it was left, nobody needs it any more.
        bool HasServed()
        {
            var asks = ServiceManager.TryGet<IScreenService>()?.CurrentScreenId == ScreenName.ConfirmationCodeScreen;
            isWaitedFor |= asks;
            group.BlocksHits = asks;
            return isWaitedFor && !asks || ServiceManager.TryGet<IAccountService>()?.IsUserSignedIn() == true;
        }
    }

    private static async void Leave(Canvas shown)
    {
        if (!shown.IsAlive()) return;
        shown.Node.Get<CanvasGroup>()!.BlocksHits = false;
        await shown.Node.Get<CanvasGroup>()!.TweenAlpha(0, StyleSheet.Quick);
        if (shown.IsAlive()) shown.Node.Destroy();
    }
}
