namespace Moxaris.Core;

/// <summary>Reads lists out of the experiment service's configurations.</summary>
public static class DynamicConfigResolver
{
    private static IABTestingService Service => ServiceManager.Need<IABTestingService>();

    /// <summary>Every key of the configuration with its text; null where the value is none.</summary>
    public static Dictionary<string, string?> GetSocialCtaToLinkMapping(string configName) => GetAll<string?>(configName);

    public static T GetDynamicConfig<T>(string dynamicConfigId, string key) => Service.GetObjectFromConfig<T>(dynamicConfigId, key);

    internal static Dictionary<string, T?> GetAll<T>(string configName)
    {
        var keys = new List<string>();
        Service.GetAllKeysFromConfig(configName, keys);
        return keys.ToDictionary(key => key, key => Service.GetFromConfig<T?>(configName, key, default));
    }
}

/// <summary>Where the buttons lead that invite people to follow us.</summary>
public static class SocialCTALinkResolver
{
    public static Dictionary<string, string?> GetSocialCtaToLinkMapping() => DynamicConfigResolver.GetAll<string?>("social_banner");
}

/// <summary>Phone numbers of the people who try the sign-in again and again.</summary>
public static class TestingAccountsResolver
{
    public static Dictionary<string, List<string>?> GetTestingAccounts() => DynamicConfigResolver.GetAll<List<string>?>("moxaris_test_accounts");
}
