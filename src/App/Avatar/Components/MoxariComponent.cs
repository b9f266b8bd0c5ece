namespace Moxaris.Components.Avatars;

/// <summary>A piece of behaviour on one avatar. It can move to another after it was removed.</summary>
public abstract class MoxariComponent
{
    public IMoxari? Moxari { get; private set; }

    public event Action? Added;

    public event Action? Removed;

    public abstract string Name { get; }

    /// <summary>A new one with the same settings, on no avatar.</summary>
    public abstract MoxariComponent Copy();

    /// <summary>False refuses the avatar.</summary>
    protected abstract bool TryInitialize();

    protected abstract void OnRemoved();

    internal bool TryAdd(IMoxari moxari, bool notify)
    {
        Moxari = moxari;
        var isAdded = false;
        try
        {
            isAdded = TryInitialize();
        }
        finally
        {
            if (!isAdded) Moxari = null;
        }
        if (isAdded && notify) Added?.Invoke();
        return isAdded;
    }

    internal void Remove(bool notify)
    {
        try
        {
            OnRemoved();
        }
        finally
        {
            Moxari = null;
        }
        if (notify) Removed?.Invoke();
    }
}
