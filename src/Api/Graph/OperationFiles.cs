using System.Text.RegularExpressions;

namespace Moxaris.Api.Graph;

public enum OperationType
{
    Query = 0,
    Mutation = 1,
    Subscription = 2,
}

/// <summary>One operation of a file.</summary>
/// <param name="Source">The whole text of the file, which is what is sent.</param>
public sealed record Query(string FileName, string OperationName, OperationType OperationType, string Source)
{
    public override string ToString() => $"{FileName}:{OperationName}:{OperationType}";
}

public sealed class GraphQLFile
{
    public List<Query> Queries { get; set; } = [];
}

/// <summary>The operations that an app brings along, as files.</summary>
public sealed partial class OperationFileImporter
{
    private const string Extension = ".graphql";

    public List<GraphQLFile> OperationFiles { get; set; } = [];

    /// <summary>Those in the folder Operations.</summary>
    public static OperationFileImporter FromAssembly()
    {
        var assembly = typeof(OperationFileImporter).Assembly;
        return new() { OperationFiles = [.. assembly.GetManifestResourceNames().Where(name => name.EndsWith(Extension)).Order().Select(Read)] };

        GraphQLFile Read(string resource)
        {
            using var text = new StreamReader(assembly.GetManifestResourceStream(resource)!);
            return Parse(resource[..^Extension.Length].Split('.')[^1], text.ReadToEnd());
        }
    }

    public static GraphQLFile Parse(string fileName, string source) => new()
    {
        Queries = [.. Heading().Matches(source).Select(heading => new Query(
            fileName, heading.Groups["name"].Value, Enum.Parse<OperationType>(heading.Groups["type"].Value, ignoreCase: true), source))],
    };

    [GeneratedRegex(@"^(?<type>query|mutation|subscription)\s+(?<name>\w+)", RegexOptions.Multiline)]
    private static partial Regex Heading();
}
