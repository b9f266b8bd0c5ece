/*
 * Checks small tools for developers: reading sheets, showing the log, measuring, showing the frame
 * rate, and keeping such things from users. Tests of what is on the screen put a tool on a Node or
 * into the scene, let frames pass with Step and then look at the text or the nodes that are left.
 */
using Moxaris.Apps;
using Moxaris.Content;
using Moxaris.Developer;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Text;

namespace Moxaris.App.Tests.Developer;

public class DeveloperToolsTests : AppTest
{
    [Fact]
    public void A_sheet_is_read_row_by_row()
    {
        var backend = LocalBackend.Start(ContentTree.Folder);
        Assert.Equal([["Example", "1"]], Run(CsvFetcher.GetCsv("document", "0", removeFirstRow: true)));
        Run(backend.DisposeAsync().AsTask());
        // Parsing needs no backend, which is gone by now. Doubled quotes become one, commas and
        // line breaks inside quotes belong to the field, rows end with \r\n or \n alike, and the
        // comma after "last" makes an empty second field.
        Assert.Equal([["a \"b\", c", "2"], ["", "line 1\r\nline 2"], ["last", ""]], CsvFetcher.Parse("\"a \"\"b\"\", c\",2\r\n,\"line 1\r\nline 2\"\nlast,"));
    }

    [Fact]
    public void The_log_on_the_screen_keeps_the_last_lines_of_all_threads()
    {
        var text = new Node("Log").Add<Text>();
        text.Node.Add<ConsoleLogsDisplay>(set => set.logText = text);
        Run(Task.Run(() =>
        {
            for (var i = 0; i < 1000; i++) Engine.Log.Info("line " + i);
        }));
        Step();
        // Of 1000 lines the last 200 are left, 800 to 999, though another thread wrote them.
        Assert.Equal(Enumerable.Range(800, 200).Select(i => "line " + i), text.Content.Split("\r\n"));
    }

    [Fact]
    public void Measurements_are_shown_once_they_are_stopped()
    {
        var stats = new AppPerformanceStats();
        stats.StartMeasurement("begun");
        stats.StartMeasurement("cancelled");
        stats.CancelMeasurement("cancelled");
        // Stopping what was cancelled must neither fail nor bring back a result.
        stats.StopMeasurement("cancelled");
        stats.StartMeasurement("done");
        stats.StopMeasurement("done");
        Assert.Equal([false, false, true], ((string[])["begun", "cancelled", "done"]).Select(name => stats.TryGetResult(name, out _)));
        stats.ClearAll();
        Assert.False(stats.TryGetResult("done", out _));
    }

    [Fact]
    public void The_frame_rate_wakes_no_screen_that_rests()
    {
        FrameRateDisplay.AddToScene();
        Step();
        MoxarisSceneContext.Context.DevToolsStateService.FPSDisplay!.Toggle();
        var text = Scenes.Find("Pill")!.GetBelow<Text>()!;
        Step(70);
        Assert.Contains("fps", text.Content);

        // From here a picture is drawn only once a round. If it changed the text again, the
        // display would keep a resting app drawing without end.
        FrameLoop.DrawsFrames = false;
        Step(60);
        var resting = text.Content;
        for (var second = 0; second < 5; second++)
        {
            // The picture that the last change of the text asked for.
            FrameLoop.DrawsFrames = true;
            Step();
            FrameLoop.DrawsFrames = false;
            Step(60);
        }
        FrameLoop.DrawsFrames = true;
        Assert.Equal(resting, text.Content);
    }

    [Fact]
    public void What_is_only_for_developers_isnt_there_for_users()
    {
        var before = Environment.GetEnvironmentVariable("MOXARIS_DEVELOPER");
        Environment.SetEnvironmentVariable("MOXARIS_DEVELOPER", null);
        TavrelApp.BuildMainScene();
        var tool = new Node("Tool");
        tool.Add<DestroyIfProductionBuild>();
        Step();
        // Put back before the checks, because the variable belongs to the whole process and a
        // failed check would leave other tests without it.
        Environment.SetEnvironmentVariable("MOXARIS_DEVELOPER", before);
        Assert.False(tool.IsAlive());
        Assert.Empty(Scenes.FindAll<DevToolsButtonController>(includeInactive: true));
    }
}
