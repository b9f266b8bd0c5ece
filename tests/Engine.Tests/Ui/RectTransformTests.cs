/*
 * Checks how a `RectTransform` gets its place and size from its parent, anchors and pivot, and
 * when it raises `SizeChanged`. Apart from one check of the node's position, the tests read the
 * rectangle straight after a change, without a frame in between.
 */
using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class RectTransformTests : EngineTest
{
    [Fact]
    public void Edges_hang_at_the_anchors_and_follow_at_once()
    {
        var parent = new Node("parent").Add<RectTransform>();
        parent.SizeDelta = new(200, 100);
        var child = new Node("child", parent.Node).Add<RectTransform>();
        child.Fill(left: 10, top: 20, right: 30, bottom: 40);
        // The parent reaches from -100 to 100 and from -50 to 50, so the child spans -90 to 70 and
        // -10 to 30. `Rect` counts from the pivot in its middle, (-10, 10).
        Assert.Equal(new Rect(new(-80, -20), new(160, 40)), child.Rect);
        Assert.Equal(new Vector3(-10, 10, 0), child.Node.LocalPosition);
        var sizes = 0;
        child.SizeChanged += () => sizes++;
        parent.SizeDelta = new(300, 100);
        Assert.Equal(new Vector2(260, 40), child.Size);
        Assert.Equal(1, sizes);
    }

    [Fact]
    public void A_new_pivot_moves_the_rectangle_and_keeps_the_anchored_position()
    {
        var rect = new Node("rect").Add<RectTransform>();
        rect.AnchoredPosition = new(50, 0);
        rect.Pivot = new(0, 1);
        Assert.Equal(new Vector2(50, 0), rect.AnchoredPosition);
        Assert.Equal(new Rect(new(0, -100), new(100)), rect.Rect);
    }

    [Fact]
    public void A_size_that_changed_out_of_sight_is_told_later()
    {
        var (small, large) = (new Node("small").Add<RectTransform>(), new Node("large").Add<RectTransform>());
        large.SizeDelta = new(300);
        var child = new Node("child", small.Node).Add<RectTransform>().Fill();
        var sizes = new List<float>();
        child.SizeChanged += () => sizes.Add(child.Size.X);
        child.Node.SetParent(large.Node, keepWorldPlacement: false);
        large.Node.IsActive = false;
        large.SizeDelta = new(400);
        large.SizeDelta = new(500);
        large.Node.IsActive = true;
        large.Node.IsActive = false;
        large.Node.IsActive = true;
        // Neither 400 nor 500 is told while the node is inactive. Waking tells the last size once,
        // and waking again without a change tells nothing.
        Assert.Equal([300, 500], sizes);
    }
}
