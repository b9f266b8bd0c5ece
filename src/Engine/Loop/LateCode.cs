using System.Reflection;
using System.Runtime.CompilerServices;

namespace Moxaris.Engine.Loop;

/// <summary>
/// Some code of the runtime can't be compiled before the program runs, and each of the first waits for a kind of result would halt
/// a frame for it. A published program has a list of all that it may need.
/// </summary>
public static class LateCode
{
    private const string List = "late-code.txt";

    /// <summary>Compiles it on another thread.</summary>
    public static void LookAhead() => Task.Run(() =>
    {
        var file = Path.Join(AppContext.BaseDirectory, List);
        if (!File.Exists(file)) return;
        foreach (var line in File.ReadLines(file)) Prepare(line.Split('|'));
    });

    // METHOD|TYPE|ARGUMENT|...
    private static void Prepare(string[] names)
    {
        var types = names[1..].Select(name => Type.GetType(name)).OfType<Type>().ToArray();
        if (types.Length < names.Length - 1) return;
        var method = types[0].GetMembers(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance).OfType<MethodInfo>()
            .FirstOrDefault(method => method.Name == names[0] && method.MethodImplementationFlags.HasFlag(MethodImplAttributes.AggressiveOptimization));
        if (method != null)
            RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. types[0].GetGenericArguments().Concat(types[1..]).Select(type => type.TypeHandle)]);
    }
}
