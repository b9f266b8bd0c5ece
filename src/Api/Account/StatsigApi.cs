using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Puts users into segment lists of the experiment service.</summary>
public partial interface IStatsigApi : IApiAccessor
{
    [Operation("POST /statsig/segment/user")]
    MessageResponse? UpdateStatsigSegmentList(StatsigSegmentListUpdate? body);
}

/// <inheritdoc cref="IStatsigApi"/>
public partial class StatsigApi(Configuration? configuration = null) : RestApi(configuration), IStatsigApi;
