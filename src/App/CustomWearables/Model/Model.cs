using Moxaris.CustomWearables.Utils;

namespace Moxaris.CustomWearables.Model;

/// <summary>A part of a design's document.</summary>
public interface IModel : ICopyable
{
    /// <summary>Whether people would see the same design.</summary>
    bool IsEquivalentTo(IModel? other);

    /// <summary>Stored with designs, so it never changes.</summary>
    int ComputeHash();
}

/// <inheritdoc/>
public interface IModel<T> : IModel, ICopyable<T>
{
    /// <inheritdoc cref="IModel.IsEquivalentTo"/>
    bool IsEquivalentTo(T? other);
}

/// <inheritdoc/>
public abstract class Model<T> : IModel<T> where T : Model<T>, new()
{
    public bool IsEquivalentTo(T? other) => ReferenceEquals(this, other) || (other != null && LooksLike(other));

    public abstract int ComputeHash();

    public T DeepCopy()
    {
        var copy = new T();
        CopyTo(copy);
        return copy;
    }

    public void DeepCopy(T? destination)
    {
        if (destination != null) CopyTo(destination);
    }

    bool IModel.IsEquivalentTo(IModel? other) => IsEquivalentTo(other as T);

    object ICopyable.DeepCopy() => DeepCopy();

    void ICopyable.DeepCopy(object? destination) => DeepCopy(destination as T);

    protected abstract bool LooksLike(T other);

    protected abstract void CopyTo(T destination);
}
