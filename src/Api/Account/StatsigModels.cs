/*
 * Forms the body of UpdateStatsigSegmentList, pairing one segment with the one user to put into
 * it.
 */
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class StatsigSegmentListUpdate(string? segmentName = null, string? userId = null) : ApiModel<StatsigSegmentListUpdate>
{
    public string SegmentName { get; set; } = Required(segmentName);
    public string UserId { get; set; } = Required(userId);
}
