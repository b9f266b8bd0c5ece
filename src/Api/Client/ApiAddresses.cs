namespace Moxaris.Services.Configs;

/// <summary>Where the back ends are that the clients speak to. The app lists and sets them with all others, in its settings.</summary>
public static class ApiAddresses
{
    public static string Main { get; set; } = "https://api.moxaris.test/v1";

    public static string Graph { get; set; } = "https://graph.moxaris.test/consumer/graphql";

    /// <summary>With the region in place of {0}.</summary>
    public static string Identity { get; set; } = "https://identity.{0}.moxaris.test/";
}
