/*
 * Checks how settings on a client configuration end up in the address and headers of requests, for
 * the main client and for the developer kit. Tests that send do so through a Wire, whose list of
 * recorded requests is read back in order of sending. xUnit makes a new instance for each test, so
 * each has its own Wire, released by Dispose. Configuration.Default is static and outlives a test,
 * so the test that changes its token puts the old one back in a finally block.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Configs;

namespace Moxaris.Api.Tests.Client;

public sealed class ConfigurationTests : IDisposable
{
    private readonly Wire wire = new();

    public void Dispose() => wire.Dispose();

    [Fact]
    public void Changes_reach_the_next_request_of_every_api()
    {
        var configuration = new Configuration { BasePath = "https://api.moxaris.test/v1" };
        // Both clients are built before the settings below are made, so the expected values appear
        // only if each call reads the shared configuration anew.
        var (users, looks) = (new UserApi(configuration), new LookApi(configuration));
        configuration.AddDefaultHeader("x-api-key", "default");
        configuration.AddDefaultHeader("Authorization", "default");
        users.GetUser();
        configuration.AccessToken = "token";
        configuration.AddApiKey("x-api-key", "own");
        configuration.AddApiKeyPrefix("x-api-key", "Key");
        // The slash at the end must not be doubled: the path expected from this base is /v2/user.
        configuration.BasePath = "https://api.moxaris.test/v2/";
        users.GetUser();
        looks.GetLooksBy();

        // Credentials of the operation win over default headers; looks send no key of their own.
        Assert.Equal(
            ["/v1/user default default", "/v2/user Key own Bearer token", "/v2/look default Bearer token"],
            wire.Requests.Select(sent => $"{sent.Request.RequestUri!.PathAndQuery} {sent.Header("x-api-key")} {sent.Header("Authorization")}"));
        Assert.All(wire.Requests, sent => Assert.Equal(configuration.UserAgent, sent.Header("User-Agent")));
    }

    /// <summary>
    /// In the first id the slashes, question mark, equals sign and hash are escaped, so it stays
    /// one path segment. An id of two dots has nothing to escape and would be resolved as a step up
    /// the path, so it has to be refused; a null path marks that case.
    /// </summary>
    [Theory]
    [InlineData("a/../b?c=d#e", "/v1/avatar/a%2F..%2Fb%3Fc%3Dd%23e")]
    [InlineData("", "/v1/avatar/")]
    [InlineData("..", null)]
    public async Task An_id_cannot_lead_to_another_operation(string id, string? path)
    {
        // The call is not awaited here, so a refusal has to arrive through the task, where the
        // assertion below can catch it.
        var call = new AvatarApi(wire.Configuration).GetAvatarAsync(id);
        if (path == null) Assert.Equal(400, (await Assert.ThrowsAsync<ApiException>(() => call)).ErrorCode);
        else await call;
        // With nothing sent this yields null, which is just what the refused id expects; more than
        // one request would make SingleOrDefault throw.
        Assert.Equal(path, wire.Requests.SingleOrDefault()?.Request.RequestUri!.PathAndQuery);
    }

    [Fact]
    public void The_developer_kit_shares_nothing_with_the_main_client()
    {
        var before = Configuration.Default.AccessToken;
        Configuration.Default.AccessToken = "main";
        try
        {
            SDKServices.Client.Configuration.Default.BasePath = "https://kit.moxaris.test";
            new SDKServices.Api.StoreApi().RegisterStore();
            Assert.Null(wire.Requests.Single().Header("Authorization"));
            wire.Answer = _ => Wire.Reply(404, "");
            // Assert.Throws wants the exact type, so the main client's ApiException would not pass
            // here.
            Assert.Throws<SDKServices.Client.ApiException>(() => new SDKServices.Api.StoreApi().GetListStores());
        }
        finally
        {
            Configuration.Default.AccessToken = before;
        }
    }

    [Fact]
    public void The_developer_kit_can_be_set_up_at_once()
    {
        // The dictionaries are default headers, keys and key prefixes, in that order; prefix and
        // key are joined by a space, giving "Hash h".
        var configuration = new SDKServices.Client.Configuration(
            new Dictionary<string, string> { ["x-own"] = "1" }, new Dictionary<string, string> { ["x-client-hash"] = "h" },
            new Dictionary<string, string> { ["x-client-hash"] = "Hash" }, "https://kit.moxaris.test");
        new SDKServices.Api.StoreApi(configuration).RegisterStore();
        var sent = wire.Requests.Single();
        Assert.Equal(("1", "Hash h", "kit.moxaris.test"), (sent.Header("x-own"), sent.Header("x-client-hash"), sent.Request.RequestUri!.Host));
        Assert.StartsWith("Moxaris-DeveloperKit/", sent.Header("User-Agent"));
    }

    [Fact]
    public void A_forgotten_or_broken_address_fails_at_once()
    {
        Assert.Throws<ArgumentException>(() => new UserApi("").GetUser());
        Assert.Throws<UriFormatException>(() => new UserApi("api/v1").GetUser());
        var configuration = new Configuration { BasePath = "https://api.moxaris.test" };
        // Reading a property is no statement in C#, so ToString lets this line touch ApiClient.
        // After that the assignment itself must throw, before any request is made.
        configuration.ApiClient.ToString();
        Assert.Throws<UriFormatException>(() => configuration.BasePath = "api/v1");
    }

    [Fact]
    public void Production_can_be_moved_from_outside()
    {
        // The function gets a config name and a key, and the text it returns is used as the
        // address for Prod. QA and Dev don't take theirs from it, and an empty text makes Prod
        // fall back to an address ending in .test/v1.
        var moved = new DefaultTavrelApiPathResolver((name, key) => $"https://{name}/{key}");
        Assert.Equal("https://mobile-client-api-config/prodBasePath", moved.GetApiBaseUrl(BackendEnvironment.Prod));
        Assert.EndsWith(".test/v1", moved.GetApiBaseUrl(BackendEnvironment.QA));
        Assert.EndsWith(".test/v1", new DefaultTavrelApiPathResolver((_, _) => "").GetApiBaseUrl(BackendEnvironment.Prod));
        Assert.EndsWith("/v1/", moved.GetApiBaseUrl(BackendEnvironment.Dev));
        // A cast lets any number into an enum, so a value without an address must be refused
        // instead of ending at some default.
        Assert.Throws<ArgumentOutOfRangeException>(() => moved.GetApiBaseUrl((BackendEnvironment)3));
    }
}
