using Moxaris.Engine.Recorders;

namespace Moxaris.Core;

/// <summary>Looks whether the device has what the app's mobile services need.</summary>
public static class FirebaseInitializer
{
    private const string Available = "Available";
    private static readonly Recorder firebase = new("firebase");

    static FirebaseInitializer() => ProcessStatics.OnReset(() => (IsInitialized, CheckDependencies) = (false, NothingMissing));

    /// <summary>True once a check found everything.</summary>
    public static bool IsInitialized { get; private set; }

    /// <summary>Gives the name of the state that the device is in.</summary>
    internal static Func<Task<string>> CheckDependencies { get; set; } = NothingMissing;

    public static async Task Initialize()
    {
        try
        {
            var status = await CheckDependencies();
            IsInitialized = status == Available;
            if (!IsInitialized) CrashReporter.LogError($"Could not resolve all Firebase dependencies: {status}");
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    private static Task<string> NothingMissing()
    {
        firebase.Record("check dependencies");
        return Task.FromResult(Available);
    }
}

/// <summary>All that the first scene does: it leads to the main one.</summary>
public sealed class LoadScene : Component
{
    protected override void OnStart()
    {
        FirebaseInitializer.Initialize().Forget();
        Scenes.LoadAsync(1);
    }
}
