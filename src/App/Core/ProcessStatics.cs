using Moxaris.Api.Graph;
using Moxaris.Engine.Assets;

namespace Moxaris.Core;

/// <summary>
/// What lives as long as the process and so outlives a reload of the app. Whoever keeps such a thing says here how it is
/// forgotten.
/// </summary>
public static class ProcessStatics
{
    private static readonly Stack<Action> resets = new([AssetCatalogs.Clear, HttpUtils.PreInit]);

    /// <summary>To be called in the static constructor of the class that keeps it.</summary>
    public static void OnReset(Action forget)
    {
        lock (resets) resets.Push(forget);
    }

    /// <summary>Forgets all of it, as if the process had just begun: first what was used last, since it may need the rest.</summary>
    public static void Reset()
    {
        Action[] steps;
        lock (resets) steps = [.. resets];
        foreach (var forget in steps) forget();
    }
}
