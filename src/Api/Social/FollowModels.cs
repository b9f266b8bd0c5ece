using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class FollowGetRecommendUser(string? userId = null, string? username = null) : ApiModel<FollowGetRecommendUser>
{
    public string? UserId { get; set; } = userId;
    public string? Username { get; set; } = username;
}

public class FollowGetResponse(List<FollowGetRecommendUser>? users = null) : ApiModel<FollowGetResponse>
{
    public List<FollowGetRecommendUser> Users { get; set; } = Required(users);
}

public class FollowGetRecommendResponse(List<FollowGetRecommendUser>? users = null) : ApiModel<FollowGetRecommendResponse>
{
    public List<FollowGetRecommendUser> Users { get; set; } = Required(users);
}
