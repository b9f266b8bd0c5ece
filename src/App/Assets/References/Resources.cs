using Moxaris.Engine.Assets;
using Moxaris.Engine.Resources;

namespace Moxaris.Refs;

/// <summary>Something that a handle can own. Disposing it releases the thing.</summary>
public interface IResource<out T> : IDisposable
{
    T? Resource { get; }
}

/// <summary>Any value; on request something happens at its release.</summary>
internal sealed class AnyResource<T>(T resource, Action<T>? disposeCallback) : IResource<T>
{
    public T Resource => resource;

    public void Dispose() => disposeCallback?.Invoke(resource);
}

/// <summary>What was loaded from the content catalogues.</summary>
internal sealed class AddressableResource<T>(LoadOperation<T> operation) : IResource<T> where T : class
{
    public T? Resource => operation.Result;

    public void Dispose() => operation.Release();
}

/// <summary>A resource together with those that it needs.</summary>
internal sealed class DependentResource<T>(Ref<T> reference, Ref[] dependencies) : IResource<T>
{
    public T? Resource => reference.Item;

    public void Dispose()
    {
        foreach (var dependency in dependencies) dependency.Dispose();
        reference.Dispose();
    }
}

/// <summary>Something of the engine, made at run time or built in.</summary>
internal sealed class EngineObjectResource<T>(T resource, bool isEngineResource) : IResource<T> where T : EngineObject
{
    public T Resource => resource;

    public void Dispose()
    {
        if (!resource.IsAlive()) return;
        if (isEngineResource) BuiltInResources.Unload(resource);
        else resource.Destroy();
    }
}
