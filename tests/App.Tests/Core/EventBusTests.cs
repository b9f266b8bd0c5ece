/*
 * Checks that the event bus goes on when a listener throws or leaves during a call, and that an
 * event accepts only one kind of listener.
 */
namespace Moxaris.App.Tests.Core;

public class EventBusTests : AppTest
{
    private readonly List<string> calls = [];

    /// <summary>
    /// Unsubscribes while Fire is still going through the listeners.
    /// </summary>
    private void Leave(int number)
    {
        calls.Add($"leave {number}");
        EventBusSingleton.EventBus.Unsubscribe<int>("event", Leave);
    }

    [Fact]
    public void Every_listener_runs_though_one_throws_and_one_leaves()
    {
        var bus = EventBusSingleton.EventBus;
        bus.Subscribe<int>("event", _ => throw new InvalidOperationException("broken"));
        bus.Subscribe<int>("event", Leave);
        // The same method is subscribed twice but called only once; the second Fire no longer
        // reaches it.
        bus.Subscribe<int>("event", Leave);
        bus.Subscribe<int>("event", number => calls.Add($"last {number}"));

        bus.Fire("event", 1);
        bus.Fire("event", 2);

        Assert.Equal(["leave 1", "last 1", "last 2"], calls);
        // The broken listener stays subscribed, so each Fire reports it once.
        Assert.Equal(["exception broken", "exception broken"], Reports);
    }

    [Fact]
    public void An_event_keeps_the_kind_of_its_first_subscription()
    {
        var bus = EventBusSingleton.EventBus;
        bus.Subscribe("event", () => calls.Add("plain"));
        bus.Subscribe<int>("event", _ => calls.Add("typed"));

        // The event was first subscribed without an argument, so this call reaches nobody, and the
        // typed listener is not called either.
        bus.Fire("event", 1);
        bus.Fire("event");

        Assert.Equal(["plain"], calls);
    }
}
