namespace Moxaris.Developer.Tools;

/// <summary>Takes its node away, with everything on it, in programs that weren't started for developers.</summary>
public sealed class DestroyIfProductionBuild : Component
{
    protected override void OnEnabled()
    {
        if (!DevTools.IsAvailable) Node.Destroy();
    }
}
