using System.Reflection;
using System.Text;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Assets;

/// <summary>How the assets of a type are made from their files, and what happens when nobody uses one any more.</summary>
internal sealed record AssetType(Type Type, Func<AssetSource, Task<object>> Read, Action<object> Release);

/// <summary>
/// The types of assets that catalogues may hold, by the names they have there. Every <see cref="DataAsset"/> is known
/// by its class name; others must be added before the catalogues are loaded.
/// </summary>
public static class AssetTypes
{
    private static readonly Lock gate = new();
    private static readonly Dictionary<string, AssetType> types = [];
    private static readonly HashSet<Assembly> searched = [];

    static AssetTypes()
    {
        Add("Texture", source => ReadPicture(source, WrapMode.Repeat));
        Add("LinearTexture", source => ReadPicture(source, WrapMode.Repeat, isLinear: true));
        Add("Sprite", source => ReadPicture(source, WrapMode.Clamp));
        Add("Material", source => Task.Run(() => MaterialFile.Read(Encoding.UTF8.GetString(source.Bytes), source.Name, source.Get<Texture>)));
        Add("Mesh", source => Task.Run(() => MeshFile.Read(new MemoryStream(source.Bytes), source.Name)));
        Add("Template", TemplateFile.Read);
        Add("AnimationClip", source => Task.Run(() => ClipFile.Read(new MemoryStream(source.Bytes))));
    }

    /// <param name="release">Without it, engine objects are destroyed and other disposable things disposed.</param>
    public static void Add<T>(string name, Func<AssetSource, Task<T>> read, Action<T>? release = null) where T : class
    {
        lock (gate) types[name] = new(typeof(T), async source => await read(source), release == null ? Release : asset => release((T)asset));
    }

    internal static AssetType? Find(string name)
    {
        lock (gate)
        {
            if (types.TryGetValue(name, out var type)) return type;
            foreach (var assembly in OwnClasses.Assemblies)
                if (searched.Add(assembly)) AddDataAssets(assembly);
            return types.GetValueOrDefault(name);
        }
    }

    private static void AddDataAssets(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (type.IsSubclassOf(typeof(DataAsset)) && !type.IsAbstract && type.GetConstructor([]) != null)
                types.TryAdd(type.Name, new(type, source => DataAssetReader.Read(source, type), Release));
    }

    private static void Release(object asset)
    {
        if (asset is EngineObject thing) thing.Destroy();
        else (asset as IDisposable)?.Dispose();
    }

    private static async Task<Texture> ReadPicture(AssetSource source, WrapMode wrap, bool isLinear = false)
    {
        var texture = await Task.Run(() => ImageCodec.Open(source.Bytes, source.Name, isLinear)) ?? throw new InvalidDataException("This is no picture.");
        (texture.HasMips, texture.Filter, texture.Wrap) = (true, FilterMode.Trilinear, wrap);
        return texture;
    }
}
