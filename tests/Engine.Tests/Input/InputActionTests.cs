/*
 * Drives input actions through queued mouse events and records what they raise. Listen writes the
 * events of an action into one list, Step lets a frame take in the queue, and the tests compare
 * the list in order. An action is heard only while its set is enabled.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Engine.Tests.Input;

public class InputActionTests : EngineTest
{
    private readonly List<string> heard = [];

    private InputAction Listen(InputAction action)
    {
        action.Started += _ => heard.Add("started");
        action.Performed += e => heard.Add($"performed {e.Value.X}");
        action.Cancelled += _ => heard.Add("cancelled");
        return action;
    }

    [Fact]
    public void A_hold_is_performed_when_it_lasts()
    {
        var hold = Listen(new InputAction("Hold", isButton: true, 0.05f, new InputBinding("<Mouse>/leftButton", "Mouse")));
        using var set = new InputActionSet([hold]);
        InputQueue.Press();
        Step();
        Assert.Empty(heard);
        // This press is over before the set is enabled, so it can't pass for the start of a hold.
        InputQueue.Release();
        Step();
        set.Enable();
        InputQueue.Press();
        Step();
        InputQueue.Release();
        Step();
        Assert.Equal(["started", "cancelled"], heard);
        heard.Clear();
        InputQueue.Press();
        // Three frames are still too short for the hold of 0.05, and the two after them complete
        // it.
        Step(3);
        Assert.Equal(["started"], heard);
        Step(2);
        set.Disable();
        Assert.Equal(["started", "performed 1", "cancelled"], heard);
    }

    [Fact]
    public void A_value_follows_its_device_from_the_first_frame_on()
    {
        var position = Listen(new InputAction("Position", isButton: false, 0,
            new InputBinding("<Touchscreen>/primaryTouch/position", "Touch"), new InputBinding("<Mouse>/position", "Mouse")));
        using var set = new InputActionSet([position]);
        InputQueue.Move(new Vector2(7, 1));
        Step();
        set.Enable();
        Step(2);
        // The mouse binding is outside this group, so the action loses its value and is cancelled.
        set.BindingGroup = "Touch";
        Step();
        Assert.Equal(["started", "performed 7", "cancelled"], heard);
    }
}
