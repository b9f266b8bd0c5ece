using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Moxaris.Engine.Loop;

/// <summary>
/// A result that several callers wait for. Completed on the main thread, it resumes all of them at once, in order,
/// before the completer goes on; completed elsewhere, it does so in the next update phase.
/// </summary>
public class Completion
{
    private readonly Lock gate = new();
    private List<Action>? waiters = [];
    private Exception? failure;

    public bool IsCompleted { get; private set; }

    public bool TrySetResult() => Finish(null);

    public bool TrySetException(Exception exception) => Finish(exception);

    public bool TrySetCanceled() => Finish(new OperationCanceledException());

    public Awaiter GetAwaiter() => new(this);

    /// <summary>An ordinary task of the same outcome, for when-all and the like.</summary>
    public async Task AsTask() => await this;

    protected bool Finish(Exception? exception, Action? store = null)
    {
        lock (gate)
        {
            if (IsCompleted) return false;
            store?.Invoke();
            failure = exception;
            IsCompleted = true;
        }
        if (LoopContext.IsMainThread) Resume();
        else LoopContext.Post(Resume);
        return true;
    }

    private void Resume()
    {
        List<Action> resumed;
        lock (gate) (resumed, waiters) = (waiters ?? [], null);
        foreach (var waiter in resumed) Guard.Run(waiter);
    }

    internal void OnCompleted(Action continuation)
    {
        lock (gate)
        {
            if (waiters != null)
            {
                waiters.Add(continuation);
                return;
            }
        }
        continuation();
    }

    internal void ThrowIfFailed()
    {
        if (failure != null) ExceptionDispatchInfo.Throw(failure);
    }

    // A class: code over structs of two assemblies is only compiled when it runs.
    public sealed class Awaiter(Completion completion) : ICriticalNotifyCompletion
    {
        public bool IsCompleted => completion.IsCompleted;

        public void GetResult() => completion.ThrowIfFailed();

        public void OnCompleted(Action continuation) => completion.OnCompleted(continuation);

        public void UnsafeOnCompleted(Action continuation) => completion.OnCompleted(continuation);
    }
}

/// <inheritdoc/>
public sealed class Completion<T> : Completion
{
    private T result = default!;

    public bool TrySetResult(T value) => Finish(null, () => result = value);

    public new Awaiter GetAwaiter() => new(this);

    public new async Task<T> AsTask() => await this;

    public new sealed class Awaiter(Completion<T> completion) : ICriticalNotifyCompletion
    {
        public bool IsCompleted => completion.IsCompleted;

        public T GetResult()
        {
            completion.ThrowIfFailed();
            return completion.result;
        }

        public void OnCompleted(Action continuation) => completion.OnCompleted(continuation);

        public void UnsafeOnCompleted(Action continuation) => completion.OnCompleted(continuation);
    }
}
