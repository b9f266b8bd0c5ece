namespace Moxaris.Utils;

/// <summary>A component of which only one may live.</summary>
public abstract class SingletonBehaviour<T> : Component where T : SingletonBehaviour<T>
{
    public static T? Instance { get; protected set; }

    protected override void OnCreated()
    {
        if (Instance.IsAlive() && Instance != this)
        {
            Destroy();
            throw new InvalidOperationException("An instance of this singleton already exists.");
        }
        Instance = (T)this;
    }
}

/// <summary>Keeps its node when the scene is replaced.</summary>
public sealed class PersistAcrossScenes : Component
{
    protected override void OnStart() => Scenes.Keep(Node);
}
