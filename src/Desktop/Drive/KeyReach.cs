using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Desktop.Drive;

/// <summary>Goes over a screen as someone without a mouse would: with Tab, and through each list with an arrow.</summary>
public static class KeyReach
{
    /// <summary>A list may be endless, and a Tab may lead back and forth.</summary>
    private const int MostSteps = 200;

    /// <summary>What a finger could press now and keys don't lead to.</summary>
    public static string[] Unreachable()
    {
        Node[] wanted =
        [
            .. TouchAreas.All().Where(node => ScreenReader.WhyNotPressable(node, out _) == null
                && node.Get<Shortcut>() is not { IsStop: false } && node.Get<ISometimesPressed>() is not { CanBePressed: false }
                // What is only dragged isn't pressed.
                && (node.Get<IDrag>() == null || node.Get<IPointerClick>() != null || node.Get<IArrowKeys>() != null)),
        ];
        var reached = new HashSet<Node>();
        for (var i = 0; i < MostSteps; i++)
        {
            Press(Key.Tab);
            if (Pointers.Selected is not { } stop || !reached.Add(stop)) break;
            if (stop.GetAbove<IKeyList>() != null) GoThroughList(reached);
        }
        Pointers.Selected = null;
        return [.. wanted.Where(node => node.IsAlive() && !reached.Contains(node)).Select(TouchAreas.PathOf)];
    }

    private static void GoThroughList(HashSet<Node> reached)
    {
        for (var i = 0; i < MostSteps; i++)
        {
            var before = Pointers.Selected;
            Press(Key.Right);
            if (Pointers.Selected is not { } next || next == before) return;
            reached.Add(next);
        }
    }

    // Lists need a moment to scroll and to bring what comes next.
    private static void Press(Key key)
    {
        InputQueue.KeyDown(key);
        InputQueue.KeyUp(key);
        for (var i = 0; i < 6; i++) FrameLoop.Step(1 / 60f);
    }
}
