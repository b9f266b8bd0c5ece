using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Moxaris.AsyncBoxes;

/// <summary>
/// An async method that has to wait keeps its state in a box of the runtime. The compiler that works ahead makes the code of such
/// a box only where it sees its exact type, which it doesn't when the method gives an object or is generic.
/// </summary>
internal sealed class BoxFinder
{
    private readonly CodeList list;
    private readonly MetadataReader assembly;
    private readonly AssemblyReferenceHandle home;
    private readonly TypeReferenceHandle box, anyObject, nothing;
    private readonly (string Name, BlobHandle Signature)[] methods;

    public BoxFinder(string file, CodeList list)
    {
        this.list = list;
        assembly = new PEReader([.. File.ReadAllBytes(file)]).GetMetadataReader();
        home = Reference(AssemblyName, default);
        // The runtime's own name for it, which has all its types.
        var core = Reference(typeof(object).Assembly.GetName().Name!, typeof(object).Assembly.GetName().GetPublicKeyToken());
        box = Type(Type(core, "System.Runtime.CompilerServices", "AsyncTaskMethodBuilder`1"), "", "AsyncStateMachineBox`1");
        (anyObject, nothing) = (Type(core, "System", "__Canon"), Type(core, "System.Threading.Tasks", "VoidTaskResult"));
        var (thread, context, action) = (Type(core, "System.Threading", "Thread"), Type(core, "System.Threading", "ExecutionContext"), Type(core, "System", "Action"));
        var plain = list.Signature(isInstance: true, returns => returns.Void());
        var onThread = list.Signature(isInstance: true, returns => returns.Void(), parameter => parameter.Type(thread, false));
        methods =
        [
            (".ctor", plain), ("MoveNext", plain), ("ClearStateUponCompletion", plain), ("MoveNext", onThread), ("ExecuteFromThreadPool", onThread),
            ("get_MoveNextAction", list.Signature(isInstance: true, returns => returns.Type().Type(action, false))),
            ("get_Context", list.Signature(isInstance: true, returns => returns.Type().Type(context, false))),
            ("ExecutionContextCallback", list.Signature(isInstance: false, returns => returns.Void(), parameter => parameter.Object())),
            (".cctor", list.Signature(isInstance: false, returns => returns.Void())),
        ];
    }

    private string AssemblyName => assembly.GetString(assembly.GetAssemblyDefinition().Name);

    public void Find() => list.Add(AssemblyName, assembly.TypeDefinitions.SelectMany(BoxOf));

    private IEnumerable<EntityHandle> BoxOf(TypeDefinitionHandle handle)
    {
        var type = assembly.GetTypeDefinition(handle);
        var parameters = type.GetGenericParameters();
        if (ResultOf(type) is not { } result || (parameters.Count == 0 && result == nothing)) return [];
        // Which structs such a method is used with can't be told from here.
        if (parameters.Any(parameter => assembly.GetGenericParameter(parameter).Attributes.HasFlag(GenericParameterAttributes.NotNullableValueTypeConstraint))) return [];

        var blob = new BlobBuilder();
        var arguments = new BlobEncoder(blob).TypeSpecificationSignature().GenericInstantiation(box, 2, isValueType: false);
        arguments.AddArgument().Type(result, isValueType: result == nothing);
        if (parameters.Count == 0) arguments.AddArgument().Type(Type(handle), isValueType: true);
        else
        {
            var machine = arguments.AddArgument().GenericInstantiation(Type(handle), parameters.Count, isValueType: true);
            foreach (var _ in parameters) machine.AddArgument().Type(anyObject, isValueType: false);
        }
        var whole = list.Metadata.AddTypeSpecification(list.Metadata.GetOrAddBlob(blob));
        return methods.Select(method => (EntityHandle)list.Metadata.AddMemberReference(whole, list.Name(method.Name), method.Signature));
    }

    /// <summary>What an async method with that state gives. Null for all other types, and for results of which each has code of its own.</summary>
    private TypeReferenceHandle? ResultOf(TypeDefinition type)
    {
        var builder = type.GetFields().Select(assembly.GetFieldDefinition).Where(field => assembly.StringComparer.Equals(field.Name, "<>t__builder")).ToArray();
        if (builder.Length == 0) return null;
        var signature = assembly.GetBlobReader(builder[0].Signature);
        signature.ReadSignatureHeader();
        var isGeneric = signature.ReadSignatureTypeCode() == SignatureTypeCode.GenericTypeInstance;
        if (isGeneric) signature.ReadCompressedInteger();
        if (signature.ReadTypeHandle() is not { Kind: HandleKind.TypeReference } handle) return null;
        var name = assembly.GetString(assembly.GetTypeReference((TypeReferenceHandle)handle).Name);
        if (!isGeneric) return name == "AsyncTaskMethodBuilder" ? nothing : null;
        if (name != "AsyncTaskMethodBuilder`1") return null;
        signature.ReadCompressedInteger();
        var kind = signature.ReadCompressedInteger();
        if (kind == (int)SignatureTypeCode.GenericTypeInstance) kind = signature.ReadCompressedInteger();
        return (SignatureTypeKind)kind == SignatureTypeKind.Class || (SignatureTypeCode)kind is SignatureTypeCode.String or SignatureTypeCode.Object or SignatureTypeCode.SZArray
            or SignatureTypeCode.Array or SignatureTypeCode.GenericTypeParameter or SignatureTypeCode.GenericMethodParameter ? anyObject : null;
    }

    private AssemblyReferenceHandle Reference(string name, byte[]? key) =>
        list.Metadata.AddAssemblyReference(list.Name(name), new(1, 0, 0, 0), default, key == null ? default : list.Metadata.GetOrAddBlob(key), 0, default);

    private TypeReferenceHandle Type(EntityHandle scope, string space, string name) =>
        list.Metadata.AddTypeReference(scope, space.Length == 0 ? default : list.Name(space), list.Name(name));

    private TypeReferenceHandle Type(TypeDefinitionHandle handle)
    {
        var type = assembly.GetTypeDefinition(handle);
        return Type(type.GetDeclaringType() is { IsNil: false } outer ? Type(outer) : home, assembly.GetString(type.Namespace), assembly.GetString(type.Name));
    }
}
