/*
 * Puts a live avatar on a plain stage, bakes a moving copy and takes a still one from it, each on
 * its own spot. Build makes the stage and leaves the rest to ShowAsync, which waits for each
 * figure before it adds the chips and the camera controller. Spot records a focusable for each
 * figure in a shared list, and Show finds it there by name to aim the camera and draw its bounds.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Widgets;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>
/// Somebody alive, a baked copy that goes on moving, and a still one. The camera goes to the one that is asked for, and a box or a
/// ball shows how much room that takes. The copies stay when the live one goes.
/// </summary>
public sealed class CopiesScene : GalleryScene
{
    /// <summary>
    /// The spots stand at x = -0.85, 0 and 0.85.
    /// </summary>
    private const float Apart = 0.85f, Height = 1.75f;

    private readonly List<FocusableComponent> people = [];

    public override float PictureAfter => 2.5f;

    public override string Steps => """
        step 2
        tap Baked
        step 2
        see Who It moves by itself
        tap Still
        step 2
        see Who It never moves
        tap Leave
        step 1
        tap Baked
        step 2
        """;

    public override void Build(Canvas canvas)
    {
        // Spot adds to this list on each build. Entries left from an earlier one would come first,
        // and Show would find those instead of the new ones.
        people.Clear();
        var place = PlainStage.Make(0.9f, 2.4f, StyleSheet.Light.Raised);
        place.Parent!.Find("Platform")!.IsActive = false;
        Loading = ShowAsync(new(canvas.Node, StyleSheet.Light), place);
    }

    /// <summary>
    /// The live avatar has to be there first, since both copies are made from it, and the chips
    /// come last, so nobody can choose a figure that isn't there yet.
    /// </summary>
    private async Task ShowAsync(Area canvas, Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var live = await AvatarStage.EnterAsync(Spot("Live", -Apart), "female", "hair-0007-braid_skin0000", "dress-0001-summer_skin0000",
            "shoes-0001-sneakers_skin0000");
        // The copies go on with it when she is gone.
        var wave = await assets.LoadAssetAsync<AnimationClip>("anim-0001-wave");
        place.Borrow(wave);
        live.Moxari.Animator!.Controller = AnimatorController.Of(wave.Item!);
        // Gives the wave time to get going before she is copied.
        await Waits.Seconds(0.6f);
        await live.Moxari.BakeAsync(Spot("Baked", 0));
        await live.Moxari.TakeSnapshotAsync(Spot("Still", Apart));

        var view = canvas.Free("View");
        view.Rect.Fill(StyleSheet.GroupGap, 120, StyleSheet.GroupGap, 150);
        var page = Area.Overlay(canvas.Node, canvas.Colors, 12);
        var who = page.Label("Who", "", StyleSheet.Title, align: HorizontalAlign.Center);
        var camera = Camera.Main!.Node.Add<MoxariScreenSpaceCameraController>(set => set.Padding = new(0.05f));
        camera.SetScreenSpaceTargetRect(view.Rect);
        // The order matters: Show takes index 1, the ball, for the still copy and index 0, the
        // box, for the others.
        BoundsRenderBase[] rooms = [new BoxBoundsRender(), new SphereBoundsRender()];
        (string Name, string Words)[] choices = [("Live", "She is alive"), ("Baked", "It moves by itself"), ("Still", "It never moves")];
        var chips = page.Push().ChipRow("Choices",
            choices.Select(choice => new ToggleConfig { ToggleName = choice.Name, Label = choice.Name }), hasIcons: false);
        chips.OnButtonClicked.Add(chip => Show(chip.ToggleName));
        page.TextButton("Leave", "She leaves").onClick.Add(() =>
        {
            // Her chip goes with her, so that she can't be chosen any more.
            live.Dispose();
            chips.Node.Find("Live")!.IsActive = false;
        });
        Show("Live");

        void Show(string name)
        {
            // The names in choices must be those given to Spot, or nothing is found here.
            var person = people.Find(one => one.Node.Name == name)!;
            who.Content = choices.First(choice => choice.Name == name).Words;
            foreach (var room in rooms) room.Root!.IsActive = false;
            rooms[name == "Still" ? 1 : 0].Set(person.GetBounds(), canvas.Colors.Accent.WithAlpha(0.15f));
            // From where it looks.
            person.TargetViewDirection = person.GetBounds().Center + Vector3.UnitZ;
            camera.SetTargetFocusableObject(person);
        }

        // Returns the outer node, where the figure goes. The inner one is lifted by half the
        // height, 0.875, so a box of 1.75 around it reaches from the floor to the head. Its bounds
        // are fixed, as the figure isn't below it. It bears the name too, because Show compares
        // the name of the component's own node.
        Node Spot(string name, float x)
        {
            var spot = new Node(name, place) { LocalPosition = new(x, 0, 0) };
            var middle = new Node(name, spot) { LocalPosition = new(0, Height / 2, 0) };
            people.Add(middle.Add<FocusableComponent>(set => (set.GetBoundsFromChildRenderers, set.Bounds) = (false, new(default, new(0.7f, Height, 0.5f)))));
            return spot;
        }
    }
}
