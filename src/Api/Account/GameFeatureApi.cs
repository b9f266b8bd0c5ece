using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The user's saved styles, patterns and colours: records that each hold one JSON document.</summary>
public partial interface IGameFeatureApi : IApiAccessor
{
    [Operation("POST /gameFeature?userId")]
    decimal? CreateGameFeature(GameFeatureCreate? body, string? userId);

    /// <summary>Several ids are joined with commas.</summary>
    [Operation("DELETE /gameFeature?userId&gameFeatureIds")]
    decimal? DeleteGameFeature(string? userId, string? gameFeatureIds);

    /// <summary>Answers with the records of all types.</summary>
    [Operation("GET /gameFeature?userId")]
    List<GameFeature>? GetGameFeature(string? userId);

    [Operation("PATCH /gameFeature?userId")]
    GameFeature? UpdateGameFeature(GameFeatureUpdate? body, string? userId);
}

/// <inheritdoc cref="IGameFeatureApi"/>
public partial class GameFeatureApi(Configuration? configuration = null) : RestApi(configuration), IGameFeatureApi;
