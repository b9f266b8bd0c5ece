using Moxaris.Engine.Files;

namespace Moxaris.Utils;

/// <summary>Whether the user wants notifications.</summary>
public interface IPushPermission
{
    /// <summary>Asks unless it was granted before.</summary>
    Task<bool> Request();

    /// <summary>The user said yes to a question of the app's own.</summary>
    void Grant();
}

/// <inheritdoc/>
public sealed class PushPermission : IPushPermission
{
    private const string Granted = "PushPermissionGranted";

    public static IPushPermission Current { get; set; } = new PushPermission();

    public async Task<bool> Request()
    {
        if (Preferences.Has(Granted)) return true;
        var isGranted = await SystemDialog.Ask("PushPermission", "Get notifications?",
            "Moxaris would like to tell you about likes, followers and new items.", ["Allow", "Don't allow"]) == 0;
        if (isGranted) Grant();
        return isGranted;
    }

    public void Grant() => Preferences.Set(Granted, 1);
}
