/*
 * Compares the GraphQL text of each named operation with the C# types in ConsumerTypes by
 * reflection. A name is looked up through the importer, its text parsed, and its selection
 * followed by Walk side by side with the matching record. Walk checks each field on the way and
 * yields dotted paths such as nfts.owner.prefUsername, which must cover the entry in Shown if the
 * root field has one.
 */
using GraphQLParser.AST;
using Moxaris.Api.Graph;
using Parser = GraphQLParser.Parser;

namespace Moxaris.Api.Tests.Graph;

/// <summary>The local services don't read the texts of operations, so a wrong one would go unnoticed until it meets the real ones.</summary>
public class OperationFileTests
{
    /// <summary>What screens show.</summary>
    private static readonly Dictionary<string, string[]> Shown = new()
    {
        ["getMyProfile"] = ["firstname", "lastname", "bio", "instagram", "prefUsername"],
        ["upsertUserProfile"] = ["firstname", "lastname", "bio", "instagram", "prefUsername"],
        ["getUserProfile"] = ["sub", "prefUsername", "firstName", "lastName", "bio", "instagram"],
        ["searchNFTs"] =
        [
            "nfts.flowID", "nfts.owner.prefUsername", "nfts.edition.name", "nfts.edition.metadata.description", "nfts.edition.creator.pref_username",
        ],
    };

    /// <summary>
    /// These are operation names, while Shown is keyed by the root field inside the operation, so
    /// the spelling differs: GetMyProfile here, getMyProfile there.
    /// </summary>
    public static TheoryData<string> Names =>
    [
        "GetUserProfile", "GetMyProfile", "UpsertUserProfile", "SearchNFTs", "SearchExperiences", "SearchLocations", "SearchLocationExperiences",
        "SearchExperienceBuilds", "UpsertExperienceBuild", "RegisterLocation", "DeleteLocation",
    ];

    [Theory]
    [MemberData(nameof(Names))]
    public void Asks_for_what_its_record_has(string name)
    {
        // The endpoint can stay empty because the client is only asked to find a query.
        var query = new GraphQLClient(new(""), OperationFileImporter.FromAssembly()).FindQueryByOperation(name)!;
        // Assert.Single also rules out fragments or a second operation in the same text.
        var operation = (GraphQLOperationDefinition)Assert.Single(Parser.Parse(query.Source).Definitions);
        Assert.Equal((name, query.OperationType.ToString()), (operation.Name!.StringValue, operation.Operation.ToString()));
        // The casts demand that each variable be a required, named type, written like Name!; a
        // list or an optional variable would throw here. The name must then exist in
        // ConsumerTypes.
        foreach (var variable in operation.Variables?.Items ?? [])
            Assert.NotNull(typeof(ConsumerTypes).GetNestedType(((GraphQLNamedType)((GraphQLNonNullType)variable.Type).Type).Name.StringValue));

        var root = typeof(ConsumerTypes).GetNestedType(query.OperationType.ToString())!;
        var field = ((GraphQLField)Assert.Single(operation.SelectionSet.Selections)).Name.StringValue;
        // Walk is lazy, so its checks run only when it is enumerated. ToArray forces that even for
        // operations without an entry in Shown, where the last line compares nothing.
        var asked = Walk(operation.SelectionSet, root).ToArray();
        Assert.All(Shown.GetValueOrDefault(field, []), member => Assert.Contains($"{field}.{member}", asked));
    }

    private static IEnumerable<string> Walk(GraphQLSelectionSet set, Type record)
    {
        // The cast throws on fragments, so operations have to spell out their fields.
        foreach (var selected in set.Selections.Cast<GraphQLField>())
        {
            var name = selected.Name.StringValue;
            // The lookup is case-sensitive and finds public fields only, so a misspelt name fails
            // with the record and field named.
            var type = record.GetField(name)?.FieldType ?? throw new MissingFieldException(record.Name, name);
            // Takes the T out of a List<T> or a nullable T; a single layer is removed.
            if (type.IsGenericType) type = type.GetGenericArguments()[0];
            // Records need a selection, and nothing else may have one.
            Assert.Equal(type.DeclaringType == typeof(ConsumerTypes) && type.IsClass, selected.SelectionSet != null);
            if (selected.SelectionSet == null) yield return name;
            else foreach (var member in Walk(selected.SelectionSet, type)) yield return $"{name}.{member}";
        }
    }
}
