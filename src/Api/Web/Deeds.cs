namespace Moxaris.Api.Web;

/// <summary>
/// Deeds by what they are for, each kept until it has arrived as far as anybody knows. So whoever does the same once more after a failure
/// has done it once.
/// </summary>
public sealed class Deeds
{
    private readonly Dictionary<string, Deed> open = [];

    /// <param name="request">Throws unless it was accepted.</param>
    public async Task<T> Try<T>(string name, Func<Task<T>> request)
    {
        if (!open.TryGetValue(name, out var deed)) open.Add(name, deed = new());
        var answer = await deed.Try(request);
        open.Remove(name);
        return answer;
    }
}
