/*
 * Takes a request from arrival to written answer. AnswerAsync turns away foreign pages, finds the
 * service by host and the route by method and path, and leaves the rest to HandleAsync, which
 * checks the token, reads the body and runs the handler on the database. What is thrown on the way
 * becomes an answer in the service's own error wording, unless the client has gone. A null from
 * HandleAsync means that the response is already written, so nothing may follow it. What belongs
 * to one request lives in its Call, not in the Router.
 */
using System.Net.Mime;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.StaticFiles;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Http;

/// <summary>Finds the service by the host name, then the route by the path, and writes what it answers.</summary>
internal sealed class Router(Backend backend)
{
    /// <summary>Videos are the largest bodies; JSON gets far less.</summary>
    public const long LargestBody = 256 << 20;
    /// <summary>
    /// 8 &lt;&lt; 20 is 8 MB, for callers who have shown a token or key; 256 &lt;&lt; 10 is 256 KB,
    /// for routes that ask for none.
    /// </summary>
    private const long LargestJson = 8 << 20, LargestOfAnybody = 256 << 10;

    /// <summary>For clients that cannot set a Host header: /_host/{host}/path.</summary>
    private const string HostPrefix = "/_host/";

    private static readonly FileExtensionContentTypeProvider FileTypes = new();
    /// <summary>
    /// Keys are compared with their case, so Address lowers the host first, and a key with a
    /// capital letter would not be found.
    /// </summary>
    private readonly Dictionary<string, Service> services = ServiceTable.Create();

    public async Task AnswerAsync(HttpContext http)
    {
        if (IsForeign(http.Request))
        {
            await WriteAsync(http, Answer.Text("The services answer no web pages", 403));
            return;
        }
        var (host, path) = Address(http.Request);
        if (!services.TryGetValue(host, out var service))
        {
            await WriteAsync(http, Answer.Text($"No service is called '{host}'", 404));
            return;
        }

        Answer answer;
        try
        {
            // Asked before the route is looked up, with host and path as Address gives them, so a
            // fault also works on a path without a route. The delay comes first; a fault that
            // neither drops nor has a status just slows the request, which then goes on as usual.
            if (backend.Faults.Take(host, path, http.Request.Method) is { } fault)
            {
                await Task.Delay(fault.Delay);
                if (fault.Drops)
                {
                    http.Abort();
                    return;
                }
                if (fault.StatusCode is { } status) throw new Refusal(status, "A fault that was asked for");
            }
            // Method and path must match together, so a known path with another method is a 404 as
            // well.
            if (service.Find(http.Request.Method, path) is not var (route, values))
                throw new Refusal(404, $"No such address: {http.Request.Method} {path}");
            if (await HandleAsync(http, route, values) is not { } given) return; // it has answered by itself
            answer = given;
        }
        catch (Refusal refusal)
        {
            answer = service.DescribeError(refusal);
        }
        catch (BadHttpRequestException error)
        {
            answer = service.DescribeError(new Refusal(error.StatusCode, error.Message));
        }
        catch (JsonException error)
        {
            answer = service.DescribeError(Refusal.Unreadable($"Unreadable JSON: {error.Message}"));
        }
        catch (Exception error) when (error is ConnectionResetException || error is OperationCanceledException && http.RequestAborted.IsCancellationRequested)
        {
            // Nobody is left to read an answer. A cancellation while the client is still there
            // does not come here, but ends in the 500 below.
            return;
        }
        catch (Exception error)
        {
            backend.Options.Log($"{http.Request.Method} {host}{path} failed: {error}");
            if (Database.IsDiskFull(error)) backend.Options.DiskFull();
            answer = service.DescribeError(new Refusal(500, "The service failed"));
        }
        // Stands outside the try, so that a failure halfway through writing is not followed by a
        // second answer on the same response.
        await WriteAsync(http, answer);
    }

    private async Task<Answer?> HandleAsync(HttpContext http, Route route, Dictionary<string, string> values)
    {
        var call = new Call(http, backend, values);
        // Leaves before the body is read and before call.Db is set; the handler sees to both. The
        // cast holds because Service.Raw takes just handlers that return this task.
        if (route.Raw) return await (Task<Answer?>)route.Handle(call)!;
        if (route.Needs == Needs.HooksKey) Tokens.Require(http.Request, backend.Options.HooksKey);
        if (route.Needs == Needs.HelpdeskToken) Tokens.Require(http.Request, backend.Options.HelpdeskToken);
        // Has to come first in each database callback, since the handler works on the connection
        // set here. Route.Match lets any text through for {me}; it is held against the caller
        // here, once Me is known.
        Call LetIn(SqliteConnection db)
        {
            call.Db = db;
            if (route.Needs is Needs.IdToken or Needs.AccessToken) call.Me = Tokens.Caller(db, http.Request, route.Needs);
            if (values.TryGetValue("me", out var me)) call.Own(me);
            return call;
        }
        if (http.Request.Method == "GET") return Whole(backend.Database.Read(db => route.Handle(LetIn(db))));
        // A body takes memory, so it is read for those alone who may send it. Until it is there, they may be gone.
        backend.Database.Read(LetIn);
        call.Body = await ReadAsync(http, route.Needs == Needs.Nothing ? LargestOfAnybody : LargestJson);
        return Whole(await backend.Database.WriteAsync(db => route.Handle(LetIn(db))));

        // Handlers return a finished Answer or any object to be sent as JSON. Null becomes an
        // answer too, so that it keeps its meaning of "already written" for raw routes.
        static Answer Whole(object? result) => result as Answer ?? Answer.Json(result);
    }

    /// <summary>
    /// Any page that a browser shows on this machine could reach the port: by its number, or by a name of its own that leads here.
    /// </summary>
    private static bool IsForeign(HttpRequest request)
    {
        var isOurs = request.Host.Host is "127.0.0.1" or "localhost" || HostNames.All.Contains(request.Host.Host, StringComparer.OrdinalIgnoreCase);
        // Without the header this is "", which passes, as clients other than browsers commonly
        // send none. Otherwise scheme, host and port must all agree: a page from localhost on port
        // 3000 is refused by localhost on port 5000.
        var origin = request.Headers.Origin.ToString();
        return !isOurs || origin != "" && origin != $"{request.Scheme}://{request.Host}";
    }

    /// <summary>
    /// "/_host/Some.Name/a//b" gives the host "some.name" and the path "/a/b". With nothing after
    /// the host the path is empty, which Service splits into the same single empty segment as "/".
    /// </summary>
    private static (string Host, string Path) Address(HttpRequest request)
    {
        var host = request.Host.Host;
        var path = request.Path.Value ?? "/";
        if (path.StartsWith(HostPrefix, StringComparison.Ordinal))
        {
            var end = path.IndexOf('/', HostPrefix.Length);
            if (end < 0) end = path.Length;
            host = path[HostPrefix.Length..end];
            path = path[end..];
        }
        while (path.Contains("//")) path = path.Replace("//", "/");
        return (host.ToLowerInvariant(), path);
    }

    private static async Task<byte[]> ReadAsync(HttpContext http, long most)
    {
        using var body = new MemoryStream();
        await CopyAsync(http.Request.Body, body, most, http.RequestAborted);
        return body.ToArray();
    }

    /// <summary>Reads what is too large to its end all the same: its sender would miss the answer otherwise.</summary>
    public static async Task CopyAsync(Stream sent, Stream target, long most, CancellationToken stop)
    {
        var part = new byte[64 << 10];
        var length = 0L;
        while (await sent.ReadAsync(part, stop) is > 0 and var read)
        {
            length += read;
            // The part that crosses the limit is not written at all, so the target never holds
            // more than the limit. It may hold an incomplete beginning when the refusal is thrown.
            if (length <= most) await target.WriteAsync(part.AsMemory(0, read), stop);
        }
        if (length > most) throw Refusal.Unreadable($"This has {length >> 20} MB, and may have {most >> 20}");
    }

    private static async Task WriteAsync(HttpContext http, Answer answer)
    {
        // A file leaves before Status is used: Results.File sets the status itself, such as 206
        // for a range.
        if (answer is Answer.File file)
        {
            var type = file.Type ?? (FileTypes.TryGetContentType(file.Path, out var known) ? known : MediaTypeNames.Application.Octet);
            http.Response.Headers.XContentTypeOptions = "nosniff";
            // The full path matters, as Results.File looks for a relative one under the web root.
            await Results.File(Path.GetFullPath(file.Path), type, enableRangeProcessing: true).ExecuteAsync(http);
            return;
        }
        http.Response.StatusCode = answer.Status;
        if (answer is Answer.Written written)
        {
            await using var content = written.Content;
            http.Response.ContentType = MediaTypeNames.Application.Json;
            http.Response.ContentLength = content.Length;
            await content.DrainBufferAsync(http.Response.Body, http.RequestAborted);
            return;
        }
        var bytes = (Answer.Bytes)answer;
        http.Response.ContentType = bytes.Type;
        http.Response.ContentLength = bytes.Content.Length;
        await http.Response.Body.WriteAsync(bytes.Content, http.RequestAborted);
    }
}
