using PhoneNumbers;

namespace Moxaris.Screens;

/// <summary>Phone numbers as people read them, and as the identity provider wants them.</summary>
public static class PhoneNumberFormatter
{
    /// <summary>The longest numbers have 15 digits; the rest is for what stands between them.</summary>
    public const int MostCharacters = 24;

    /// <summary>
    /// What someone typed, with or without spaces, the country's code or the prefix for calls within the country.
    /// One number has one international form, since accounts are found by it.
    /// </summary>
    /// <returns>False when it is no complete number of the country.</returns>
    public static bool TryRead(CountryCodeInfo country, string typed, out string international, out string shown)
    {
        var code = "+" + country.CountryCodeWithoutDashes;
        var number = RemoveFormating(typed).Replace(" ", "").Replace(".", "");
        if (number.StartsWith(code, StringComparison.Ordinal)) number = number[code.Length..];
        international = ProcessedPhoneNumber(country, number);
        var isValid = Validators.IsPhoneNumberValid(international);
        if (isValid)
        {
            var numbers = PhoneNumberUtil.GetInstance();
            international = numbers.Format(numbers.Parse(international, null), PhoneNumberFormat.E164);
            number = international[code.Length..];
        }
        shown = FormatInput(number, false);
        return isValid;
    }

    /// <summary>What a field for numbers takes: digits of any script, as ours, and the signs between them.</summary>
    public static char? Accept(string text, int place, char added) =>
        char.IsDigit(added) ? (char)('0' + (int)char.GetNumericValue(added)) : " +()-.".Contains(added) ? added : null;

    /// <summary>"+", the country's code and the number without its leading zeros.</summary>
    public static string ProcessedPhoneNumber(CountryCodeInfo codeInfo, string unformattedPhoneNumber) =>
        $"+{codeInfo.CountryCodeWithoutDashes}{unformattedPhoneNumber.TrimStart('0')}";

    /// <summary>Such as "(415)555-0134". Fewer than three digits give an empty text.</summary>
    public static string FormatInput(string number, bool hasCountryCode)
    {
        var digits = RemoveFormating(hasCountryCode ? RemoveCountryCode(number) : number).TrimStart('0');
        if (digits.Length < 3) return "";
        var area = Math.Max(digits.Length - 7, 2);
        var rest = digits[area..];
        return $"({digits[..area]}){(digits.Length >= 7 ? $"{rest[..3]}-{rest[3..]}" : rest)}";
    }

    public static string RemoveFormating(string number) => number.Replace("(", "").Replace(")", "").Replace("-", "");

    public static string RemoveCountryCode(string number) => GetCountryCodeByNumber(number) is { } country ? number.Replace("+" + country.CountryCode, "") : number;

    /// <summary>Of countries that share a code, the default one.</summary>
    public static CountryCodeInfo? GetCountryCodeByNumber(string number) =>
        CountryCodes.All.Prepend(CountryCodeInfo.Default()).FirstOrDefault(country => number.Contains("+" + country.CountryCode, StringComparison.Ordinal));
}
