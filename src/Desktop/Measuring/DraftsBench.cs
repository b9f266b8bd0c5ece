/*
 * Times the way from the feed into the editor of looks and on to the first draft in its gallery,
 * with ten drafts and then with 10,000. Open signs in by ClosetBench's script and calls Measure
 * twice on the same account, and each call adds drafts, restarts the app and makes six visits
 * through Enter. The first visit after a start is reported apart, and the later ones give the main
 * number.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Components.DI;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Drafts;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long somebody with 10,000 drafts waits for the editor of looks, and for the drafts in it.</summary>
internal static class DraftsBench
{
    private const int Few = 10, Many = 10_000, Visits = 5;

    public static Measurement Open()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var driver = new Driver();
        ClosetBench.Do(driver, ClosetBench.SignIn);
        // Else the drafts are a page of the editor, which waits for a tap.
        ClosetBench.Do(driver, "gate social_m1_improvements off");
        var few = Measure(driver, Few);
        // The first ten are still there, so 9,990 more are asked for.
        var many = Measure(driver, Many - Few);
        return new(many.Next.Drafts, "the same with ten", few.Next.Drafts)
        {
            Also = string.Create(CultureInfo.InvariantCulture,
                $"after a start: the editor after {many.First.Editor:F0} ms (with ten {few.First.Editor:F0}), "
                + $"the gallery after {many.First.Drafts:F0} ms ({few.First.Drafts:F0}), "
                + $"the longest frame {many.First.Longest:F0} ms ({few.First.Longest:F0})\n{new string(' ', 26)}"
                + $"from then on: the editor after {many.Next.Editor:F0} ms ({few.Next.Editor:F0}), "
                + $"the longest frame {many.Next.Longest:F0} ms ({few.Next.Longest:F0})"),
        };
    }

    /// <summary>The first visit after a start, and the middle one of the next.</summary>
    private static (Visit First, Visit Next) Measure(Driver driver, int more)
    {
        Stage.Run(BelongingsBench.Fill(ServiceManager.Need<AccountService>(), "Looks", more));
        ClosetBench.Do(driver, "restart", "wait SocialFeedsScreen", "step 3");
        // ToArray makes the visits happen here, once and in order. Left lazy, they would run again
        // for each later use.
        var visits = Enumerable.Range(0, 1 + Visits).Select(_ => Enter(driver)).ToArray();
        // Sorted by the time to the drafts alone, and the third of five is taken whole. Its editor
        // time and longest frame therefore belong to that same visit and are not middle values
        // themselves.
        return (visits[0], visits[1..].OrderBy(visit => visit.Drafts).ElementAt(Visits / 2));
    }

    private static Visit Enter(Driver driver)
    {
        ClosetBench.Do(driver, "step 1");
        var begun = Stopwatch.GetTimestamp();
        var screens = ServiceManager.Need<IScreenService>();
        screens.TransitionTo<NewLookScreen>().Forget();
        // The editor counts as there once its screen is active, the avatar can be edited and the
        // loader is gone.
        var longest = ClosetBench.StepUntil(
            () => screens.GetScreen<NewLookScreen>() is { Node.IsActive: true, Customizer.IsEditing: true, Loader.IsActive: false });
        // Both times run from the same start, so the second contains the first: 400 and 650 ms
        // mean that the drafts came 250 ms after the editor.
        var editor = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        var gallery = screens.GetScreen<NewLookScreen>()!.Drafts.Node;
        // The larger of both waits, so longest covers the whole visit.
        longest = Math.Max(longest, ClosetBench.StepUntil(() => gallery.GetAllBelow<DraftLooksGridObject>().Count > 0));
        var drafts = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        // Not timed. It returns to the feed, where the next visit starts.
        ClosetBench.Do(driver, "wait NewLookScreen", "step 1", "open SocialFeedsScreen", "wait SocialFeedsScreen");
        return new(editor, drafts, longest);
    }

    /// <summary>Milliseconds from the tap on until each was there, and the longest frame meanwhile.</summary>
    private readonly record struct Visit(double Editor, double Drafts, double Longest);
}
