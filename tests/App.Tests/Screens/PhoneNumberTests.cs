/*
 * Checks how phone numbers are shown, read, split from their country and judged, and how the list
 * of countries is searched. Most tests go through PhoneNumberFormatter, with CountryCodes.All as
 * the list of countries and libphonenumber as the source of example numbers. The calls are static
 * and the tests share only one constant country, so they need neither the app nor an order.
 */
using Moxaris.Screens;
using PhoneNumbers;

namespace Moxaris.App.Tests.Screens;

public class PhoneNumberTests
{
    /// <summary>
    /// ISOCode holds the short and the long code in one text; the last test checks that each getter
    /// takes its own half.
    /// </summary>
    private static readonly CountryCodeInfo samoa = new() { Country = "American Samoa", CountryCode = "1-684", ISOCode = "AS / ASM" };

    /// <summary>
    /// From ten digits on, the last four follow the dash, three stand before it and the rest goes
    /// into the brackets, so twelve digits give 5, 3 and 4. Shorter input has two digits in the
    /// brackets, and two digits alone give an empty text.
    /// </summary>
    [Theory]
    [InlineData("4155550134", "(415)555-0134")]
    [InlineData("0707123456", "(070)712-3456")]
    [InlineData("(415)555-0134", "(415)555-0134")]
    [InlineData("123456789012", "(12345)678-9012")]
    [InlineData("1234567", "(12)345-67")]
    [InlineData("123456", "(12)3456")]
    [InlineData("1234", "(12)34")]
    [InlineData("123", "(12)3")]
    [InlineData("12", "")]
    public void Numbers_are_shown_with_all_their_digits(string typed, string shown) => Assert.Equal(shown, PhoneNumberFormatter.FormatInput(typed, false));

    [Fact]
    public void Every_countrys_numbers_are_taken_however_they_are_typed()
    {
        var numbers = PhoneNumberUtil.GetInstance();
        // Tries up to four spellings for each country and type of number. The range cuts the plus
        // sign and the country's code: "+12025550100" with code "1" loses two characters and
        // leaves "2025550100". Types without an example are skipped. The query is lazy and runs
        // inside the assertion, which then shows the spellings that were refused.
        var refused =
            from country in CountryCodes.All
            from type in new[] { PhoneNumberType.FIXED_LINE, PhoneNumberType.MOBILE }
            let example = numbers.GetExampleNumberForType(country.GetShortIsoCode(), type)
            where example != null
            let international = numbers.Format(example, PhoneNumberFormat.E164)
            from typed in (string[])
            [
                international, international[(1 + country.CountryCodeWithoutDashes.Length)..],
                numbers.Format(example, PhoneNumberFormat.INTERNATIONAL), numbers.Format(example, PhoneNumberFormat.NATIONAL),
            ]
            // What the field shows is read again.
            where !PhoneNumberFormatter.TryRead(country, typed, out var read, out var shown) || read != international
                || !PhoneNumberFormatter.TryRead(country, shown, out read, out _) || read != international
            select $"{country.Country}: {typed}";
        Assert.Empty(refused);
    }

    [Theory]
    [InlineData("2025550100")]
    [InlineData("12025550100")]
    [InlineData("+12025550100")]
    [InlineData("+1 202 555 0100")]
    [InlineData("202.555.0100")]
    [InlineData("(202)555-0100")]
    public void One_number_has_one_form_however_it_is_typed(string typed)
    {
        Assert.True(PhoneNumberFormatter.TryRead(CountryCodeInfo.Default(), typed, out var international, out var shown));
        Assert.Equal(("+12025550100", "(202)555-0100"), (international, shown));
    }

    /// <summary>
    /// "+1" alone falls to the default country, while further digits can move it: 204 gives Canada,
    /// and 684 gives American Samoa, whose code swallows these three digits. Without a complete
    /// code the split is null, and so both expected values are null.
    /// </summary>
    [Theory]
    [InlineData("+49 170 1234567", "DE", "1701234567")]
    [InlineData("0044 7400 123456", "GB", "7400123456")]
    [InlineData("+5511912345678", "BR", "11912345678")]
    [InlineData("+1 204 234 5678", "CA", "2042345678")]
    [InlineData("+1 684 633 1234", "AS", "6331234")]
    [InlineData("+1", "US", "")]
    [InlineData("+4", null, null)]
    [InlineData("0170 1234567", null, null)]
    public void A_number_with_its_countrys_code_tells_the_country(string typed, string? country, string? number)
    {
        var split = PhoneNumberFormatter.SplitCountry(CountryCodeInfo.Default(), typed);
        Assert.Equal((country, number), (split?.Country.GetShortIsoCode(), split?.Number));
    }

    /// <summary>
    /// The +1684 number belongs to US here, though SplitCountry gives AS for the same beginning.
    /// </summary>
    [Theory]
    [InlineData("+442079460018", "GB"), InlineData("+12042345678", "CA"), InlineData("+79123456789", "RU"), InlineData("+16846331234", "US")]
    public void A_stored_number_shows_its_own_country(string number, string country) =>
        Assert.Equal(country, PhoneNumberFormatter.GetCountryCodeByNumber(number)?.GetShortIsoCode());

    /// <summary>
    /// "1234567890" has the right length for +1 but can't exist. The British number loses its
    /// leading zero and still has eleven digits, one too many.
    /// </summary>
    [Theory]
    [InlineData("US", "415555", "Too short: some digits are missing.")]
    [InlineData("GB", "074001234567", "Too long: there are too many digits.")]
    [InlineData("US", "41555501344155550134", "Too long: there are too many digits.")]
    [InlineData("US", "1234567890", "There is no such number with +1.")]
    [InlineData("BR", "", "Too short: some digits are missing.")]
    public void A_wrong_number_is_told_what_is_wrong(string country, string typed, string reason) =>
        Assert.Equal(reason, PhoneNumberFormatter.WhyInvalid(CountryCodes.All.First(each => each.GetShortIsoCode() == country), typed));

    /// <summary>
    /// Each letter is offered as if the field were empty. The invisible direction mark and the two
    /// letters vanish, and the Arabic and full-width digits become 4, 1 and 5.
    /// </summary>
    [Fact]
    public void A_field_for_numbers_takes_digits_of_any_script_and_no_letters() =>
        Assert.Equal("+415(555)", string.Concat("\u202a+٤١５a(555)я".Select(letter => PhoneNumberFormatter.Accept("", 0, letter))));

    [Theory]
    [InlineData("+14155550134", true), InlineData("+442079460018", true), InlineData("+1415555", false), InlineData("12345", false), InlineData("",
        false), InlineData("+999999999999", false)]
    public void Only_numbers_that_can_exist_are_valid(string number, bool isValid) => Assert.Equal(isValid, Validators.IsPhoneNumberValid(number));

    [Fact]
    public void Countries_are_found_by_their_words_and_by_similar_ones()
    {
        // Results carry an index into the searched list, which has to be the same list that the
        // names are read from.
        string[] Names(string pattern, SearchType type) =>
            [.. SearchController.Find(CountryCodes.All, pattern, type).Select(result => CountryCodes.All[result.Index].Country)];
        Assert.Equal(["United Kingdom"], Names("kIngd", SearchType.StartsWith));
        Assert.Equal(CountryCodes.All.Count, Names("", SearchType.StartsWith).Length);
        Assert.Equal(["Côte d'Ivoire", "Réunion", "Åland Islands"],
            new[] { "cote", "REUNION", "aland" }.SelectMany(name => Names(name, SearchType.StartsWith)));
        Assert.Equal("Germany", Names("Germny", SearchType.Fuzzy)[0]);
        // The edit distance from an empty text to a name is the name's length, which fits a name
        // of four letters coming first.
        Assert.Equal("Chad", Names("", SearchType.Fuzzy)[0]);
        Assert.Equal(3, SearchController.LevenshteinDistance("kitten", "sitting"));
        Assert.Equal(("AS", "ASM"), (samoa.GetShortIsoCode(), samoa.GetLongIsoCode()));
    }
}
