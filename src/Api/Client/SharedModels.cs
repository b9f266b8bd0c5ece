/*
 * Holds four one-string bodies that differ in type and in the property carrying the text:
 * ErrorMessage uses Error where the other three use Message, and null is allowed.
 */
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Error(string? message = null) : ApiModel<Error>
{
    public string? Message { get; set; } = message;
}

public class ErrorMessage(string? error = null) : ApiModel<ErrorMessage>
{
    public string? Error { get; set; } = error;
}

public class MessageResponse(string? message = null) : ApiModel<MessageResponse>
{
    public string? Message { get; set; } = message;
}

public class InlineResponse200(string? message = null) : ApiModel<InlineResponse200>
{
    public string? Message { get; set; } = message;
}
