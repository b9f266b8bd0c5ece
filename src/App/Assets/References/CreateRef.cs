using Moxaris.Engine.Assets;

namespace Moxaris.Refs;

/// <summary>Puts a resource into the care of a new handle. Who keeps references uses <see cref="CreateRef"/>.</summary>
public static class CreateHandle
{
    public static Handle<T> From<T>(IResource<T>? resource) => resource == null ? default : new(GenerationalResourceHandle<T>.New(resource));

    /// <summary>The value itself is left alone at the release, unless the callback does something with it.</summary>
    public static Handle<T> FromAny<T>(T asset, Action<T>? disposeCallback = null) => From(new AnyResource<T>(asset, disposeCallback));

    /// <summary>Destroys the object at the release.</summary>
    public static Handle<T> FromEngineObject<T>(T asset) where T : EngineObject =>
        From(new EngineObjectResource<T>(asset, isEngineResource: false));

    /// <summary>Unloads the built-in resource at the release.</summary>
    public static Handle<T> FromEngineResource<T>(T asset) where T : EngineObject =>
        From(new EngineObjectResource<T>(asset, isEngineResource: true));

    /// <summary>Releases the load operation, and with it the assets that nobody else uses.</summary>
    public static Handle<T> FromAddressable<T>(LoadOperation<T> operation) where T : class => From(new AddressableResource<T>(operation));

    public static Handle<T> FromDisposable<T>(T disposable) where T : IDisposable => FromAny(disposable, value => value?.Dispose());

    /// <summary>Takes over the reference and those that it needs, and disposes all of them at the release.</summary>
    public static Handle<T> FromDependentResource<T>(Ref<T> reference, params IEnumerable<Ref> dependencies) =>
        From(new DependentResource<T>(reference, [.. dependencies]));

    /// <inheritdoc cref="FromDependentResource{T}(Ref{T}, IEnumerable{Ref})"/>
    public static Handle<T> FromDependentResource<T, TOther>(Ref<T> reference, IEnumerable<Ref<TOther>> dependencies) =>
        FromDependentResource(reference, dependencies.Select(dependency => (Ref)dependency));

    /// <summary>Releases what the value needs, and leaves the value itself alone.</summary>
    public static Handle<T> FromDependentResource<T>(T asset, params IEnumerable<Ref> dependencies) =>
        FromDependentResource(CreateRef.FromAny(asset), dependencies);

    /// <inheritdoc cref="FromDependentResource{T}(T, IEnumerable{Ref})"/>
    public static Handle<T> FromDependentResource<T, TOther>(T asset, IEnumerable<Ref<TOther>> dependencies) =>
        FromDependentResource(CreateRef.FromAny(asset), dependencies);
}

/// <summary>Puts a resource into the care of a new handle and gives the first reference to it.</summary>
public static class CreateRef
{
    public static Ref<T> FromHandle<T>(Handle<T> handle) =>
        handle.IsAlive ? new(GenerationalResourceReference<T>.New(handle)) : default;

    public static Ref<T> From<T>(IResource<T>? resource) => FromHandle(CreateHandle.From(resource));

    /// <inheritdoc cref="CreateHandle.FromAny"/>
    public static Ref<T> FromAny<T>(T asset, Action<T>? disposeCallback = null) => FromHandle(CreateHandle.FromAny(asset, disposeCallback));

    /// <inheritdoc cref="CreateHandle.FromEngineObject"/>
    public static Ref<T> FromEngineObject<T>(T asset) where T : EngineObject => FromHandle(CreateHandle.FromEngineObject(asset));

    /// <inheritdoc cref="CreateHandle.FromEngineResource"/>
    public static Ref<T> FromEngineResource<T>(T asset) where T : EngineObject => FromHandle(CreateHandle.FromEngineResource(asset));

    /// <inheritdoc cref="CreateHandle.FromAddressable"/>
    public static Ref<T> FromAddressable<T>(LoadOperation<T> operation) where T : class => FromHandle(CreateHandle.FromAddressable(operation));

    public static Ref<T> FromDisposable<T>(T disposable) where T : IDisposable => FromHandle(CreateHandle.FromDisposable(disposable));

    /// <inheritdoc cref="CreateHandle.FromDependentResource{T}(Ref{T}, IEnumerable{Ref})"/>
    public static Ref<T> FromDependentResource<T>(Ref<T> reference, params IEnumerable<Ref> dependencies) =>
        FromHandle(CreateHandle.FromDependentResource(reference, dependencies));

    /// <inheritdoc cref="CreateHandle.FromDependentResource{T}(Ref{T}, IEnumerable{Ref})"/>
    public static Ref<T> FromDependentResource<T, TOther>(Ref<T> reference, IEnumerable<Ref<TOther>> dependencies) =>
        FromHandle(CreateHandle.FromDependentResource(reference, dependencies));

    /// <inheritdoc cref="CreateHandle.FromDependentResource{T}(T, IEnumerable{Ref})"/>
    public static Ref<T> FromDependentResource<T>(T asset, params IEnumerable<Ref> dependencies) =>
        FromHandle(CreateHandle.FromDependentResource(asset, dependencies));

    /// <inheritdoc cref="CreateHandle.FromDependentResource{T}(T, IEnumerable{Ref})"/>
    public static Ref<T> FromDependentResource<T, TOther>(T asset, IEnumerable<Ref<TOther>> dependencies) =>
        FromHandle(CreateHandle.FromDependentResource(asset, dependencies));
}
