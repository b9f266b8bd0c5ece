/*
 * Picks the next line for the driver by chance: a screen, a link, a push, the key that goes back
 * or a tap. Next draws a step, notes it beside the screen it was drawn on and returns it, while
 * LastSteps reads those notes. Every draw comes from one seeded Random, Pause included, so a walk
 * repeats only with the same seed, the same order of calls and the same answers from isThere.
 */
namespace Moxaris.Desktop.Drive;

/// <summary>Goes at random between the screens of the app, by all the ways there are, as lines for the driver.</summary>
internal sealed class Roamer(int seed)
{
    private const int RememberedSteps = 12;

    private static readonly string[] screens =
    [
        "AccountScreen", "ActivityScreen", "AvatarScreen", "BlockedUsersScreen", "CustomTemplateSelectionScreen", "GrantPermissionsScreen", "LeaderboardScreen",
        "MyClosetScreen", "MyProfileScreen", "NewItemsAvailableScreen", "NewLookScreen", "OutfitScreen", "ReportIssueScreen", "SceneCreatorScreen",
        "SettingsScreen", "SetUpMyMoxariScreen", "ShareMoxariScreen", "UnlockablesFullScopeScreen", "UseYourMoxariScreen", "UserSearchScreen",
    ];

    private static readonly string[] links =
    [
        "follow/params?userid=3f251bf7-5754-8484-ba3c-84183422e252", "follow/params?userid=5891390f-fecd-1f9d-f974-6c5bab7c3ba9",
        "thriftedmyitem/params?userid=3f251bf7-5754-8484-ba3c-84183422e252", "like/params?feedid=1", "leaderboard/params?a=b",
        "unlockablesminiscope/params?assetid=mask",
    ];

    /// <summary>What leads on from the screen of the moment, where it has that.</summary>
    private static readonly string[] ways =
        ["Looks/Cell", "Person/Profile", "NavBar/MyProfile", "NavBar/MyCloset", "NavBar/Activity", "NavBar/BrowseLooks", "Buttons/Share", "Settings", "Search"];

    private readonly Random random = new(seed);
    private readonly Queue<string> steps = new();

    public string LastSteps => string.Join("\n    ", steps);

    /// <param name="isThere">Whether something of that name can be pressed now.</param>
    public string Next(string? screen, Func<string, bool> isThere)
    {
        // Draws 0 and 1 open a screen, 2 and 3 follow a link, 4 is a push, 5 and 6 go back, and 7
        // to 9 tap. When isThere accepts no name, a tap turns into Escape.
        var step = random.Next(10) switch
        {
            < 2 => "open " + Any(screens),
            < 4 => "link quillapp://" + Any(links),
            4 => "push Somebody follows you | Look at their looks. | quillapp://" + Any(links),
            < 7 => "key Escape",
            _ => ways.Append("PushCard/Card").Where(isThere).ToArray() is { Length: > 0 } here ? "tap " + Any(here) : "key Escape",
        };
        Remember($"{screen}: {step}");
        return step;
    }

    /// <summary>
    /// A draw below 0.3 gives no wait; 0.3 gives 0.18, 0.5 gives 0.5, and the result stays below 2.
    /// </summary>
    public float Pause() => random.NextSingle() is var wait && wait < 0.3f ? 0 : wait * wait * 2;

    public void Remember(string step)
    {
        steps.Enqueue(step);
        if (steps.Count > RememberedSteps) steps.Dequeue();
    }

    private string Any(string[] of) => of[random.Next(of.Length)];
}
