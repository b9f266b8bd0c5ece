using Moxaris.Desktop.Drive;
using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Recorders;
using Moxaris.Gallery;
using Moxaris.Refs;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Moxaris.Desktop.Tests;

public sealed class JourneyTests(StageFixture stage) : IClassFixture<StageFixture>
{
    public static TheoryData<string> Journeys =>
        ShareOf(Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "journeys")).Select(file => Path.GetFileNameWithoutExtension(file)).Order());

    /// <summary>By what chance decides.</summary>
    public static TheoryData<string> Roads => ShareOf(["1", "2", "3", "4", "5"]);

    public static TheoryData<string> GalleryScenes => ShareOf(GalleryScene.All.Select(scene => scene.Name));

    public static TheoryData<string> ScenesWithSteps => [.. GalleryScene.All.Where(scene => scene.Steps.Length > 0).Select(scene => scene.Name)];

    [Theory, MemberData(nameof(Journeys))]
    public void Journey(string name) => Drive(File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", name + ".txt")), draws: false);

    /// <summary>2,000 steps in all: links, pushes, the bar, Back and Escape, mostly before the last thing has ended.</summary>
    [Theory, MemberData(nameof(Roads))]
    public void Journey_without_an_aim_from_which_Back_leads_to_the_feed(string seed) => Drive([.. SignIn(), "roam 400 " + seed], draws: false);

    [Theory, MemberData(nameof(ScenesWithSteps))]
    public void The_steps_of_a_gallery_scene_can_be_done(string name) => Drive(["gallery " + name, .. GalleryScene.Find(name)!.Steps.Split('\n')]);

    [Fact]
    public void Screens_on_the_stage_that_are_left_quickly_leave_nothing_behind()
    {
        string[] round =
        [
            .. new[]
            {
                ("SceneCreatorScreen", 0.1f), ("NewLookScreen", 1.1f), ("AvatarScreen", 0.4f),
                ("SceneCreatorScreen", 1.3f), ("NewLookScreen", 0.2f), ("ShareMoxariScreen", 0.7f),
            }
                .SelectMany((visit, i) => (string[])
                [
                    "open " + visit.Item1, FormattableString.Invariant($"step {visit.Item2}"),
                    i % 2 == 0 ? "open SocialFeedsScreen" : "open MyProfileScreen", "step 0.5", "see NavBar", "gone Editor",
                ]),
            "open SocialFeedsScreen", "step 6", "handles",
        ];
        var output = new StringWriter();
        // Much is still got ready during the first round.
        Drive([.. SignIn(), .. round[..^1], .. round, "tap NavBar/Avatar", "see Hint", .. round], output);
        var handles = output.ToString().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(handles[..(handles.Length / 2)], handles[(handles.Length / 2)..]);
    }

    [Fact]
    public void A_start_and_a_reload_without_faults_report_nothing() => stage.Run(() =>
    {
        var problems = new List<string>();
        void Remember(string service, string call, object? values)
        {
            if (service == "sentry" && (call == "exception" || call == "message" && !$"{values}".EndsWith("level = debug }", StringComparison.Ordinal)))
                problems.Add($"{values}");
        }

        Recorder.Recorded += Remember;
        var errors = new StringWriter();
        var lines = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", "delete-account.txt"));
        var untilFaults = lines.TakeWhile(line => !line.StartsWith("request ", StringComparison.Ordinal));
        var isDone = new Driver().Do([.. untilFaults, "delete account", "wait OnboardingScreen"], TextWriter.Null, errors);
        Recorder.Recorded -= Remember;
        Assert.True(isDone, errors.ToString());
        Assert.Empty(problems);
    });

    /// <summary>What the services have of it goes by tests of their own.</summary>
    [Fact]
    public void Of_a_deleted_account_the_app_keeps_nothing_but_the_log_of_the_run()
    {
        const string Mirabel = "bd7272de-cd2f-cf97-bb4b-7dd5fe01c1ef";
        var data = Directory.CreateTempSubdirectory("moxaris").FullName;
        Drive(["data " + data, .. SignIn().Where(line => line != "data fresh"), "open OutfitScreen", "wait OutfitScreen", "gone Spinner"], draws: false);
        Assert.NotEmpty(Traces());
        Drive(["data " + data, "wait SocialFeedsScreen", "delete account", "wait OnboardingScreen"], draws: false);
        Assert.Empty(Traces());
        Directory.Delete(data, recursive: true);

        // Folders are there for what people bring, but for the pictures of the tags.
        string[] Traces() => [.. Directory.GetFiles(data, "*", SearchOption.AllDirectories).Where(path =>
            Path.GetRelativePath(data, path).Split(Path.DirectorySeparatorChar) is var way && way[0] is not ("services" or "Records" or "Tags")
                && (way.Length > 1 || File.ReadAllText(path).Contains(Mirabel)))];
    }

    [Theory, MemberData(nameof(GalleryScenes))]
    public void A_gallery_scene_draws_something_that_fingers_and_keys_can_reach_and_reports_no_error(string name) => stage.Run(() =>
    {
        var failures = new List<string>();
        Log.Handler = (severity, message) =>
        {
            if (severity >= Engine.LogLevel.Error) failures.Add(message);
        };
        var picture = GalleryCommand.Picture(GalleryScene.Find(name)!);
        Assert.Empty(failures);
        var places = Enumerable.Range(0, 40 * 80).Select(i => picture.GetPixel(i % 40 * picture.Width / 40, i / 40 * picture.Height / 80));
        Assert.True(places.Distinct().Count() > 1, "The picture is empty.");
        Assert.Empty(TouchAreas.TooSmall());
        FrameLoop.DrawsFrames = false;
        Assert.Empty(KeyReach.Unreachable());
        FrameLoop.Close();
        // Pictures that are still on their way are let go when they come.
        for (var begun = Clock.Elapsed; LiveHandles.ByType.Count > 0 && (Clock.Elapsed - begun).TotalSeconds < 30; Thread.Sleep(1)) FrameLoop.Step();
        Assert.Empty(LiveHandles.ByType);
    });

    [Fact]
    public void A_screen_at_rest_allocates_nothing() => stage.Run(() =>
    {
        GalleryCommand.Picture(new ControlsScene());
        // Its caret blinks.
        Pointers.Selected = Scenes.Find("FilledField");
        for (var i = 0; i < 120; i++) FrameLoop.Step();
        // What earlier tests left may be released in some of the frames, but not in all.
        Assert.Contains(0, Enumerable.Range(0, 5).Select(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 120; i++) FrameLoop.Step();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    });

    /// <summary>All of them, or a share such as "2of3", so that several programs can do them side by side.</summary>
    private static TheoryData<string> ShareOf(IEnumerable<string> names)
    {
        var (part, of) = Environment.GetEnvironmentVariable("SHARE")?.Split("of") is [var first, var second] ? (int.Parse(first), int.Parse(second)) : (1, 1);
        return [.. names.Where((_, i) => i % of == part - 1)];
    }

    /// <summary>From the first start to the feed.</summary>
    private static IEnumerable<string> SignIn() =>
        File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", "home.txt")).TakeWhile(line => line != "tap NavBar/Avatar");

    /// <param name="draws">Drawing takes longer than all else, and pictures have tests of their own.</param>
    private void Drive(string[] lines, TextWriter? output = null, bool draws = true) => stage.Run(() =>
    {
        // As where nothing but the processor draws. The gallery's scenes are drawn with all quality.
        Quality.Live = Quality.Steps[1];
        var errors = new StringWriter();
        Assert.True(new Driver().Do(lines, output ?? TextWriter.Null, errors), errors.ToString());
    }, draws);
}
