/*
 * Builds three small services whose answers are fixed and open to anyone: the site's pages, a
 * connection check and a CSV export.
 */
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Pages;

/// <summary>The pages that the app opens in a browser, and two addresses that it only looks up.</summary>
internal static class PublicPages
{
    private static readonly string[] Names = ["privacy", "terms-of-service", "community-guidelines", "community-virtues", "store", "follow-us"];

    public static Service Site()
    {
        var service = new Service();
        var frame = Read("frame.html");
        foreach (var name in Names)
        {
            // Pages are put together once, when the service is built, so a missing resource shows
            // at that point and not at a request. Each handler captures the page of its own round.
            var page = frame.Replace("{{page}}", Read($"{name}.html"));
            service.Get($"/{name}", Needs.Nothing, _ => Answer.Html(page));
        }
        return service;
    }

    public static Service ConnectionCheck()
    {
        var service = new Service();
        service.Get("/", Needs.Nothing, _ => Answer.Text("ok"));
        return service;
    }

    public static Service Sheets()
    {
        var service = new Service();
        service.Get("/spreadsheets/d/{document}/export", Needs.Nothing, _ => new Answer.Bytes(200, "text/csv", "Name,Value\nExample,1\n"u8.ToArray()));
        return service;
    }

    private static string Read(string file)
    {
        // The stream is null when no embedded resource has exactly this name, and StreamReader
        // then throws.
        using var reader = new StreamReader(typeof(PublicPages).Assembly.GetManifestResourceStream(file)!);
        return reader.ReadToEnd();
    }
}
