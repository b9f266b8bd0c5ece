namespace Moxaris.Core;

/// <summary>
/// Makes the objects that outlive every scene, once per process: the one that comes with a later load of the same scene
/// removes itself.
/// </summary>
public sealed class SpawnPersistentObjects : Component
{
    private static bool hasSpawned;

    [Authored] public Node[] objects = [];

    static SpawnPersistentObjects() => ProcessStatics.OnReset(() => hasSpawned = false);

    protected override void OnCreated()
    {
        if (hasSpawned)
        {
            Destroy();
            return;
        }
        hasSpawned = true;
        foreach (var wanted in objects) Scenes.Keep(wanted.Copy(keepWorldPlacement: true, name: wanted.Name));
    }
}
