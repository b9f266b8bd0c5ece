/*
 * Shows a sheet at the lower edge that a drag moves between three heights, 120, 300 and 600. The
 * DragInputHandler on the sheet feeds the ExpandablePanel, which reports the state it has come to
 * rest in, and the page writes down the height of that state.
 */
using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>A panel that rests low, half way or high, and follows the finger between.</summary>
public sealed class SnappingPanelScene : GalleryScene
{
    public override float PictureAfter => 1;

    /// <summary>
    /// The drag goes up by 320, which from 300 would make 620. That lies beyond the last state, so
    /// the sheet is expected to settle at 600.
    /// </summary>
    public override string Steps => """
        see State It rests at 300.
        drag 200,620 200,300 0.5
        see State It rests at 600.
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Pull it up", StyleSheet.Headline);
        var told = page.Label("State", "", StyleSheet.Body, StyleSheet.Light.SecondText);
        var sheet = new Area(canvas.Node, StyleSheet.Light).Column("Sheet", StyleSheet.Gap, new(20, 20, 12, 20));
        sheet.SheetBack(StyleSheet.Shadow);
        (sheet.Rect.AnchorMin, sheet.Rect.AnchorMax, sheet.Rect.Pivot) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0));
        // The anchors span the lower edge and the pivot is in the middle of it, so a greater
        // height grows upwards only. A width of 0 here means as wide as the canvas, and 120 is the
        // lowest state.
        sheet.Rect.SizeDelta = new(0, 120);
        var bar = sheet.Row("Grip", alignment: ChildAlignment.MiddleCenter).Sized(-1, 12);
        new Area(bar.Box("Bar", StyleSheet.Light.Line, 3).Node, StyleSheet.Light).Sized(44, 6);
        sheet.Label("Heading", "Choose a pose", StyleSheet.Title);
        foreach (var pose in (string[])["Standing", "Walking", "Waving", "Dancing", "Sitting", "Jumping"])
            new Area(sheet.Label(pose, pose, StyleSheet.Body).Node, StyleSheet.Light).Sized(-1, 28);
        var drag = sheet.Node.Add<DragInputHandler>();
        var panel = sheet.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States, set.maxElasticity) = (drag, [120, 300, 600], 40));
        // Subscribed before SetState, so that the first rest, state 1 at 300, is written down as
        // well. The label is empty until then.
        panel.TransitionEnded += state => told.Content = $"It rests at {panel.GetStateSize(state):0}.";
        panel.SetState(1);
    }
}
