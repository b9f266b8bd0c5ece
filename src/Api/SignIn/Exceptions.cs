namespace Moxaris.Services.Auth;

/// <summary>The identity provider refused something.</summary>
public class Exception : System.Exception
{
    public Exception()
    {
    }

    public Exception(string? message) : base(message)
    {
    }

    public Exception(string? message, Exception inner) : base(message, inner)
    {
    }

    public static Exception ExceptionForErrorResponse(ErrorResponse error) => error.Type switch
    {
        "CodeMismatchException" => new CodeMismatchException(error.Message),
        "ExpiredCodeException" => new ExpiredCodeException(error.Message),
        "InvalidParameterException" => new InvalidParameterException(error.Message),
        "NotAuthorizedException" => new NotAuthorizedException(error.Message),
        "UsernameExistsException" => new UsernameExistsException(error.Message),
        _ => new Exception($"{error.Type}: {error.Message}"),
    };
}

public class CodeMismatchException(string? message = null) : Exception(message);

public class ExpiredCodeException(string? message = null) : Exception(message);

public class InvalidParameterException(string? message = null) : Exception(message);

public class NotAuthorizedException(string? message = null) : Exception(message);

public class UsernameExistsException(string? message = null) : Exception(message);
