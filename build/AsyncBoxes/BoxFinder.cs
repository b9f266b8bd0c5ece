/*
 * Finds the state machines of async methods that return Task or Task<T>, and lists for each the
 * methods of the runtime's box around it. Find goes through an assembly's types, and through the
 * machines nested in their generic bases; BoxOf tells a machine by its builder field and refers to
 * the closed box. Signatures and types are written by Write and Reference into the metadata of the
 * CodeList, which has to be the one that is saved in the end. The sequences are lazy, so rows are
 * added while the list walks them.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Moxaris.AsyncBoxes;

/// <summary>
/// An async method that has to wait keeps its state in a box of the runtime. The compiler that works ahead makes the code of such
/// a box only where it sees its exact type, which it mostly doesn't.
/// </summary>
internal sealed class BoxFinder(CodeList list)
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Nested in a generic type, so it has two type parameters: the result of the outer type, then
    /// the state machine. BoxOf hands in its arguments in that order.
    /// </summary>
    private static readonly Type box = typeof(AsyncTaskMethodBuilder<>).GetNestedType("AsyncStateMachineBox`1", Own)!;
    /// <summary>
    /// The result with which the runtime closes the box when a method returns a plain Task.
    /// </summary>
    private static readonly Type nothing = typeof(object).Assembly.GetType("System.Threading.Tasks.VoidTaskResult")!;

    /// <summary>What all classes share their code as.</summary>
    private static readonly Type anyObject = typeof(object).Assembly.GetType("System.__Canon")!;

    /// <summary>
    /// Keys are assemblies and types, the generic ones by their definition.
    /// </summary>
    private readonly Dictionary<object, EntityHandle> references = [];

    public void Find(Assembly assembly) => list.Add(assembly.GetName().Name!, assembly.GetTypes().SelectMany(type => BoxOf(type).Concat(BoxesOfBase(type))));

    /// <summary>Of a generic base over structs, each of which has code of its own.</summary>
    private IEnumerable<EntityHandle> BoxesOfBase(Type type) =>
        type.BaseType is { IsGenericType: true, ContainsGenericParameters: false } home && home.GenericTypeArguments.Any(argument => argument.IsValueType)
            ? home.GetNestedTypes(Own).Where(machine => machine.GetGenericArguments().Length == home.GenericTypeArguments.Length)
                .SelectMany(machine => BoxOf(machine.MakeGenericType(home.GenericTypeArguments)))
            : [];

    private IEnumerable<EntityHandle> BoxOf(Type machine)
    {
        // A type without this field gives null and falls out below, as does a machine with another
        // builder, such as that of an async void method. For Task<int> the result is int. Where
        // BoxesOfBase has closed the machine, the field's type is closed too, so that a T of the
        // base is already a struct or class here.
        var builder = machine.GetField("<>t__builder", Own)?.FieldType;
        var result = builder == typeof(AsyncTaskMethodBuilder) ? nothing
            : builder is { IsGenericType: true } && builder.GetGenericTypeDefinition() == typeof(AsyncTaskMethodBuilder<>) ? builder.GenericTypeArguments[0] : null;
        // Which structs a generic method is used with can't be told from here.
        if (result == null || machine.GetGenericArguments().Any(IsAnyStruct)) return [];

        var blob = new BlobBuilder();
        // The box stays open and its arguments are handed in apart, so that Write can still look
        // up the constraint of each parameter.
        Write(new BlobEncoder(blob).TypeSpecificationSignature(), box, [result, machine]);
        var whole = list.Metadata.AddTypeSpecification(list.Metadata.GetOrAddBlob(blob));
        // The members come from the open box, and only the reference's parent says which closed
        // one is meant. Constructors are among them.
        return box.GetMembers(Own).OfType<MethodBase>().Select(method => (EntityHandle)list.Metadata.AddMemberReference(whole, list.Name(method.Name), SignatureOf(method)));
    }

    /// <summary>
    /// True only for an open parameter that must be a struct. Other open parameters pass, since
    /// Write lets the shared class type stand for them.
    /// </summary>
    private static bool IsAnyStruct(Type argument) =>
        argument.IsGenericParameter && argument.GenericParameterAttributes.HasFlag(GenericParameterAttributes.NotNullableValueTypeConstraint);

    /// <summary>
    /// Each parameter is passed as an action, because its encoder only exists once the return type
    /// has been written.
    /// </summary>
    private BlobHandle SignatureOf(MethodBase method) => list.Signature(!method.IsStatic, returns =>
    {
        if (method is MethodInfo { ReturnType: var type } && type != typeof(void)) Write(returns.Type(), type);
        else returns.Void();
    }, [.. method.GetParameters().Select(parameter => (Action<SignatureTypeEncoder>)(into => Write(into, parameter.ParameterType)))]);

    private void Write(SignatureTypeEncoder into, Type type, Type[]? arguments = null)
    {
        arguments ??= type.GetGenericArguments();
        if (arguments.Length == 0)
        {
            into.Type(Reference(type), type.IsValueType);
            return;
        }
        var list = into.GenericInstantiation(Reference(type), arguments.Length, type.IsValueType);
        // Structs keep their own code and are written as they are; anything else is replaced by
        // what stands for its parameter. For a method that returns Task<string>, the result
        // becomes the shared class type, while a machine that is a struct keeps its name.
        foreach (var (parameter, argument) in type.GetGenericTypeDefinition().GetGenericArguments().Zip(arguments))
            Write(list.AddArgument(), argument.IsValueType ? argument : Shared(parameter));
    }

    // Where only classes of a certain kind may stand, that kind stands for them all.
    private static Type Shared(Type parameter) => parameter.GetGenericParameterConstraints().FirstOrDefault(type => !type.ContainsGenericParameters) ?? anyObject;

    private EntityHandle Reference(Type type)
    {
        // Closed and open forms share one row; the arguments are written by Write.
        if (type.IsGenericType) type = type.GetGenericTypeDefinition();
        if (references.TryGetValue(type, out var known)) return known;
        // A nested type has the outer type as its scope and no namespace of its own, so the outer
        // one must be referred to first.
        var scope = type.DeclaringType is { } outer ? Reference(outer) : Reference(type.Assembly);
        return references[type] = list.Metadata.AddTypeReference(
            scope, type.IsNested || type.Namespace == null ? default : list.Name(type.Namespace), list.Name(type.Name));
    }

    private EntityHandle Reference(Assembly assembly)
    {
        if (references.TryGetValue(assembly, out var known)) return known;
        var name = assembly.GetName();
        // Null or empty for an assembly that isn't signed, which then gets no key at all.
        var key = name.GetPublicKeyToken();
        return references[assembly] = list.Metadata.AddAssemblyReference(
            list.Name(name.Name!), new(1, 0, 0, 0), default, key is { Length: > 0 } ? list.Metadata.GetOrAddBlob(key) : default, 0, default);
    }
}
