/*
 * Turns a declared operation and its argument values into a request, and the reply into typed data
 * or an exception. Call and CallAsync share one path: Send matches the arguments to the
 * operation's names, adds headers and credentials and hands the request to the configuration's
 * client; Read then turns the reply into a result. The configuration is read anew for each
 * request, so a changed token counts from the next call on.
 */
namespace Moxaris.Services.Client;

/// <summary>What every API class offers beside its operations.</summary>
public interface IApiAccessor
{
    Configuration Configuration { get; set; }

    string GetBasePath();

    /// <summary>Judges every reply. Without one, every reply is read as a success.</summary>
    ExceptionFactory? ExceptionFactory { get; set; }
}

/// <summary>
/// Runs the operations of an API class. Each operation has four forms: X gives the data, XWithHttpInfo also status and
/// headers, and each of them has an asynchronous twin, which reports every failure through its task.
/// </summary>
public abstract class RestApi(Configuration? configuration, ExceptionFactory exceptionFactory) : IApiAccessor
{
    private static readonly string[] JsonOnly = ["application/json"];

    protected RestApi(Configuration? configuration) : this(configuration ?? Configuration.Default, Configuration.DefaultExceptionFactory)
    {
    }

    public Configuration Configuration { get; set; } = configuration ?? Configuration.Default;

    /// <summary>
    /// Invoking a delegate with several targets returns just the last one's result, so an error
    /// found by an earlier one would be lost. The check runs when the property is read, not when it
    /// is set; null passes.
    /// </summary>
    public ExceptionFactory? ExceptionFactory
    {
        get => field is { HasSingleTarget: false }
            ? throw new InvalidOperationException("Multicast delegate for ExceptionFactory is unsupported.")
            : field;
        set;
    } = exceptionFactory;

    public string GetBasePath() => Configuration.ApiClient.BaseAddress.ToString();

    [Obsolete("Does nothing. Set the base path of the configuration.")]
    public void SetBasePath(string basePath)
    {
    }

    [Obsolete("Use the configuration's default headers.")]
    public virtual IDictionary<string, string> DefaultHeader() => new ReadOnlyDictionary<string, string>(Configuration.DefaultHeader);

    [Obsolete("Use the configuration's method.")]
    public void AddDefaultHeader(string key, string value) => Configuration.AddDefaultHeader(key, value);

    /// <summary>
    /// Blocks the calling thread and does not wait for Configuration.Ready. GetResult rethrows the
    /// original exception, not an AggregateException.
    /// </summary>
    protected ApiResponse<T> Call<T>(Operation<T> operation, params object?[] arguments) =>
        Read<T>(operation, Send(operation, arguments).GetAwaiter().GetResult());

    protected async Task<ApiResponse<T>> CallAsync<T>(Operation<T> operation, params object?[] arguments)
    {
        // Ready comes before Send because Send reads the token, so one that Ready sets is still
        // picked up.
        await Configuration.Ready().ConfigureAwait(false);
        return Read<T>(operation, await Send(operation, arguments).ConfigureAwait(false));
    }

    protected static async Task<T?> Data<T>(Task<ApiResponse<T>> response) => (await response.ConfigureAwait(false)).Data;

    private Task<ApiReply> Send(Operation operation, object?[] arguments)
    {
        var given = new Dictionary<string, object>(arguments.Length);
        for (var i = 0; i < arguments.Length; i++)
        {
            // Values match by position, so callers pass null for an omitted optional one. With
            // "feedId,limit?", the values (7, null) leave just feedId in given, while (null, 5)
            // throws before anything is sent.
            var argument = operation.Arguments[i];
            if (arguments[i] is { } value) given.Add(argument.Name, value);
            else if (argument.Required)
                throw Configuration.Failure(400, $"Missing required parameter '{argument.Name}' when calling {GetType().Name}->{operation.Name}");
        }

        var client = Configuration.ApiClient;
        // A copy, so that the credentials added below stay out of the shared configuration.
        var headers = new Dictionary<string, string>(Configuration.DefaultHeader);
        headers.Add("Accept", client.SelectHeaderAccept(JsonOnly)!);
        var body = given.GetValueOrDefault("body");
        var query = operation.QueryValues.Where(value => given.ContainsKey(value.Argument))
            .SelectMany(value => client.ParameterToKeyValuePairs(value.CollectionFormat, value.Name, given[value.Argument]));
        AddCredential(Credentials.ApiKey, "x-api-key", Configuration.GetApiKeyWithPrefix("x-api-key"));
        AddCredential(Credentials.Token, "Authorization", Configuration.AccessToken is { Length: > 0 } token ? $"Bearer {token}" : null);
        AddCredential(Credentials.ClientHash, "x-client-hash", Configuration.GetApiKeyWithPrefix("x-client-hash"));
        // Looking up an absent name in given throws, so an argument that stands in the path must
        // be a required one.
        return client.CallApiAsync(
            operation.Path, operation.Method, [.. query], body as byte[] ?? (object?)client.Serialize(body), headers,
            new Dictionary<string, string>(), new Dictionary<string, FileParameter>(),
            operation.PathValues.ToDictionary(name => name, name => client.ParameterToString(given[name])),
            client.SelectHeaderContentType(body == null ? [] : JsonOnly));

        void AddCredential(Credentials kind, string name, string? value)
        {
            // WithoutHash is 1 | 2 = 3, so ClientHash (4) fails the flag test. A credential that
            // is skipped or empty leaves a default header of that name in place.
            if (operation.Credentials.HasFlag(kind) && !string.IsNullOrEmpty(value)) headers[name] = value;
        }
    }

    private ApiResponse<T> Read<T>(Operation<T> operation, ApiReply reply)
    {
        // Judged before deserialising, so that the body of an error is not parsed as a T.
        if (ExceptionFactory?.Invoke(operation.Name, reply) is { } error) throw error;
        // Operations without a result have the type object.
        var data = typeof(T) == typeof(object) ? default : (T?)Configuration.ApiClient.Deserialize(reply, typeof(T));
        return new ApiResponse<T>(reply.StatusCode, reply.Headers, data);
    }
}
