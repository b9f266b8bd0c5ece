using Moxaris.Engine.Device;

namespace Moxaris.Utils;

/// <summary>Opens people's pages elsewhere.</summary>
public static class ApplicationUrlHandler
{
    public static void OpenInstagramProfile(string userName) => Browser.Open("https://www.instagram.com/" + Uri.EscapeDataString(userName));
}
