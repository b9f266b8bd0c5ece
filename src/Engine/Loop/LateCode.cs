using System.Reflection;
using System.Runtime.CompilerServices;

namespace Moxaris.Engine.Loop;

/// <summary>
/// Compiles what a published program would otherwise compile in the middle of a frame. Such a program comes as machine code, but for
/// the runtime's own methods that are marked with <see cref="MethodImplOptions.AggressiveOptimization"/>: these are compiled at their
/// first call, once for each type that they work with. Publishing writes a list of them beside the program (build/AheadCode).
/// </summary>
public static class LateCode
{
    private const string List = "late-code.txt";

    /// <summary>Compiles all that the list names on another thread, while the app starts.</summary>
    public static void CompileAhead() => Task.Run(() =>
    {
        var file = Path.Join(AppContext.BaseDirectory, List);
        if (!File.Exists(file)) return;
        foreach (var line in File.ReadLines(file)) Compile(line.Split('|'));
    });

    // METHOD|TYPE|ARGUMENT|...: the arguments are those of a generic method. What this runtime doesn't have is left out.
    private static void Compile(string[] names)
    {
        var types = names[1..].Select(name => Type.GetType(name)).OfType<Type>().ToArray();
        if (types.Length < names.Length - 1) return;
        var method = types[0].GetMembers(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance).OfType<MethodInfo>()
            .FirstOrDefault(method => method.Name == names[0] && method.MethodImplementationFlags.HasFlag(MethodImplAttributes.AggressiveOptimization));
        if (method != null)
            RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. types[0].GetGenericArguments().Concat(types[1..]).Select(type => type.TypeHandle)]);
    }
}
