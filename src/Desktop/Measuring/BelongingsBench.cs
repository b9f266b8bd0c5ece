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
using Moxaris.Social;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.Utils;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long somebody waits who made 10,000 things, and what the frames behind that notice.</summary>
internal static class BelongingsBench
{
    private const int Count = 10_000;
    private const string PhoneNumber = "+14155550170";

    public static Measurement Looks() => Measure<LookData>("Looks", account =>
    {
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
        var designs = new UgcWearableOutfitUiDataProvider(new ImageLoader(), wearables, new AvatarUgcWearableTemplateMetadataFromApi(records, closet, []), account);
        return (designs, async () =>
        {
            await designs.InitializeAsync();
            if ((await designs.GetAllIdsAsync())!.Count != Count) throw new InvalidOperationException("Some designs are missing.");
            return await wearables.GetAllOwnedWearablesAsync();
        });
    });

    /// <param name="begin">Gives what holds the list, and what reads it.</param>
    private static Measurement Measure<T>(string kind, Func<AccountService, (object Holder, Func<Task<List<T>>> Read)> begin)
    {
        Folders.Data = Directory.CreateTempSubdirectory("moxaris").FullName;
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var code = "";
        var options = new ServerOptions { DataFolder = Path.Combine(Folders.Data, "services"), ContentFolder = ContentTree.Folder, CodeSent = (_, sent) => code = sent };
        var services = Task.Run(() => Server.StartAsync(options)).Result;
        Http.Handler = new HostMapHandler(services.Port) { HooksKey = services.HooksKey };
        TavrelAuthEncryptionParams.Default.PrivateSigningKey = options.SigningKey;
        CastCommand.Run(BuiltContent.OpenAsync());
        CastCommand.Run(ServiceManager.InitializeAppAsync(
            [new SettingsInstaller(), new MoxarisAppStateManagerInstaller(), new CoreServicesInstaller(), new AccountServicesInstaller()], disableAutoResolve: true));
        var account = AccountServiceProvider.Instance!;
        CastCommand.Run(SignIn(account, () => code));
        CastCommand.Run(Fill(account, kind));

        var before = GC.GetTotalMemory(forceFullCollection: true);
        var (holder, read) = begin(account);
        var (begun, longest) = (Stopwatch.GetTimestamp(), 0d);
        var reading = read();
        while (!reading.IsCompleted)
        {
            var frame = Stopwatch.GetTimestamp();
            FrameLoop.Step();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
            Thread.Sleep(1);
        }
        var time = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        if (reading.Result.Count != Count) throw new InvalidOperationException($"There are {reading.Result.Count} in place of {Count}.");
        var memory = (GC.GetTotalMemory(forceFullCollection: true) - before) >> 20;
        GC.KeepAlive(holder);
        var text = JsonConvert.SerializeObject(reading.Result);
        var plain = Bench.Time(3, () => JsonConvert.DeserializeObject<List<T>>(text));
        ServiceManager.Dispose();
        Task.Run(async () => await services.DisposeAsync()).Wait();
        return new(time, "the JSON library alone, for as many", plain) { Also = $"the longest frame meanwhile took {longest:F1} ms; they take {memory} MB" };
    }

    private static async Task SignIn(AccountService account, Func<string> code)
    {
        await account.PasswordlessSignUp(PhoneNumber);
        var challenge = (CustomAuth.ConfirmationRequiredChallenge?)await account.PasswordlessSignIn(PhoneNumber);
        challenge = (CustomAuth.ConfirmationRequiredChallenge?)await challenge!.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        await challenge!.Confirm(code());
        account.OnUserSignedIn();
    }

    private static async Task Fill(AccountService account, string kind)
    {
        var request = new WebRequest("https://hooks.moxaris.test/belongings", "POST",
            Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(new Dictionary<string, object?> { ["userId"] = await account.GetUserId(), [kind.ToLowerInvariant()] = Count })))
        { Patience = TimeSpan.FromMinutes(1) };
        request.SetHeader("Content-Type", "application/json");
        if (await request.Send() != WebRequestResult.Success) throw new InvalidOperationException(request.Error + request.Text);
    }
}
