namespace Moxaris.Engine.Device;

/// <summary>Feedback that the hand feels. Computers have none, so it is logged.</summary>
public static class Haptics
{
    public static bool IsOn { get; set; } = true;

    public static event Action<string>? Played;

    public static void Play(string feedback)
    {
        if (!IsOn) return;
        Log.Info($"Haptics: {feedback}");
        Played?.Invoke(feedback);
    }
}
