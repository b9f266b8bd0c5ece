using System.Runtime.CompilerServices;

namespace Moxaris.Services.Client;

/// <summary>What an operation proves its caller with.</summary>
[Flags]
public enum Credentials
{
    ApiKey = 1,
    Token = 2,
    ClientHash = 4,
    WithoutKey = Token | ClientHash,
    WithoutHash = ApiKey | Token,
    All = ApiKey | Token | ClientHash,
}

/// <summary>
/// One operation of a back end. The route says where each argument goes: "GET /feed/{feedId}/like?limit&amp;kinds*" puts
/// feedId into the path and limit into the query, and repeats kinds for each of its elements; the argument named body is
/// the body. The arguments stand in the order in which callers give them, optional ones with a question mark.
/// </summary>
public abstract class Operation
{
    protected Operation(string name, string route, string arguments, Credentials credentials)
    {
        Name = name;
        Credentials = credentials;
        var (method, address) = Split(route, ' ');
        var (path, query) = Split(address, '?');
        Method = HttpMethod.Parse(method);
        Path = path;
        Arguments = [.. Names(arguments, ',').Select(argument => new Argument(argument.TrimEnd('?'), !argument.EndsWith('?')))];
        PathValues = Arguments.Where(argument => path.Contains($"{{{argument.Name}}}")).Select(argument => argument.Name).ToArray();
        QueryValues = [.. Names(query, '&').Select(pair => new QueryValue(pair.TrimEnd('*'), pair.EndsWith('*') ? "multi" : ""))];
    }

    public string Name { get; }
    public HttpMethod Method { get; }
    public string Path { get; }
    public Credentials Credentials { get; }

    /// <summary>Its exchange is short and somebody waits for it, so it gives up sooner than others.</summary>
    public bool IsBrief { get; init; }

    internal Argument[] Arguments { get; }
    internal string[] PathValues { get; }
    internal QueryValue[] QueryValues { get; }

    private static (string, string) Split(string text, char at) =>
        text.IndexOf(at) is >= 0 and var place ? (text[..place], text[(place + 1)..]) : (text, "");

    private static string[] Names(string text, char separator) =>
        text.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    internal readonly record struct Argument(string Name, bool Required);

    internal readonly record struct QueryValue(string Name, string CollectionFormat);
}

/// <summary>An operation and what it answers; object stands for nothing. It takes the name of the field that holds it.</summary>
public sealed class Operation<TResult>(
    string route, string arguments = "", Credentials credentials = Credentials.All, [CallerMemberName] string name = "")
    : Operation(name, route, arguments, credentials);
