/*
 * Hosts the services in a web server, either inside another program through StartAsync or as a
 * program of its own through RunAsync, which builds on it. StartAsync opens the Backend while the
 * web application is built, hands each request to a Router over it, and returns a Server only once
 * it listens. The Server owns both the application and the backend, so whoever starts one must
 * dispose it.
 */
using System.Net;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices;

/// <summary>All outside services in one program, reachable on the loopback address only.</summary>
public sealed class Server : IAsyncDisposable
{
    private readonly WebApplication application;
    private readonly Backend backend;

    private Server(WebApplication application, Backend backend)
    {
        this.application = application;
        this.backend = backend;
        // The address is read back from the running server, so the constructor may only be called
        // after the start. With port 0 in the options, this is where the port that the system
        // picked becomes known.
        var addresses = application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!;
        Port = new Uri(addresses.Addresses.First()).Port;
    }

    public int Port { get; }

    public string HooksKey => backend.Options.HooksKey;

    /// <summary>Listens when the task ends. Runs on pool threads alone.</summary>
    public static Task<Server> StartAsync(ServerOptions options) => Task.Run(async () =>
    {
        // The data is opened meanwhile.
        var opening = Task.Run(() => new Backend(options));
        // The empty builder reads no settings files and no variables of the program that it runs in.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        // The empty builder brings no web server, so one has to be added here.
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, options.Port);
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = Router.LargestBody;
        });
        // The host takes the last lifetime registered, so this one replaces the default that
        // listens for Ctrl+C.
        builder.Services.AddSingleton<IHostLifetime, Guest>();
        var application = builder.Build();
        try
        {
            // Awaited inside the try, so that a failure to open the data also disposes the
            // application.
            var backend = await opening;
            application.UseWebSockets();
            // This ends the pipeline, so the WebSocket support has to be added before it.
            application.Run(new Router(backend).AnswerAsync);
            await application.StartAsync();
            return new Server(application, backend);
        }
        catch
        {
            // The backend is disposed only if it was opened; if opening is what failed, there is
            // none. Result doesn't wait here, as the task has completed.
            await application.DisposeAsync();
            if (opening.IsCompletedSuccessfully) opening.Result.Dispose();
            throw;
        }
    });

    /// <summary>The services as a program of their own: [--port N] [--data FOLDER] [--content FOLDER].</summary>
    public static async Task<int> RunAsync(string[] arguments)
    {
        var options = new ServerOptions { Port = 5480, Log = Console.WriteLine };
        // Options are read in pairs, and a later one overrides an earlier one. A last name without
        // a value gets an empty one, which no case accepts, so "--port 80 --data" prints the usage
        // and returns 2.
        for (var i = 0; i < arguments.Length; i += 2)
        {
            var value = i + 1 < arguments.Length ? arguments[i + 1] : "";
            switch (arguments[i])
            {
                case "--port" when int.TryParse(value, out var port): options = options with { Port = port }; break;
                case "--data" when value != "": options = options with { DataFolder = value }; break;
                case "--content" when value != "": options = options with { ContentFolder = value }; break;
                default:
                    Console.Error.WriteLine("Usage: services [--port N] [--data FOLDER] [--content FOLDER]");
                    return 2;
            }
        }

        Server server;
        // A port in use or data that can't be opened ends with a message and 1. Other exceptions
        // pass through.
        try
        {
            server = await StartAsync(options);
        }
        catch (Exception error) when (error is IOException or SqliteException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
        await using (server)
        {
            Console.WriteLine($"""
                The local services listen on port {server.Port}. Data: {options.DataFolder}
                A service is chosen by its host name, as a header or in the path:
                  curl -H 'Host: {HostNames.Experiments}' 'http://127.0.0.1:{server.Port}/v1/values?key=any'
                  curl -H 'Authorization: Bearer {server.HooksKey}' http://127.0.0.1:{server.Port}/_host/{HostNames.Hooks}/records
                Press Ctrl+C to stop.
                """);
            var stop = new TaskCompletionSource();
            void Stop(PosixSignalContext signal)
            {
                // Without this the signal would end the process at once, and the server would not
                // be disposed.
                signal.Cancel = true;
                // The signal may come more than once, and SetResult would throw the second time.
                stop.TrySetResult();
            }
            // Both registrations end with this block, before the server is disposed, so a second
            // Ctrl+C during a slow stop has its usual effect.
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
            using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
            await stop.Task;
        }
        return 0;
    }

    /// <summary>
    /// Requests use the backend, so it goes last. Running requests get two seconds to finish before
    /// the stop is no longer graceful.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(2));
        await application.StopAsync(patience.Token);
        await application.DisposeAsync();
        backend.Dispose();
    }

    /// <summary>What ends the program is for the program to hear: else the services would end and the rest run on.</summary>
    private sealed class Guest : IHostLifetime
    {
        /// <summary>
        /// Completes at once, so the start waits for nothing.
        /// </summary>
        public Task WaitForStartAsync(CancellationToken stop) => Task.CompletedTask;

        public Task StopAsync(CancellationToken stop) => Task.CompletedTask;
    }
}
