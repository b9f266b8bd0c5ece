/*
 * Builds one page with a column that stacks three samples: boxes held by their anchors, a row that
 * splits its width, and a grid of small cells. Build makes all of it once. From then on Breathing
 * alone acts: it sits on the column's node and sets its width at each update, so the samples
 * inside are laid out again for a new width.
 */
using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Anchors, rows and grids in a frame whose width changes all the time.</summary>
public sealed class LayoutScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var page = Area.Page(canvas.Node, colors);
        page.Label("Title", "Everything finds its place", StyleSheet.Headline);
        var stage = page.Free("Stage").Stretched();
        var frame = stage.Column("Frame", 16);
        (frame.Rect.AnchorMin, frame.Rect.AnchorMax, frame.Rect.Pivot) = (new(0, 0), new(0, 1), new(0, 0.5f));
        // The anchors above meet in x and span the parent in y. So SizeDelta.X is the width
        // itself, and a SizeDelta.Y of 0 keeps the full height; Breathing relies on both.
        frame.Node.Add<Breathing>();

        frame.Label("AnchorsName", "Anchors", StyleSheet.Small, colors.SecondText);
        var anchors = frame.Free("Anchors").Sized(-1, 170);
        anchors.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (colors.Raised, StyleSheet.CardCorner));
        foreach (var corner in new Vector2[] { new(0, 0), new(0, 1), new(1, 1), new(1, 0) })
        {
            var box = anchors.Box("Corner", colors.Accent, StyleSheet.SmallCorner);
            (box.Rect.AnchorMin, box.Rect.AnchorMax, box.Rect.Pivot, box.Rect.SizeDelta) = (corner, corner, corner, new(StyleSheet.Touch));
            // Points from the corner to the middle. For the corner (0, 1) it gives (0.5, -0.5) *
            // 24 = (12, -12), so with the pivot in that corner too, the box sits 12 inside both
            // edges.
            box.Rect.AnchoredPosition = (new Vector2(0.5f) - corner) * 24;
        }
        anchors.Box("Wide", colors.Pink, StyleSheet.SmallCorner).Rect.Fill(68, 68, 68, 68);

        frame.Label("RowName", "A row shares what is left", StyleSheet.Small, colors.SecondText);
        var row = frame.Row("Row").Sized(-1, 56);
        foreach (var (name, share, color) in new[] { ("1", 1f, colors.Good), ("2", 2f, colors.Accent), ("1 ", 1f, colors.Warning) })
        {
            // A base width of 0 leaves the width to the shares: 1, 2 and 1 become a quarter, a
            // half and a quarter of what the gaps leave.
            var part = row.Free(name).Sized(0, 56).Stretched(share);
            part.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (color, StyleSheet.SmallCorner));
            part.Label("Share", name, StyleSheet.Strong, colors.OnAccent, HorizontalAlign.Center).Rect.Fill();
        }

        frame.Label("GridName", "A grid fills its lines", StyleSheet.Small, colors.SecondText);
        var grid = frame.Grid("Grid", 56, 56);
        // Dividing by 13f, one less than the count, makes the first cell pure accent and the last
        // one pure pink.
        for (var i = 0; i < 14; i++) grid.Box($"Cell{i}", Color.Lerp(colors.Accent, colors.Pink, i / 13f), StyleSheet.SmallCorner);
    }

    private sealed class Breathing : Component
    {
        /// <summary>
        /// The cosine term, halved, runs from 0 to 1 and back, so the column is between 0 and 70
        /// narrower than the reference width without its margins. One breath takes 2π / 1.6, about
        /// 3.9 on the clock.
        /// </summary>
        protected override void OnUpdate() =>
            Node.Rect!.SizeDelta = new(VirtualScreen.ReferenceResolution.X - 2 * StyleSheet.Margin - 70 * (1 - MathF.Cos(Clock.Now * 1.6f)) / 2, 0);
    }
}
