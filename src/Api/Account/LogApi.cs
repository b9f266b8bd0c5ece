using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Writes named values to the back end's log and reads them back.</summary>
public interface ILogApi : IApiAccessor
{
    Log? CreateLog(Log? body);
    ApiResponse<Log> CreateLogWithHttpInfo(Log? body);
    Task<Log?> CreateLogAsync(Log? body);
    Task<ApiResponse<Log>> CreateLogAsyncWithHttpInfo(Log? body);

    LogList? GetLogs(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null);
    ApiResponse<LogList> GetLogsWithHttpInfo(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null);
    Task<LogList?> GetLogsAsync(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null);
    Task<ApiResponse<LogList>> GetLogsAsyncWithHttpInfo(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null);
}

/// <inheritdoc cref="ILogApi"/>
public class LogApi(Configuration? configuration = null) : RestApi(configuration), ILogApi
{
    private static class Operations
    {
        public static readonly Operation<Log> CreateLog = new("POST /log", "body", Credentials.WithoutHash);
        public static readonly Operation<LogList> GetLogs =
            new("GET /log?startDate&endDate&name&userId", "startDate?, endDate?, name?, userId?", Credentials.WithoutHash);
    }

    public Log? CreateLog(Log? body) => Call(Operations.CreateLog, body).Data;
    public ApiResponse<Log> CreateLogWithHttpInfo(Log? body) => Call(Operations.CreateLog, body);
    public Task<Log?> CreateLogAsync(Log? body) => Data(CallAsync(Operations.CreateLog, body));
    public Task<ApiResponse<Log>> CreateLogAsyncWithHttpInfo(Log? body) => CallAsync(Operations.CreateLog, body);

    public LogList? GetLogs(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null) =>
        Call(Operations.GetLogs, startDate, endDate, name, userId).Data;
    public ApiResponse<LogList> GetLogsWithHttpInfo(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null) =>
        Call(Operations.GetLogs, startDate, endDate, name, userId);
    public Task<LogList?> GetLogsAsync(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null) =>
        Data(CallAsync(Operations.GetLogs, startDate, endDate, name, userId));
    public Task<ApiResponse<LogList>> GetLogsAsyncWithHttpInfo(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null) =>
        CallAsync(Operations.GetLogs, startDate, endDate, name, userId);
}
