/*
 * Checks the life of nodes and components: copying, templates, scene changes, activation and
 * destruction, and the arithmetic of their transforms. The private component Part writes its hooks
 * and presses into a static list, from which the tests read both whether and in which order things
 * ran. Node changes act at once, whereas scene loads wait for the next Step.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Objects;

public class NodeTests : EngineTest
{
    /// <summary>
    /// Static, so that every Part can reach it; the constructor below empties it before each test.
    /// </summary>
    private static readonly List<string> calls = [];

    private sealed class Part : Component
    {
        /// <summary>
        /// Members marked Authored are carried over by a copy. Runtime has no mark and starts again
        /// at 0 in the copy.
        /// </summary>
        [Authored] public Part? Partner { get; set; }

        [Authored] public List<Node> Others { get; set; } = [];

        [Authored] public Listeners Pressed { get; set; } = new();

        public int Runtime { get; set; }

        public void Press() => calls.Add($"pressed {Node.Name} {Runtime}");

        protected override void OnCreated() => calls.Add($"created {Node.Name}");

        protected override void OnDestroyed() => calls.Add($"destroyed {Node.Name}");
    }

    public NodeTests() => calls.Clear();

    [Fact]
    public void A_copy_of_a_live_tree_points_into_itself_and_shares_the_rest()
    {
        var outside = new Node("outside");
        var root = new Node("root") { LocalPosition = new(1, 2, 3), LocalScale = new(2) };
        var part = root.Add<Part>();
        var child = new Node("child", root) { LocalPosition = new(0, 1, 0) };
        var inner = child.Add<Part>();
        part.Partner = inner;
        part.Others = [child, outside];
        part.Runtime = 5;
        // A bound listener names its target, so the copy can aim it at its own child. The listener
        // added by code is not carried over, and so the press at the end is recorded only once.
        part.Pressed.Bind(inner, target => target.Press());
        part.Pressed.Add(() => calls.Add("added by code"));
        inner.Runtime = 6;
        calls.Clear();

        var copy = root.Copy(name: "copy");

        Assert.Equal(["created copy", "created child"], calls);
        var copied = copy.Get<Part>()!;
        Assert.Same(copy.Child("child")!.Get<Part>(), copied.Partner);
        // References into the copied tree are redirected to the matching new nodes, while those
        // that lead out of it stay as they are.
        Assert.Equal([copy.Child("child")!, outside], copied.Others);
        Assert.Equal(0, copied.Runtime);
        // The root's scale of 2 doubles the child's offset: (1, 2, 3) + 2 * (0, 1, 0) = (1, 4, 3).
        Assert.Equal(new Vector3(1, 4, 3), copy.Child("child")!.Position);
        calls.Clear();
        copied.Pressed.Invoke();
        Assert.Equal(["pressed child 0"], calls);
    }

    [Fact]
    public void A_template_runs_no_hook_until_it_is_copied()
    {
        var template = new Template("Card", root => new Node("label", root).Add<Part>());
        Assert.Equal("Card", template.Root.Name);
        Assert.Empty(calls);
        // Building the template has already added the Part, but its OnCreated runs only for the
        // copy made here.
        var card = template.Make();
        Assert.Equal(["created label"], calls);
        Assert.Equal("Card", card.Name);
    }

    [Fact]
    public void A_replacing_load_ends_the_old_scene_before_it_begins_the_new_one()
    {
        Scenes.Define(0, "first", () => new Node("old").Add<Part>());
        Scenes.Define(1, "second", () => new Node("new").Add<Part>());
        Scenes.LoadAsync(0);
        Step();
        var kept = new Node("kept");
        Scenes.Keep(kept);
        // Has to be looked up now, because the node is gone after the next step.
        var old = Scenes.Find("old");
        Scenes.LoadAsync(1);
        // Asking for the second scene changes nothing yet. The step then destroys the old scene
        // before it builds the new one, and spares the node given to Keep.
        Assert.True(old.IsAlive());
        Step();
        Assert.Equal(["created old", "destroyed old", "created new"], calls);
        Assert.False(old.IsAlive());
        Assert.True(kept.IsAlive());
        Assert.Equal("second", Scenes.Active.Name);
    }

    [Fact]
    public void Created_runs_inside_the_activation_and_destroyed_only_after_created()
    {
        var hidden = new Node("hidden", null, active: false);
        hidden.Add<Part>();
        var never = new Node("never", null, active: false);
        never.Add<Part>();
        Assert.Empty(calls);
        hidden.IsActive = true;
        Assert.Equal(["created hidden"], calls);
        hidden.DestroyImmediate();
        // This part was never active and so never got OnCreated. It gets no OnDestroyed either,
        // which keeps the two hooks paired.
        never.DestroyImmediate();
        Assert.Equal(["created hidden", "destroyed hidden"], calls);
    }

    [Fact]
    public void A_new_parent_keeps_the_place_in_the_world()
    {
        var turned = new Node("turned") { LocalPosition = new(5, 0, 0), LocalEuler = new(0, 90, 0), LocalScale = new(2) };
        var node = new Node("node") { LocalPosition = new(1, 1, 1) };
        // The new parent is moved, turned and scaled, so the node's local values must change for
        // its world position, size and direction to stay the same.
        node.SetParent(turned);
        Assert.True(node.Position.IsNear(new(1, 1, 1)));
        Assert.True(Vector3.Distance(node.LossyScale, Vector3.One) < 1e-5f);
        Assert.True(Vector3.Distance(node.Forward, Vector3.UnitZ) < 1e-5f);
        // Forward is the z axis, and a turn of 90 degrees about y takes it to x.
        Assert.True(Vector3.Distance(turned.Forward, Vector3.UnitX) < 1e-5f);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(300, 200, 100)]
    [InlineData(90, 40, 0)]
    public void Euler_angles_read_back(float x, float y, float z)
    {
        var read = Rotation.FromEuler(x, y, z).ToEuler();
        // Compares the rotations and not the angles, since different angles can mean the same
        // rotation. With x at 90 degrees, only a combination of y and z is determined.
        Assert.True(Rotation.Angle(Rotation.FromEuler(x, y, z), Rotation.FromEuler(read)) < 0.1f, $"{read}");
    }

    [Fact]
    public void A_move_above_is_seen_each_time_by_who_watches()
    {
        var parent = new Node("parent");
        var child = new Node("child", parent);
        for (var i = 1; i < 4; i++)
        {
            // Each round clears the mark and moves the parent again without reading the child's
            // position in between. The mark must come back even though the child's place was
            // already out of date.
            child.HasMoved = false;
            parent.LocalPosition = new(i, 0, 0);
            Assert.True(child.HasMoved);
        }
    }
}
