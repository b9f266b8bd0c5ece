/*
 * Checks that a user equals another user, or a recommended user from the back end, only if both id
 * and name match, with case counting in the name.
 */
using Moxaris.Services.Model;
using Moxaris.Social;

namespace Moxaris.App.Tests.Social;

public sealed class UserDataTests
{
    [Theory]
    [InlineData("1", "ana", true)]
    [InlineData("1", "Ana", false)]
    [InlineData("1", null, false)]
    [InlineData("2", "ana", false)]
    public void A_user_equals_what_the_back_end_says_of_them(string id, string? name, bool isSame)
    {
        var (user, other, answer) = (new UserData("1", "ana"), new UserData(id, name), new FollowGetRecommendUser(id, name));
        Assert.Equal((isSame, isSame), (user.Equals(other), user.Equals(answer)));
        // Equal objects must share a hash for sets and dictionaries to find them; unequal ones may
        // collide, so nothing is asked of them.
        if (isSame) Assert.Equal((user.GetHashCode(), user.GetHashCode()), (other.GetHashCode(), answer.GetHashCode()));
    }
}
