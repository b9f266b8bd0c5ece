namespace Moxaris.UI;

/// <summary>
/// Where Back leads on screens that open each other, such as a profile from a look, and a look from there: along the way that
/// one came, so that nobody goes round in circles. Each screen stands on it once.
/// </summary>
public static class WayBack
{
    private static readonly List<string> way = [];

    static WayBack() => ProcessStatics.OnReset(way.Clear);

    /// <summary>To be called by such a screen before it comes in.</summary>
    public static void Enter(Screen screen, Screen? from)
    {
        var (here, before) = (way.IndexOf(screen.ScreenId), way.IndexOf(from?.ScreenId ?? ""));
        if (here >= 0 && before > here)
        {
            // Somebody comes back.
            way.RemoveRange(here + 1, way.Count - here - 1);
            return;
        }
        if (before < 0 || before < way.Count - 1) way.Clear();
        if (way.Count == 0) way.Add(from == null || from.ScreenId == ScreenName.PreloadAssetsScreen ? ScreenName.SocialFeedsScreen : from.ScreenId);
        way.Add(screen.ScreenId);
    }

    /// <summary>The screen from which one came to this one.</summary>
    public static string From(Screen screen) => way.IndexOf(screen.ScreenId) is > 0 and var here ? way[here - 1] : ScreenName.SocialFeedsScreen;
}
