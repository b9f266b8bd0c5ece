/*
 * Draws a tile for every Ease value, with its curve in dots and a ball that runs along it, and has
 * a heart button that beats when pressed. Build creates the heart's animation player first and
 * then fills the grid; the local Place turns curve coordinates into positions for dots and balls
 * alike, which keeps the two aligned.
 */
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>All eases side by side: their curves, and something that moves by them.</summary>
public sealed class MotionScene : GalleryScene
{
    /// <summary>
    /// The inset centres the plot in its tile: (114 - 82) / 2 = 16 on each side.
    /// </summary>
    private const float Tile = 114, Plot = 82, Inset = (Tile - Plot) / 2;
    private const int Dots = 24;

    public override float PictureAfter => 0.8f;

    public override string Steps => """
        tap Heart
        step 2
        """;

    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var page = Area.Page(canvas.Node, colors);
        var top = page.Row("Top", StyleSheet.Gap).Sized(-1, StyleSheet.Touch);
        top.Label("Title", "How things move", StyleSheet.Headline);
        // Three beats for a press.
        var heart = top.Push().IconButton("Heart", "favorite-fill", colors.Pink);
        // Alternating runs go up and back, so six of them make three beats in 6 * 0.25 = 1.5
        // seconds.
        var beat = new CssAnimation { duration = 0.25f, timingFunction = Curve.Linear, iterationCount = 6, direction = CssAnimation.Direction.Alternate };
        var player = new CssAnimationPlayer { Animation = beat, ResetWhenFinished = true };
        // Values from 0 to 1 scale the heart from 1 to 1.3.
        player.ValueUpdated += value => heart.Node.LocalScale = new(1 + 0.3f * value);
        heart.onClick.Add(player.PlayFromStart);
        // The extra 26 holds the name, 20 high at the bottom of the cell, and leaves 6 between it
        // and the tile.
        var grid = page.Grid("Eases", Tile, Tile + 26, 16);
        foreach (var ease in Enum.GetValues<Ease>())
        {
            var cell = grid.Free($"{ease}");
            var tile = cell.Box("Tile", colors.Raised, StyleSheet.CardCorner);
            (tile.Rect.AnchorMin, tile.Rect.AnchorMax, tile.Rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
            tile.Rect.SizeDelta = new(0, Tile);
            var area = new Area(tile.Node, colors);
            // Both ends are included, which makes 25 dots. The cast avoids integer division: dot
            // 12 lies at x = 0.5.
            for (var i = 0; i <= Dots; i++) Place(area.Box("Dot", colors.Disabled, 2), 4, (float)i / Dots, ease.At((float)i / Dots));
            var ball = area.Box("Ball", colors.Accent, 8);
            Place(ball, 16, 0, 0);
            // Time runs evenly along x while y follows the ease. Both tweens need the same
            // duration, or the ball would leave the dotted curve.
            ball.Rect.TweenAnchoredX(Inset + Plot, 1.6f).With(Ease.Linear).Endless();
            ball.Rect.TweenAnchoredY(Inset + Plot, 1.6f).With(ease).Endless();
            var name = cell.Label("Name", $"{ease}", StyleSheet.Caption, colors.SecondText, HorizontalAlign.Center);
            (name.Rect.AnchorMin, name.Rect.AnchorMax, name.Rect.Pivot, name.Rect.SizeDelta) = (new(0, 0), new(1, 0), new(0.5f, 0), new(0, 20));
        }

        // Maps 0 to 1 onto the plot, so 0.5 becomes 16 + 0.5 * 82 = 57. Nothing is clamped: an
        // ease that goes past 0 or 1 is drawn outside the plot.
        static void Place(Panel panel, float size, float x, float y)
        {
            (panel.Rect.AnchorMin, panel.Rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            (panel.Rect.SizeDelta, panel.Rect.AnchoredPosition) = (new(size), new(Inset + x * Plot, Inset + y * Plot));
        }
    }
}
