using Moxaris.Engine.Device;

namespace Moxaris.Utils;

/// <summary>Opens people's pages elsewhere.</summary>
public static class ApplicationUrlHandler
{
    private const string Instagram = "instagram.com/";

    /// <param name="written">A name as people write it: also with an @, or as the address of their page.</param>
    public static void OpenInstagramProfile(string written)
    {
        var name = written.Split(Instagram)[^1].Split('/', '?')[0].Trim(' ', '@');
        Browser.Open($"https://www.{Instagram}{Uri.EscapeDataString(name)}");
    }
}
