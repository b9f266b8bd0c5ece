/*
 * Times visits to the closet with few things and with 10,000, then flings the full one to its end
 * and watches its frames. Open signs in by the driver's script, lets TimeVisits measure the small
 * closet, fills the account, restarts the app and measures again. SignIn, StepUntil and Do serve
 * DraftsBench too, which relies on the script ending at SocialFeedsScreen.
 */
using System.Diagnostics;
using Moxaris.Accounts;
using Moxaris.Components.DI;
using Moxaris.Customization.Designer;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long somebody who made 10,000 things waits for the closet, and how it moves under the finger.</summary>
internal static class ClosetBench
{
    /// <summary>
    /// A visit counts as done at FirstRows - 1 = 8 pictures. That is as many as the small closet
    /// holds, so one condition ends the visits to both.
    /// </summary>
    private const int Count = 10_000, FirstRows = 9, Visits = 5, StrokesToTheEnd = 540;

    /// <summary>The way of somebody new into the app.</summary>
    internal static readonly string[] SignIn =
    [
        "data fresh", "wait OnboardingScreen", "tap Next", "see Current 02", "tap Next", "see Current 03", "tap Next", "see Current 04", "tap GetStarted",
        "wait SignInScreen", "tap Phone", "type 7715558300", "tap Next", "wait ConfirmationCodeScreen", "tap Verification/Code", "code",
        "tap Verification/Next", "tap Agreements/Accept", "tap Agree", "wait SocialFeedsScreen", "tap Notifications/NotNow", "gone Notifications",
    ];

    public static Measurement Open()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var driver = new Driver();
        Do(driver, SignIn);
        var few = TimeVisits(driver);
        Stage.Run(BelongingsBench.Fill(ServiceManager.Need<AccountService>(), "Designs", Count));
        // The restart follows the fill, so that the app starts with the things already there. The
        // steps after it let the feed settle before a visit is timed.
        Do(driver, "restart", "wait SocialFeedsScreen", "step 3");
        var many = TimeVisits(driver);
        Do(driver, "tap NavBar/MyCloset", "wait MyClosetScreen");
        var pieces = ServiceManager.Need<IScreenService>().GetScreen<MyClosetScreen>()!.Pieces._scrollRect;
        FlingBench.WaitUntilOpen(pieces, FlingBench.HasPicture);
        var (longest, blank, frames) = FlingBench.Watch(pieces, FlingBench.HasPicture, FlingBench.Fling(StrokesToTheEnd));
        // Guards the numbers above: if the strokes did not bring the list to position 0, only a
        // part of it was watched.
        if (pieces.GetNormalizedPosition() > 0.001f) throw new InvalidOperationException("The end was not reached.");
        return new(many, "the same with eight things", few)
        {
            Also = $"flung from end to end, the longest of {frames} frames took {longest:F1} ms, and {blank} had a blank or missing cell in sight",
        };
    }

    /// <summary>The middle one of some, in milliseconds from the tap on.</summary>
    private static double TimeVisits(Driver driver)
    {
        var times = new List<double>();
        for (var i = 0; i < Visits; i++)
        {
            // A frame before the timer starts, so what the last visit left over is not counted.
            Do(driver, "step 1");
            var begun = Stopwatch.GetTimestamp();
            // Not awaited, because the transition needs the frames that StepUntil steps next.
            ServiceManager.Need<IScreenService>().TransitionTo<MyClosetScreen>().Forget();
            StepUntil(() => Cells().Count(cell => FlingBench.HasPicture(cell.Node)) >= FirstRows - 1);
            times.Add(Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            // The time is already taken, so the way back is free. It brings each visit to the same
            // starting screen.
            Do(driver, "wait MyClosetScreen", "open SocialFeedsScreen", "wait SocialFeedsScreen");
        }
        return times.Order().ElementAt(Visits / 2);
    }

    /// <summary>Frames as long as they take.</summary>
    /// <returns>The longest one, in milliseconds.</returns>
    internal static double StepUntil(Func<bool> isSo)
    {
        // Each frame is told the real time since the last, pause included, so animations run at
        // their true speed. If a step takes 16 ms and the pause 1 ms, the next frame gets about 17
        // ms, while longest stays at 16. The condition is asked before the first frame, so one
        // that already holds gives 0. There is no time limit.
        var longest = 0d;
        for (var last = Stopwatch.GetTimestamp(); !isSo();)
        {
            var now = Stopwatch.GetTimestamp();
            FrameLoop.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(now).TotalMilliseconds);
            Thread.Sleep(1);
        }
        return longest;
    }

    /// <summary>
    /// A screen that is not there yet or not active gives an empty list, so a caller that counts
    /// pictures goes on waiting.
    /// </summary>
    private static List<UgcTemplateItemPickerCellView> Cells() =>
        ServiceManager.Need<IScreenService>().GetScreen<MyClosetScreen>() is { Node.IsActive: true } closet
            ? [.. closet.Pieces.Node.GetAllBelow<UgcTemplateItemPickerCellView>()] : [];

    internal static void Do(Driver driver, params string[] lines)
    {
        foreach (var line in lines) driver.Do(line, Console.Out);
    }
}
