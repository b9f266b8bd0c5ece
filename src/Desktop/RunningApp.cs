using System.Text;
using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Content;
using Moxaris.Desktop.Drive;
using Moxaris.Core;
using Moxaris.Engine.Device;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Video;
using Moxaris.Engine.Windowing;
using Moxaris.LocalServices;
using Moxaris.Screens;
using Newtonsoft.Json;

namespace Moxaris.Desktop;

/// <summary>The app with the services that it talks to.</summary>
internal sealed class RunningApp : IDisposable
{
    /// <summary>What is wrong between the app and the services, if anything is. Lasts over restarts.</summary>
    public static Func<HttpMessageHandler, HttpMessageHandler>? Trouble { get; set; }

    private static readonly TimeSpan longestEnd = TimeSpan.FromSeconds(0.7);

    private readonly ServerOptions options;
    private Task<Listening> services;

    static RunningApp() => SafeFile.WasSetAside += DamageNotice.ShowLost;

    private RunningApp(ServerOptions options) => (this.options, services) = (options, Listen(options));

    private int Port => services.Result.Server.Port;

    /// <summary>Opens the window and runs until it is closed. A further start on the same data only shows the window of the first.</summary>
    public static int Run()
    {
        // The services and the app come up while the system gets ready for the window, and opens it.
        RunningApp? app = null;
        FirstFrames? begun = null;
        var claim = Task.Run(() =>
        {
            var only = OnlyStart.Claim(Folders.Data);
            if (only != null) begun = new(() => app = Start());
            return only;
        });
        Window.Prepare();
        OnlyStart? only = null;
        var problem = Reason(() => only = claim.GetAwaiter().GetResult());
        if (problem == null && only == null) return 0;
        using var stage = new Stage(isHidden: false, begun);
        if (problem != null) StartProblem.Show(problem, TryAgain);
        else _ = only!.ListenAsync(stage.Raise);
        stage.Run();
        // Requests that are still under way don't keep the program: what was stored survives any end.
        using var limit = new Timer(_ => Environment.Exit(0), null, longestEnd, Timeout.InfiniteTimeSpan);
        app?.Dispose();
        only?.Dispose();
        return problem == null ? 0 : 1;

        async Task<string?> TryAgain()
        {
            problem = await Task.Run(() => Reason(() => only = OnlyStart.Claim(Folders.Data)));
            if (problem != null) return problem;
            if (only == null) FrameLoop.Quit();
            else
            {
                app = Start();
                _ = only.ListenAsync(stage.Raise);
            }
            return null;
        }
    }

    /// <summary>Why the data folder can't be had; null when it can.</summary>
    private static string? Reason(Action claim)
    {
        try
        {
            claim();
            return null;
        }
        catch (HangingException error)
        {
            return error.Message;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return $"Nothing can be kept here, and so the app can't start. {error.Message}";
        }
    }

    /// <summary>Starts the services, then the app's main scene with the next frame.</summary>
    public static RunningApp Start()
    {
        var running = StartServices();
        StartApp();
        return running;
    }

    private static void StartApp()
    {
        MoxarisAppManager.StartApp();
        OutsideMessages.Fetch();
    }

    /// <summary>For whoever brings something else than the app.</summary>
    public static RunningApp StartServices()
    {
        var options = new ServerOptions
        {
            DataFolder = Path.Combine(Folders.Data, "services"),
            ContentFolder = ContentTree.Folder,
            CodeSent = (_, code) => LoopContext.Post(() => PhoneMessage.Show($"Your Moxaris code is {code}", code)),
            MessageSent = () => LoopContext.Post(OutsideMessages.Fetch),
            DiskFull = () => LoopContext.Post(() => PhoneMessage.Show("Can't save. Is the disk full?")),
            Mended = DamageNotice.ShowMended,
        };
        // They come up beside the first picture; requests wait for them.
        var running = new RunningApp(options);
        running.Connect(Trouble);
        // Browsers can't be led by the handler.
        Browser.Lead = page => page.Host.EndsWith(HostMapHandler.Domain, StringComparison.Ordinal)
            ? new($"http://127.0.0.1:{running.Port}/_host/{page.Host}{page.PathAndQuery}") : page;
        TavrelAuthEncryptionParams.Default.PrivateSigningKey = options.SigningKey;
        return running;
    }

    /// <param name="trouble">Gets what leads to the services, and gives what requests go through.</param>
    public void Connect(Func<HttpMessageHandler, HttpMessageHandler>? trouble = null)
    {
        Trouble = trouble;
        var services = new StartingServices(this);
        (Http.Handler, VideoPlayer.LeadAddress) = (trouble?.Invoke(services) ?? services, address => new HostMapHandler(Port).Lead(address));
    }

    public void Spoil(Fault[] faults, int? only)
    {
        Connect();
        Http.Handler = new ShakyServices(Http.Handler, faults, only);
    }

    public void SetGate(string name, bool isOpen) => Steer(HttpMethod.Put, $"gates/{name}", isOpen ? "true" : "false");

    /// <summary>So many new posts of looks that are there already.</summary>
    public void AddPosts(int count) => Steer(HttpMethod.Post, "posts", $$"""{"count": {{count}}}""");

    /// <summary>Somebody buys a piece outside the app.</summary>
    public void Buy(string userId, string name) => Steer(HttpMethod.Post, "bought", JsonConvert.SerializeObject(new { userId, name }));

    /// <summary>What a service outside would send to the phone.</summary>
    /// <param name="kind">"push", "message" or "attribution".</param>
    public void Send(string kind, IReadOnlyDictionary<string, string> content) => Steer(HttpMethod.Post, kind, JsonConvert.SerializeObject(content));

    private void Steer(HttpMethod method, string path, string body) => Task.Run(async () =>
    {
        using var client = new HttpClient(new HostMapHandler(Port) { HooksKey = services.Result.Server.HooksKey });
        using var answer = await client.SendAsync(
            new(method, $"https://{HostMapHandler.Hooks}/{path}") { Content = new StringContent(body, Encoding.UTF8, "application/json") });
        answer.EnsureSuccessStatusCode();
    }).Wait();

    // On the pool: this thread would wait for frames that no longer run.
    public void Dispose() => Task.Run(async () =>
    {
        await services.Settled();
        if (services.IsCompletedSuccessfully) await services.Result.Server.DisposeAsync();
    }).Wait();

    private static Task<Listening> Listen(ServerOptions options) => Task.Run(async () =>
    {
        try
        {
            var listening = new Listening(await Server.StartAsync(options));
            listening.WarmUp().Forget();
            return listening;
        }
        catch (Exception error)
        {
            // The app will only say that there is no connection.
            var reason = error is FolderTakenException ? "Can't start: the services run already" : "Can't start. Is the disk full?";
            LoopContext.Post(() => PhoneMessage.Show(reason));
            throw;
        }
    });

    /// <summary>Services that couldn't start try it again when somebody asks for them.</summary>
    private Task<Listening> Services()
    {
        lock (options) return services.IsFaulted ? services = Listen(options) : services;
    }

    private sealed record Listening(Server Server)
    {
        public HttpMessageInvoker Requests { get; } = new(new HostMapHandler(Server.Port) { HooksKey = Server.HooksKey });

        /// <summary>The first answer takes a tenth of a second. So it is fetched before the app asks, which begins with the same question.</summary>
        public async Task WarmUp()
        {
            try
            {
                using var answer = await Requests.SendAsync(new(HttpMethod.Get, "https://config.moxaris.test/v1/values?key=any"), default);
            }
            catch (HttpRequestException)
            {
                // The services ended meanwhile.
            }
        }
    }

    /// <summary>Leads requests to the services as soon as those listen.</summary>
    private sealed class StartingServices(RunningApp app) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            await (await app.Services().WaitAsync(stop).ConfigureAwait(false)).Requests.SendAsync(request, stop).ConfigureAwait(false);
    }
}
