/*
 * Gives the developer kit's back end its own settings, errors and API base class on top of the
 * shared client types. DeveloperKitApi takes the configuration it is given, or else
 * Configuration.Default, and hands it to RestApi with the exception factory. The static members
 * marked new hide the inherited ones, so a default set here leaves the main back end's default
 * alone.
 */
using Moxaris.Services.Client;
using MainConfiguration = Moxaris.Services.Client.Configuration;
using MainException = Moxaris.Services.Client.ApiException;

namespace Moxaris.SDKServices.Client;

/// <summary>The settings of the developer kit's back end. They share nothing with the main back end's.</summary>
public class Configuration : MainConfiguration
{
    public new const string Version = "1.0.2";

    /// <summary>
    /// Volatile, so a thread that reads Default sees the object another thread last set.
    /// </summary>
    private static volatile Configuration current = new GlobalConfiguration();

    private static readonly string ownUserAgent = $"Moxaris-DeveloperKit/{Version}";

    public Configuration() => UserAgent = ownUserAgent;

    public Configuration(
        IDictionary<string, string> defaultHeader, IDictionary<string, string> apiKey, IDictionary<string, string> apiKeyPrefix, string basePath)
        : base(defaultHeader, apiKey, apiKeyPrefix, basePath) => UserAgent = ownUserAgent;

    public static new Configuration Default
    {
        get => current;
        set => current = value;
    }

    /// <summary>
    /// Read when a DeveloperKitApi is constructed, so a factory set later is passed on only to API
    /// objects made afterwards.
    /// </summary>
    public static new ExceptionFactory DefaultExceptionFactory { get; set; } = ApiException.From;

    public static new string ToDebugReport() => DebugReport("Moxaris.SDKServices", Version);

    /// <summary>
    /// Each conversion makes a new object with only BasePath taken from the text; Default isn't
    /// touched.
    /// </summary>
    public static implicit operator Configuration(string basePath) => new() { BasePath = basePath };

    protected internal override MainException Failure(int code, string message) => new ApiException(code, message);
}

/// <summary>The process-wide default of the developer kit.</summary>
public class GlobalConfiguration : Configuration;

/// <summary>A call of the developer kit's back end failed.</summary>
public class ApiException : MainException
{
    public ApiException()
    {
    }

    public ApiException(int errorCode, string message, object? errorContent = null) : base(errorCode, message, errorContent)
    {
    }

    /// <summary>
    /// The positional pattern doesn't match null, so no exception is made when Describe returns
    /// null.
    /// </summary>
    internal static new ApiException? From(string operation, ApiReply reply) =>
        Describe(operation, reply) is var (message, content) ? new ApiException(reply.StatusCode, message, content) : null;
}

public abstract class DeveloperKitApi(Configuration? configuration)
    : RestApi(configuration ?? Client.Configuration.Default, Client.Configuration.DefaultExceptionFactory)
{
    /// <summary>
    /// Wraps the dictionary instead of copying it; adding or removing through the wrapper throws
    /// NotSupportedException.
    /// </summary>
    [Obsolete("Use the configuration's default headers.")]
    public override IDictionary<string, string> DefaultHeader() =>
        new System.Collections.ObjectModel.ReadOnlyDictionary<string, string>(Configuration.DefaultHeader);
}
