using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Input;

/// <summary>
/// Keys that press what is on this node, wherever the focus is: Enter for the main button, Escape for the way out, a
/// letter for a tool, together with Control. Of several, the topmost that a pointer could press takes the key.
/// </summary>
public sealed class Shortcut : Component
{
    [Authored] public Key[] Keys { get; set; } = [];

    /// <summary>Wherever it lies, the key presses it only when nothing else takes it.</summary>
    [Authored] public bool GivesWay { get; set; }

    /// <summary>Off for what only catches presses beside something else: Tab passes over it.</summary>
    [Authored] public bool IsStop { get; set; } = true;
}
