using System.Diagnostics;

namespace Moxaris.Services.Client;

/// <summary>What the clients have to say and no caller can be told. The app sends it to its own log.</summary>
public static class ApiLog
{
    public static Action<string> Warning { get; set; } = message => Trace.TraceWarning(message);
}
