/*
 * Walks a ScreenService through small screens and checks what their behaviours hear, the way back,
 * the visits, the pool and the flows. The constructor registers a template for each name,
 * configures the service with those names and starts it. From then on the behaviours and the
 * service's callback write into the shared list calls, which some tests clear after their
 * preparations and compare with what they expect. Changes of screen are tasks that go on with the
 * frames: Run takes one to its end, while Step stops halfway for a look at both screens.
 */
using Moxaris.Engine.Resources;

namespace Moxaris.App.Tests.Ui;

public class ScreenServiceTests : AppTest
{
    /// <summary>
    /// Static because the nested behaviours have no reference to the test. The constructor, which
    /// runs anew for each test, empties it.
    /// </summary>
    private static readonly List<string> calls = [];
    private readonly IScreenService service;
    private readonly ScreenService screens;

    private sealed class Page : TavrelScreen
    {
        protected override void CreateScreenBehaviour() => Behaviour = new PageBehaviour(this);
    }

    /// <summary>Greets whom the screen before names, with what the service knows.</summary>
    private sealed class Greeting : TavrelScreen<GreetingBehaviour>
    {
        public string Person { get; set; } = "nobody";
    }

    /// <summary>
    /// ServiceManager fills in the services: features has to be registered, while flows has a
    /// default and may stay null.
    /// </summary>
    private sealed class GreetingBehaviour(Greeting screen, FeatureManager features, UIFlowService? flows = null) : BehaviourBase(screen)
    {
        /// <summary>
        /// The person is the subject of the screen, so the one Greeting screen can stand for
        /// several places on the way back.
        /// </summary>
        public override object? Subject { get => screen.Person; set => screen.Person = (string)value!; }

        public override void OnPreEnteringScreen(Screen? fromScreen) => calls.Add($"{screen.Person} {features.GetType().Name} {flows}");
    }

    private sealed class PageBehaviour(Screen owner) : BehaviourBase(owner)
    {
        /// <summary>To the question whether to leave. Without one there is nothing to ask for.</summary>
        public TaskCompletionSource<bool>? Answer { get; set; }

        /// <summary>
        /// Without an Answer people may go at once and nothing is recorded. With one, the asking is
        /// recorded and the service gets a task that stays open until the test sets its result,
        /// like a question nobody has answered yet.
        /// </summary>
        protected internal override Task<bool> MayLeave(bool appEnds)
        {
            if (Answer != null) calls.Add($"{OwnerScreen!.ScreenId} asked");
            return Answer?.Task ?? Task.FromResult(true);
        }

        public override void OnScreenReady() => Note("ready", null);

        public override void OnPreEnteringScreen(Screen? fromScreen) => Note("entering", fromScreen);

        public override void OnPostEnteringScreen(Screen? fromScreen) => Note("entered", fromScreen);

        public override void OnPreLeavingScreen(Screen? toScreen) => Note("leaving", toScreen);

        public override void OnPostLeavingScreen(Screen? toScreen) => Note("left", toScreen);

        private void Note(string step, Screen? other)
        {
            // Gives entries such as "A leaving B". Trim takes off the blank that remains when
            // there is no other screen, as in "B ready".
            calls.Add($"{OwnerScreen!.ScreenId} {step} {other?.ScreenId}".Trim());
            if (step == "entering" && OwnerScreen.ScreenId == "C") throw new InvalidOperationException("C can't.");
        }
    }

    public ScreenServiceTests()
    {
        calls.Clear();
        string[] names = ["A", "B", "C", "D", "Broken", ScreenName.MyClosetScreen, ScreenName.SocialFeedsScreen, nameof(Greeting)];
        foreach (var name in names)
        {
            BuiltInResources.Add("Screens/" + name, new Template(name, root =>
            {
                // Runs when the template is built, not when it is added, so the service knows
                // Broken and fails only on making it.
                if (name == "Broken") throw new InvalidOperationException("It has no layout.");
                root.Add<RectTransform>().Fill();
                root.Add<CanvasGroup>();
                root.Add<CanvasRaycaster>();
                if (name == nameof(Greeting)) root.Add<Greeting>(screen => screen.screenName = name);
                else root.Add<Page>(page => page.screenName = name);
            }));
        }
        var config = new ScreensConfig
        {
            ScreenPoolThreshold = 2,
            Configs = [.. names.Select(name => new ScreenConfig(name, $"App/Resources/Screens/{name}.screen"))],
        };
        service = screens = new(new(config, Canvas.Make("Screens"), null), (type, id) => calls.Add($"{type} {id}"));
        service.InitializeScreenService();
    }

    [Fact]
    public void Back_leads_along_the_way_one_came_to_what_was_shown_there()
    {
        ServiceManager.RegisterSelf(new FeatureManager());
        Run(service.TransitionTo(ScreenName.SocialFeedsScreen));
        Greet("Robin");
        Run(service.TransitionTo("A"));
        Greet("Sam");
        Greet("Kim");
        // The way was feed, Robin, A, Sam, Kim. The fifth step back finds nothing before the feed
        // and stays there.
        Assert.Equal(["Sam", "A", "Robin", ScreenName.SocialFeedsScreen, ScreenName.SocialFeedsScreen], WayBack());

        // Somebody can be met twice on the way.
        Greet("Robin");
        Greet("Sam");
        Greet("Kim");
        Greet("Robin");
        Assert.Equal(["Kim", "Sam", "Robin", ScreenName.SocialFeedsScreen], WayBack(4));

        // Whoever comes straight back to a place is there again.
        Greet("Robin");
        Run(service.TransitionTo("A"));
        Greet("Robin");
        // Robin, A, Robin shrinks to the first Robin, so a single step leads to the feed.
        Assert.Equal([ScreenName.SocialFeedsScreen], WayBack(1));

        // What is only passed isn't on the way back.
        Greet("Robin");
        Run(service.TransitionTo("A"));
        // Robin is only passed on the way from A to B. This must neither add a place nor count as
        // a return to the Robin before A, which would take A off the way.
        Run(service.PassThrough(async () =>
        {
            await service.TransitionTo<Greeting>(prepare: screen => screen.Person = "Robin");
            await service.TransitionTo("B");
        }));
        Assert.Equal(["A", "Robin", ScreenName.SocialFeedsScreen], WayBack(3));

        void Greet(string person) => Run(service.TransitionTo<Greeting>(TransitionType.None, screen => screen.Person = person));

        string[] WayBack(int steps = 5) => [.. Enumerable.Range(0, steps).Select(_ =>
        {
            Run(service.GoBack(TransitionType.None));
            return screens.ScreensInstances[service.CurrentScreenId] is Greeting greeting ? greeting.Person : service.CurrentScreenId;
        })];
    }

    [Fact]
    public void Whoever_goes_back_ends_at_the_feed_wherever_they_have_been()
    {
        ServiceManager.RegisterSelf(new FeatureManager());
        const int Steps = 100;
        var random = new Random(47);
        for (var walk = 0; walk < 20; walk++)
        {
            for (var step = 0; step < Steps; step++)
            {
                var next = random.Next(10);
                // Four in ten steps go to a plain page, four to one of five people and two back.
                // The feed is never a target, so only going back can lead to it.
                Run(next switch
                {
                    < 4 => service.TransitionTo("ABD"[random.Next(3)].ToString(), TransitionType.None),
                    < 8 => service.TransitionTo<Greeting>(TransitionType.None, screen => screen.Person = $"{random.Next(5)}"),
                    _ => service.GoBack(TransitionType.None),
                });
            }
            // A step adds at most one place to the way, so as many steps back are enough to use it
            // up.
            for (var step = 0; step < Steps; step++) Run(service.GoBack(TransitionType.None));
            Assert.Equal(ScreenName.SocialFeedsScreen, service.CurrentScreenId);
        }
    }

    [Fact]
    public void Both_screens_move_at_once_and_hear_of_it_in_order()
    {
        Run(service.TransitionTo("A"));
        calls.Clear();
        var change = service.TransitionTo("B", TransitionType.SlideLeft);
        // The slide has begun, so this request is dropped: its task is complete at once, and the
        // entries below show nothing of it.
        var dropped = service.TransitionTo("A");
        Assert.True(dropped.IsCompletedSuccessfully);
        Step(5);
        Assert.Equal(["B ready", "A leaving B", "B entering A"], calls);
        var (a, b) = (screens.ScreensInstances["A"], screens.ScreensInstances["B"]);
        Assert.True(a.RectTransform.AnchoredPosition.X < 0 && b.RectTransform.AnchoredPosition.X > 0);
        Run(change);
        Assert.Equal(["A left B", "B entered A", "ScreenView B"], calls[3..]);
        Assert.False(a.Node.IsActiveInHierarchy);
        Assert.Equal(("B", 0f), (service.CurrentScreenId, b.RectTransform.AnchoredPosition.X));
    }

    [Fact]
    public void A_visit_begins_before_the_screen_comes_in_and_ends_when_people_begin_to_leave()
    {
        var (a, b) = (((Page)service.GetScreen("A")!).Behaviour!, ((Page)service.GetScreen("B")!).Behaviour!);
        // GetScreen made A without showing it, so there is no visit yet and the token is already
        // cancelled.
        Assert.True(a.Visit.IsCancellationRequested);
        Run(service.TransitionTo("A"));
        var first = a.Visit;
        Assert.False(first.IsCancellationRequested);
        var change = service.TransitionTo("B", TransitionType.SlideLeft);
        Step(5);
        // Five steps into the slide A's visit is over, and B's has begun although B hasn't
        // arrived.
        Assert.Equal((true, false), (first.IsCancellationRequested, b.Visit.IsCancellationRequested));
        Run(change);
        Run(service.TransitionTo("A"));
        // Coming back begins a new visit with a token of its own; the one kept from the first
        // visit stays cancelled.
        Assert.Equal((true, false, true), (first.IsCancellationRequested, a.Visit.IsCancellationRequested, b.Visit.IsCancellationRequested));
        service.Leave();
        Assert.True(a.Visit.IsCancellationRequested);
    }

    [Fact]
    public void Nobody_leaves_what_is_unsaved_without_being_asked_once()
    {
        Run(service.TransitionTo("A"));
        var editor = (PageBehaviour)((Page)service.GetScreen("A")!).Behaviour!;
        calls.Clear();
        var answer = editor.Answer = new();
        // Both requests meet the same open question. A must be asked once, and until the answer
        // comes it stays the current screen and its visit goes on.
        var (button, link) = (service.TransitionTo("B"), service.LeaveBy(() => service.TransitionTo("D")));
        Step(5);
        Assert.Equal(("A asked", "A", false), (string.Join(' ', calls), service.CurrentScreenId, editor.Visit.IsCancellationRequested));
        answer.SetResult(false);
        Run(button);
        // Result would block on a task that isn't complete, hence the check before it. After the
        // refusal the link must not report that it led away.
        Assert.False(link.IsCompletedSuccessfully && link.Result);
        Assert.Equal(["A asked"], calls);

        editor.Answer = new();
        editor.Answer.SetResult(true);
        Run(service.LeaveBy(() => service.TransitionTo("D")));
        // The entry from the refusal is still in the list, so 2 means one more question: the
        // transition inside LeaveBy doesn't ask again.
        Assert.Equal(("D", 2), (service.CurrentScreenId, calls.Count(call => call == "A asked")));
    }

    [Fact]
    public void The_app_leads_nobody_away_from_where_they_have_gone_meanwhile()
    {
        Run(service.TransitionTo("A"));
        var (visit, chosen) = (((Page)service.GetScreen("A")!).Behaviour!.Visit, service.ChosenWays);
        // Tied to a visit, LeaveBy leads on while that visit lasts, and ChosenWays doesn't count
        // it.
        Run(service.LeaveBy(() => service.TransitionTo("B"), visit));
        Assert.Equal(("B", chosen), (service.CurrentScreenId, service.ChosenWays));
        visit = ((Page)service.GetScreen("B")!).Behaviour!.Visit;
        // The press comes first and ends B's visit, so the way tied to that visit leads nowhere.
        // Only the press is counted.
        var (press, way) = (service.TransitionTo("D"), service.LeaveBy(() => service.TransitionTo("A"), visit));
        Run(press);
        Run(way);
        Assert.Equal(("D", chosen + 1), (service.CurrentScreenId, service.ChosenWays));
    }

    [Fact]
    public void A_screen_is_given_its_services_and_what_the_one_before_hands_over()
    {
        ServiceManager.RegisterSelf(new FeatureManager());
        Run(service.TransitionTo<Greeting>(TransitionType.None, screen => screen.Person = "Robin"));
        // The entry ends in a blank because flows isn't registered and stays null.
        Assert.Contains("Robin FeatureManager ", calls);
        service.TransitionTo("A").Forget();
        // A's change is still under way, so this request is dropped, and prepare must not run for
        // a screen that isn't coming.
        Run(service.TransitionTo<Greeting>(prepare: _ => Assert.Fail("A dropped request must not change the screen.")));

        ServiceManager.Dispose();
        Assert.Contains("GreetingBehaviour needs a service that nobody registered: FeatureManager.",
            Assert.Throws<ServiceManagerException>(() => ServiceManager.Make<GreetingBehaviour>(new Greeting())).Message);
    }

    [Fact]
    public void An_unknown_screen_leaves_the_old_one_usable_and_a_failing_one_still_comes()
    {
        Run(service.TransitionTo("A"));
        var a = screens.ScreensInstances["A"];
        // X isn't configured, and its change ends without a fault; Broken faults. It comes twice
        // because a failed attempt must leave nothing behind that makes the next one go
        // differently.
        foreach (var id in (string[])["X", "Broken", "Broken"])
        {
            var change = service.TransitionTo(id, TransitionType.Fade);
            while (!change.IsCompleted) Step();
            Assert.Equal(id == "Broken", change.IsFaulted);
            Assert.Equal(("A", 1f, false), (service.CurrentScreenId, a.CanvasGroup.Alpha, service.IsInTransition));
        }
        Assert.True(a.Node.IsActiveInHierarchy);
        Run(service.TransitionTo("C"));
        Assert.Equal("C", service.CurrentScreenId);
        Assert.Contains(Reports, report => report.Contains("C can't."));
    }

    [Fact]
    public void A_change_ends_with_its_screens()
    {
        Run(service.TransitionTo("A"));
        var change = service.TransitionTo("B", TransitionType.SlideLeft);
        Step(5);
        // Takes both screens away in the middle of their slide. The change must still end, without
        // a word to behaviours whose screens are gone.
        foreach (var layer in screens.ScreenLayers.Values) layer.Destroy();
        calls.Clear();
        Run(change);
        Assert.Empty(calls);
        Assert.Empty(Problems);
    }

    [Fact]
    public void The_pool_drops_the_screen_that_was_left_longest_ago()
    {
        foreach (var id in (string[])["A", "B", "C"]) Run(service.TransitionTo(id));
        new Node("stranger", screens.ScreenLayers[ScreenLayer.ScreenPool]);
        Run(service.TransitionTo("D"));
        // A and B were left before C, so they are gone. C is kept, which is why it needs no second
        // "ready" below.
        Assert.Equal(["C", "D"], screens.ScreensInstances.Keys.Order());
        calls.Clear();
        Run(service.TransitionTo("C"));
        Assert.DoesNotContain("C ready", calls);
    }

    [Fact]
    public void A_hundred_rounds_leave_nothing_behind()
    {
        var nodes = 0;
        for (var round = 0; round < 100; round++)
        {
            foreach (var id in (string[])["A", "B", "D", "B"])
            {
                var change = service.TransitionTo(id, TransitionType.SlideLeft);
                while (!change.IsCompleted) FrameLoop.Step(0.1f);
                Assert.Equal((id, false), (service.CurrentScreenId, service.IsInTransition));
            }
            Step();
            // By the end of the second round A, B and D have been made and shown again, so from
            // here on the number of nodes must not grow.
            if (round == 1) nodes = CountNodes();
        }
        Assert.Equal(nodes, CountNodes());

        static int CountNodes() => Scenes.AllRoots.Sum(root => root.GetAllBelow<RectTransform>(includeInactive: true).Count);
    }

    [Fact]
    public void A_flow_replaces_a_screens_behaviour_until_the_screen_is_left_and_the_flow_over()
    {
        ServiceManager.RegisterSelf(service).As<IScreenService>();
        var flows = new UIFlowService(service);
        flows.ActivateFlow(FlowType.SocialLoop);
        Assert.Contains(Reports, report => report.Contains("Key not found! SocialLoop"));
        flows.SetDefaultFlow();

        var flow = new ClosetFlow();
        UIFlowDefinitions.Flows[FlowType.SocialLoop] = new(flow);
        try
        {
            flows.ActivateFlow(FlowType.SocialLoop);
            var closet = (Page)service.GetScreen(ScreenName.MyClosetScreen)!;
            Assert.Same(flow.Replacement, closet.Behaviour);
            Assert.Same(closet, flow.Replacement.OwnerScreen);
            Run(service.TransitionTo(ScreenName.MyClosetScreen));
            flows.SetDefaultFlow();
            // The closet is on show, so the end of the flow must not change its behaviour under
            // the visitor.
            Assert.Same(flow.Replacement, closet.Behaviour);
            Run(service.TransitionTo("A"));
            flows.SetDefaultFlow();
            Assert.IsType<PageBehaviour>(closet.Behaviour);
        }
        finally
        {
            // Flows is static and would carry this flow into other tests.
            UIFlowDefinitions.Flows.Clear();
        }
    }

    private sealed class ClosetFlow : UIFlowBase
    {
        public PageBehaviour Replacement { get; } = new(null!);

        protected override void OverrideScreensToBehaviours() => ScreensToBehavioursMap[ScreenName.MyClosetScreen] = Replacement;
    }
}
