/*
 * Turns methods known by reflection into handles that a metadata builder can store. A reference to
 * a method needs the type it belongs to, its name and its signature, so Refer gets the first from
 * Home and the last from SignatureOf, and both lead to Write, which spells out a type part by
 * part. Types lead on to the types around them and at last to their assembly, and what has been
 * referred to once is taken from a shared dictionary.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Moxaris.AheadCode;

/// <summary>Names of methods, as one assembly refers to those of others.</summary>
internal sealed class CodeNames(MetadataBuilder metadata)
{
    /// <summary>
    /// Keys are types and assemblies. A closed generic type stands here with its specification, and
    /// its definition apart from it with a plain reference. Methods aren't kept, so each call for
    /// one adds a row.
    /// </summary>
    private readonly Dictionary<object, EntityHandle> references = [];

    public EntityHandle Refer(MethodBase method)
    {
        // As it was written, with open types.
        var definition = method.Module.ResolveMethod(method.MetadataToken)!;
        // The home is closed but the signature is open: for List<int>.Add the home says List<int>,
        // while the parameter is still written as type parameter 0. A signature that said int
        // would match no method.
        var reference = metadata.AddMemberReference(Home(method.DeclaringType!), metadata.GetOrAddString(method.Name), SignatureOf(definition));
        if (!method.IsGenericMethod) return reference;
        var blob = new BlobBuilder();
        var arguments = method.GetGenericArguments();
        var parameters = ((MethodInfo)method).GetGenericMethodDefinition().GetGenericArguments();
        var list = new BlobEncoder(blob).MethodSpecificationSignature(arguments.Length);
        for (var i = 0; i < arguments.Length; i++) Write(list.AddArgument(), Allowed(arguments[i], parameters[i]));
        return metadata.AddMethodSpecification(reference, metadata.GetOrAddBlob(blob));
    }

    private EntityHandle Home(Type type)
    {
        // Only a generic type needs its arguments spelled out in a specification; for others the
        // plain reference says it all.
        if (!type.IsGenericType) return Refer(type);
        if (references.TryGetValue(type, out var known)) return known;
        var blob = new BlobBuilder();
        Write(new BlobEncoder(blob).TypeSpecificationSignature(), type);
        return references[type] = metadata.AddTypeSpecification(metadata.GetOrAddBlob(blob));
    }

    private BlobHandle SignatureOf(MethodBase method)
    {
        var blob = new BlobBuilder();
        var count = method.IsGenericMethod ? method.GetGenericArguments().Length : 0;
        var parameters = method.GetParameters();
        new BlobEncoder(blob).MethodSignature(genericParameterCount: count, isInstanceMethod: !method.IsStatic).Parameters(parameters.Length, returns =>
        {
            // A constructor is no MethodInfo and so ends up at Void, as does a method that returns
            // nothing.
            if (method is MethodInfo { ReturnParameter: var result } && result.ParameterType != typeof(void))
            {
                // Modifiers stand before the type in a signature, so this has to come first.
                Modify(returns.CustomModifiers(), result);
                Write(returns.Type(result.ParameterType.IsByRef), result.ParameterType);
            }
            else returns.Void();
        }, list =>
        {
            foreach (var parameter in parameters)
            {
                var into = list.AddParameter();
                Modify(into.CustomModifiers(), parameter);
                Write(into.Type(parameter.ParameterType.IsByRef), parameter.ParameterType);
            }
        });
        return metadata.GetOrAddBlob(blob);
    }

    private void Modify(CustomModifiersEncoder into, ParameterInfo parameter)
    {
        // They are part of what a method is found by: a method that returns ref readonly carries
        // one, and without it the reference would not match.
        foreach (var modifier in parameter.GetRequiredCustomModifiers()) into.AddModifier(Refer(modifier), isOptional: false);
    }

    private void Write(SignatureTypeEncoder into, Type type)
    {
        // The by-ref mark was already written by the caller through Type(isByRef), so here it is
        // only taken off. The order of the cases below counts: void* is also a pointer, and a
        // method's type parameter is also a generic parameter, so the narrower test comes first.
        if (type.IsByRef) Write(into, type.GetElementType()!);
        else if (type.IsSZArray) Write(into.SZArray(), type.GetElementType()!);
        else if (type == typeof(void*)) into.VoidPointer();
        else if (type.IsPointer) Write(into.Pointer(), type.GetElementType()!);
        else if (type.IsGenericMethodParameter) into.GenericMethodTypeParameter(type.GenericParameterPosition);
        else if (type.IsGenericParameter) into.GenericTypeParameter(type.GenericParameterPosition);
        else if (type.IsGenericType)
        {
            var arguments = type.GetGenericArguments();
            var parameters = type.GetGenericTypeDefinition().GetGenericArguments();
            var list = into.GenericInstantiation(Refer(type.GetGenericTypeDefinition()), arguments.Length, type.IsValueType);
            for (var i = 0; i < arguments.Length; i++) Write(list.AddArgument(), Allowed(arguments[i], parameters[i]));
        }
        else into.Type(Refer(type), type.IsValueType);
    }

    // The compiler leaves out what breaks a constraint, and the type that stands for all classes fulfils none.
    private static Type Allowed(Type argument, Type parameter) => argument != GenericCode.AnyObject ? argument
        : parameter.GetGenericParameterConstraints().FirstOrDefault(type => !type.ContainsGenericParameters)
            ?? (parameter.GenericParameterAttributes.HasFlag(GenericParameterAttributes.DefaultConstructorConstraint) ? typeof(object) : argument);

    private EntityHandle Refer(Type type)
    {
        if (references.TryGetValue(type, out var known)) return known;
        // The outer type is referred to first, as it is the scope of the nested one.
        // List`1.Enumerator gives the assembly, then List`1 with its namespace, then Enumerator
        // with none.
        var scope = type.DeclaringType is { } outer ? Refer(outer) : Refer(type.Assembly);
        return references[type] = metadata.AddTypeReference(
            scope, type.IsNested || type.Namespace == null ? default : metadata.GetOrAddString(type.Namespace), metadata.GetOrAddString(type.Name));
    }

    private EntityHandle Refer(Assembly assembly)
    {
        if (references.TryGetValue(assembly, out var known)) return known;
        var name = assembly.GetName();
        var key = name.GetPublicKeyToken();
        return references[assembly] = metadata.AddAssemblyReference(
            metadata.GetOrAddString(name.Name!), new(1, 0, 0, 0), default, key is { Length: > 0 } ? metadata.GetOrAddBlob(key) : default, 0, default);
    }
}
