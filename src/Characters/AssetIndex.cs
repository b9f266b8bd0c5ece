using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>
/// Finds character assets by kind and name. It holds them weakly: whoever loaded them keeps them alive. The last one
/// added under a name counts.
/// </summary>
public static class AssetIndex
{
    private static readonly Dictionary<(Type Kind, string Name), WeakReference<EngineObject>> assets = [];

    public static void Add(EngineObject? asset)
    {
        if (asset.IsAlive()) assets[(asset.GetType(), asset.Name)] = new(asset);
    }

    public static void Release(EngineObject asset)
    {
        var key = (asset.GetType(), asset.Name);
        if (assets.TryGetValue(key, out var held) && held.TryGetTarget(out var current) && current == asset) assets.Remove(key);
    }

    public static T? Find<T>(string name) where T : EngineObject =>
        assets.TryGetValue((typeof(T), name), out var held) && held.TryGetTarget(out var asset) ? ((T)asset).OrNull() : null;
}
