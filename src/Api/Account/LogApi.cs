using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Writes named values to the back end's log and reads them back.</summary>
public partial interface ILogApi : IApiAccessor
{
    [Operation("POST /log", Credentials.WithoutHash)]
    Log? CreateLog(Log? body);

    [Operation("GET /log?startDate&endDate&name&userId", Credentials.WithoutHash)]
    LogList? GetLogs(decimal? startDate = null, decimal? endDate = null, string? name = null, string? userId = null);
}

/// <inheritdoc cref="ILogApi"/>
public partial class LogApi(Configuration? configuration = null) : RestApi(configuration), ILogApi;
