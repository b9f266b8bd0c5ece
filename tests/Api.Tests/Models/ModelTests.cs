/*
 * Reads each row of the tables beside the tests and sends its model or enumeration through the
 * client's JSON conversion and back. Rows are found by name: Table gives the JSON, Find the type,
 * and Read turns the one into the other by way of a made-up reply. Json and Sample lend the same
 * rows to other tests, which need a body or an argument. A last test compares the table with the
 * model types in the assembly, so a new model without a row fails.
 */
using Moxaris.Services.Client;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Api.Tests.Models;

/// <summary>
/// models.txt holds the JSON of each model with all its members, and the members that it cannot do without;
/// enumerations.txt holds the texts of each enumeration, which are numbered from 1.
/// </summary>
public class ModelTests
{
    /// <summary>
    /// A row such as "Look needs a, b: {...}" gives the key Look, the needed members a and b, and
    /// the JSON. Only the first ": " splits, so the JSON may contain more of them. Without " needs
    /// " the list is empty.
    /// </summary>
    private static readonly Dictionary<string, (string[] Needed, string Json)> Table =
        File.ReadLines(Wire.Table("Models/models.txt")).Select(row => row.Split(": ", 2)).ToDictionary(
            row => row[0].Split(' ')[0],
            row => (row[0].Split(" needs ") is [_, var needed] ? needed.Split(", ") : [], row[1]));

    private static readonly ApiClient Client = new("https://api.moxaris.test");

    public static TheoryData<string> Names => new(Table.Keys);

    public static TheoryData<string> Enumerations => new(File.ReadLines(Wire.Table("Models/enumerations.txt")));

    public static string Json(string name) => Table[name].Json;

    public static object Sample(Type type) => Read(type, Json((type.Namespace!.Contains("SDK") ? "DeveloperKit." : "") + type.Name));

    [Theory]
    [MemberData(nameof(Names))]
    public void Comes_back_from_JSON_as_it_went(string name)
    {
        var type = Find(name);
        var (needed, json) = Table[name];
        var model = Read(type, json);

        Assert.Equal(json, Client.Serialize(model));
        Assert.Equal(json, JsonConvert.SerializeObject(model));
        // This keeps the rows complete: a property that the JSON leaves out would be null here.
        Assert.All(type.GetProperties(), property => Assert.NotNull(property.GetValue(model)));

        var twin = Read(type, json);
        // Pictures are the same only when they are one object.
        Assert.Equal(!json.Contains("AQI="), model.Equals(twin));
        if (model.Equals(twin)) Assert.Equal(model.GetHashCode(), twin.GetHashCode());

        var rest = JObject.Parse(json);
        // Members are taken away from the last to the first and stay away. With a and b needed, b
        // is missed first; then both are gone and the error must name a, which proves the order of
        // the checks.
        foreach (var key in needed.Reverse())
        {
            rest.Remove(key);
            var error = Assert.Throws<ApiException>(() => Read(type, rest.ToString()));
            Assert.Equal((500, $"{key} is a required property for {type.Name} and cannot be null"), (error.ErrorCode, error.Message));
        }
        if (needed.Length == 0) Assert.NotEqual(model, Read(type, "{}"));
    }

    [Theory]
    [MemberData(nameof(Enumerations))]
    public void Enumerations_travel_as_their_texts(string row)
    {
        var (name, texts) = row.Split(": ") is [var first, var second] ? (first, second.Split(", ")) : default;
        var place = name.LastIndexOf('.');
        var type = Find(name[..place]).GetNestedType(name[(place + 1)..])!;
        // The first text has index 0 and value 1. The cast unboxes the enumeration straight to
        // int, which works only while int is its underlying type.
        for (var i = 0; i < texts.Length; i++)
            Assert.Equal((i + 1, $"\"{texts[i]}\""), ((int)Read(type, $"\"{texts[i]}\""), Client.Serialize(Enum.ToObject(type, i + 1))));
        // The loop would not notice a value that has no text in the row, but the count does.
        Assert.Equal(texts.Length, Enum.GetValues(type).Length);
        Assert.Throws<ApiException>(() => Read(type, "\"other\""));
    }

    [Fact]
    public void Every_model_has_a_row()
    {
        var models = typeof(ApiModel).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ApiModel)) && !type.IsAbstract);
        Assert.Equal(models.Select(model => model.FullName).Order(), Table.Keys.Select(name => Find(name).FullName).Order());
    }

    /// <summary>
    /// The prefix "DeveloperKit." is 13 characters long and stands for the other namespace, which
    /// may hold models of the same name. An unknown name throws, because of the true at the end.
    /// </summary>
    private static Type Find(string name) => typeof(ApiModel).Assembly.GetType(
        name.StartsWith("DeveloperKit.") ? $"Moxaris.SDKServices.Model.{name[13..]}" : $"Moxaris.Services.Model.{name}", true)!;

    /// <summary>
    /// Going through a reply with status 200 uses the client's own error handling, so bad JSON
    /// surfaces as an ApiException, as the tests expect.
    /// </summary>
    private static object Read(Type type, string json) =>
        Client.Deserialize(new ApiReply(200, new Dictionary<string, string>(), System.Text.Encoding.UTF8.GetBytes(json)), type)!;
}
