using System.Numerics;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>Tells the window where text is being written, so that the system can show there what it offers.</summary>
public static class TextEntry
{
    private static Rect? area;

    /// <summary>Whoever writes has the keys on the screen, over its lower part.</summary>
    public static bool HasScreenKeyboard { get; internal set; }

    /// <summary>In virtual pixels; null while nothing takes text.</summary>
    public static Rect? Area
    {
        get => area;
        set
        {
            if (area == value) return;
            area = value;
            Changed?.Invoke(value);
        }
    }

    public static event Action<Rect?>? Changed;
}
