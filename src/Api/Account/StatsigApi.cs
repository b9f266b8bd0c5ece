using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Puts users into segment lists of the experiment service.</summary>
public interface IStatsigApi : IApiAccessor
{
    MessageResponse? UpdateStatsigSegmentList(StatsigSegmentListUpdate? body);
    ApiResponse<MessageResponse> UpdateStatsigSegmentListWithHttpInfo(StatsigSegmentListUpdate? body);
    Task<MessageResponse?> UpdateStatsigSegmentListAsync(StatsigSegmentListUpdate? body);
    Task<ApiResponse<MessageResponse>> UpdateStatsigSegmentListAsyncWithHttpInfo(StatsigSegmentListUpdate? body);
}

/// <inheritdoc cref="IStatsigApi"/>
public class StatsigApi(Configuration? configuration = null) : RestApi(configuration), IStatsigApi
{
    private static class Operations
    {
        public static readonly Operation<MessageResponse> UpdateStatsigSegmentList = new("POST /statsig/segment/user", "body");
    }

    public MessageResponse? UpdateStatsigSegmentList(StatsigSegmentListUpdate? body) => Call(Operations.UpdateStatsigSegmentList, body).Data;
    public ApiResponse<MessageResponse> UpdateStatsigSegmentListWithHttpInfo(StatsigSegmentListUpdate? body) =>
        Call(Operations.UpdateStatsigSegmentList, body);
    public Task<MessageResponse?> UpdateStatsigSegmentListAsync(StatsigSegmentListUpdate? body) =>
        Data(CallAsync(Operations.UpdateStatsigSegmentList, body));
    public Task<ApiResponse<MessageResponse>> UpdateStatsigSegmentListAsyncWithHttpInfo(StatsigSegmentListUpdate? body) =>
        CallAsync(Operations.UpdateStatsigSegmentList, body);
}
