using Moxaris.CustomWearables.Model;

namespace Moxaris.Utils.UndoRedo;

/// <summary>
/// Remembers whole states of something that is edited. Whoever begins clears the history and saves the first state, and
/// after that saves the state after each change.
/// </summary>
public interface IUndoRedoServices<T> where T : class
{
    /// <summary>What had been undone is forgotten.</summary>
    void SaveUserHistory(T data);

    /// <summary>The state to go on to, if there is one. It still belongs to the history, so copy it at once.</summary>
    T? Redo();

    /// <summary>The state to go back to, if there is one. It still belongs to the history, so copy it at once.</summary>
    T? Undo();

    /// <summary>Raises no events.</summary>
    void ClearHistory();

    event Action<bool>? SetRedoAllowed;

    event Action<bool>? SetUndoAllowed;
}

/// <inheritdoc/>
public class UndoRedoServices<T>(int maxSize) : IUndoRedoServices<T> where T : class
{
    public event Action<bool>? SetRedoAllowed;

    public event Action<bool>? SetUndoAllowed;

    public int MaxSize { get; } = maxSize;

    /// <summary>The last is what the user sees.</summary>
    protected List<T> UndoStack { get; } = [];

    protected Stack<T> RedoStack { get; } = [];

    public virtual void SaveUserHistory(T data)
    {
        foreach (var undone in RedoStack) Forget(undone);
        RedoStack.Clear();
        UndoStack.Add(Remember(data));
        if (UndoStack.Count > MaxSize)
        {
            Forget(UndoStack[0]);
            UndoStack.RemoveAt(0);
        }
        Tell();
    }

    public T? Undo()
    {
        if (UndoStack.Count < 2) return null;
        RedoStack.Push(UndoStack[^1]);
        UndoStack.RemoveAt(UndoStack.Count - 1);
        Tell();
        return UndoStack[^1];
    }

    public T? Redo()
    {
        if (!RedoStack.TryPop(out var next)) return null;
        UndoStack.Add(next);
        Tell();
        return next;
    }

    public virtual void ClearHistory()
    {
        foreach (var state in RedoStack.Concat(UndoStack)) Forget(state);
        RedoStack.Clear();
        UndoStack.Clear();
    }

    protected virtual T Remember(T data) => data;

    protected virtual void Forget(T data) { }

    private void Tell()
    {
        SetRedoAllowed?.Invoke(RedoStack.Count > 0);
        SetUndoAllowed?.Invoke(UndoStack.Count > 1);
    }
}

/// <summary>Copies each state into an object of its own stock, so that editing makes no new ones.</summary>
public sealed class UndoRedoServicesStyle : UndoRedoServices<Style>
{
    private readonly Stack<Style> idle = [];

    public UndoRedoServicesStyle(int maxSize) : base(maxSize)
    {
        for (var i = 0; i <= maxSize; i++) idle.Push(new());
    }

    /// <summary>What is as it was before is no step.</summary>
    public override void SaveUserHistory(Style data)
    {
        if (UndoStack.Count == 0 || !UndoStack[^1].IsEquivalentTo(data)) base.SaveUserHistory(data);
    }

    protected override Style Remember(Style data)
    {
        var copy = idle.Pop();
        data.DeepCopy(copy);
        return copy;
    }

    protected override void Forget(Style data) => idle.Push(data);
}

/// <summary>Keeps the patterns as they are, so nobody may change one that was saved.</summary>
public sealed class UndoRedoServicesPattern(int maxSize) : UndoRedoServices<Pattern>(maxSize);
