using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.Services.Model;

public class UserObject(string? username = null, string? userId = null) : ApiModel<UserObject>
{
    public string? Username { get; set; } = username;
    public string? UserId { get; set; } = userId;
}

public class CountUser(string? countType = null, decimal? count = null) : ApiModel<CountUser>
{
    public string? CountType { get; set; } = countType;
    public decimal? Count { get; set; } = count;
}

public class UserStatsResponse(List<FeedTag>? tags = null, List<CountUser>? counts = null) : ApiModel<UserStatsResponse>
{
    public List<FeedTag>? Tags { get; set; } = tags;
    public List<CountUser>? Counts { get; set; } = counts;
}

public class UserTagResponse(List<FeedTag>? tags = null) : ApiModel<UserTagResponse>
{
    public List<FeedTag>? Tags { get; set; } = tags;
}

public class UserTotalLikeCount(decimal? totalLikeCount = null) : ApiModel<UserTotalLikeCount>
{
    public decimal? TotalLikeCount { get; set; } = totalLikeCount;
}

public class UserCountResponse(List<CountUser>? counts = null) : ApiModel<UserCountResponse>
{
    public List<CountUser>? Counts { get; set; } = counts;
}

public class UpdateBlockUserResponse(string? type = null, string? blockedUserId = null) : ApiModel<UpdateBlockUserResponse>
{
    [JsonProperty("Type")]
    public string? Type { get; set; } = type;
    public string? BlockedUserId { get; set; } = blockedUserId;
}

public class GetBidirectionalBlockedUserListResponse(
    List<UserObject>? blockedUsers = null, List<UserObject>? blockedByUsers = null) : ApiModel<GetBidirectionalBlockedUserListResponse>
{
    public List<UserObject>? BlockedUsers { get; set; } = blockedUsers;
    public List<UserObject>? BlockedByUsers { get; set; } = blockedByUsers;
}

public class RewardStatusResponse(List<Reward>? rewards = null) : ApiModel<RewardStatusResponse>
{
    public List<Reward>? Rewards { get; set; } = rewards;
}

public class UserContact(
    string? username = null, string? phoneNumber = null, string? firstName = null, string? lastName = null) : ApiModel<UserContact>
{
    public string? Username { get; set; } = username;
    public string? PhoneNumber { get; set; } = phoneNumber;
    public string? FirstName { get; set; } = firstName;
    public string? LastName { get; set; } = lastName;
}

public class UserContactRequest(List<string>? phoneNumber = null) : ApiModel<UserContactRequest>
{
    public List<string>? PhoneNumber { get; set; } = phoneNumber;
}

public class UserContactResponse(List<UserContact>? contacts = null) : ApiModel<UserContactResponse>
{
    public List<UserContact>? Contacts { get; set; } = contacts;
}

public class UserGetTraitsResponse(List<UserGetTraitsResponseTraits>? traits = null) : ApiModel<UserGetTraitsResponse>
{
    public List<UserGetTraitsResponseTraits>? Traits { get; set; } = traits;
}

public class UserGetTraitsResponseTraits(
    string? name = null, decimal? percentage = null, decimal? score = null) : ApiModel<UserGetTraitsResponseTraits>
{
    public string? Name { get; set; } = name;
    public decimal? Percentage { get; set; } = percentage;
    public decimal? Score { get; set; } = score;
}

/// <summary>A contact entry under a name of its own.</summary>
public class AllOfUserContactResponseContactsItems(
    string? username = null, string? phoneNumber = null, string? firstName = null, string? lastName = null)
    : UserContact(username, phoneNumber, firstName, lastName)
{
    public override string ToString() => Enclose(nameof(AllOfUserContactResponseContactsItems), base.ToString());
}
