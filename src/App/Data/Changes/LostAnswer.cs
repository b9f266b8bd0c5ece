using Moxaris.Services.Client;

namespace Moxaris.Utils;

/// <summary>Where nobody refuses a change, it may be made although its answer got lost.</summary>
public static class LostAnswer
{
    /// <summary>Nobody who has waited for an answer in vain waits as long again.</summary>
    private const float Patience = 3;

    /// <param name="isMade">Asks whether it was.</param>
    /// <inheritdoc cref="Replace{T}"/>
    public static Task Replace(Func<Task> change, Func<Task<bool>> isMade) => Replace(async () =>
    {
        await change();
        return true;
    }, isMade);

    /// <param name="find">Asks for what the change leads to. Null or false when it isn't there.</param>
    /// <exception cref="Exception">It isn't made, or nobody can tell.</exception>
    public static async Task<T> Replace<T>(Func<Task<T>> change, Func<Task<T?>> find)
    {
        try
        {
            return await change();
        }
        catch (Exception exception) when (!ApiException.IsRefusal(exception))
        {
            var asking = Reported.OrDefault(find);
            if (await asking.EndsWithin(Patience) && await asking is { } found && !EqualityComparer<T>.Default.Equals(found, default)) return found;
            throw;
        }
    }
}
