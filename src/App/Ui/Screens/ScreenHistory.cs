namespace Moxaris.UI;

/// <summary>
/// The way along which people came, and what each screen showed of all that it can show. Back leads along it. A screen that always shows
/// the same stands on it once: whoever comes there again is back at it, and what came after is forgotten. A person or a look can be met again
/// on the way.
/// </summary>
internal sealed class ScreenHistory
{
    /// <summary>The last one is where people are.</summary>
    private readonly List<Stop> stops = [];

    /// <summary>So many are before those that people only pass.</summary>
    private int? kept;

    /// <summary>Where Back leads. All ways begin at the feed.</summary>
    public Stop Before => stops.Count > 1 ? stops[^2] : new(ScreenName.SocialFeedsScreen, null, null);

    /// <inheritdoc cref="IScreenService.PassThrough"/>
    public void BeginPassing() => kept = stops.Count;

    public void EndPassing() => kept = null;

    /// <summary>To be called while that screen still shows what it showed.</summary>
    public void Leave(Screen screen)
    {
        if (stops.Count > 0 && stops[^1].ScreenId == screen.ScreenId) stops[^1] = Stop.At(screen);
    }

    /// <returns>How far people had gone there, if they come straight back to it.</returns>
    public object? Enter(Screen screen)
    {
        var (id, subject) = (screen.ScreenId, screen.Behaviour?.Subject);
        var here = stops.FindLastIndex(stop => stop.ScreenId == id && Equals(stop.Subject, subject));
        var place = here >= 0 && here == stops.Count - 2 ? stops[here].Place : null;
        if (subject != null && here < stops.Count - 2) here = -1;
        if (kept is { } before) here = Math.Min(before, stops.Count);
        // Nobody comes back to what is shown while the app gets ready, nor to what was before.
        if (id is ScreenName.SocialFeedsScreen or ScreenName.PreloadAssetsScreen || stops is [{ ScreenId: ScreenName.PreloadAssetsScreen }]) here = 0;
        if (here >= 0) stops.RemoveRange(here, stops.Count - here);
        stops.Add(new(id, subject, place));
        return place;
    }

    /// <inheritdoc cref="BehaviourBase.Subject"/>
    internal readonly record struct Stop(string ScreenId, object? Subject, object? Place)
    {
        public static Stop At(Screen screen) => new(screen.ScreenId, screen.Behaviour?.Subject, screen.Behaviour?.Place);
    }
}
