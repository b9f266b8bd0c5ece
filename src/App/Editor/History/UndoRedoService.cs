namespace Moxaris.Utils.UndoRedo;

/// <summary>Keeps what was done in order. Undoing and redoing themselves are up to who asks for the entries.</summary>
public interface IUndoRedoService<T> where T : class
{
    /// <summary>Tells whether there is something to redo, before the other event.</summary>
    event Action<bool>? SetRedoAllowed;
    event Action<bool>? SetUndoAllowed;

    /// <summary>Takes something that was just done. What had been undone is forgotten.</summary>
    void RegisterUndo(T data);

    /// <summary>The entry to do again, if there is one.</summary>
    T? Redo();

    /// <summary>The entry to take back, if there is one.</summary>
    T? Undo();

    bool HasUndo();

    bool HasRedo();

    /// <summary>Tells nobody.</summary>
    void ClearHistory();
}

/// <inheritdoc/>
/// <param name="maxSize">So many entries are kept; the oldest go first.</param>
public sealed class UndoRedoService<T>(int maxSize) : IUndoRedoService<T> where T : class
{
    // The newest is last.
    private readonly List<T> done = [], undone = [];

    public event Action<bool>? SetRedoAllowed;
    public event Action<bool>? SetUndoAllowed;

    public void RegisterUndo(T data)
    {
        undone.Clear();
        done.Add(data);
        Tell();
        if (done.Count > maxSize) done.RemoveRange(0, done.Count - Math.Max(maxSize, 0));
    }

    public T? Redo() => Move(undone, done);

    public T? Undo() => Move(done, undone);

    public bool HasUndo() => done.Count > 0;

    public bool HasRedo() => undone.Count > 0;

    public void ClearHistory()
    {
        done.Clear();
        undone.Clear();
    }

    private T? Move(List<T> from, List<T> to)
    {
        if (from.Count == 0) return null;
        var entry = from[^1];
        from.RemoveAt(from.Count - 1);
        to.Add(entry);
        Tell();
        return entry;
    }

    private void Tell()
    {
        SetRedoAllowed?.Invoke(HasRedo());
        SetUndoAllowed?.Invoke(HasUndo());
    }
}
