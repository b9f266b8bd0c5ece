namespace Moxaris.Utils.Pooling;

/// <summary>The pool of a type that the whole process shares.</summary>
public static class GlobalPool<T> where T : new()
{
    private static Pool<T>? instance;

    public static Pool<T> Instance => instance ??= new(static () => new());
}
