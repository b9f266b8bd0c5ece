/*
 * Builds a card on a canvas of its own, slides it in at the top edge and takes it away after a
 * press, an upward swipe or a wait. These three share one fade that ends by destroying the canvas,
 * whereas a newer message destroys the old canvas at once. The static field holds the latest
 * canvas, but each wait and fade keeps to the one it began with.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;

namespace Moxaris.Utils;

/// <summary>A message as a phone would show it over any app: at the top edge, for a while. A newer one takes its place.</summary>
public static class PushCard
{
    private const int Order = 1000;
    private const float Height = 88, ShownSeconds = 8, Rise = 24;
    private static Canvas? shown;

    static PushCard() => ProcessStatics.OnReset(() => shown = null);

    /// <param name="opened">What a press on it does.</param>
    public static void Show(string title, string text, Action? opened = null)
    {
        if (shown.IsAlive()) shown.Node.Destroy();
        var canvas = shown = Canvas.Make("PushCard", sortingOrder: Order);
        Scenes.Keep(canvas.Node);
        var group = canvas.Node.Add<CanvasGroup>(set => set.Alpha = 0);
        var card = new Area(canvas.Node, StyleSheet.Light).Row("Card", 12, new(16, 16, 12, 12));
        card.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius, panel.Shadow) =
            (StyleSheet.Light.Background, StyleSheet.CardCorner, StyleSheet.Shadow));
        (card.Rect.AnchorMin, card.Rect.AnchorMax, card.Rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
        (card.Rect.SizeDelta, card.Rect.AnchoredPosition) = (new(-2 * StyleSheet.Margin, Height), new(0, Rise - StyleSheet.TopInset));
        card.Icon("Icon", "notifications");
        var words = card.Column("Words", 2).Stretched();
        words.Label("Title", title, StyleSheet.Strong).MaxLines = 1;
        words.Label("Text", text, StyleSheet.Small, StyleSheet.Light.SecondText).MaxLines = 2;
        card.Node.Add<Button>().Clicked.Add(() =>
        {
            // Runs up to its first await before the action does, so the card has already stopped
            // taking presses by then.
            Leave(canvas, group).Forget();
            opened?.Invoke();
        });
        card.Node.Add<UpwardSwipe>().Swiped = () => Leave(canvas, group).Forget();
        group.TweenAlpha(1, StyleSheet.Slow);
        // Glides down by Rise: with an inset of 40, from -16 to -40.
        _ = card.Rect.TweenAnchoredY(-StyleSheet.TopInset, StyleSheet.Slow);
        LeaveLater(canvas, group).Forget();
    }

    private static async Task LeaveLater(Canvas canvas, CanvasGroup group)
    {
        // Its time begins when somebody can read it.
        await Waits.Until(() => Display.IsSeen);
        await Waits.Seconds(ShownSeconds);
        // Does nothing if a press, a swipe or a newer card has destroyed this canvas meanwhile.
        await Leave(canvas, group);
    }

    private static async Task Leave(Canvas canvas, CanvasGroup group)
    {
        if (!canvas.IsAlive()) return;
        group.BlocksHits = false;
        await group.TweenAlpha(0, StyleSheet.Quick);
        // Another fade or a newer card may have destroyed it during the await.
        if (canvas.IsAlive()) canvas.Node.Destroy();
    }

    private sealed class UpwardSwipe : Component, IBeginDrag, IDrag, IEndDrag
    {
        private const float Reach = 12;

        private float way;

        public Action? Swiped { get; set; }

        public void OnBeginDrag(PointerEvent e) => way = 0;

        /// <summary>
        /// Steps back down count against it: 20 up and 10 down leave 10, not above Reach, so the
        /// card stays.
        /// </summary>
        public void OnDrag(PointerEvent e) => way += e.Delta.Y;

        public void OnEndDrag(PointerEvent e)
        {
            if (way > Reach) Swiped?.Invoke();
        }
    }
}
