namespace Moxaris.LocalServices.Http;

/// <summary>
/// Whoever gets no answer sends the same request once more, with the same key. It is carried out once, and each gets the answer.
/// </summary>
internal sealed class Repeats
{
    /// <summary>So long people may try the same thing.</summary>
    private static readonly TimeSpan kept = TimeSpan.FromMinutes(10);

    private readonly Dictionary<string, Task<Answer?>> known = [];
    private readonly Queue<(string Name, long Time)> order = new();

    public async Task<Answer?> Once(HttpRequest request, Func<Task<Answer?>> handle)
    {
        if (request.Headers["Idempotency-Key"].ToString() is not { Length: > 0 } key) return await handle();
        // Nobody gets what was answered to others.
        var name = $"{key} {request.Method} {request.Host}{request.Path}{request.QueryString} {request.Headers.Authorization}";
        var mine = new TaskCompletionSource<Answer?>(TaskCreationOptions.RunContinuationsAsynchronously);
        while (Register(name, mine.Task) is { } former)
            if (await former is { } answer) return answer;

        Answer? given = null;
        try
        {
            return given = await handle();
        }
        finally
        {
            // What was refused, or broke off, can be tried anew.
            if (given == null) lock (known) known.Remove(name);
            mine.SetResult(given);
        }
    }

    /// <returns>The one that is known by that name already.</returns>
    private Task<Answer?>? Register(string name, Task<Answer?> answer)
    {
        lock (known)
        {
            while (order.TryPeek(out var oldest) && Environment.TickCount64 - oldest.Time > kept.TotalMilliseconds) known.Remove(order.Dequeue().Name);
            if (known.TryGetValue(name, out var former)) return former;
            known.Add(name, answer);
            order.Enqueue((name, Environment.TickCount64));
            return null;
        }
    }
}
