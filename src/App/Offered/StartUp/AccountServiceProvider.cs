namespace Moxaris.Accounts;

/// <summary>The account service of the running app.</summary>
public static class AccountServiceProvider
{
    public delegate AccountService AccountServiceCreationCallback();

    /// <summary>Null while none is registered.</summary>
    public static AccountService? Instance => ServiceManager.TryGet<AccountService>();

    public static AccountService? Init(AccountServiceCreationCallback serviceCreationCallback, bool forceUpdateInstance)
    {
        if (Instance == null || forceUpdateInstance) ServiceManager.RegisterSelf(serviceCreationCallback()).As<IAccountService>();
        return Instance;
    }

    /// <summary>Answers from what is known, since the main thread can't wait for the network.</summary>
    public static bool IsLoggedIn() => !string.IsNullOrEmpty(Instance?.Username);

    public static async Task<bool> IsLoggedInAsync() => Instance is { } service && !string.IsNullOrEmpty(await service.GetUsername());

    public static Task WaitUntilLoggedInAsync() => Waits.Until(() => Instance?.DidCompleteOnUserSignedIn == true, ServiceManager.Ended);
}
