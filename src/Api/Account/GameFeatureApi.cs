using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The user's saved styles, patterns and colours: records that each hold one JSON document.</summary>
public interface IGameFeatureApi : IApiAccessor
{
    decimal? CreateGameFeature(GameFeatureCreate? body, string? userId);
    ApiResponse<decimal?> CreateGameFeatureWithHttpInfo(GameFeatureCreate? body, string? userId);
    Task<decimal?> CreateGameFeatureAsync(GameFeatureCreate? body, string? userId);
    Task<ApiResponse<decimal?>> CreateGameFeatureAsyncWithHttpInfo(GameFeatureCreate? body, string? userId);

    /// <summary>Several ids are joined with commas.</summary>
    decimal? DeleteGameFeature(string? userId, string? gameFeatureIds);
    ApiResponse<decimal?> DeleteGameFeatureWithHttpInfo(string? userId, string? gameFeatureIds);
    Task<decimal?> DeleteGameFeatureAsync(string? userId, string? gameFeatureIds);
    Task<ApiResponse<decimal?>> DeleteGameFeatureAsyncWithHttpInfo(string? userId, string? gameFeatureIds);

    /// <summary>Answers with the records of all types.</summary>
    List<GameFeature>? GetGameFeature(string? userId);
    ApiResponse<List<GameFeature>> GetGameFeatureWithHttpInfo(string? userId);
    Task<List<GameFeature>?> GetGameFeatureAsync(string? userId);
    Task<ApiResponse<List<GameFeature>>> GetGameFeatureAsyncWithHttpInfo(string? userId);

    GameFeature? UpdateGameFeature(GameFeatureUpdate? body, string? userId);
    ApiResponse<GameFeature> UpdateGameFeatureWithHttpInfo(GameFeatureUpdate? body, string? userId);
    Task<GameFeature?> UpdateGameFeatureAsync(GameFeatureUpdate? body, string? userId);
    Task<ApiResponse<GameFeature>> UpdateGameFeatureAsyncWithHttpInfo(GameFeatureUpdate? body, string? userId);
}

/// <inheritdoc cref="IGameFeatureApi"/>
public class GameFeatureApi(Configuration? configuration = null) : RestApi(configuration), IGameFeatureApi
{
    private static class Operations
    {
        public static readonly Operation<decimal?> CreateGameFeature = new("POST /gameFeature?userId", "body, userId");
        public static readonly Operation<decimal?> DeleteGameFeature = new("DELETE /gameFeature?userId&gameFeatureIds", "userId, gameFeatureIds");
        public static readonly Operation<List<GameFeature>> GetGameFeature = new("GET /gameFeature?userId", "userId");
        public static readonly Operation<GameFeature> UpdateGameFeature = new("PATCH /gameFeature?userId", "body, userId");
    }

    public decimal? CreateGameFeature(GameFeatureCreate? body, string? userId) => Call(Operations.CreateGameFeature, body, userId).Data;
    public ApiResponse<decimal?> CreateGameFeatureWithHttpInfo(GameFeatureCreate? body, string? userId) =>
        Call(Operations.CreateGameFeature, body, userId);
    public Task<decimal?> CreateGameFeatureAsync(GameFeatureCreate? body, string? userId) =>
        Data(CallAsync(Operations.CreateGameFeature, body, userId));
    public Task<ApiResponse<decimal?>> CreateGameFeatureAsyncWithHttpInfo(GameFeatureCreate? body, string? userId) =>
        CallAsync(Operations.CreateGameFeature, body, userId);

    public decimal? DeleteGameFeature(string? userId, string? gameFeatureIds) => Call(Operations.DeleteGameFeature, userId, gameFeatureIds).Data;
    public ApiResponse<decimal?> DeleteGameFeatureWithHttpInfo(string? userId, string? gameFeatureIds) =>
        Call(Operations.DeleteGameFeature, userId, gameFeatureIds);
    public Task<decimal?> DeleteGameFeatureAsync(string? userId, string? gameFeatureIds) =>
        Data(CallAsync(Operations.DeleteGameFeature, userId, gameFeatureIds));
    public Task<ApiResponse<decimal?>> DeleteGameFeatureAsyncWithHttpInfo(string? userId, string? gameFeatureIds) =>
        CallAsync(Operations.DeleteGameFeature, userId, gameFeatureIds);

    public List<GameFeature>? GetGameFeature(string? userId) => Call(Operations.GetGameFeature, userId).Data;
    public ApiResponse<List<GameFeature>> GetGameFeatureWithHttpInfo(string? userId) => Call(Operations.GetGameFeature, userId);
    public Task<List<GameFeature>?> GetGameFeatureAsync(string? userId) => Data(CallAsync(Operations.GetGameFeature, userId));
    public Task<ApiResponse<List<GameFeature>>> GetGameFeatureAsyncWithHttpInfo(string? userId) => CallAsync(Operations.GetGameFeature, userId);

    public GameFeature? UpdateGameFeature(GameFeatureUpdate? body, string? userId) => Call(Operations.UpdateGameFeature, body, userId).Data;
    public ApiResponse<GameFeature> UpdateGameFeatureWithHttpInfo(GameFeatureUpdate? body, string? userId) =>
        Call(Operations.UpdateGameFeature, body, userId);
    public Task<GameFeature?> UpdateGameFeatureAsync(GameFeatureUpdate? body, string? userId) =>
        Data(CallAsync(Operations.UpdateGameFeature, body, userId));
    public Task<ApiResponse<GameFeature>> UpdateGameFeatureAsyncWithHttpInfo(GameFeatureUpdate? body, string? userId) =>
        CallAsync(Operations.UpdateGameFeature, body, userId);
}
