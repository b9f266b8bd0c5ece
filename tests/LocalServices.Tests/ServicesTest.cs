/*
 * Gives a test its own server on a temporary folder, and the helpers to talk to it. xUnit makes a
 * new instance for each test, awaits InitializeAsync before it and DisposeAsync after it.
 * InitializeAsync starts the server and sets the static Http.Handler to its port and hooks key, so
 * the app's client and the API clients reach it under the test host names. SignIn leads a phone
 * through Identity and Answer to an Account, whose tokens and configurations the other helpers and
 * the tests use. Stop and InitializeAsync can follow each other on the same folder.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Moxaris.Api.Web;
using Moxaris.Services.Client;

namespace Moxaris.LocalServices.Tests;

/// <summary>Starts the services in a folder of their own, and signs users in as the app does.</summary>
public abstract class ServicesTest : IAsyncLifetime
{
    protected const string Main = "https://api.moxaris.test/v1";
    protected const string Social = "https://social.moxaris.test";
    protected const string Hooks = "https://hooks.moxaris.test";

    private readonly string folder = Directory.CreateTempSubdirectory("moxaris-services-").FullName;
    /// <summary>
    /// Requests can log at the same time from several threads, hence a concurrent queue.
    /// DisposeAsync looks through it for failures.
    /// </summary>
    private readonly ConcurrentQueue<string> log = [];
    /// <summary>
    /// Null until InitializeAsync has run, so Port and HooksKey can't be read before, for example
    /// in a constructor.
    /// </summary>
    private Server server = null!;

    protected static HttpClient Client => Api.Web.Http.Client;
    protected int Port => server.Port;
    protected string HooksKey => server.HooksKey;
    protected virtual string Seed => "empty";
    /// <summary>
    /// Lies inside the data folder, so it is deleted with it, and CopyDataTo copies it too.
    /// </summary>
    protected virtual string Content => Path.Combine(folder, "content");
    /// <summary>
    /// Makes new options at each reading, but with the same folder and log, so a restart finds the
    /// data of before. Derived classes add to it by base.Options with { ... }.
    /// </summary>
    protected virtual ServerOptions Options => new() { DataFolder = folder, ContentFolder = Content, Seed = Seed, Log = log.Enqueue };

    public async ValueTask InitializeAsync()
    {
        server = await Server.StartAsync(Options);
        // Has to follow the start, since port and key come from the running server, and has to be
        // done again after each new start.
        Api.Web.Http.Handler = new HostMapHandler(server.Port) { HooksKey = server.HooksKey };
    }

    public async ValueTask DisposeAsync()
    {
        GC.SuppressFinalize(this);
        // The server closes its files before the folder is deleted; open ones would stop that on
        // Windows. The log is checked last, so it includes the shutdown, and a failed check
        // doesn't leave the folder behind.
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
        Assert.DoesNotContain(log, line => line.Contains(" failed: "));
    }

    protected async Task Restart()
    {
        await Stop();
        await InitializeAsync();
    }

    /// <summary>
    /// Leaves the folder in place, so a test can change or copy the files before it calls
    /// InitializeAsync.
    /// </summary>
    protected ValueTask Stop() => server.DisposeAsync();

    /// <summary>A reset takes less than a second. What else the machine does only makes one slower, so the quickest of some counts.</summary>
    protected async Task ResetQuickly(object? body = null)
    {
        // The largest value lets the loop begin. It ends with the first reset below one second:
        // after 1.4 s and 0.6 s it stops with 0.6. After 20 slow ones the range check fails. The
        // reset may thus run several times, and each has to answer 200.
        var quickest = TimeSpan.MaxValue;
        for (var tries = 0; tries < 20 && quickest.TotalSeconds >= 1; tries++)
        {
            var begun = Stopwatch.GetTimestamp();
            Assert.Equal(200, (await Send("POST", $"{Hooks}/reset", body)).Status);
            var time = Stopwatch.GetElapsedTime(begun);
            if (time < quickest) quickest = time;
        }
        Assert.InRange(quickest.TotalSeconds, 0, 1);
    }

    /// <summary>
    /// Copies the folder with its structure: media/a.png comes to lie at target/media/a.png. Call
    /// Stop first, so that the database isn't in use. A file that exists at the target makes it
    /// throw.
    /// </summary>
    protected void CopyDataTo(string target)
    {
        // GetFiles returns the finished list before the first copy is made, so the target may lie
        // inside the folder itself, as content/seed does.
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(target, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    protected Task<Reply> Send(string method, string address, object? body = null, string? token = null) =>
        Send(Client, method, address, body, token);

    /// <summary>
    /// Doesn't check the status; that is left to the caller. The text is read before the response
    /// is disposed, so the Reply can be kept.
    /// </summary>
    protected static async Task<Reply> Send(HttpClient http, string method, string address, object? body = null, string? token = null)
    {
        using var request = new HttpRequestMessage(new HttpMethod(method), address);
        if (token is not null) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
        // Bytes go out as they are, and need their own case because the serializer would turn them
        // into base64 text. A string counts as finished JSON, which lets a test send broken JSON;
        // other objects are serialized.
        request.Content = body switch
        {
            null => null,
            byte[] bytes => new ByteArrayContent(bytes),
            _ => new StringContent(body as string ?? JsonSerializer.Serialize(body), Encoding.UTF8, "application/json"),
        };
        using var response = await http.SendAsync(request);
        return new Reply((int)response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    /// <summary>
    /// The operation is named by operationName alone, as query stays empty. The access token goes
    /// into the Authorization header and the id token into one of its own. The status isn't
    /// checked, and an answer that isn't JSON throws.
    /// </summary>
    protected static async Task<JsonNode> Graph(Account by, string operation, object? input = null)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, "https://graph.moxaris.test/consumer/graphql");
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", by.Access);
        request.Headers.Add("x-id-token", by.Id);
        request.Content = new StringContent(JsonSerializer.Serialize(new { query = "", operationName = operation, variables = new { input } }));
        using var response = await Client.SendAsync(request);
        return JsonNode.Parse(await response.Content.ReadAsStringAsync())!;
    }

    protected Task<Reply> Identity(string operation, object request) => Identity(Client, operation, request);

    protected static async Task<Reply> Identity(HttpClient http, string operation, object request)
    {
        using var message = new HttpRequestMessage(HttpMethod.Post, "https://identity.us-west-2.moxaris.test/");
        // Cognito's JSON protocol uses one address for its operations and names the operation in
        // this header.
        message.Headers.Add("X-Amz-Target", "AWSCognitoIdentityProviderService." + operation);
        message.Content = new StringContent(JsonSerializer.Serialize(request));
        // Set afterwards, because StringContent by itself would say text/plain with a charset.
        message.Content.Headers.ContentType = new MediaTypeHeaderValue("application/x-amz-json-1.1");
        using var response = await http.SendAsync(message);
        return new Reply((int)response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    /// <summary>A file that is a picture by its header, with a text at its end.</summary>
    protected static byte[] Picture(string text = "picture", int width = 1, int height = 1) =>
        [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8, .. BigEndian(width), .. BigEndian(height), .. Encoding.UTF8.GetBytes(text)];

    /// <summary>
    /// Highest byte first, as PNG stores its numbers: 258 becomes 0, 0, 1, 2.
    /// </summary>
    protected static byte[] BigEndian(int number) => [(byte)(number >> 24), (byte)(number >> 16), (byte)(number >> 8), (byte)number];

    /// <summary>The definition of an avatar that wears these.</summary>
    protected static string Wearing(params IEnumerable<string?> ids) => JsonSerializer.Serialize(new { Outfits = new[] { ids } });

    /// <summary>Puts it into the user's folder.</summary>
    /// <returns>Its address.</returns>
    protected async Task<string> Upload(Account account, string path, byte[]? content = null)
    {
        // First asks for a slot with the id token, then puts the bytes to the address it names,
        // which needs no token. The distribution address comes without a scheme, so it is added at
        // the end.
        var slot = (await Send("POST", $"{Main}/image/{account.UserId}", new { path }, account.Id)).Json;
        Assert.Equal(200, (await Send("PUT", slot["presignedUrl"]!.ToString(), content ?? Picture())).Status);
        return "https://" + slot["distributionUrl"];
    }

    /// <summary>Puts it into the user's closet: a design of their own, or one that they take.</summary>
    protected Task<Reply> Deposit(Account by, string? wearableId) => Send("PATCH", $"{Social}/user/{by.UserId}/closet",
        new { closetUpdates = new[] { new { op = "deposit", item = new { wearables = new { wearableId } } } } }, by.Access);

    /// <summary>Signs the phone up when it is new, and in by its one-time code.</summary>
    protected Task<Account> SignIn(string phone, string? name = null) => SignIn(Client, phone, name);

    protected static async Task<Account> SignIn(HttpClient http, string phone, string? name = null)
    {
        // The reply is ignored, since a phone that has signed up before may be refused here and
        // can still sign in.
        await Identity(http, "SignUp", new { Username = phone, UserAttributes = new[] { new { Name = "phone_number", Value = phone } } });
        var start = await Identity(http, "InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = phone } });
        // The first answer chooses the medium and makes the service create a code. Its reply
        // carries the session that the code must be sent with.
        var sent = await Answer(http, start, "__bzhpo__", new { medium = "sms" });
        // The hooks tell the code that a phone would receive. Escaping turns the plus sign of the
        // number into %2B.
        var code = (await Send(http, "GET", $"{Hooks}/codes?phone={Uri.EscapeDataString(phone)}")).Json["code"]!.ToString();
        // A refused code gives no AuthenticationResult, and the next line then throws, so a failed
        // sign-in ends the test.
        var tokens = (await Answer(http, sent, code)).Json["AuthenticationResult"]!;
        var (id, access) = (tokens["IdToken"]!.ToString(), tokens["AccessToken"]!.ToString());
        var userId = (await Send(http, "GET", $"{Main}/user", token: id)).Json["userId"]!.ToString();
        if (name is not null)
            Assert.Equal(200, (await Send(http, "PATCH", $"{Main}/user/{userId}/user?accessToken={access}", new { preferredUsername = name }, id)).Status);
        return new Account(userId, id, access, tokens["RefreshToken"]!.ToString());
    }

    protected Task<Reply> Answer(Reply challenge, string answer, object? metadata = null) => Answer(Client, challenge, answer, metadata);

    /// <summary>
    /// USERNAME is sent empty, so the session is what ties the answer to its sign-in. If the
    /// challenge has no session, null is sent and the service decides, instead of an exception
    /// here.
    /// </summary>
    protected static Task<Reply> Answer(HttpClient http, Reply challenge, string answer, object? metadata = null) =>
        Identity(http, "RespondToAuthChallenge", new
        {
            ChallengeName = "CUSTOM_CHALLENGE",
            Session = challenge.Json["Session"]?.ToString(),
            ChallengeResponses = new { USERNAME = "", ANSWER = answer },
            ClientMetadata = metadata,
        });
}

/// <summary>A signed-in user, with the settings that the app's clients take.</summary>
public sealed record Account(string UserId, string Id, string Access, string Refresh)
{
    /// <summary>
    /// The main API takes the id token and the social API the access token, so the two aren't
    /// interchangeable. Both are fixed at sign-in; after a reset a new Account is needed.
    /// </summary>
    public Configuration Main { get; } = new() { BasePath = "https://api.moxaris.test/v1", AccessToken = Id };
    public Configuration Social { get; } = new() { BasePath = "https://social.moxaris.test", AccessToken = Access };
}

public sealed record Reply(int Status, string Text)
{
    /// <summary>
    /// Parses the text again at each reading and throws when it isn't JSON. Use Text for pictures
    /// and empty answers.
    /// </summary>
    public JsonNode Json => JsonNode.Parse(Text)!;
}
