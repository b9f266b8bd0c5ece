/*
 * Shows the screen for a failed start with a long reason, to see how it wraps, and a retry that
 * fails in another way.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Screens;

namespace Moxaris.Gallery;

/// <summary>A start in a folder that nobody may write to, and that somebody mends.</summary>
public sealed class StartProblemScene : GalleryScene
{
    public override string Steps => """
        see Reason Nothing can be kept here
        tap TryAgain
        see Reason Moxaris is open already
        fingers
        keys
        """;

    public override void Build(Canvas canvas) =>
        StartProblem.Show("Nothing can be kept here, and so the app can't start. "
            + "Access to the path '/home/somebody-with-a-long-name/.local/share/Moxaris/running' is denied.", async () =>
        {
            // The short wait lets the screen be seen while it tries. The text returned is the
            // reason that Steps sees next.
            await Waits.Seconds(0.2f);
            return "Moxaris is open already, but doesn't answer. End it, or restart the computer.";
        });
}
