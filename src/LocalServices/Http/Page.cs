using System.Globalization;

namespace Moxaris.LocalServices.Http;

/// <summary>A row of a list that is read page by page: highest score first, then the newest.</summary>
internal abstract class Listed
{
    [System.Text.Json.Serialization.JsonIgnore] public long Score { get; init; }
    [System.Text.Json.Serialization.JsonIgnore] public long Seq { get; init; }
    public long Created { get; init; }
}

/// <summary>
/// Reads one row more than a page holds, to know whether others follow. The cursor is the place of the last row and
/// not its id: it stays good when that row goes, and never leads back when scores change between two pages.
/// </summary>
internal sealed class Page
{
    private const int UsualSize = 25;
    private const int LargestSize = 100;

    /// <summary>Ends a query whose columns include score, created and seq.</summary>
    public const string Sql = "(score, created, seq) < (@Score, @Created, @Seq) order by score desc, created desc, seq desc limit @Rows";

    /// <summary>The same where nothing has a score: an index by time gives the order then.</summary>
    public const string Newest = "(created, seq) < (@Created, @Seq) order by created desc, seq desc limit @Rows";

    private readonly int size;

    /// <param name="nextSize">That of the pages after the first, where whoever wants a second one wants them all.</param>
    public Page(Call call, int nextSize = UsualSize)
    {
        var cursor = call.Query("nextCursor") ?? "";
        size = call.Number("limit") is { } limit ? (int)Math.Clamp(limit, 1, LargestSize) : cursor == "" ? UsualSize : nextSize;
        if (cursor == "") return;
        var place = cursor.Split('.');
        if (place.Length != 3 || !long.TryParse(place[0], out var score) || !long.TryParse(place[1], out var created) || !long.TryParse(place[2], out var seq))
            throw Refusal.Unreadable("This cursor was not given here");
        (Score, Created, Seq) = (score, created, seq);
    }

    public long Score { get; } = long.MaxValue;
    public long Created { get; } = long.MaxValue;
    public long Seq { get; } = long.MaxValue;
    public int Rows => size + 1;

    public (List<T> Rows, string? NextCursor) Cut<T>(IEnumerable<T> rows) where T : Listed
    {
        var page = rows.ToList();
        if (page.Count <= size) return (page, null);
        page.RemoveRange(size, page.Count - size);
        var last = page[^1];
        return (page, string.Create(CultureInfo.InvariantCulture, $"{last.Score}.{last.Created}.{last.Seq}"));
    }
}
