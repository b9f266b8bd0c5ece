/*
 * Sets up six avatars with different hair and turns them together. Build makes the stage, the
 * button and a Crowd whose node takes the drag, then ShowAsync brings the people in one after
 * another and adds them to the crowd. Crowd copies the rotation of its own node to them in each
 * frame, so drag and button both need to turn only that node.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Hair that swings, on people who stand in rows. Dragging turns them all, the button does it quickly.</summary>
public sealed class HairScene : GalleryScene
{
    private static readonly string[] styles = ["0003-ponytail", "0007-braid", "0002-waves", "0001-bob", "0006-shag", "0056-tikTok"];

    public override float PictureAfter => 0.5f;

    public override string Steps => """
        step 1
        tap Turn
        step 0.2
        shot artifacts/pictures/hair-turning.png
        step 2
        shot artifacts/pictures/hair-rests.png
        """;

    public override void Build(Canvas canvas)
    {
        var stage = PlainStage.Make(2.02f, 1.75f, StyleSheet.Light.Raised);
        var crowd = new Node("Crowd").Add<Crowd>();
        AvatarStage.TurnByDrag(canvas, crowd.Node);
        var turn = new Area(canvas.Node, StyleSheet.Light).IconButton("Turn", "restart_alt");
        var rect = turn.Node.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (new(0.5f, 0), new(0.5f, 0), new(0, 46));
        turn.Clicked.Add(crowd.Turn);
        Loading = ShowAsync(stage, crowd);
    }

    private static async Task ShowAsync(Node stage, Crowd crowd)
    {
        await BuiltContent.OpenAsync();
        // Integer division makes rows of two: index 0 stands at (0.2, 1, -1), index 5 at (-0.2, 0,
        // 0).
        for (var i = 0; i < styles.Length; i++)
        {
            // Who stands behind stands higher.
            var place = new Node(styles[i], stage) { LocalPosition = new((0.5f - i % 2) * 0.4f, 1 - i / 2 * 0.5f, i / 2 * 0.5f - 1) };
            // Awaited before the person joins the crowd, so people appear one by one and turn only
            // once they are dressed.
            await AvatarStage.EnterAsync(place, i % 2 == 0 ? "female" : "male",
                $"hair-{styles[i]}_skin0000", "shirt-0001-tee_skin0000", "pants-0001-jeans_skin0000");
            crowd.People.Add(place);
        }
    }

    /// <summary>Turns everybody as its own node is turned.</summary>
    private sealed class Crowd : Component
    {
        private const float QuickTurn = 0.35f;

        /// <summary>
        /// The angle at which the quick turn began, and the seconds it still has to go. At 0 the
        /// node is left to the drag.
        /// </summary>
        private float from, left;

        public List<Node> People { get; } = [];

        /// <summary>Half around.</summary>
        public void Turn() => (from, left) = (Node.LocalEuler.Y, QuickTurn);

        protected override void OnUpdate()
        {
            // With half of the 0.35 seconds left, the angle is 90 degrees past the start. Stopping
            // at exactly 0 makes the last step land on 180, however long the frame was.
            if (left > 0) Node.LocalEuler = new(0, from + 180 * (1 - (left = Math.Max(left - Clock.Delta, 0)) / QuickTurn), 0);
            // Done in every frame, so somebody who joins late faces the same way as the rest at
            // once.
            foreach (var person in People) person.LocalRotation = Node.LocalRotation;
        }
    }
}
