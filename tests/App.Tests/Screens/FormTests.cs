/*
 * Checks pure text rules: the validators of the issue report, the leaderboard's description text
 * and the creator ids of thrifted items. The rows are independent calls, with no app to start and
 * no order to keep.
 */
using Moxaris.Screens;
using Moxaris.Thrifting;

namespace Moxaris.App.Tests.Screens;

public class FormTests
{
    /// <summary>
    /// One flag serves four validators, so a row has to be right or wrong in all its values. The
    /// line breaks in the third row are ones that a pattern ending in `$` would let through.
    /// </summary>
    [Theory]
    [InlineData("Ada Lovelace", "ada@example.org", "ada_l", "https://x.test", true)]
    [InlineData("A", "ada", "ada", "x.y", false)]
    [InlineData("Ada\n", "", "ada_l\n", "a", false)]
    public void Reports_take_what_the_support_team_can_work_with(string name, string mail, string username, string link, bool isValid)
    {
        Assert.Equal(isValid, ReportIssueBehaviour.ValidateName(name));
        Assert.Equal(isValid, ReportIssueBehaviour.ValidateEmail(mail));
        Assert.Equal(isValid, ReportIssueBehaviour.ValidateUsername(username));
        Assert.Equal(isValid, ReportIssueBehaviour.ValidateLink(link));
    }

    [Theory]
    [InlineData("Zoë O’Brien-Marie", true)]
    [InlineData("李", true)]
    [InlineData("R2", false)]
    public void Reports_are_for_people_with_any_name(string name, bool isValid) => Assert.Equal(isValid, ReportIssueBehaviour.ValidateName(name));

    [Theory]
    [InlineData("Nobody looks past it \\U0001F525", "Nobody looks past it 🔥")]
    [InlineData("Odd \\U000zzz and \\U000FFFFFF stay", "Odd \\U000zzz and \\U000FFFFFF stay")]
    public void Descriptions_of_tags_name_signs_by_their_numbers(string text, string shown) => Assert.Equal(shown, LeaderboardWidget.ProcessDescription(text));

    /// <summary>
    /// Compares two results, so it holds whichever form is the common one.
    /// </summary>
    [Fact]
    public void Creators_are_the_same_with_and_without_the_lists_prefix() => Assert.Equal(Thrifts.WithoutPrefix("ada"), Thrifts.WithoutPrefix("USER#ada"));
}
