/*
 * Follows and unfollows users and lists them, in two layers. FollowService passes calls to the
 * repository through Reported.OrDefault, which turns failures into false or null.
 * FollowApiDataRepository calls the API, converts its users to UserData and lets exceptions
 * through. Both kinds of change share one path, which can check the outcome against the list of
 * followers.
 */
using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.Social;

/// <summary>A user as lists show them. It equals what the back end says of that user, when it says the same.</summary>
public sealed class UserData(string? userId, string? username)
{
    public UserData() : this(null, null) { }

    public UserData(FollowGetRecommendUser user) : this(user.UserId, user.Username) { }

    public string? UserId { get; set; } = userId;
    public string? Username { get; set; } = username;

    /// <summary>
    /// Built anew from the current values at each use, so equality and hash code follow later
    /// changes to the properties.
    /// </summary>
    private FollowGetRecommendUser Answer => new(UserId, Username);

    /// <summary>
    /// Another UserData is converted first; anything else is compared as it is, which lets an API
    /// user with the same values match.
    /// </summary>
    public override bool Equals(object? other) => Answer.Equals(other is UserData user ? user.Answer : other);

    /// <summary>
    /// Has to rest on the same Answer as Equals. Don't change a user's properties while it is in a
    /// hash set or is a dictionary key.
    /// </summary>
    public override int GetHashCode() => Answer.GetHashCode();
}

/// <summary>Who follows whom. What fails is reported, and gives false or null.</summary>
public interface IFollowService
{
    /// <summary>What can be recommended.</summary>
    public static class TypeOfFollowing
    {
        public const string Randomly = "randomly";
        public const string Recommended = "recommended";
    }

    Task<bool> FollowUser(string? userId);

    /// <summary>Not empty when the first follows the second.</summary>
    Task<List<UserData>?> GetFollowers(string? userId, string? followeeId);

    /// <param name="type">One of <see cref="TypeOfFollowing"/>; null leaves it to the back end.</param>
    Task<List<UserData>?> GetRecommendedFollows(string? type);

    Task<bool> UnFollowUser(string? userId);
}

/// <summary>The same, whose failures reach the caller.</summary>
public interface IFollowApiDataRepository
{
    Task<bool> FollowUser(string? userId);

    Task<List<UserData>> GetFollowers(string? userId, string? followeeId);

    Task<List<UserData>> GetRecommendedFollows(string? type);

    Task<bool> UnFollowUser(string? userId);
}

public sealed class FollowApiDataRepository(IFollowApi followApi, IAccountService account) : IFollowApiDataRepository
{
    /// <summary>
    /// Shared by following and unfollowing, under the id of the person concerned.
    /// </summary>
    private readonly ChangesInOrder changes = new();

    public Task<bool> FollowUser(string? userId) => Change(userId, () => followApi.FollowUserAsync(userId), isFollowed: true);

    public Task<bool> UnFollowUser(string? userId) => Change(userId, () => followApi.UnFollowUserAsync(userId), isFollowed: false);

    public async Task<List<UserData>> GetFollowers(string? userId, string? followeeId) => Users(await followApi.GetFollowersAsync(userId, followeeId));

    public async Task<List<UserData>> GetRecommendedFollows(string? type) => Users(await followApi.GetRecommendedFollowsAsync(type));

    /// <summary>
    /// An answer without a message means success, and so does a null answer. The second function
    /// looks whether the signed-in user is now among the followers and compares that with what was
    /// wanted. With no entry found, 0 &gt; 0 is false: that confirms an unfollow (isFollowed false)
    /// and refutes a follow.
    /// </summary>
    private Task<bool> Change(string? userId, Func<Task<InlineResponse200?>> change, bool isFollowed) => changes.Run(userId, () => LostAnswer.Replace(
        async () => string.IsNullOrEmpty((await change())?.Message),
        async () => (await GetFollowers(await account.GetUserId(), userId)).Count > 0 == isFollowed));

    /// <summary>
    /// A null answer becomes an empty list, so callers of the repository needn't check for null.
    /// </summary>
    private static List<UserData> Users(FollowGetResponse? answer) => [.. answer?.Users.Select(user => new UserData(user)) ?? []];
}

public sealed class FollowService(IFollowApiDataRepository repository) : IFollowService
{
    public Task<bool> FollowUser(string? userId) => Reported.OrDefault(() => repository.FollowUser(userId));

    /// <summary>
    /// Null means the request failed, an empty list that nobody was found.
    /// Following.IsFollowingUser relies on the difference: it gives null for the one and false for
    /// the other.
    /// </summary>
    public Task<List<UserData>?> GetFollowers(string? userId, string? followeeId) =>
        Reported.OrDefault<List<UserData>>(async () => await repository.GetFollowers(userId, followeeId));

    public Task<List<UserData>?> GetRecommendedFollows(string? type) =>
        Reported.OrDefault<List<UserData>>(async () => await repository.GetRecommendedFollows(type));

    public Task<bool> UnFollowUser(string? userId) => Reported.OrDefault(() => repository.UnFollowUser(userId));
}
