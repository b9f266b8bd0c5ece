/*
 * Fills in a request's method, body and headers, which AirtableBase does in this order before it
 * sends the request.
 */
using System.Text;
using Moxaris.Api.Web;

namespace Moxaris.Content.Airtable;

/// <summary>Sets up requests step by step.</summary>
public static class WebRequestExtension
{
    /// <summary>
    /// The names themselves go out as the HTTP verbs, through ToString, so renaming one changes the
    /// request.
    /// </summary>
    public enum Method { GET = 0, POST = 1, PUT = 2, PATCH = 3, DELETE = 4 }

    public static void SetRequestMethod(this WebRequest request, Method method) => request.Method = method.ToString();

    /// <summary>Without data the request has no body.</summary>
    public static void SetUploadHandler(this WebRequest request, string? data) => request.Body = data == null ? null : Encoding.UTF8.GetBytes(data);

    public static void SetRequestHeaders(this WebRequest request, Dictionary<string, string> headers)
    {
        foreach (var (name, value) in headers) request.SetHeader(name, value);
    }
}
