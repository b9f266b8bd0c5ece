using Moxaris.Apps;

namespace Moxaris.Utils;

/// <summary>Addresses of the deployment that are no service's base address.</summary>
public static class MoxarisUrls
{
    /// <summary>Where the content is, unless something leads elsewhere.</summary>
    public static string CloudfrontUrl => AppSettings.Content;
}

public static class ApiUtils
{
    /// <summary>
    /// Makes one request for each page, one after the other, and joins the results. A page that fails is reported and
    /// skipped.
    /// </summary>
    public static async Task<List<TResult>> PaginateRequest<T, TResult>(
        List<T> items, Func<List<T>, Task<List<TResult>>> func, int maxItemsPerPage = 50)
    {
        var results = new List<TResult>();
        for (int page = 0, start = 0; start < items.Count && maxItemsPerPage > 0; page++, start += maxItemsPerPage)
        {
            try
            {
                results.AddRange(await func(items.GetRange(start, Math.Min(maxItemsPerPage, items.Count - start))));
            }
            catch (Exception exception)
            {
                CrashReporter.LogError($"Exception on page {page}");
                CrashReporter.LogHandledException(exception);
            }
        }
        return results;
    }

    /// <inheritdoc cref="PaginateRequest{T, TResult}"/>
    public static Task PaginateRequest<T>(List<T> items, Func<List<T>, Task> func, int maxItemsPerPage = 50) =>
        PaginateRequest<T, object>(items, async page =>
        {
            await func(page);
            return [];
        }, maxItemsPerPage);

    /// <summary>The same address with the secure scheme on its usual port.</summary>
    public static string FormatUrlToHttps(string url) =>
        new UriBuilder(url) { Scheme = Uri.UriSchemeHttps, Port = -1 }.Uri.AbsoluteUri;
}
