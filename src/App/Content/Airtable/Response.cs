using Moxaris.Api.Web;
using Newtonsoft.Json;

namespace Moxaris.Content.Airtable;

/// <summary>A row, as the tables name it.</summary>
public sealed record BaseRecord<T>(string id, string? createdTime, T fields);

/// <param name="offset">Leads to the next page, if there is one.</param>
public sealed record AirtableResponse<T>(List<BaseRecord<T>>? records, string? offset);

/// <summary>What the tables answered to one request.</summary>
public sealed class Response
{
    public bool Success { get; private set; }

    /// <summary>The answer itself; after a failure, what is known of it as well.</summary>
    public string Message { get; private set; } = "";

    public Err Err { get; set; } = new();

    public List<InternalError> InternalErrors { get; private set; } = [];

    /// <param name="shownAddress">May be logged.</param>
    internal static Response Of(WebRequest request, string shownAddress)
    {
        var (status, text) = (request.ResponseCode, request.Text);
        if (status == 200) return new() { Success = true, Message = text };
        var response = new Response();
        try
        {
            if (status != 404) response = JsonConvert.DeserializeObject<Response>(text) ?? response;
        }
        catch (JsonException)
        {
            // Whoever stands between here and the tables may answer in another way.
        }
        if (status == 404) response.Err.errors.Add("NOT_FOUND");
        if (status == 0) response.Err.errors.Add("NO_CONNECTION");
        (response.Success, response.Message) = (false, $"{text}\nFail Http {status}, Message: {request.Error}\n{string.Join(", ", response.Err.errors)}");
        response.InternalErrors = InternalErrorHandler.GetPossibleErrors(response);
        CrashReporter.LogError($"{response.Message}\n{shownAddress}");
        return response;
    }

    /// <summary>Null when the answer is no page of a table.</summary>
    public AirtableResponse<T>? GetAirtableData<T>() => Read<AirtableResponse<T>>();

    /// <summary>Null when the answer isn't a single row.</summary>
    public BaseRecord<T>? GetAirtableRecord<T>() => Read<BaseRecord<T>>();

    private T? Read<T>() where T : class
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(Message);
        }
        catch (JsonException exception)
        {
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }
}

public sealed class Err
{
    public string message = "";
    public List<string> errors = [];
}

public sealed record InternalError(InternalErrorHandler.ErrorTypes Code, string Title, string Message);

/// <summary>Finds out what people could do about a failure.</summary>
public static class InternalErrorHandler
{
    public enum ErrorTypes { UNKNOWN = 1, DATE_HOUR_WRONG = 2 }

    public static List<InternalError> GetPossibleErrors(Response response)
    {
        string[] texts =
        [
            response.Err.message, response.Err.errors.Count == 0 ? response.Message : "", .. response.Err.errors,
        ];
        var found = texts.Where(text => !string.IsNullOrEmpty(text)).ToList();
        var wrongDates = found.Where(text => text.Contains("+ 5 min", StringComparison.Ordinal) || text.Contains("- 5 min", StringComparison.Ordinal))
            .Select(_ => new InternalError(ErrorTypes.DATE_HOUR_WRONG, "Date Hour Wrong", "Your date is wrong")).ToList();
        return found.Count == 1 && wrongDates.Count == 0 ? [new(ErrorTypes.UNKNOWN, "Unknown Error", "A unknown error has occurred")] : wrongDates;
    }
}
