using System.Reflection;
using System.Reflection.Emit;

namespace Moxaris.AheadCode;

/// <summary>
/// Generic code over structs exists once for each of them. The compiler that works ahead makes what our code calls itself, but not
/// what is only called behind it, by way of a base class or an interface: what compares the keys of a dictionary, the steps of a
/// query, the state of an async method that has to wait. So this follows the code as it would run: from each method to those that it
/// calls, and from each object that is made to all that it may be asked for.
/// </summary>
internal sealed class GenericCode
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private static readonly Assembly core = typeof(object).Assembly;

    /// <summary>What all classes share their code as.</summary>
    public static readonly Type AnyObject = core.GetType("System.__Canon")!;

    private static readonly Dictionary<short, OpCode> codes = typeof(OpCodes).GetFields()
        .Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    private readonly HashSet<MethodBase> known = [];
    private readonly HashSet<Type> made = [];
    private readonly Queue<MethodBase> waiting = [];
    private readonly List<MethodBase> found = [];

    /// <summary>Code that asks for the best, which is only ever compiled while the program runs.</summary>
    public List<MethodBase> Late { get; } = [];

    /// <summary>What an assembly's methods lead to, and those of the assemblies before it didn't.</summary>
    public MethodBase[] Find(Assembly assembly)
    {
        found.Clear();
        foreach (var method in assembly.GetTypes().SelectMany(type => type.GetMembers(Own)).OfType<MethodBase>())
            if (!method.IsAbstract && Close(method) is { } closed && known.Add(closed)) waiting.Enqueue(closed);
        while (waiting.TryDequeue(out var method)) Read(method);
        return [.. found];
    }

    public static IEnumerable<Assembly> AssembliesOf(MethodBase method) =>
        AssembliesOf(method.DeclaringType!).Concat(ArgumentsOf(method).SelectMany(AssembliesOf));

    private static IEnumerable<Assembly> AssembliesOf(Type type) => type.GetGenericArguments().SelectMany(AssembliesOf).Prepend(type.Assembly);

    private static Type[] ArgumentsOf(MethodBase method) => method.IsGenericMethod ? method.GetGenericArguments() : [];

    private void Read(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } body) return;
        for (var i = 0; i < body.Length;)
        {
            var code = codes[body[i] == 0xfe ? (short)(0xfe00 | body[i + 1]) : body[i]];
            i += code.Size;
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType)
                Follow(code, Resolve(method, BitConverter.ToInt32(body, i)));
            i += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, i),
                _ => 4,
            };
        }
    }

    private static MemberInfo? Resolve(MethodBase method, int token)
    {
        try
        {
            return method.Module.ResolveMember(token, method.DeclaringType!.GetGenericArguments(), ArgumentsOf(method));
        }
        catch (Exception exception) when (exception is ArgumentException or BadImageFormatException or TypeLoadException or IOException
            or MissingMemberException or NotSupportedException)
        {
            // Code for other systems, or over types that no class may stand in for.
            return null;
        }
    }

    private void Follow(OpCode code, MemberInfo? member)
    {
        if (member is MethodBase called)
        {
            // A class that isn't generic itself is made by way of its base.
            if (called.IsConstructor) Make(called.DeclaringType!);
            Add(called);
        }
        else if (member is Type type)
        {
            if (code == OpCodes.Box || code == OpCodes.Constrained) Make(type);
            // An array can be gone through like any other list.
            else if (code == OpCodes.Newarr && type is { IsValueType: true, IsPrimitive: false, IsByRefLike: false })
            {
                Make("System.SZGenericArrayEnumerator`1", type);
                foreach (var method in core.GetType("System.SZArrayHelper")!.GetMethods(Own).Where(method => method.IsGenericMethodDefinition))
                    Add(method.MakeGenericMethod(type));
            }
        }
    }

    private void Make(string ofRuntime, Type argument)
    {
        var type = core.GetType(ofRuntime)!.MakeGenericType(argument);
        foreach (var constructor in type.GetConstructors(Own)) Add(constructor);
        Make(type);
    }

    private void Make(Type type)
    {
        for (var part = type; part is { IsGenericType: true, IsInterface: false }
            && HasStructs(part.GetGenericArguments()) && made.Add(part); part = part.BaseType)
            foreach (var method in part.GetMembers(Own).OfType<MethodBase>())
                if (method is { IsVirtual: true, IsAbstract: false, IsGenericMethodDefinition: false }) Add(method);
    }

    private void Add(MethodBase method)
    {
        if (method.DeclaringType is not { IsArray: false, ContainsGenericParameters: false } || method.ContainsGenericParameters) return;
        if (!HasStructs(method.DeclaringType.GetGenericArguments()) && !HasStructs(ArgumentsOf(method))) return;
        var shared = With(method, Share) ?? method;
        if (!known.Add(shared)) return;
        if (shared.DeclaringType is { IsGenericType: true } home)
        {
            if (home.TypeInitializer is { } initializer) Add(initializer);
            AddComparers(home.GetGenericTypeDefinition(), home.GetGenericArguments()[0]);
        }
        if (shared.GetMethodBody() == null) return;
        (shared.MethodImplementationFlags.HasFlag(MethodImplAttributes.AggressiveOptimization) ? Late : found).Add(shared);
        waiting.Enqueue(shared);
    }

    // The runtime chooses them by itself.
    private void AddComparers(Type type, Type argument)
    {
        if (type == typeof(EqualityComparer<>))
            Make(argument.IsEnum ? "System.Collections.Generic.EnumEqualityComparer`1"
                : Implements(typeof(IEquatable<>), argument) ? "System.Collections.Generic.GenericEqualityComparer`1"
                : "System.Collections.Generic.ObjectEqualityComparer`1", argument);
        else if (type == typeof(Comparer<>) && Implements(typeof(IComparable<>), argument))
            Make("System.Collections.Generic.GenericComparer`1", argument);
        else if (type.FullName == "System.Collections.Generic.ArraySortHelper`1" && Implements(typeof(IComparable<>), argument))
            Make("System.Collections.Generic.GenericArraySortHelper`1", argument);
    }

    private static bool Implements(Type contract, Type argument) => contract.MakeGenericType(argument).IsAssignableFrom(argument);

    private static bool HasStructs(Type[] arguments) => arguments.Any(argument => argument.IsValueType);

    /// <summary>A method for any classes, or null if it wants structs.</summary>
    private static MethodBase? Close(MethodBase method) => method.ContainsGenericParameters
        ? With(method, parameter => parameter.GetGenericParameterConstraints().FirstOrDefault(type => !type.ContainsGenericParameters) ?? AnyObject) : method;

    private static Type Share(Type type) =>
        !type.IsValueType ? AnyObject : type.IsGenericType
            ? type.GetGenericTypeDefinition().MakeGenericType([.. type.GetGenericArguments().Select(Share)]) : type;

    private static MethodBase? With(MethodBase method, Func<Type, Type> argument)
    {
        try
        {
            if (method is MethodInfo { IsGenericMethod: true } generic) method = generic.GetGenericMethodDefinition();
            else generic = null!;
            var home = method.DeclaringType!;
            if (home.IsGenericType)
                method = MethodBase.GetMethodFromHandle(method.MethodHandle,
                    home.GetGenericTypeDefinition().MakeGenericType([.. home.GetGenericArguments().Select(argument)]).TypeHandle)!;
            return generic == null ? method : ((MethodInfo)method).MakeGenericMethod([.. generic.GetGenericArguments().Select(argument)]);
        }
        catch (Exception exception) when (exception is ArgumentException or TypeLoadException or NotSupportedException)
        {
            return null;
        }
    }
}
