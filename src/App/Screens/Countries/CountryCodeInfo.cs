using Newtonsoft.Json;

namespace Moxaris.Screens;

/// <summary>A country and the code that its phone numbers begin with.</summary>
public sealed record CountryCodeInfo
{
    public string Country { get; init; } = "";

    /// <summary>Without a plus, and with the dashes of the list.</summary>
    public string CountryCode { get; init; } = "";

    /// <summary>Such as "US / USA".</summary>
    public string ISOCode { get; init; } = "";

    [JsonIgnore] public string CountryCodeWithoutDashes => CountryCode.Replace("-", "");

    /// <summary>Such as "US +1".</summary>
    [JsonIgnore] public string Label => $"{GetShortIsoCode()} +{CountryCode}";

    public static CountryCodeInfo Default() => new() { Country = "United States", CountryCode = "1", ISOCode = "US / USA" };

    public string GetShortIsoCode() => ISOCode[..2];

    public string GetLongIsoCode() => ISOCode.Substring(5, 3);
}

public static class CountryCodes
{
    private static CountryCodeInfo[]? all;

    /// <summary>Empty when the list is missing; it is looked for again then.</summary>
    public static IReadOnlyList<CountryCodeInfo> All => all ?? Load();

    private static CountryCodeInfo[] Load()
    {
        if (EmbeddedText.Read("CountryCodes.json") is { } json) return all = JsonConvert.DeserializeObject<CountryCodeArray>(json)!.CodeInfos;
        CrashReporter.LogError("Country Code not found");
        return [];
    }

    private sealed record CountryCodeArray(CountryCodeInfo[] CodeInfos);
}
