using System.Globalization;

namespace Moxaris.Screens;

public enum SearchType { StartsWith = 0, Fuzzy = 1 }

/// <summary>A country that was found. The lower the score, the better it fits.</summary>
public readonly record struct SearchResult(int Score, int Index);

/// <summary>Finds countries while one types.</summary>
public sealed class SearchController : Component
{
    private const int WordBonus = 10;

    [Authored] public SearchType searchType;
    [Authored] public InputField input = null!;
    [Authored] public CountryCodePopup countryCodePopup = null!;

    private List<SearchResult> matches = [];

    public event Action? NewSearchResults;

    public void Search(string pattern)
    {
        matches = Find(countryCodePopup.CountryCodes, pattern, searchType);
        NewSearchResults?.Invoke();
    }

    public CountryCodeInfo[] GetSearchResults() => [.. matches.Select(match => countryCodePopup.CountryCodes[match.Index])];

    /// <summary>By the beginnings of words, or all of them, the most similar first. Equals stay in the order of the list.</summary>
    public static List<SearchResult> Find(IReadOnlyList<CountryCodeInfo> countries, string pattern, SearchType searchType)
    {
        var begins = Enumerable.Range(0, countries.Count).Select(i => BeginsWord(countries[i].Country, pattern)).ToArray();
        return searchType switch
        {
            SearchType.StartsWith => [.. Enumerable.Range(0, countries.Count).Where(i => begins[i]).Select(i => new SearchResult(0, i))],
            SearchType.Fuzzy =>
            [
                .. Enumerable.Range(0, countries.Count)
                    .Select(i => new SearchResult(LevenshteinDistance(pattern, countries[i].Country) - (begins[i] ? WordBonus : 0), i))
                    .OrderBy(result => result.Score),
            ],
            _ => throw new ArgumentOutOfRangeException(nameof(searchType)),
        };
    }

    /// <summary>How many letters must be put in, taken out or changed to make one text the other.</summary>
    public static int LevenshteinDistance(string s, string t)
    {
        var row = Enumerable.Range(0, t.Length + 1).ToArray();
        for (var i = 1; i <= s.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= t.Length; j++)
                (diagonal, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (s[i - 1] == t[j - 1] ? 0 : 1)));
        }
        return row[^1];
    }

    /// <summary>Neither capitals nor accents matter.</summary>
    public static bool Begins(string text, string letters) =>
        CultureInfo.InvariantCulture.CompareInfo.IsPrefix(text, letters, CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace);

    protected override void OnCreated() => input.Changed.Add(Search);

    private static bool BeginsWord(string country, string pattern) =>
        Array.Exists(country.Split(' '), word => Begins(word, pattern));
}
