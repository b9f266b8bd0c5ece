using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Assets;

/// <summary>
/// A load that is under way or done. Awaiting it never throws: look at <see cref="Exception"/>. The assets stay loaded
/// until the operation is released.
/// </summary>
public sealed class LoadOperation<T> where T : class
{
    private readonly Completion done = new();

    internal LoadOperation(IReadOnlyList<SharedAsset> assets) => Assets = assets;

    internal LoadOperation(Exception failure) : this([]) => Finish(null, failure);

    public bool IsDone => done.IsCompleted;

    /// <summary>False once it is released.</summary>
    public bool IsValid { get; private set; } = true;

    public T? Result { get; private set; }

    public Exception? Exception { get; private set; }

    internal IReadOnlyList<SharedAsset> Assets { get; private set; }

    public Completion.Awaiter GetAwaiter() => done.GetAwaiter();

    public void Release()
    {
        if (!IsValid) return;
        IsValid = false;
        Result = null;
        foreach (var asset in Assets) asset.Release();
        Assets = [];
    }

    internal void Finish(T? result, Exception? exception)
    {
        if (IsValid) Result = result;
        Exception = exception;
        done.TrySetResult();
    }
}
