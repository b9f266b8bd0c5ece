namespace Moxaris.Accounts;

/// <summary>For services that outlive a sign-in: whoever it is at that moment.</summary>
internal static class CurrentUser
{
    public static async Task<string> Id() => AccountServiceProvider.Instance is { } account ? await account.GetUserId() ?? "" : "";

    public static async Task<string?> Name() => AccountServiceProvider.Instance is { } account ? await account.GetUsername() : null;
}
