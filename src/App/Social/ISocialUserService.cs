namespace Moxaris.Social;

/// <summary>What can have happened to the user's looks, designs and account.</summary>
public enum ActivityItemType
{
    /// <summary>Where one is asked for: any.</summary>
    None = 0,
    NewAppUser = 1,
    NewUserFollow = 2,
    NewUserLike = 3,
    NewUserTag = 4,
    NewUnlockableTag = 5,
    NewTopLeaderboardTag = 6,
    NewThrift = 7,
    ThriftingFeed = 8,
}

/// <summary>The signed-in user's activity.</summary>
public interface ISocialUserService
{
    /// <summary>Whether something of that kind happened since the user last looked.</summary>
    Task<bool> HasFreshMessage(ActivityItemType type);
}
