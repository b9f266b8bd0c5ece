namespace Moxaris.Api.Helpdesk;

/// <summary>The account at the helpdesk, and where each kind of ticket goes there.</summary>
public sealed class HubspotConfig
{
    public enum HubspotConfigType
    {
        Report = 0,
        LookFlag = 1,
        ReportUser = 2,
    }

    /// <summary>Goes with every request, and nowhere else.</summary>
    public required string AccessToken { get; init; }

    public required string Address { get; init; }

    public required IReadOnlyDictionary<HubspotConfigType, (string Id, string StageId)> Pipelines { get; init; }

    public string GetPipelineId(HubspotConfigType configType) => Pipelines.TryGetValue(configType, out var pipeline) ? pipeline.Id : "";

    public string GetPipelineStageId(HubspotConfigType configType) => Pipelines.TryGetValue(configType, out var pipeline) ? pipeline.StageId : "";
}
