/*
 * Times how long an account that owns 10,000 things takes to read them from a server started for
 * the run. Measure does this for whole lists: it signs in through Open, makes the things through
 * Fill, steps frames until the read ends and then parses the same list as plain JSON for the
 * baseline. Profile takes its own path, because it compares one page between two sizes of account.
 * Open replaces state of the whole process, such as the data folder, the HTTP handler and the
 * services, so each run ends with Close before another can start.
 */
using System.Diagnostics;
using System.Text;
using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.LocalServices;
using Moxaris.Looks;
using Moxaris.Services.Api;
using Moxaris.Components.Social.Model;
using Moxaris.Social;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.Utils;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long somebody waits who made 10,000 things, and what the frames behind that notice.</summary>
internal static class BelongingsBench
{
    /// <summary>
    /// Both what Fill asks for and what a read has to return, so a list that comes back short
    /// throws and does not pass as a quick one.
    /// </summary>
    private const int Count = 10_000;
    private const string PhoneNumber = "+14155550170";

    public static Measurement Looks() => Measure<LookData>("Looks", account =>
    {
        // Made before Measure starts its timer, so only Initialize and the reading count toward
        // the time.
        var looks = new LooksService(account, ServiceManager.Get<IMoxarisS3Service>(), isLocal: false);
        return (looks, async () =>
        {
            await looks.Initialize();
            return await looks.GetAllLooksAsync();
        });
    });

    public static Measurement Closet() => Measure<Services.Model.Wearable>("Designs", account =>
    {
        var closet = new ClosetService(account, new ClosetApi(new SocialApiConfiguration(account)));
        var records = new CmsApiService(new CmsMoxarisApiDataSource());
        var wearables = new WearableService(closet, account);
        var designs = new UgcWearableOutfitUiDataProvider(new ImageLoader(), wearables,
            new AvatarUgcWearableTemplateMetadataFromApi(records, closet, []), account);
        return (designs, async () =>
        {
            await designs.InitializeAsync();
            // Measure sees only the wearables returned below, so the ids that the provider holds
            // have to be counted here.
            if ((await designs.GetAllIdsAsync())!.Count != Count) throw new InvalidOperationException("Some designs are missing.");
            return await wearables.GetAllOwnedWearablesAsync();
        });
    });

    public static Measurement Profile()
    {
        const int Few = 10, PageSize = 25, Runs = 30;
        using var stage = new Stage(isHidden: true);
        var (services, account) = Open();
        Stage.Run(Fill(account, "Posts", Few));
        var few = Bench.Time(Runs, ReadPage);
        // Asks for 9,990 on top of the first ten, which makes 10,000 for the second timing.
        Stage.Run(Fill(account, "Posts", Count - Few));
        var many = Bench.Time(Runs, ReadPage);
        Close(services);
        return new(many, "the same for ten looks", few);

        // Bench.Time takes a plain action, so the frames that carry the reading on are stepped in
        // here. Each run makes its own service and repository, so that no page held by those of an
        // earlier run can answer.
        void ReadPage()
        {
            var feed = new FeedService(new FeedApiDataRepository(new FeedApi(new SocialApiConfiguration(account)), account));
            var reading = ReadAsync(feed);
            while (!reading.IsCompleted) FrameLoop.Step();
            if (reading.Result.Feeds is not { Count: > 0 }) throw new InvalidOperationException("There are no looks.");
        }

        async Task<(List<FeedData>? Feeds, string? NextCursor)> ReadAsync(FeedService feed) =>
            await feed.GetUserFeedsAsync(await account.GetUserId(), PageSize, null);
    }

    /// <param name="begin">Gives what holds the list, and what reads it.</param>
    private static Measurement Measure<T>(string kind, Func<AccountService, (object Holder, Func<Task<List<T>>> Read)> begin)
    {
        using var stage = new Stage(isHidden: true);
        var (services, account) = Open();
        Stage.Run(Fill(account, kind, Count));

        // Taken after the fill and before begin, so the difference further down covers the holder
        // and the list it reads, but not what the fill left behind.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var (holder, read) = begin(account);
        var (begun, longest) = (Stopwatch.GetTimestamp(), 0d);
        var reading = read();
        // A failed read ends this loop too, and its exception then comes out of reading.Result.
        // The pause of a millisecond counts toward the whole time but not toward the longest
        // frame.
        while (!reading.IsCompleted)
        {
            var frame = Stopwatch.GetTimestamp();
            FrameLoop.Step();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
            Thread.Sleep(1);
        }
        var time = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        if (reading.Result.Count != Count) throw new InvalidOperationException($"There are {reading.Result.Count} in place of {Count}.");
        // Shifting by 20 bits turns bytes into whole megabytes: 52,428,800 becomes 50.
        var memory = (GC.GetTotalMemory(forceFullCollection: true) - before) >> 20;
        // Without this the runtime could collect the holder before the memory is counted, as
        // nothing uses it after begin.
        GC.KeepAlive(holder);
        // The baseline parses the very objects that were read, written out again, so both sides
        // deal with the same number and type.
        var text = JsonConvert.SerializeObject(reading.Result);
        var plain = Bench.Time(3, () => JsonConvert.DeserializeObject<List<T>>(text));
        Close(services);
        return new(time, "the JSON library alone, for as many", plain) { Also = $"the longest frame meanwhile took {longest:F1} ms; they take {memory} MB" };
    }

    /// <summary>With somebody signed in who has nothing yet.</summary>
    private static (Server Services, AccountService Account) Open()
    {
        // An empty folder for each run, so no sign-in or cached list of an earlier one is found.
        // It has to be set before the paths below are built from it.
        Folders.Data = Directory.CreateTempSubdirectory("moxaris").FullName;
        FrameLoop.DrawsFrames = false;
        var code = "";
        var options = new ServerOptions
        {
            DataFolder = Path.Combine(Folders.Data, "services"),
            ContentFolder = ContentTree.Folder,
            CodeSent = (_, sent) => code = sent,
        };
        // Started on a pool thread, which has no synchronization context of this one. Waiting on
        // Result therefore cannot hold up a continuation that would need this thread.
        var services = Task.Run(() => Server.StartAsync(options)).Result;
        // The port is known only once the server runs, so the handler follows the start. It has to
        // be in place before the app's services send their first request.
        Http.Handler = new HostMapHandler(services.Port) { HooksKey = services.HooksKey };
        TavrelAuthEncryptionParams.Default.PrivateSigningKey = options.SigningKey;
        Stage.Run(BuiltContent.OpenAsync());
        // The app may have run before, for another measurement.
        ServiceManager.Dispose();
        Stage.Run(ServiceManager.InitializeAppAsync(
            [new SettingsInstaller(), new MoxarisAppStateManagerInstaller(), new CoreServicesInstaller(), new AccountServicesInstaller()],
            disableAutoResolve: true));
        var account = ServiceManager.Need<AccountService>();
        // Handed over as a function, because the code is still empty here and arrives through
        // CodeSent during the sign-in.
        Stage.Run(SignIn(account, () => code));
        return (services, account);
    }

    /// <summary>
    /// The app's services go first, while the server they talk to still runs. The server is
    /// disposed of on a pool thread for the same reason as it was started on one.
    /// </summary>
    private static void Close(Server services)
    {
        ServiceManager.Dispose();
        Task.Run(async () => await services.DisposeAsync()).Wait();
    }

    /// <summary>
    /// Each step needs the answer of the one before: signing in gives a challenge, choosing Sms
    /// gives the next, and that one takes the code. The code is read only then, so CodeSent must
    /// have run by the time the choice is answered.
    /// </summary>
    private static async Task SignIn(AccountService account, Func<string> code)
    {
        await account.PasswordlessSignUp(PhoneNumber);
        var challenge = (CustomAuth.ConfirmationRequiredChallenge?)await account.PasswordlessSignIn(PhoneNumber);
        challenge = (CustomAuth.ConfirmationRequiredChallenge?)await challenge!.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        await challenge!.Confirm(code());
        account.OnUserSignedIn();
    }

    /// <summary>
    /// Needs a signed-in account, whose id goes into the request. The kind becomes a key in lower
    /// case, so "Looks" and 10,000 send "looks": 10000 beside the userId. An answer without success
    /// throws, so a caller never measures an account that was not filled.
    /// </summary>
    internal static async Task Fill(AccountService account, string kind, int count)
    {
        var wanted = new Dictionary<string, object?> { ["userId"] = await account.GetUserId(), [kind.ToLowerInvariant()] = count };
        using var request = new HttpRequestMessage(HttpMethod.Post, $"https://{HostMapHandler.Hooks}/belongings")
        { Content = new StringContent(JsonConvert.SerializeObject(wanted), Encoding.UTF8, "application/json") };
        // It makes them all before it answers.
        request.Options.Set(Http.Limit, TimeSpan.FromMinutes(1));
        using var answer = await Http.Client.SendAsync(request);
        answer.EnsureSuccessStatusCode();
    }
}
