/*
 * Gives a test a local back end and the app's services connected to it, without screens. The
 * constructor starts the back end first, then the services; StartServices can be called again to
 * play a reload, with the back end and its users left as they are. Dispose goes the other way
 * round, so that no service outlives the server it talks to.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.LocalServices;

namespace Moxaris.App.Tests.Accounts;

/// <summary>The app's services without its screens, against the local ones.</summary>
public abstract class SignedInTest : AppTest
{
    /// <inheritdoc cref="LocalBackend.Start"/>
    protected SignedInTest(string contentFolder = "", string seed = "empty")
    {
        Backend = LocalBackend.Start(contentFolder, seed);
        // App and server have to share this key, so it is taken from the server's own options.
        TavrelAuthEncryptionParams.Default.PrivateSigningKey = new ServerOptions().SigningKey;
        StartServices();
    }

    protected LocalBackend Backend { get; }

    /// <summary>
    /// Looked up at each use, because StartServices replaces the service.
    /// </summary>
    protected static AccountService Account => ServiceManager.Need<AccountService>();

    /// <summary>As a reload does it.</summary>
    /// <param name="others">Of what the test needs besides the account.</param>
    protected static void StartServices(params IMoxarisInstaller[] others)
    {
        ServiceManager.Dispose();
        MoxarisSceneContext.CleanupContext();
        Run(ServiceManager.InitializeAppAsync(
            [new SettingsInstaller(), new MoxarisAppStateManagerInstaller(), new CoreServicesInstaller(), new AccountServicesInstaller(), .. others],
            disableAutoResolve: true));
    }

    protected async Task SignIn(string phoneNumber)
    {
        await Account.PasswordlessSignUp(phoneNumber);
        var challenge = await Account.PasswordlessSignIn(phoneNumber) as CustomAuth.ConfirmationRequiredChallenge;
        challenge = await challenge!.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms) as CustomAuth.ConfirmationRequiredChallenge;
        await challenge!.Confirm(Backend.Code);
        Account.OnUserSignedIn();
    }

    public override void Dispose()
    {
        ServiceManager.Dispose();
        // Runs on a pool thread, so that its continuations don't need the thread that is blocked
        // here.
        Task.Run(async () => await Backend.DisposeAsync()).Wait();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
