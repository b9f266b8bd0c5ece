using Moxaris.Services.Client;
using Moxaris.Services.Configs;
using Newtonsoft.Json;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Api.Graph;

/// <summary>Experiences of other developers, their builds, and the places that they are at. Whatever fails is reported and gives nothing.</summary>
public interface ISdkGQLService
{
    Task<ConsumerTypes.SearchExperiencesResponse?> SearchExperiences(PaginationInput pagination, ExperienceFilters? filters);

    Task<ConsumerTypes.SearchLocationsResponse?> SearchLocations(PaginationInput pagination, LocationFilters? filters);

    Task<ConsumerTypes.SearchLocationExperiencesResponse?> SearchLocationExperiences(int radius, int limit, CoordinatesInput? currentLocation);

    Task<ConsumerTypes.RegisterLocationResponse?> RegisterLocation(string name, CoordinatesInput coordinates);

    Task<ConsumerTypes.DeleteLocationResponse?> DeleteLocation(string locationId);

    Task<ConsumerTypes.SearchExperienceBuildsResponse?> SearchExperienceBuilds(PaginationInput pagination, ExperienceBuildsFilters? filters);

    Task<ConsumerTypes.UpsertExperienceBuildResponse?> UpsertExperienceBuild(Build input);
}

/// <inheritdoc/>
public sealed class SdkGQLService : ISdkGQLService
{
    private readonly GraphQLClient client;

    /// <summary>The tokens stay the same for as long as the service lives.</summary>
    public SdkGQLService(OperationFileImporter operationFileImporter, string idToken, string accessToken, string clientHash, BackendEnvironment env)
    {
        var config = new GraphQLConfig(new ConsumerApiPathResolver().GetApiBaseUrl(env));
        config.AddCustomHeader("x-client-hash", clientHash);
        config.AddCustomHeader("x-id-token", idToken);
        config.AddCustomHeader("Authorization", "Bearer " + accessToken);
        client = new(config, operationFileImporter);
    }

    public async Task<ConsumerTypes.SearchExperiencesResponse?> SearchExperiences(PaginationInput pagination, ExperienceFilters? filters) =>
        (await Execute<SearchExperiencesResponse>(
            "SearchExperiences", OperationType.Query,
            new SearchExperiencesInput { @base = new() { pagination = pagination }, filters = filters }))?.searchExperiences;

    public async Task<ConsumerTypes.SearchLocationsResponse?> SearchLocations(PaginationInput pagination, LocationFilters? filters) =>
        (await Execute<SearchLocationsResponse>(
            "SearchLocations", OperationType.Query,
            new SearchLocationsInput { @base = new() { pagination = pagination }, filters = filters }))?.searchLocations;

    public async Task<ConsumerTypes.SearchLocationExperiencesResponse?> SearchLocationExperiences(int radius, int limit, CoordinatesInput? currentLocation) =>
        (await Execute<SearchLocationExperiencesResponse>("SearchLocationExperiences", OperationType.Query,
            new SearchLocationExperiencesInput { currentLocation = currentLocation, limit = limit, radius = radius }))?.searchLocationExperiences;

    public async Task<ConsumerTypes.RegisterLocationResponse?> RegisterLocation(string name, CoordinatesInput coordinates) =>
        (await Execute<RegisterLocationResponse>(
            "RegisterLocation", OperationType.Mutation, new RegisterLocationInput { coordinates = coordinates, name = name }))?.registerLocation;

    public async Task<ConsumerTypes.DeleteLocationResponse?> DeleteLocation(string locationId) =>
        (await Execute<DeleteLocationResponse>("DeleteLocation", OperationType.Mutation, new DeleteLocationInput { locationId = locationId }))?.deleteLocation;

    public async Task<ConsumerTypes.SearchExperienceBuildsResponse?> SearchExperienceBuilds(PaginationInput pagination, ExperienceBuildsFilters? filters) =>
        (await Execute<SearchExperienceBuildsResponse>("SearchExperienceBuilds", OperationType.Query,
            new SearchExperienceBuildsInput { @base = new() { pagination = pagination }, filters = filters }))?.searchExperienceBuilds;

    public async Task<ConsumerTypes.UpsertExperienceBuildResponse?> UpsertExperienceBuild(Build input) =>
        (await Execute<UpsertExperienceBuildResponse>("UpsertExperienceBuild", OperationType.Mutation,
            new UpsertExperienceBuildInput { description = input.description, id = input.id, status = input.status?.ToString() ?? "" }))?.upsertExperienceBuild;

    /// <summary>The back end doesn't take builds in this form, so this fails at once.</summary>
    public Task<ConsumerTypes.SearchExperienceBuildsResponse?> UpsertExperienceBuild(UpsertExperienceBuildInput input) =>
        Task.FromException<ConsumerTypes.SearchExperienceBuildsResponse?>(new NotImplementedException());

    private async Task<TData?> Execute<TData>(string name, OperationType type, object input) where TData : class
    {
        try
        {
            if (client.FindQuery(name, type) is not { } query)
            {
                ApiLog.Failure(new ConsumerGraphQLServiceException($"[SdkGQLService] Cannot find {type}: {name}."));
                return null;
            }
            var response = await client.Send<TData>(query.ToRequest(new { input }));
            if (response?.Errors is not { } errors) return response?.Data;
            foreach (var error in errors) ApiLog.Error(JsonConvert.SerializeObject(error));
        }
        catch (Exception exception)
        {
            ApiLog.Failure(exception);
        }
        return null;
    }
}

/// <summary>Holds the service of the whole process.</summary>
public static class SdkGraphQLServiceProvider
{
    public delegate SdkGQLService SdkGQLServiceCreationCallback();

    public static SdkGQLService? Instance { get; set; }

    public static void Init(SdkGQLServiceCreationCallback serviceCreationCallback, bool forceUpdateInstance)
    {
        if (Instance == null || forceUpdateInstance) Instance = serviceCreationCallback();
    }
}
