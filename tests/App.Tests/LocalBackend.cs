using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Engine.Files;
using Moxaris.Engine.Video;
using Moxaris.LocalServices;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.App.Tests;

/// <summary>The local services behind all web requests, with a database of their own.</summary>
public sealed class LocalBackend : IAsyncDisposable
{
    private readonly HttpMessageHandler before = Http.Handler;
    private readonly Server server;
    private volatile string code = "";

    private LocalBackend(string contentFolder, string seed)
    {
        server = Server.StartAsync(new()
        {
            DataFolder = Path.Combine(Folders.Data, "services"), ContentFolder = contentFolder, Seed = seed, CodeSent = (_, sent) => code = sent,
        }).Result;
        var hosts = new HostMapHandler(server.Port) { HooksKey = server.HooksKey };
        // However busy the machine is, nobody gives the services up unless the test says so.
        (Http.Handler, Http.Clock, VideoPlayer.LeadAddress) = (hosts, new FakeClock(), hosts.Lead);
    }

    /// <summary>The last one-time code.</summary>
    public string Code => code;

    /// <param name="seed">"full" has the people, looks and closets that every new data folder begins with.</param>
    public static LocalBackend Start(string contentFolder = "", string seed = "empty") => new(contentFolder, seed);

    /// <summary>The shortest that the services take for a picture, with a mark that tells it from others.</summary>
    public static byte[] Picture(byte mark) => [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8, 0, 0, 0, 1, 0, 0, 0, 1, mark];

    /// <summary>Signs a new user up and in, as the app does.</summary>
    public async Task<AuthClient> SignIn(string phoneNumber)
    {
        var account = new CustomAuth(new AuthClient("moxaris-desktop"));
        await account.PasswordlessSignUp(phoneNumber);
        var challenge = (CustomAuth.ConfirmationRequiredChallenge?)await account.PasswordlessSignIn(phoneNumber);
        challenge = (CustomAuth.ConfirmationRequiredChallenge?)await challenge!.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        await challenge!.Confirm(code);
        return account.Auth;
    }

    public ValueTask DisposeAsync()
    {
        (Http.Handler, Http.Clock, VideoPlayer.LeadAddress) = (before, TimeProvider.System, address => address);
        return server.DisposeAsync();
    }
}
