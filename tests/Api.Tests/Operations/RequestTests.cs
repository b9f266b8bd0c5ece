/*
 * Calls each operation of the API classes by reflection and compares what reaches the wire with
 * its row in the table. Parse turns a row into an API object and the expected request, Sample
 * makes up the arguments, and Invoke runs any form of the method, blocking or not. The wire
 * collects the requests of all calls in one list, so it has to be cleared before the next call is
 * judged. A last test compares the rows with the operations found in the assembly.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Moxaris.Api.Tests.Models;
using Moxaris.Services.Client;

namespace Moxaris.Api.Tests.Operations;

/// <summary>
/// requests.txt holds what each operation sends when each text argument is its own name, each number 3 and each list
/// a and b; then the credentials, and the arguments that it cannot do without.
/// </summary>
public sealed partial class RequestTests : IDisposable
{
    /// <summary>
    /// These endings, added to the name of an operation, give the four methods that must behave
    /// alike.
    /// </summary>
    private static readonly string[] Forms = ["", "WithHttpInfo", "Async", "AsyncWithHttpInfo"];

    private readonly Wire wire = new();

    public static TheoryData<string> Rows => new(File.ReadLines(Wire.Table("Operations/requests.txt")));

    public void Dispose() => wire.Dispose();

    [Theory]
    [MemberData(nameof(Rows))]
    public async Task All_forms_send_the_same_request_and_miss_the_same_arguments(string row)
    {
        var (api, name, line, body, credentials, needed) = Parse(row);
        foreach (var form in Forms)
        {
            var method = api.GetType().GetMethod(name + form)!;
            // An open generic method cannot be invoked by reflection, and the request does not
            // depend on the type of the answer.
            if (method.IsGenericMethod) method = method.MakeGenericMethod(typeof(object));
            var parameters = method.GetParameters();
            var arguments = parameters.Select(Sample).ToArray();

            await Invoke(api, method, arguments);
            var sent = Assert.Single(wire.Requests);
            // The table leaves out the version, which comes from the base path: "GET /user" is
            // expected as "GET /v1/user". A space before a slash occurs only between the verb and
            // the path.
            Assert.Equal(line.Replace(" /", " /v1/"), sent.Line);
            Assert.Equal(body == "" ? null : ModelTests.Json(body), sent.Body);
            Assert.Equal(body == "" ? null : "application/json", sent.Request.Content?.Headers.ContentType?.ToString());
            Assert.Equal("application/json", sent.Header("Accept"));
            // The null matters as much as the value: a credential that the row does not list must
            // not be sent.
            Assert.Equal(credentials.Contains("key") ? "k1" : null, sent.Header("x-api-key"));
            Assert.Equal(credentials.Contains("token") ? "Bearer t1" : null, sent.Header("Authorization"));
            Assert.Equal(credentials.Contains("hash") ? "h1" : null, sent.Header("x-client-hash"));
            wire.Requests.Clear();

            // All of them missing names the first; with that one given, the next.
            var missing = new object?[arguments.Length];
            foreach (var argument in needed)
            {
                var error = await Assert.ThrowsAnyAsync<ApiException>(() => Invoke(api, method, missing));
                Assert.Equal(400, error.ErrorCode);
                Assert.Equal($"Missing required parameter '{argument}' when calling {api.GetType().Name}->{name}", error.Message);
                var place = Array.FindIndex(parameters, parameter => parameter.Name == argument);
                // The gaps are filled in the order of the row, so the row also fixes the order in
                // which arguments are checked.
                missing[place] = arguments[place];
            }
            // The arguments are checked before anything is sent. The call after this has the
            // needed ones and null for the others, and must succeed.
            Assert.Empty(wire.Requests);
            await Invoke(api, method, missing);
            wire.Requests.Clear();
        }
    }

    [Fact]
    public void Every_operation_has_a_row()
    {
        var rows = File.ReadLines(Wire.Table("Operations/requests.txt")).Select(row => row[..row.IndexOf(':')]).ToHashSet();
        // One of the four forms stands for the operation, and cutting its 17 characters
        // "AsyncWithHttpInfo" leaves the bare name. Inherited methods are left out, so helpers of
        // the base class need no row.
        var operations = typeof(RestApi).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(RestApi)) && !type.IsAbstract)
            .SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
                .Where(method => method.Name.EndsWith("AsyncWithHttpInfo"))
                .Select(method => $"{(type.Namespace!.Contains("SDK") ? "DeveloperKit." : "")}{type.Name}.{method.Name[..^17]}"));
        Assert.Equal(rows.Order(), operations.Order());
    }

    private (object Api, string Name, string Line, string Body, string Credentials, string[] Needed) Parse(string row)
    {
        var parts = Row().Match(row).Groups;
        var kit = parts["kit"].Success;
        var type = typeof(RestApi).Assembly.GetType($"Moxaris.{(kit ? "SDKServices" : "Services")}.Api.{parts["class"].Value}", true)!;
        // The developer kit has a configuration class of its own. It gets the address and key of
        // the wire, so that both kinds of API end up in the same list of requests.
        Configuration configuration = kit
            ? new SDKServices.Client.Configuration { BasePath = wire.Configuration.BasePath, AccessToken = "t1", ApiKey = wire.Configuration.ApiKey }
            : wire.Configuration;
        var body = parts["body"].Value;
        return (Activator.CreateInstance(type, configuration)!, parts["name"].Value, parts["line"].Value,
            kit && body != "" ? "DeveloperKit." + body : body, parts["credentials"].Value,
            parts["needed"].Value.Split(", ", StringSplitOptions.RemoveEmptyEntries));
    }

    /// <summary>
    /// A text argument carries its own name, so two arguments that were swapped show in the path or
    /// query. What is no text, number or list is taken for a model and comes from the model table.
    /// </summary>
    private static object Sample(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(string) ? parameter.Name!
        : parameter.ParameterType == typeof(decimal?) ? 3m
        : parameter.ParameterType == typeof(List<string>) ? new List<string> { "a", "b" }
        : ModelTests.Sample(parameter.ParameterType);

    private static async Task Invoke(object api, MethodInfo method, object?[] arguments)
    {
        // Without DoNotWrapExceptions a blocking form would throw a TargetInvocationException
        // instead of the ApiException. As this method is async, that exception reaches the caller
        // through the task, just as with the other forms.
        if (method.Invoke(api, BindingFlags.DoNotWrapExceptions, null, arguments, null) is Task task) await task;
    }

    /// <summary>
    /// For example, "ThingApi.Change: PUT /thing/id + Thing (key, token) needs id, thing" gives the
    /// class ThingApi, the name Change, the line "PUT /thing/id", the body Thing, the credentials
    /// "key, token" and the needed "id, thing". The prefix, the body and the needed part may be
    /// absent.
    /// </summary>
    [GeneratedRegex(@"^(?<kit>DeveloperKit\.)?(?<class>\w+)\.(?<name>\w+): (?<line>\S+ \S+)( \+ (?<body>\w+))? \((?<credentials>.*)\)( needs (?<needed>.*))?$")]
    private static partial Regex Row();
}
