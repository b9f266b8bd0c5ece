namespace Moxaris.Services.Client;

/// <summary>Turns a reply into the error to raise, or into none.</summary>
public delegate Exception? ExceptionFactory(string operation, ApiReply reply);

/// <summary>A REST call failed.</summary>
public class ApiException : Exception
{
    public ApiException()
    {
    }

    public ApiException(int errorCode, string message, object? errorContent = null) : base(message)
    {
        ErrorCode = errorCode;
        ErrorContent = errorContent;
    }

    /// <summary>The HTTP status; 0 without a reply, 400 for a missing parameter, 500 for a body that cannot be written or read.</summary>
    public int ErrorCode { get; }

    /// <summary>The reply's text, or what the network said.</summary>
    public object? ErrorContent { get; }

    /// <summary>What the services say is wrong with what was sent. Null where another try may help.</summary>
    public static string? ReasonIn(Exception? exception)
    {
        for (; exception != null; exception = exception.InnerException)
            if (exception is ApiException { ErrorCode: 400, ErrorContent: string { Length: > 0 } reason }) return reason;
        return null;
    }

    /// <summary>The services say that they didn't do it. Without an answer, they may have.</summary>
    public static bool IsRefusal(Exception exception) => exception is ApiException { ErrorCode: >= 400 and < 500 };

    internal static ApiException? From(string operation, ApiReply reply) =>
        Describe(operation, reply) is var (message, content) ? new ApiException(reply.StatusCode, message, content) : null;

    /// <summary>Statuses below 400 are no failure, redirects included.</summary>
    protected static (string Message, string Content)? Describe(string operation, ApiReply reply)
    {
        if (reply.StatusCode is > 0 and < 400) return null;
        var content = reply.StatusCode == 0 ? reply.ErrorMessage : reply.Content;
        return ($"Error calling {operation}: {content}", content);
    }
}
