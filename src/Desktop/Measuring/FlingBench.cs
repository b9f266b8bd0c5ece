/*
 * Flings three long lists, the closet, the user's own looks and the blocked people, in each of the
 * ways listed below, and reports the longest frame and how many frames showed a blank cell.
 * Measure signs in, fills the account, restarts the app and opens one screen after the other. For
 * each list the outer Watch waits until the cells in sight are whole, then starts one movement at
 * a time and hands its task to the inner Watch. That one steps frames until the task is done,
 * which is also what lets the movement go on, since its waits count frames.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Components.DI;
using Moxaris.Customization.Designer;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.UI;
using Moxaris.UI.Scroller;

namespace Moxaris.Desktop.Measuring;

/// <summary>Whether lists of 10,000 things keep up with people who fling them as hard as they can: each frame is looked at.</summary>
internal static class FlingBench
{
    private const int Count = 10_000, Strokes = 60;
    private const float FrameTime = 1 / 60f;

    /// <summary>
    /// Both points share the same x, so a stroke between them is straight and 700 units long.
    /// ScreenReader turns them into pixels only when a movement runs.
    /// </summary>
    private static readonly Vector2 top = new(207, 80), bottom = new(207, 780);

    /// <summary>The fastest ways through a list.</summary>
    private static readonly (string Name, Func<Task> Move)[] ways =
    [
        ("finger", () => Fling(Strokes)),
        ("wheel", () => PointerScript.Scroll(ScreenReader.ToPixel(bottom), -200)),
        ("page down", () => PressKeys(Key.PageDown, 60, frames: 2)),
        ("home", () => PressKeys(Key.Home, 1, frames: 40)),
        ("end", () => PressKeys(Key.End, 1, frames: 40)),
    ];

    public static Measurement Measure()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var driver = new Driver();
        ClosetBench.Do(driver, ClosetBench.SignIn);
        // The things are made after signing in, because they belong to the account, and before the
        // restart, so that the app being watched starts with all of them.
        foreach (var kind in (string[])["Designs", "Posts"]) Stage.Run(BelongingsBench.Fill(ServiceManager.Need<AccountService>(), kind, Count));
        ClosetBench.Do(driver, "restart", "wait SocialFeedsScreen", "step 3");
        var screens = ServiceManager.Need<IScreenService>();

        ClosetBench.Do(driver, "open MyClosetScreen");
        var closet = Watch(screens.GetScreen<MyClosetScreen>()!.Pieces._scrollRect, HasPicture);
        ClosetBench.Do(driver, "open MyProfileScreen");
        var looks = Watch(screens.GetScreen<MyProfileScreen>()!.Node.GetBelow<UserProfileOutfitGridLayout>()!.scroller,
            cell => cell.Get<UserFeedGridObject>()!.picture.Enabled);
        ClosetBench.Do(driver, "open BlockedUsersScreen", "step 1");
        var people = screens.GetScreen<BlockedUsersScreen>()!;
        // These people are handed straight to the list and need no pictures, which makes them the
        // yardstick for scrolling alone. A cell counts as whole once it has a user with an id.
        people.CreateListItems([.. Enumerable.Range(0, Count).Select(i => new UserInfo($"person{i}", $"{i}"))]);
        var blocked = Watch(people._scroller, cell => cell.GetBelow<UsernameListItemView>()!.UserInfo.UserId != null);
        return new(closet.Longest, "the same of blocked people", blocked.Longest)
        {
            Also = string.Join($"\n{"",-26}", $"closet: {closet.Seen}", $"own looks: {looks.Seen}", $"blocked people: {blocked.Seen}"),
        };
    }

    /// <summary>Its piece stands there, and not a placeholder.</summary>
    internal static bool HasPicture(Node closetCell) =>
        closetCell.Get<UgcTemplateItemPickerCellView>() is { thumbnail: { Enabled: true, Node.IsActiveInHierarchy: true } };

    /// <summary>Strokes over the whole screen in a thirtieth of a second, which no hand can do faster. Each takes hold while the one before glides.</summary>
    internal static async Task Fling(int strokes)
    {
        for (var i = 0; i < strokes; i++)
        {
            // 700 units in 0.03 seconds is about two frames at 60 a second. The four frames after
            // it let the list glide before the next stroke takes hold.
            await PointerScript.Drag(ScreenReader.ToPixel(bottom), ScreenReader.ToPixel(top), 0.03f);
            await Waits.Frames(4);
        }
    }

    /// <summary>
    /// The key stays down for a frame, so that a step sees it pressed before it is let go. With
    /// frames at 40, a single press of Home leaves time to watch the list arrive.
    /// </summary>
    private static async Task PressKeys(Key key, int times, int frames)
    {
        for (var i = 0; i < times; i++)
        {
            InputQueue.KeyDown(key);
            await Waits.NextFrame();
            InputQueue.KeyUp(key);
            await Waits.Frames(frames);
        }
    }

    private static (double Longest, string Seen) Watch(OptimizedScroller list, Func<Node, bool> isWhole)
    {
        WaitUntilOpen(list, isWhole);
        var (longest, seen) = (0d, new List<string>());
        foreach (var (name, move) in ways)
        {
            // Calling move here starts the movement only when its turn comes. The ways share one
            // list and its position: Home begins where paging down ended, and End begins where
            // Home did.
            var watched = Watch(list, isWhole, move());
            longest = Math.Max(longest, watched.Longest);
            seen.Add($"{name} {watched.Blank} of {watched.Frames}");
        }
        return (longest, string.Create(CultureInfo.InvariantCulture,
            $"frames with a blank or missing cell by {string.Join(", ", seen)}; the longest took {longest:F1} ms"));
    }

    /// <summary>The placeholders with which a list opens are no blank cells: how long these stay is measured apart.</summary>
    internal static void WaitUntilOpen(OptimizedScroller list, Func<Node, bool> isWhole) =>
        ClosetBench.StepUntil(() => list.InSight.Any() && CountBlank(list, isWhole) == 0);

    /// <summary>Runs frames in real time until the movement ends.</summary>
    internal static (double Longest, int Blank, int Frames) Watch(OptimizedScroller list, Func<Node, bool> isWhole, Task movement)
    {
        // Blank counts frames, not cells: a frame with three blank cells adds one.
        var (longest, blank, frames) = (0d, 0, 0);
        for (; !movement.IsCompleted; frames++)
        {
            var begun = Stopwatch.GetTimestamp();
            FrameLoop.Step(FrameTime);
            // Only the step is timed. Looking through the cells and sleeping come after it and
            // don't lengthen the frame.
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            if (CountBlank(list, isWhole) > 0) blank++;
            // Sleeps for what is left of the frame: after 5 ms of work about 11.7 ms, after 20 ms
            // nothing. Without the lower bound of zero a slow frame would give Sleep a negative
            // time, which it refuses.
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, FrameTime - Stopwatch.GetElapsedTime(begun).TotalSeconds)));
        }
        return (longest, blank, frames);
    }

    /// <summary>
    /// An index in sight that has no cell at all counts as blank, just like a cell that isn't
    /// whole.
    /// </summary>
    private static int CountBlank(OptimizedScroller list, Func<Node, bool> isWhole) =>
        list.InSight.Count(index => list.GetCellAt(index) is not { } cell || !isWhole(cell));
}
