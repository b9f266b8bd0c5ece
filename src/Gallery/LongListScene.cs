/*
 * Shows ten thousand rows with few nodes. OptimizedScroller asks Source for a cell, its size and
 * its contents, and gives cells back that it no longer needs. Source keeps those on a stack and
 * hands them out again before it builds new ones, so a cell can stand for many indices in turn.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Scroller;

namespace Moxaris.Gallery;

/// <summary>Ten thousand things in one list, and a few cells that show them.</summary>
public sealed class LongListScene : GalleryScene
{
    public const int Count = 10_000;

    public override string Steps => """
        see List Thing 1
        drag 200,800 200,100 0.06
        step 0.3
        see List Thing 50
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Ten thousand", StyleSheet.Headline);
        var list = page.Scroll("List", 0, new(0, 0, 0, StyleSheet.BottomInset));
        // Negative padding widens the clipping area over the margins at the sides and the inset at
        // the bottom, so cells aren't cut off at the edge of the page.
        list.Node.GetAbove<RectMask>()!.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset);
        var scroller = list.Node.Parent!.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        // The source goes in first, because filling needs cells and sizes from it.
        scroller.SetSource(new Source());
        scroller.FillCells(Count);
    }

    private sealed class Source : IOptimizedScrollerCellSource
    {
        private readonly Stack<Node> idle = [];

        /// <summary>
        /// Ignores the index, since a cell fits any row. A reused cell still shows its former thing
        /// until InitializeCell has run, so whatever depends on the index must be set there.
        /// </summary>
        public Node GetCellInstance(int index)
        {
            if (idle.TryPop(out var cell)) return cell;
            cell = new("Cell");
            cell.Add<RectTransform>();
            var row = new Area(cell, StyleSheet.Light).Row("Row", 16, new(4, 4, 0, 0));
            row.Rect.Fill();
            var dot = row.Box("Dot", Color.White, 22);
            new Area(dot.Node, StyleSheet.Light).Sized(44, 44);
            // Largest in the middle of the screen.
            dot.Node.Add<ScrollableScaleAnimator>(set => set.Curve = new(new CurveKey(0, 0.7f), new CurveKey(0.5f, 1), new CurveKey(1, 0.7f)));
            row.Label("Text", "", StyleSheet.Body);
            return cell;
        }

        public void ReturnCellInstance(int index, Node cellView)
        {
            // Taken off its parent, so that an idle cell is neither drawn nor laid out among the
            // visible ones.
            cellView.SetParent(null, keepWorldPlacement: false);
            idle.Push(cellView);
        }

        public Vector2 GetCellSize(int index) => new(-1, 60);

        public void InitializeCell(int index, Node cellView)
        {
            cellView.Find("Text")!.Get<Text>()!.Content = $"Thing {index + 1}";
            // Steps of 0.618 around the colour wheel keep neighbours apart: indices 0, 1 and 2 get
            // the hues 0, 0.618 and 0.236.
            cellView.Find("Dot")!.Get<Panel>()!.Color = Color.FromHsv(index * 0.618f % 1, 0.45f, 0.95f);
        }
    }
}
