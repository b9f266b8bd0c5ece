using PhoneNumbers;

namespace Moxaris.Screens;

/// <summary>Phone numbers as people read them, and as the identity provider wants them.</summary>
public static class PhoneNumberFormatter
{
    /// <summary>The longest numbers have 15 digits; the rest is for what stands between them.</summary>
    public const int MostCharacters = 24;

    private const int DigitsAfterArea = 7;

    /// <summary>
    /// What someone typed, with or without spaces, the country's code or the prefix for calls within the country.
    /// One number has one international form, since accounts are found by it.
    /// </summary>
    /// <returns>False when it is no complete number of the country.</returns>
    public static bool TryRead(CountryCodeInfo country, string typed, out string international, out string shown)
    {
        // Of codes such as "1-809", the second part begins the number itself, and is often left out.
        var codes = country.CountryCode.Split('-');
        var code = "+" + codes[0];
        var number = RemoveFormating(typed).Replace(" ", "").Replace(".", "");
        if (number.StartsWith(code, StringComparison.Ordinal)) number = number[code.Length..];
        if (codes.Length > 1 && number.Length == DigitsAfterArea) number = codes[1] + number;
        international = code + number;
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

    /// <summary>
    /// The country of a number that begins with a country's code, and what comes after it. Null while there is none. Of
    /// countries with one code, a whole number tells which it is; else it is the present one, or the largest.
    /// </summary>
    public static (CountryCodeInfo Country, string Number)? SplitCountry(CountryCodeInfo present, string typed)
    {
        var digits = string.Concat(typed.Where(char.IsAsciiDigit));
        if (!typed.TrimStart().StartsWith('+'))
        {
            // Abroad one dials zeros in place of the plus.
            if (!digits.StartsWith("00", StringComparison.Ordinal)) return null;
            digits = digits[2..];
        }
        var numbers = PhoneNumberUtil.GetInstance();
        var length = Enumerable.Range(1, 3)
            .FirstOrDefault(count => count <= digits.Length && numbers.GetSupportedCallingCodes().Contains(int.Parse(digits[..count])));
        if (length == 0) return null;
        var region = Validators.IsPhoneNumberValid("+" + digits) ? numbers.GetRegionCodeForNumber(numbers.Parse("+" + digits, null)) : null;
        region ??= digits.StartsWith(present.CountryCodeWithoutDashes, StringComparison.Ordinal)
            ? present.GetShortIsoCode() : numbers.GetRegionCodeForCountryCode(int.Parse(digits[..length]));
        var country = CountryCodes.All.FirstOrDefault(country => country.GetShortIsoCode() == region);
        return country == null || !digits.StartsWith(country.CountryCodeWithoutDashes, StringComparison.Ordinal) ? null
            : (country, digits[country.CountryCodeWithoutDashes.Length..]);
    }

    /// <summary>Why that is no number of the country, in words for whoever typed it.</summary>
    public static string WhyInvalid(CountryCodeInfo country, string typed)
    {
        TryRead(country, typed, out var international, out _);
        const string TooShort = "Too short: some digits are missing.", TooLong = "Too long: there are too many digits.";
        try
        {
            var numbers = PhoneNumberUtil.GetInstance();
            return numbers.IsPossibleNumberWithReason(numbers.Parse(international, null)) switch
            {
                PhoneNumberUtil.ValidationResult.TOO_SHORT => TooShort,
                PhoneNumberUtil.ValidationResult.TOO_LONG => TooLong,
                _ => $"There is no such number with +{country.CountryCode}.",
            };
        }
        catch (NumberParseException exception)
        {
            return exception.ErrorType == ErrorType.TOO_LONG ? TooLong : TooShort;
        }
    }

    /// <summary>What a field for numbers takes: digits of any script, as ours, and the signs between them.</summary>
    public static char? Accept(string text, int place, char added) =>
        char.IsDigit(added) ? (char)('0' + (int)char.GetNumericValue(added)) : " +()-.".Contains(added) ? added : null;

    /// <summary>Such as "(415)555-0134". Fewer than three digits give an empty text.</summary>
    public static string FormatInput(string number, bool hasCountryCode)
    {
        var digits = RemoveFormating(hasCountryCode ? RemoveCountryCode(number) : number);
        if (digits.Length < 3) return "";
        var area = Math.Max(digits.Length - 7, 2);
        var rest = digits[area..];
        return $"({digits[..area]}){(digits.Length >= 7 ? $"{rest[..3]}-{rest[3..]}" : rest)}";
    }

    public static string RemoveFormating(string number) => number.Replace("(", "").Replace(")", "").Replace("-", "");

    public static string RemoveCountryCode(string number) =>
        GetCountryCodeByNumber(number) is { } country ? number.Replace("+" + country.CountryCode, "") : number;

    /// <summary>Of countries that share a code, the one whose number it is.</summary>
    public static CountryCodeInfo? GetCountryCodeByNumber(string number)
    {
        var own = SplitCountry(CountryCodeInfo.Default(), number)?.Country;
        return CountryCodes.All.Prepend(CountryCodeInfo.Default()).Where(country => number.Contains("+" + country.CountryCode, StringComparison.Ordinal))
            .MinBy(country => country.ISOCode != own?.ISOCode);
    }
}
