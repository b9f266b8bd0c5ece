namespace Moxaris.CustomWearables.Presenter;

/// <summary>What the user decides in a panel. All who wait for it get the same answer; the next question is a new one.</summary>
internal sealed class Decision<T> where T : class
{
    private Completion<T?>? pending;

    public Task<T?> WaitAsync() => (pending ??= new()).AsTask();

    public void Make(T? answer)
    {
        var asked = pending;
        pending = null;
        asked?.TrySetResult(answer);
    }
}
