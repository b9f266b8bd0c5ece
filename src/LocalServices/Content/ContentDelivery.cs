using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Content;

/// <summary>The catalogues and their asset files, in a folder for each system that content was built for.</summary>
internal static class ContentDelivery
{
    private static readonly string[] platforms = ["StandaloneLinux64", "StandaloneWindows64", "StandaloneOSX"];

    public static Service Service()
    {
        var service = new Service();
        service.Get("/tags/{name}", Needs.Nothing, call => Answer.Embedded($"tag-{call["name"]}", "image/png"));
        service.Get("/{platform}/{path*}", Needs.Nothing, call =>
            platforms.Contains(call["platform"]) && call.Backend.Content.Find(call["platform"], call["path"]) is { } file
                ? new Answer.File(file)
                : throw Refusal.Unknown("file"));
        return service;
    }
}
