using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Content;

/// <summary>The catalogues and their asset files. All platforms share the files of one.</summary>
internal static class ContentDelivery
{
    private const string BuiltPlatform = "StandaloneLinux64";
    private static readonly string[] Platforms = [BuiltPlatform, "StandaloneWindows64", "StandaloneOSX"];

    public static Service Service()
    {
        var service = new Service();
        service.Get("/tags/{name}", Needs.Nothing, call => Answer.Embedded($"tag-{call["name"]}", "image/png"));
        service.Get("/{platform}/{path*}", Needs.Nothing, call =>
            Platforms.Contains(call["platform"]) && call.Backend.Content.Find(BuiltPlatform, call["path"]) is { } file
                ? new Answer.File(file)
                : throw Refusal.Unknown("file"));
        return service;
    }
}
