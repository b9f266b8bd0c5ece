/*
 * Builds two buttons side by side and can block the left one for a while. The template's callback
 * creates both and hands them to the component, so LockAsync works on the buttons that were drawn.
 * Locks may overlap: they share a counter, and a lock lets go only if no newer one has begun.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>Throw the dice, or go on by hand.</summary>
public sealed class DiceButtons : Component
{
    private const float LockedAlpha = 0.15f;

    [Authored] public MoxarisButton Randomize = null!;
    [Authored] public MoxarisButton Edit = null!;

    private int locks;

    public static Template Template { get; } = new("DiceButtons", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var (randomize, edit) = (Button("Randomize", "casino", "Surprise me", -62.2f), Button("Edit", "edit", "Edit", 62.2f));
        root.Add<DiceButtons>(set => (set.Randomize, set.Edit) = (randomize, edit));

        MoxarisButton Button(string name, string symbol, string label, float x)
        {
            const float Width = 112, Height = 92, Disc = 64, Y = 48.5f;
            // The sign of x picks the look: -62.2 gets the accent colours, 62.2 the plain ones.
            // The centres are 124.4 apart, which leaves 12.4 between buttons 112 wide.
            var isMain = x < 0;
            var button = area.AnimatedButton(name, Width, Height, group =>
            {
                var disc = group.Box("Disc", isMain ? area.Colors.Accent : area.Colors.Raised, Disc / 2);
                disc.Rect.Pin(new(0.5f, 1));
                (disc.Rect.SizeDelta, disc.IsHitTarget) = (new(Disc), false);
                new Area(disc.Node, area.Colors).Icon("Icon", symbol, isMain ? area.Colors.OnAccent : area.Colors.Text, 32);
                group.Label("Label", label, StyleSheet.Caption, area.Colors.Text, HorizontalAlign.Center).Rect.StandOnBottom(0, 20);
            });
            var rect = button.Node.Rect!;
            (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (new(0.5f, 0), new(0.5f, 0), new(x, Y));
            return button;
        }
    });

    /// <summary>No throw for that long.</summary>
    public async Task LockAsync(float seconds)
    {
        // The newest lock decides, even a shorter one: 1 s taken at 0 and 0.5 s taken at 0.2 end
        // at 0.7. The first wakes at 1, finds 1 against 2 and does nothing.
        var mine = ++locks;
        Show(false);
        await Waits.Seconds(seconds);
        if (mine == locks && Node.IsAlive()) Show(true);

        void Show(bool isFree)
        {
            Randomize.Interactable = isFree;
            Randomize.canvasGroup!.Alpha = isFree ? 1 : LockedAlpha;
        }
    }
}
