namespace Moxaris.CustomWearables.Utils;

public interface ICopyable
{
    /// <summary>A new one that shares nothing with this.</summary>
    object DeepCopy();

    /// <summary>Makes the other one like this, keeping its objects; null or one of another kind is left alone.</summary>
    void DeepCopy(object? destination);
}

/// <inheritdoc/>
public interface ICopyable<T> : ICopyable
{
    /// <inheritdoc cref="ICopyable.DeepCopy()"/>
    new T DeepCopy();

    /// <inheritdoc cref="ICopyable.DeepCopy(object?)"/>
    void DeepCopy(T? destination);
}

public static class CopyableExtensions
{
    /// <summary>Fills what is there, so that those who hold it see the change.</summary>
    public static void DeepCopy<T>(this T? source, ref T? destination) where T : class, ICopyable<T>
    {
        if (source == null) destination = null;
        else if (destination == null) destination = source.DeepCopy();
        else source.DeepCopy(destination);
    }

    public static List<T>? DeepCopyList<T>(this List<T>? source) where T : class, ICopyable<T>
    {
        List<T>? copy = null;
        source.DeepCopyList(ref copy);
        return copy;
    }

    /// <inheritdoc cref="DeepCopy{T}(T?, ref T?)"/>
    public static void DeepCopyList<T>(this List<T>? source, ref List<T>? destination) where T : class, ICopyable<T>
    {
        if (source == null)
        {
            destination = null;
            return;
        }
        destination ??= new(source.Capacity);
        if (destination.Count > source.Count) destination.RemoveRange(source.Count, destination.Count - source.Count);
        for (var i = 0; i < source.Count; i++)
        {
            var item = i < destination.Count ? destination[i] : null;
            source[i].DeepCopy(ref item);
            if (i < destination.Count) destination[i] = item!;
            else destination.Add(item!);
        }
    }
}
