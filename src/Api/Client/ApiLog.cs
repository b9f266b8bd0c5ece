using System.Diagnostics;

namespace Moxaris.Services.Client;

/// <summary>What the clients have to say and no caller can be told. The app sends it to its own logs.</summary>
public static class ApiLog
{
    /// <summary>What happens on the wire. It is for developers only, everything else is reported from users' builds, too.</summary>
    public static Action<string> Info { get; set; } = message => Trace.TraceInformation(message);

    public static Action<string> Breadcrumb { get; set; } = message => Trace.TraceInformation(message);

    public static Action<string> Warning { get; set; } = message => Trace.TraceWarning(message);

    public static Action<string> Error { get; set; } = message => Trace.TraceError(message);

    public static Action<Exception> Failure { get; set; } = exception => Trace.TraceError(exception.ToString());
}
