namespace Moxaris.Engine.Assets;

/// <summary>What an asset is made of: its file, and the assets that it uses.</summary>
public sealed class AssetSource
{
    private readonly IReadOnlyList<SharedAsset> dependencies;

    internal AssetSource(string name, byte[] bytes, IReadOnlyList<SharedAsset> dependencies) =>
        (Name, Bytes, this.dependencies) = (name, bytes, dependencies);

    public string Name { get; }

    public byte[] Bytes { get; }

    /// <summary>An asset that the catalogue lists as used by this one.</summary>
    public T Get<T>(string address) where T : class => (T)Get(address, typeof(T));

    /// <inheritdoc cref="Get{T}"/>
    /// <exception cref="InvalidDataException">It isn't listed, or is of another type.</exception>
    public object Get(string address, Type type) =>
        dependencies.Where(asset => asset.Location.Entry is var entry && (entry.Address == address || entry.Id == address))
            .Select(asset => asset.As(type)).FirstOrDefault(asset => asset != null)
        ?? throw new InvalidDataException($"It uses the {type.Name} {address}, which isn't among its dependencies.");
}
