using Moxaris.Screens;

namespace Moxaris.App.Tests.Screens;

public class PhoneNumberTests
{
    private static readonly CountryCodeInfo samoa = new() { Country = "American Samoa", CountryCode = "1-684", ISOCode = "AS / ASM" };

    [Theory]
    [InlineData("4155550134", "(415)555-0134")]
    [InlineData("04155550134", "(415)555-0134")]
    [InlineData("(415)555-0134", "(415)555-0134")]
    [InlineData("123456789012", "(12345)678-9012")]
    [InlineData("1234567", "(12)345-67")]
    [InlineData("123456", "(12)3456")]
    [InlineData("1234", "(12)34")]
    [InlineData("123", "(12)3")]
    [InlineData("12", "")]
    public void Numbers_are_shown_with_all_their_digits(string typed, string shown) => Assert.Equal(shown, PhoneNumberFormatter.FormatInput(typed, false));

    [Fact]
    public void The_international_form_has_neither_dashes_nor_leading_zeros()
    {
        Assert.Equal("+16846331234", PhoneNumberFormatter.ProcessedPhoneNumber(samoa, "06331234"));
        Assert.Equal("(684)633-1234", PhoneNumberFormatter.FormatInput("+16846331234", true));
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

    [Fact]
    public void A_field_for_numbers_takes_digits_of_any_script_and_no_letters() =>
        Assert.Equal("+415(555)", string.Concat("\u202a+٤١５a(555)я".Select(letter => PhoneNumberFormatter.Accept("", 0, letter))));

    [Theory]
    [InlineData("+14155550134", true), InlineData("+442079460018", true), InlineData("+1415555", false), InlineData("12345", false), InlineData("", false), InlineData("+999999999999", false)]
    public void Only_numbers_that_can_exist_are_valid(string number, bool isValid) => Assert.Equal(isValid, Validators.IsPhoneNumberValid(number));

    [Fact]
    public void Countries_are_found_by_their_words_and_by_similar_ones()
    {
        string[] Names(string pattern, SearchType type) => [.. SearchController.Find(CountryCodes.All, pattern, type).Select(result => CountryCodes.All[result.Index].Country)];
        Assert.Equal(["United Kingdom"], Names("kIngd", SearchType.StartsWith));
        Assert.Equal(CountryCodes.All.Count, Names("", SearchType.StartsWith).Length);
        Assert.Equal("Germany", Names("Germny", SearchType.Fuzzy)[0]);
        Assert.Equal("Chad", Names("", SearchType.Fuzzy)[0]);
        Assert.Equal(3, SearchController.LevenshteinDistance("kitten", "sitting"));
        Assert.Equal(("AS", "ASM"), (samoa.GetShortIsoCode(), samoa.GetLongIsoCode()));
    }
}
