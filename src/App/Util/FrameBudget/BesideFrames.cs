namespace Moxaris.Utils;

/// <summary>Work that grows with what people own. A little is done at once; thousands of things would take longer than a frame.</summary>
public static class BesideFrames
{
    private const int MostInAFrame = 1000;

    /// <param name="count">How many things it is about.</param>
    public static Task<T> Run<T>(int count, Func<T> work) => count > MostInAFrame ? Task.Run(work) : Task.FromResult(work());

    /// <summary>On the main thread, each wait within the work would last until the next frame.</summary>
    public static Task<T> Run<T>(int count, Func<Task<T>> work) => count > MostInAFrame ? Task.Run(work) : work();
}
