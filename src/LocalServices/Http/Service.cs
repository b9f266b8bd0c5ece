namespace Moxaris.LocalServices.Http;

/// <summary>The token that a route asks for.</summary>
internal enum Needs
{
    Nothing,
    IdToken,
    AccessToken,

    /// <summary>The secret of those who started the services.</summary>
    HooksKey,

    /// <summary>The one that the app has for the support team.</summary>
    HelpdeskToken,
}

/// <param name="Segments">
/// A segment in braces takes any text; {me} takes the caller's own id alone; {name*} takes all that is left.
/// </param>
internal sealed record Route(string Method, string[] Segments, Needs Needs, Func<Call, object?> Handle, bool Raw)
{
    public Dictionary<string, string>? Match(string method, string[] path)
    {
        if (method != Method) return null;
        if (Segments[^1].EndsWith("*}") && path.Length >= Segments.Length)
            path = [.. path[..(Segments.Length - 1)], string.Join('/', path[(Segments.Length - 1)..])];
        if (path.Length != Segments.Length) return null;
        var values = new Dictionary<string, string>();
        for (var i = 0; i < path.Length; i++)
        {
            if (Segments[i].StartsWith('{')) values[Segments[i].Trim('{', '*', '}')] = path[i];
            else if (Segments[i] != path[i]) return null;
        }
        return values;
    }
}

/// <summary>
/// One outside service as a table of routes; the first that matches answers. A GET sees one state of the
/// database, every other request is one transaction, committed before it is answered.
/// </summary>
internal sealed class Service(string prefix = "")
{
    private readonly List<Route> routes = [];

    public IReadOnlyList<Route> Routes => routes;

    /// <summary>Services whose clients read errors as JSON word them here.</summary>
    public Func<Refusal, Answer> DescribeError { get; init; } = refusal => Answer.Text(refusal.Message, refusal.Status);

    public void Get(string path, Needs needs, Func<Call, object?> handle) => Add("GET", path, needs, handle);
    public void Post(string path, Needs needs, Func<Call, object?> handle) => Add("POST", path, needs, handle);
    public void Put(string path, Needs needs, Func<Call, object?> handle) => Add("PUT", path, needs, handle);
    public void Patch(string path, Needs needs, Func<Call, object?> handle) => Add("PATCH", path, needs, handle);
    public void Delete(string path, Needs needs, Func<Call, object?> handle) => Add("DELETE", path, needs, handle);

    /// <summary>A route that reads its body by itself and opens the database when it needs it. It returns a task.</summary>
    public void Raw(string method, string path, Func<Call, Task<Answer?>> handle) =>
        routes.Add(new Route(method, Split(prefix + path), Needs.Nothing, handle, Raw: true));

    /// <summary>Requests that the app never sends: they are logged and get an answer of the right shape.</summary>
    public void Unused(string method, string path, Needs needs, object answer) => Add(method, path, needs, call =>
    {
        call.Backend.Options.Log($"Answered without effect: {method} {call.Http.Request.Path}");
        return answer;
    });

    public (Route Route, Dictionary<string, string> Values)? Find(string method, string path)
    {
        var segments = Split(path);
        foreach (var route in routes)
            if (route.Match(method, segments) is { } values) return (route, values);
        return null;
    }

    private void Add(string method, string path, Needs needs, Func<Call, object?> handle) =>
        routes.Add(new Route(method, Split(prefix + path), needs, handle, Raw: false));

    private static string[] Split(string path) => path.TrimStart('/').Split('/');
}
