/*
 * Points the five static ApiLog hooks at one list and puts the earlier hooks back on Dispose.
 * Instances that overlap must be disposed in reverse order, or an outdated set of hooks would
 * remain.
 */
using Moxaris.Services.Client;

namespace Moxaris.Api.Tests;

/// <summary>Collects what the clients say, a line each, with its kind in front.</summary>
public sealed class LogOfClients : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still captures the old hooks.
    /// </summary>
    private readonly (Action<string>, Action<string>, Action<string>, Action<string>, Action<Exception>) before =
        (ApiLog.Info, ApiLog.Breadcrumb, ApiLog.Warning, ApiLog.Error, ApiLog.Failure);

    public LogOfClients()
    {
        ApiLog.Info = text => Add("info: " + text);
        ApiLog.Breadcrumb = text => Add("breadcrumb: " + text);
        ApiLog.Warning = text => Add("warning: " + text);
        ApiLog.Error = text => Add("error: " + text);
        ApiLog.Failure = exception => Add("failure: " + exception.Message);
    }

    public List<string> Lines { get; } = [];

    public void Dispose() => (ApiLog.Info, ApiLog.Breadcrumb, ApiLog.Warning, ApiLog.Error, ApiLog.Failure) = before;

    private void Add(string line)
    {
        // Clients may log from several threads, and List<T> does not support concurrent writes.
        lock (Lines) Lines.Add(line);
    }
}
