/*
 * Initialising only stores the editor and accepts; starting then uses it to move forward to the
 * current node's first child, so that node needs at least one.
 */
namespace Moxaris.Customization.Framework;

/// <summary>Leads on to the first page of its place.</summary>
public class FirstPageStep : CustomizationControllerBase
{
    private Customizer editor = null!;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        return Task.FromResult(true);
    }

    public override void StartCustomization() => editor.GoToNode(editor.CurrentNode!.Children[0], isGoingBack: false);

    public override void StopCustomization() { }

    public override void Dispose() { }
}
