using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Fades, locks or hides from pointers everything below it, through nested canvases too.</summary>
public sealed class CanvasGroup : Component, IDrawingPart
{
    /// <summary>Multiplies with that of the groups above.</summary>
    [Authored] public float Alpha { get; set; } = 1;

    /// <summary>Off, no control below reacts, though it still takes the hits.</summary>
    [Authored] public bool IsInteractable { get; set; } = true;

    /// <summary>Off, pointers pass through to what lies behind.</summary>
    [Authored] public bool BlocksHits { get; set; } = true;

    /// <summary>Whether all groups here and above let controls react.</summary>
    public static bool AllowsInteraction(Node? node)
    {
        for (; node != null; node = node.Parent)
            if (node.Get<CanvasGroup>() is { Enabled: true, IsInteractable: false }) return false;
        return true;
    }
}
