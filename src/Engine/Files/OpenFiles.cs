using System.Runtime.InteropServices;

namespace Moxaris.Engine.Files;

/// <summary>
/// Room for many open files and connections. Linux makes more room when the next one needs it, and whoever opens that one
/// waits for 10 to 20 ms: more than a frame.
/// </summary>
public static partial class OpenFiles
{
    private const int Expected = 1000;

    /// <summary>Has the system make all the room at once.</summary>
    public static void MakeRoom()
    {
        if (OperatingSystem.IsLinux() && Duplicate(0, Expected) == Expected) _ = Close(Expected);
    }

    [LibraryImport("libc", EntryPoint = "dup2")] private static partial int Duplicate(int file, int number);

    [LibraryImport("libc", EntryPoint = "close")] private static partial int Close(int file);
}
