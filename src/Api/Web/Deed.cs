namespace Moxaris.Api.Web;

/// <summary>
/// Something that is done once, however often it is tried: the services know it by its key, and answer as they did the first time. Each
/// request is a deed of its own, unless it is sent within <see cref="Try"/>. So whoever tries again what nobody answered keeps the deed.
/// </summary>
public sealed class Deed
{
    private const string Header = "Idempotency-Key";

    private static readonly AsyncLocal<Deed?> current = new();

    private readonly string key = Guid.NewGuid().ToString("N");

    public async Task<T> Try<T>(Func<Task<T>> request)
    {
        // It ends with this method.
        current.Value = this;
        return await request().ConfigureAwait(false);
    }

    internal static void Mark(HttpRequestMessage request)
    {
        if (!request.Headers.Contains(Header)) request.Headers.Add(Header, (current.Value ?? new()).key);
    }
}
