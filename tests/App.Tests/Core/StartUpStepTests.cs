/*
 * Checks the steps of the app's start: initializers that depend on each other, the messages for
 * loading screens, scene loads and objects that outlive scenes. Catalogues and Body are sample
 * steps that write their node's name into the shared list runs, so a test sees which ran and in
 * what order. Add builds a node with such a step and its dependencies, and
 * WaitUntilInitializedAsync lets a test wait for the outcome.
 */
namespace Moxaris.App.Tests.Core;

public class StartUpStepTests : AppTest
{
    private static readonly List<string> runs = [];

    private class Catalogues : Initializer
    {
        protected override string _InitializationSuccessMessage => $"{Node.Name} is ready";

        protected override async Task InitializeAsync()
        {
            // The wait keeps dependents from finding the result ready at once, and the failure
            // below comes only after the run is noted.
            await Waits.Frames(2);
            runs.Add(Node.Name);
            if (Node.Name == "broken") throw new InvalidOperationException("no content");
        }
    }

    private sealed class Body : Initializer
    {
        /// <summary>
        /// Require demands a Catalogues among the dependencies. Without one the step reports an
        /// error and does not run.
        /// </summary>
        protected override void PreInitialize() => Require<Catalogues>();

        protected override Task InitializeAsync()
        {
            runs.Add(Node.Name);
            return Task.CompletedTask;
        }
    }

    public StartUpStepTests() => runs.Clear();

    /// <summary>
    /// Dependencies are set in the callback of Add, as part of adding the component, and not
    /// afterwards.
    /// </summary>
    private static T Add<T>(string name, params Initializer[] dependencies) where T : Initializer, new() =>
        new Node(name).Add<T>(step => step.dependencies.AddRange(dependencies));

    [Fact]
    public void Steps_wait_for_the_one_run_of_what_they_depend_on()
    {
        var catalogues = Add<Catalogues>("catalogues");
        var (first, second) = (Add<Body>("first", catalogues), Add<Body>("second", catalogues));

        Run(Task.WhenAll(first.WaitUntilInitializedAsync(), second.WaitUntilInitializedAsync()));

        // Two steps wait for catalogues, yet it ran once. Only it has a success message, so the
        // log holds a single line.
        Assert.Equal(["catalogues", "first", "second"], runs);
        Assert.Matches(@"^Info: \[INIT SUCCESS\] Took 0\.\d\d seconds: catalogues is ready$", Assert.Single(Log));
    }

    [Fact]
    public void A_step_does_not_run_when_something_that_it_needs_is_missing_or_failed()
    {
        var broken = Add<Catalogues>("broken");
        Run(Task.WhenAll(Add<Body>("without").WaitUntilInitializedAsync(), Add<Body>("after", broken).WaitUntilInitializedAsync()));

        Assert.Equal(["broken"], runs);
        Assert.Contains("Error [Body] missing required dependency: Catalogues", Problems);
        Assert.Contains("Info: [INIT SKIP] Body: one ore more dependencies failed to initialize.", Log);
    }

    [Fact]
    public void Steps_that_wait_for_each_other_fail()
    {
        // The inactive parent keeps both steps from starting until each has the other as its
        // dependency. Activating it then starts them together.
        var parent = new Node("parent", null, active: false);
        var (one, other) = (new Node("one", parent).Add<Catalogues>(), new Node("other", parent).Add<Catalogues>());
        one.dependencies.Add(other);
        other.dependencies.Add(one);
        parent.IsActive = true;

        // The wait has to end even though neither step can ever go first, and neither may run.
        Run(Task.WhenAll(one.WaitUntilInitializedAsync(), other.WaitUntilInitializedAsync()));
        Assert.Empty(runs);
    }

    /// <summary>
    /// A difficult listener: it unsubscribes and throws in the middle of a dispatch, and all its
    /// instances are equal with the same hash. The service must therefore tell listeners apart by
    /// reference and not lose its place when the list changes.
    /// </summary>
    private sealed class Screen(List<string> shown, ILoadingStepsService service) : ILoadingStepsListener
    {
        public void ReceiveLoadingStep(string feedDescription)
        {
            shown.Add(feedDescription);
            service.Unsubscribe(this);
            throw new InvalidOperationException("not laid out");
        }

        public override int GetHashCode() => 1;

        public override bool Equals(object? other) => other is Screen;
    }

    [Fact]
    public void Every_loading_screen_gets_the_step()
    {
        var service = new LoadingStepsService();
        var shown = new List<string>();
        var screen = new Screen(shown, service);
        Assert.True(service.Subscribe(screen));
        Assert.False(service.Subscribe(screen));
        Assert.True(service.Subscribe(new Screen(shown, service)));

        service.DispatchLoadingStep(LoadingMessages.Assets);
        Assert.Equal(["Loading Assets...", "Loading Assets..."], shown);
        // One report for the refused second subscription and one for the exception of each screen.
        Assert.Equal(3, Reports.Count);
    }

    [Fact]
    public void A_scene_load_is_announced_before_it_happens()
    {
        Scenes.Define(0, "start", () => { });
        Scenes.Define(1, "main", () => { });
        Scenes.LoadAsync(0);
        Step();
        SceneLoadRequestedEventArguments? announced = null;
        EventBusSingleton.EventBus.Subscribe<SceneLoadRequestedEventArguments>(MoxarisSceneManager.SceneLoadRequested, arguments => announced = arguments);

        MoxarisSceneManager.LoadScene(1);
        // The event is out before any frame has passed and carries the old and the new scene
        // index. The scene itself changes in the next step.
        Assert.Equal(new(0, 1), announced);
        Step();
        Assert.Equal("main", Scenes.Active.Name);
    }

    [Fact]
    public void Objects_for_the_whole_run_are_made_once_and_survive_scenes()
    {
        var music = new Template("Music", _ => { }).Root;
        Scenes.Define(1, "main", () => new Node("Spawner").Add<SpawnPersistentObjects>(set => set.objects = [music]));
        // The scene is loaded twice, so its spawner runs twice, but the kept scene may hold only
        // one Music.
        for (var load = 0; load < 2; load++)
        {
            Scenes.LoadAsync(1);
            Step(2);
        }
        Assert.Single(Scenes.AllRoots, root => root.Name == "Music" && root.Scene == Scenes.Kept);
        // The spawner removes its own component once it is done and leaves an empty node.
        Assert.Empty(Scenes.Find("Spawner")!.Components);
    }
}
