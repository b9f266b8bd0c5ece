using Moxaris.Desktop;
using Moxaris.Desktop.Drive;
using Moxaris.Engine;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Moxaris.Desktop.Tests;

/// <summary>One window without a display serves all journeys.</summary>
public sealed class StageFixture : IDisposable
{
    private readonly Stage stage = new(isHidden: true);

    public void Dispose() => stage.Dispose();
}

public sealed class JourneyTests(StageFixture stage) : IClassFixture<StageFixture>
{
    public static TheoryData<string> Journeys =>
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "journeys")).Select(file => Path.GetFileNameWithoutExtension(file)).Order()];

    public static TheoryData<string> GalleryScenes => [.. GalleryScene.All.Select(scene => scene.Name)];

    [Theory, MemberData(nameof(Journeys))]
    public void Journey(string name)
    {
        Assert.NotNull(stage);
        FrameLoop.DrawsFrames = false;
        var (output, errors) = (new StringWriter(), new StringWriter());
        var isDone = new Driver().Do(File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", name + ".txt")), output, errors);
        Assert.True(isDone, errors.ToString());
    }

    [Theory, MemberData(nameof(GalleryScenes))]
    public void A_gallery_scene_draws_something_and_reports_no_error(string name)
    {
        var failures = new List<string>();
        Log.Handler = (severity, message) =>
        {
            if (severity >= Engine.LogSeverity.Error) failures.Add(message);
        };
        var picture = GalleryCommand.Picture(GalleryScene.Find(name)!);
        Assert.Empty(failures);
        var first = picture.GetPixel(0, 0);
        Assert.Contains(Enumerable.Range(0, picture.Height), y => picture.GetPixel(picture.Width / 2, y) != first);
    }
}
