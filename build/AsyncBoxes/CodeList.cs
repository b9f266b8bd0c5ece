/*
 * Collects handles by assembly and saves them as a library in which each method is only a row of
 * tokens. The metadata builder is open to the caller, who makes references with it, Name and
 * Signature, and then passes them to Add. Handles are row numbers in that one builder, so those
 * from another would point to something else. Save adds the methods themselves and is called once,
 * after the last Add.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Moxaris.AsyncBoxes;

/// <summary>
/// A profile for the compiler that works ahead, which compiles all that is named in one. The file is an assembly: its first method
/// names a method for each assembly, and that one holds a token for each piece of code.
/// </summary>
internal sealed class CodeList
{
    /// <summary>
    /// Row 1 is the index that Save puts in front, so group 0 is row 2 and group 1 is row 3.
    /// </summary>
    private const int FirstGroup = 2;

    private readonly List<(string Assembly, InstructionEncoder Code)> groups = [];

    public CodeList()
    {
        Metadata.AddModule(0, Name("AsyncBoxes"), Metadata.GetOrAddGuid(Guid.NewGuid()), default, default);
        Metadata.AddAssembly(Name("AsyncBoxes"), new(1, 0, 0, 0), default, default, 0, AssemblyHashAlgorithm.None);
        // The only type in the file. Its methods begin at row 1, so all that Save adds belong to
        // it.
        Metadata.AddTypeDefinition(default, default, Name("<Module>"), default, MetadataTokens.FieldDefinitionHandle(1), MetadataTokens.MethodDefinitionHandle(1));
    }

    public MetadataBuilder Metadata { get; } = new();

    public StringHandle Name(string text) => Metadata.GetOrAddString(text);

    /// <summary>
    /// The return type is written before the parameters, as the format wants it. Each action must
    /// write exactly one type, because the count is fixed beforehand by the number of actions.
    /// </summary>
    public BlobHandle Signature(bool isInstance, Action<ReturnTypeEncoder> returns, params Action<SignatureTypeEncoder>[] parameters)
    {
        var blob = new BlobBuilder();
        new BlobEncoder(blob).MethodSignature(isInstanceMethod: isInstance).Parameters(parameters.Length, returns, list =>
        {
            foreach (var parameter in parameters) parameter(list.AddParameter().Type());
        });
        return Metadata.GetOrAddBlob(blob);
    }

    public void Add(string assembly, IEnumerable<EntityHandle> methods)
    {
        var code = new InstructionEncoder(new());
        // This walks the sequence, and a lazy one may add rows to the metadata meanwhile. That
        // does no harm, since the body holds only finished handles.
        foreach (var method in methods) AddToken(code, method);
        code.OpCode(ILOpCode.Ret);
        groups.Add((assembly, code));
    }

    public void Save(string file)
    {
        var index = new InstructionEncoder(new());
        for (var i = 0; i < groups.Count; i++)
        {
            index.LoadString(Metadata.GetOrAddUserString(groups[i].Assembly));
            // Names a row that is only added below. Both loops go through the groups in the same
            // order, and the index goes first, or the numbers would be off.
            AddToken(index, MetadataTokens.MethodDefinitionHandle(FirstGroup + i));
        }
        index.OpCode(ILOpCode.Ret);

        var code = new BlobBuilder();
        var bodies = new MethodBodyStreamEncoder(code);
        var signature = Signature(isInstance: false, returns => returns.Void());
        foreach (var (name, body) in groups.Prepend(("AssemblyDictionary", index)))
            Metadata.AddMethodDefinition(MethodAttributes.Public | MethodAttributes.Static, MethodImplAttributes.IL, Name(name), signature, bodies.AddMethodBody(body), default);
        // The whole file is made in memory before the old one is overwritten.
        var whole = new BlobBuilder();
        new ManagedPEBuilder(PEHeaderBuilder.CreateLibraryHeader(), new(Metadata), code).Serialize(whole);
        using var stream = File.Create(file);
        whole.WriteContentTo(stream);
    }

    private static void AddToken(InstructionEncoder code, EntityHandle token)
    {
        code.OpCode(ILOpCode.Ldtoken);
        code.Token(token);
        code.OpCode(ILOpCode.Pop);
    }
}
