namespace Moxaris.Api.Web;

/// <summary>How long people wait for answers.</summary>
public static class Patience
{
    /// <summary>So much later the app may start because one service is silent that it can do without.</summary>
    private static readonly TimeSpan delay = TimeSpan.FromSeconds(0.8);

    /// <summary>After so long without any answer, the network counts as gone.</summary>
    private static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(8);

    /// <summary>A phone can lose its network for so long, and have it again.</summary>
    internal static readonly TimeSpan Long = TimeSpan.FromSeconds(15);

    private static readonly AsyncLocal<bool> isLong = new();

    public static bool IsSilent => Http.Silence >= longestSilence;

    /// <summary>Within <see cref="Keep"/>.</summary>
    internal static bool IsLong => isLong.Value;

    /// <summary>Somebody asks for something, perhaps for another try. That is no part of a wait that was in vain, and has its whole time.</summary>
    public static void BeginAnew() => Http.Listener.BeginAnew();

    /// <summary>
    /// For what people have made, and see being saved: they would rather wait for a network that is gone than do it again. Each of its
    /// requests waits until nobody has answered anything for 15 s.
    /// </summary>
    public static async Task<T> Keep<T>(Func<Task<T>> work)
    {
        // It ends with this method.
        isLong.Value = true;
        return await work();
    }

    /// <inheritdoc cref="Keep{T}"/>
    public static Task Keep(Func<Task> work) => Keep(async () =>
    {
        await work();
        return true;
    });

    /// <summary>Whether the work ends before it holds anybody up. It goes on in any case.</summary>
    public static Task<bool> EndsSoon(this Task work) => work.EndsWithin(delay);

    /// <summary>Waits while anybody answers anything, however slowly.</summary>
    /// <exception cref="TimeoutException">Nobody does. The work goes on.</exception>
    public static async Task WhileAnswered(this Task work)
    {
        var begun = Http.Clock.GetTimestamp();
        for (var left = longestSilence; left > TimeSpan.Zero;)
        {
            if (await work.EndsWithin(left))
            {
                await work;
                return;
            }
            var waited = Http.Clock.GetElapsedTime(begun);
            left = longestSilence - (waited < Http.Silence ? waited : Http.Silence);
        }
        throw new TimeoutException("Nobody answers.");
    }

    private static async Task<bool> EndsWithin(this Task work, TimeSpan time) => await Task.WhenAny(work, Task.Delay(time, Http.Clock)) == work;
}
