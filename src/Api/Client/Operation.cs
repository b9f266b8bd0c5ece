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
/// Makes a method of an interface an operation of a back end. The route says where each argument goes:
/// "GET /feed/{feedId}/like?limit&amp;kinds*" puts feedId into the path and limit into the query, and repeats kinds for each
/// of its elements; "?time_zone=timeZone" sends an argument under another name. The argument named body is the body.
/// The other forms of the method, and what they all do, are written by the compiler: see src/ApiForms.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OperationAttribute(string route, Credentials credentials = Credentials.All) : Attribute
{
    public string Route => route;
    public Credentials Credentials => credentials;
}

/// <summary>
/// One operation as it is called, see <see cref="OperationAttribute"/>. The arguments stand in the order in which callers
/// give them, optional ones with a question mark.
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
        QueryValues = [.. Names(query, '&').Select(QueryValue.Parse)];
    }

    public string Name { get; }
    public HttpMethod Method { get; }
    public string Path { get; }
    public Credentials Credentials { get; }

    internal Argument[] Arguments { get; }
    internal string[] PathValues { get; }
    internal QueryValue[] QueryValues { get; }

    private static (string, string) Split(string text, char at) =>
        text.IndexOf(at) is >= 0 and var place ? (text[..place], text[(place + 1)..]) : (text, "");

    private static string[] Names(string text, char separator) =>
        text.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    internal readonly record struct Argument(string Name, bool Required);

    internal readonly record struct QueryValue(string Name, string Argument, string CollectionFormat)
    {
        public static QueryValue Parse(string text)
        {
            var (name, argument) = Split(text.TrimEnd('*'), '=');
            return new(name, argument == "" ? name : argument, text.EndsWith('*') ? "multi" : "");
        }
    }
}

/// <summary>An operation and what it answers; object stands for nothing. It takes the name of the field that holds it.</summary>
public sealed class Operation<TResult>(
    string route, string arguments = "", Credentials credentials = Credentials.All, [CallerMemberName] string name = "")
    : Operation(name, route, arguments, credentials);
