using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Things that users unlock.</summary>
public partial interface IRewardApi : IApiAccessor
{
    /// <summary>Claims the reward.</summary>
    [Operation("PATCH /reward/{rewardId}/{userId}", Credentials.WithoutKey)]
    Reward? UpdateRewardStatus(string? rewardId, string? userId);
}

/// <inheritdoc cref="IRewardApi"/>
public partial class RewardApi(Configuration? configuration = null) : RestApi(configuration), IRewardApi;
