/*
 * Checks how StatsigABTestingService gets its flags and configurations, and what is left when the
 * service fails or is silent. Initialize or SetUser fetches the values, and the reading methods
 * then work without requests. Values are shared between instances through static state and also
 * kept in a file, so a test that plays a restart has to reset the statics. WebAnswers plays the
 * service, except in one test that starts the real local server.
 */
using System.Net;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Engine.Files;
using Moxaris.LocalServices;

namespace Moxaris.App.Tests.Core;

public class ABTestingServiceTests : AppTest
{
    private static readonly StatsigABTestingModel model = new("key", StatsigEnvironmentTier.Production, "ann");

    /// <summary>
    /// "none" is null on purpose, to tell a key without a value from a missing key.
    /// </summary>
    private const string Values = """
        {"gates":{"open":true,"closed":false},"configs":{"banner":{"link":"https://www.moxaris.test","sizes":[1,2],"none":null}}}
        """;

    [Fact]
    public void Gates_and_configurations_are_read_without_a_request()
    {
        // Nobody waits for the answers to statistics.
        using var web = new WebAnswers(request =>
            request.RequestUri!.AbsolutePath.EndsWith("events") ? new TaskCompletionSource<HttpResponseMessage>().Task : WebAnswers.Text(Values));
        var service = new StatsigABTestingService();
        Assert.True(Run(service.Initialize(model)));
        // The second instance finds the values of the first; the count of a single request below
        // proves it.
        Assert.True(Run(new StatsigABTestingService().Initialize(model)));

        Assert.Equal([true, false, false], new[] { "open", "closed", "unknown" }.Select(service.CheckFeatureFlag));
        Assert.Equal("https://www.moxaris.test", service.GetFromConfig("banner", "link", ""));
        // The default comes back in three cases: the value is null, the text cannot be read as a
        // number, or the configuration does not exist.
        Assert.Equal([5, 5, 5], [service.GetFromConfig("banner", "none", 5),
            service.GetFromConfig("banner", "link", 5), service.GetFromConfig("gone", "x", 5)]);
        Assert.Equal([1, 2], service.GetObjectFromConfig<List<int>>("banner", "sizes"));
        // Unlike GetFromConfig, this method takes no default and throws for an unknown key.
        Assert.Throws<KeyNotFoundException>(() => service.GetObjectFromConfig<List<int>>("banner", "x"));
        List<string> keys = ["before"];
        service.GetAllKeysFromConfig("banner", keys);
        // Keys are added to the list of the caller, which is not emptied first.
        Assert.Equal(["before", "link", "sizes", "none"], keys);
        Assert.Single(web.Requests);

        Assert.True(Run(service.SetUser("bob & co")));
        // Request 0 was the first fetch. SetUser adds request 1, with the name escaped in the
        // address, and request 2, the event with the name as it is. The event is never answered,
        // and SetUser returns nevertheless.
        Assert.Contains("userId=bob%20%26%20co", web.Requests[1]);
        Assert.Contains("""{"userId":"bob & co","name":"user_set","value":"bob & co","metadata":null}""", web.Requests[2]);
    }

    [Fact]
    public void The_experiment_service_understands_its_client()
    {
        var server = Run(Server.StartAsync(new ServerOptions { DataFolder = Path.Combine(Folders.Data, "services"), Seed = "empty" }));
        var before = Http.Handler;
        // From here on requests go to the port of the local server. The old handler is put back
        // before the server stops.
        Http.Handler = new HostMapHandler(server.Port);
        var service = new StatsigABTestingService();

        Assert.True(Run(service.Initialize(model)));
        Assert.True(service.CheckFeatureFlag(TavrelFeatureFlags.SocialM2));
        Assert.False(service.CheckFeatureFlag(SharedFeatureFlags.ForceUpgrade));
        Assert.Equal("https://cdn.moxaris.test", service.GetFromConfig("mobile-app-content-url", "url", ""));
        Assert.True(Run(service.SetUser("bob")));
        // The app is the same before it answers.
        var known = new FeatureManager(AppSettings.Features);
        // The built-in settings must agree with the server on each flag, or the app would change
        // once the answer arrives.
        Assert.All(FeatureFlagsHelper.AllFlagValues, flag => Assert.Equal(service.CheckFeatureFlag(flag), known.IsFeatureEnabled(flag)));

        Http.Handler = before;
        Run(server.DisposeAsync().AsTask());
    }

    [Fact]
    public void One_lost_answer_leaves_nobody_without_values()
    {
        var isLost = true;
        // Exchange returns true only the first time, so one request fails and the next gets the
        // values. Initialize has to try again by itself.
        using var web = new WebAnswers(_ => Interlocked.Exchange(ref isLost, false) ? throw new HttpRequestException() : WebAnswers.Text(Values));
        var service = new StatsigABTestingService();
        Assert.True(Run(service.Initialize(model)));
        Assert.True(service.CheckFeatureFlag("open"));
    }

    [Fact]
    public void A_service_that_is_silent_holds_nobody_up_who_was_there_before()
    {
        using (new WebAnswers(_ => WebAnswers.Text(Values))) Run(new StatsigABTestingService().SetUser("ann"));
        // The file may appear only after SetUser has returned, so the test waits for it before it
        // forgets the statics.
        Until(() => File.Exists(Path.Combine(Folders.Data, "experiments.json")));
        using var web = new WebAnswers(_ => new TaskCompletionSource<HttpResponseMessage>().Task);
        // Without the reset the new service would take the values from memory and the file would
        // not be tested.
        ProcessStatics.Reset();
        var (service, begun) = (new StatsigABTestingService(), Environment.TickCount64);
        Assert.True(Run(service.Initialize(model)));
        Assert.True(Run(service.SetUser("ann")));
        Assert.True(service.CheckFeatureFlag("open"));
        // Both calls together must give up on the silent service within four seconds.
        Assert.InRange(Environment.TickCount64 - begun, 0, 4000);
    }

    [Fact]
    public void A_service_that_is_down_leaves_the_local_defaults()
    {
        using var web = new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.ServiceUnavailable));
        var service = new StatsigABTestingService();
        Assert.False(Run(service.Initialize(model)));
        Assert.StartsWith("Error [ABTestingService] ", Assert.Single(Problems));

        // The service has no values, so the flag enabled in the local settings decides.
        var flags = new FeatureManager(new() { features = [new() { featureFlag = new() { featureFlag = "open" }, enabled = true }] }, service);
        Assert.True(flags.IsFeatureEnabled("open"));
        Assert.False(Run(service.AddUserForSegment("testers", "ann")));
    }
}
