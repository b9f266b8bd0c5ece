/*
 * Starts asynchronous work without waiting for it, and cancels the token of the run before
 * whenever a new one starts. Every Invoke goes through Renew, which swaps the shared source and
 * hands the new token to the delegate; the variants differ just in the arguments they pass on.
 * Cancelling is cooperative, so a run that ignores its token goes on beside the next one.
 */
namespace Moxaris.Utils;

public delegate Task CancellableAsyncVoid(CancellationToken token);

public delegate Task CancellableAsyncVoid<in T0>(CancellationToken token, T0 arg0);

public delegate Task CancellableAsyncVoid<in T0, in T1>(CancellationToken token, T0 arg0, T1 arg1);

public delegate Task CancellableAsyncVoid<in T0, in T1, in T2>(CancellationToken token, T0 arg0, T1 arg1, T2 arg2);

/// <summary>Work that nobody waits for, and of which only the latest run counts: each run cancels the one before.</summary>
public abstract class CancellableTaskVoidDelegateBase<TDelegate>(TDelegate work) where TDelegate : Delegate
{
    private CancellationTokenSource source = new();

    /// <summary>
    /// Changes with each Cancel, so a token taken earlier stays with the run it was taken for.
    /// </summary>
    public CancellationToken Token => source.Token;

    /// <summary>
    /// Checked at construction, so a missing delegate shows there and not at the first Invoke.
    /// </summary>
    protected TDelegate Delegate { get; } = work ?? throw new NullReferenceException("The delegate cannot be null");

    public void Cancel()
    {
        // Whoever hears of the end may begin anew at once.
        var ended = source;
        source = new();
        ended.Cancel();
        ended.Dispose();
    }

    protected CancellationToken Renew()
    {
        // Token is read after this, or the new run would start with a token that is already
        // cancelled.
        Cancel();
        return Token;
    }
}

/// <inheritdoc/>
public sealed class CancellableTaskVoidDelegate(CancellableAsyncVoid work) : CancellableTaskVoidDelegateBase<CancellableAsyncVoid>(work)
{
    public void Invoke() => Delegate(Renew()).Forget();
}

/// <inheritdoc/>
public sealed class CancellableTaskVoidDelegate<T0>(CancellableAsyncVoid<T0> work) : CancellableTaskVoidDelegateBase<CancellableAsyncVoid<T0>>(work)
{
    public void Invoke(T0 arg0) => Delegate(Renew(), arg0).Forget();
}

/// <inheritdoc/>
public sealed class CancellableTaskVoidDelegate<T0, T1>(CancellableAsyncVoid<T0, T1> work)
    : CancellableTaskVoidDelegateBase<CancellableAsyncVoid<T0, T1>>(work)
{
    public void Invoke(T0 arg0, T1 arg1) => Delegate(Renew(), arg0, arg1).Forget();
}

/// <inheritdoc/>
public sealed class CancellableTaskVoidDelegate<T0, T1, T2>(CancellableAsyncVoid<T0, T1, T2> work)
    : CancellableTaskVoidDelegateBase<CancellableAsyncVoid<T0, T1, T2>>(work)
{
    public void Invoke(T0 arg0, T1 arg1, T2 arg2) => Delegate(Renew(), arg0, arg1, arg2).Forget();
}
