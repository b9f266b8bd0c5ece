/*
 * Runs the chosen measurements one after another and prints each beside its baseline. Run goes
 * through the table of lines, resets the state that lines share, calls the line's delegate and
 * writes the time, the baseline and how many times longer the first took. Time is the helper with
 * which a bench turns many runs of an action into one number, after a warm-up. A bench hands back
 * a Measurement, which carries milliseconds only, so anything in another unit goes into its text
 * Also.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.Core;
using Moxaris.Engine.Loop;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long something takes, and something plain of the same size to hold it against, in milliseconds.</summary>
public readonly record struct Measurement(double Time, string Baseline, double BaselineTime)
{
    /// <summary>What else was seen.</summary>
    public string Also { get; init; } = "";
}

/// <summary>A table of measurements, each beside a plain baseline of the same run. It judges nothing.</summary>
public static class Bench
{
    /// <summary>
    /// The least time an action is repeated before its runs count. An action that takes 5 seconds
    /// is warmed up by a single run, and one of 10 ms by about 200.
    /// </summary>
    private static readonly TimeSpan WarmUp = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Name is what an argument has to match and What is the text printed beside the time. The
    /// entries hold delegates, so building the table measures nothing. Lines run in the order given
    /// here, whatever the order of the arguments.
    /// </summary>
    private static readonly (string Name, string What, Func<Measurement> Measure)[] lines =
    [
        ("interface", "a frame of 1,000 images and 100 texts, 50 moving; the driver draws nothing", InterfaceBench.MovingScreen),
        ("text", "laying out and painting 100 new texts", InterfaceBench.NewTexts),
        ("list", "a frame of a list of 10,000 cells that is flung, besides drawing", InterfaceBench.LongList),
        ("grid", "the same of a grid", InterfaceBench.LongGrid),
        ("still", "a frame of that grid at rest, besides drawing", InterfaceBench.StillGrid),
        ("picker", "a frame of a picker of 10,000 items that is flung, besides drawing", InterfaceBench.Picker),
        ("turning", "a frame of the own avatar while it is turned, drawn with less work", DrawingBench.OwnAvatar),
        ("change", "a frame of a change of screens before the own avatar, drawn with less work", DrawingBench.ScreenChange),
        ("look", "a frame of a look in the scene that takes longest, drawn with less work", DrawingBench.Look),
        ("recording", "a picture of a look's video", DrawingBench.Recording),
        ("avatar", "building a dressed avatar anew: the main thread's share", AvatarBench.Build),
        ("hair", "a frame of ten dancers with long hair and living eyes, besides drawing", AvatarBench.Dance),
        ("bake", "baking the materials of a dressed avatar at 1024: the main thread's share", AvatarBench.Bake),
        ("edit", "another colour on a design that is worn: the main thread's share", DesignBench.Edit),
        ("piece", "another piece of it: the main thread's share", DesignBench.Piece),
        ("picture", "a picture of 1024 x 1024 put on a design that is worn, with the frames meanwhile", DesignBench.Picture),
        ("rays", "a million rays against a posed avatar", AvatarBench.CastRays),
        ("start", "from the start of the program to the app's first picture", StartBench.FirstPicture),
        ("flick", "a frame of the feed while it is flicked, besides drawing", FeedBench.Flicked),
        ("video", "a video, from Play to its first picture", FeedBench.FirstPicture),
        ("feed", "reading a feed page of 25 posts", FeedBench.Page),
        ("records", "reading 10,000 rows of a content table", RecordsBench.Read),
        ("choice", "selecting, sorting and filtering these rows: the main thread's share", RecordsBench.Choose),
        ("closet", "from the tap on the closet's button to the pictures of 10,000 things", ClosetBench.Open),
        ("fling", "the longest frame while a closet of 10,000 things is flung as hard as a hand can, besides drawing", FlingBench.Measure),
        ("drafts", "from the tap on a new look to the gallery of 10,000 drafts", DraftsBench.Open),
        ("patterns", "from the tap on the patterns of a design to the first of 10,000 own ones", PatternsBench.Open),
        ("designs", "10,000 own designs, from the services into a list", BelongingsBench.Closet),
        ("looks", "10,000 saved looks, from the services into a list", BelongingsBench.Looks),
        ("profile", "the first 25 of somebody's 10,000 looks, as a profile asks for them", BelongingsBench.Profile),
        ("strangers", "feed, profile and closet with the longest, largest and strangest that somebody may send", StrangersBench.View),
        ("assets", "10,000 look-ups by key among 10,000 catalogue entries", AssetBench.LookUps),
    ];

    /// <summary>
    /// Without names all lines run. With names only equal ones do, upper and lower case being told
    /// apart, and a name that is not in the table selects nothing.
    /// </summary>
    public static int Run(string[] names)
    {
        // A single argument may be a role for StartBench in place of a line. If RunAs takes it,
        // this process is done and the table is not touched.
        if (names is [var role] && StartBench.RunAs(role)) return 0;
        foreach (var (name, what, measure) in lines)
        {
            if (names.Length > 0 && !names.Contains(name)) continue;
            // What an earlier line left in its scene would run in all frames of this one.
            ProcessStatics.Reset();
            FrameLoop.Reset();
            var measured = measure();
            // Taking the record apart gives only its three positional values, so measured is kept
            // for Also.
            var (time, baseline, baselineTime) = measured;
            // The invariant culture gives a decimal point on any machine. A time of 1,234.5 ms
            // against a baseline of 100 ms ends as "12.3 x".
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{name,-12}{time,10:F3} ms  {what}\n{"",-12}{baselineTime,10:F3} ms  {baseline}\n{"",-12}{time / baselineTime,10:F1} x"));
            if (!string.IsNullOrEmpty(measured.Also)) Console.WriteLine($"{"",-26}{measured.Also}");
        }
        return 0;
    }

    /// <summary>The middle one of many runs, in milliseconds.</summary>
    public static double Time(int runs, Action run)
    {
        // Needs at least one run, since the middle of an empty array does not exist. An exception
        // in an action passes through to the caller.
        var times = new double[runs];
        // Code gets fast while it runs, and the runtime takes its time for that.
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < WarmUp;) run();
        for (var i = 0; i < runs; i++)
        {
            // Each run is timed by itself, so a single disturbed one moves to an end of the sorted
            // times and hardly touches the result.
            var begun = Stopwatch.GetTimestamp();
            run();
            times[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        }
        Array.Sort(times);
        // For 7 runs this is index 3, the fourth of them. For an even number it is the upper of
        // the two in the middle: of 30 runs the sixteenth.
        return times[runs / 2];
    }
}
