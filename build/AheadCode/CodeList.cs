/*
 * Gathers methods by assembly and writes them as a small library, whose method bodies only load
 * tokens and drop them again. Each Add turns its methods into references through CodeNames and
 * keeps one finished body; Save puts an index in front and writes them all. CodeNames works on the
 * same metadata builder, so that its handles are valid in these bodies. Save adds rows to that
 * builder, so it is called once, after the last Add.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Moxaris.AheadCode;

/// <summary>
/// A profile for the compiler that works ahead, which compiles all that is named in one. The file is an assembly: its first method
/// names a method for each assembly, and that one holds a token for each piece of code.
/// </summary>
internal sealed class CodeList
{
    /// <summary>
    /// Method rows count from 1 and the index takes the first, so group i is row 2 + i: the third
    /// assembly, with i = 2, is method 4.
    /// </summary>
    private const int FirstGroup = 2;

    private readonly MetadataBuilder metadata = new();
    private readonly CodeNames names;
    private readonly List<(string Assembly, InstructionEncoder Code)> groups = [];

    public CodeList()
    {
        names = new(metadata);
        metadata.AddModule(0, Name("AheadCode"), metadata.GetOrAddGuid(Guid.NewGuid()), default, default);
        metadata.AddAssembly(Name("AheadCode"), new(1, 0, 0, 0), default, default, 0, AssemblyHashAlgorithm.None);
        metadata.AddTypeDefinition(default, default, Name("<Module>"), default,
            MetadataTokens.FieldDefinitionHandle(1), MetadataTokens.MethodDefinitionHandle(1));
    }

    public void Add(Assembly assembly, IEnumerable<MethodBase> methods)
    {
        var code = new InstructionEncoder(new());
        foreach (var method in methods) AddToken(code, names.Refer(method));
        code.OpCode(ILOpCode.Ret);
        groups.Add((assembly.GetName().Name!, code));
    }

    public void Save(string file)
    {
        var index = new InstructionEncoder(new());
        for (var i = 0; i < groups.Count; i++)
        {
            index.LoadString(metadata.GetOrAddUserString(groups[i].Assembly));
            // This row doesn't exist yet. The loop below adds the methods in the order of the
            // groups, which is what makes the number right.
            AddToken(index, MetadataTokens.MethodDefinitionHandle(FirstGroup + i));
        }
        index.OpCode(ILOpCode.Ret);

        var code = new BlobBuilder();
        var bodies = new MethodBodyStreamEncoder(code);
        var signature = new BlobBuilder();
        new BlobEncoder(signature).MethodSignature().Parameters(0, returns => returns.Void(), _ => { });
        foreach (var (name, body) in groups.Prepend(("AssemblyDictionary", index)))
            metadata.AddMethodDefinition(MethodAttributes.Public | MethodAttributes.Static, MethodImplAttributes.IL,
                Name(name), metadata.GetOrAddBlob(signature), bodies.AddMethodBody(body), default);
        // Put together in memory first, so that an error there leaves a file from an earlier run
        // as it was.
        var whole = new BlobBuilder();
        new ManagedPEBuilder(PEHeaderBuilder.CreateLibraryHeader(), new(metadata), code).Serialize(whole);
        using var stream = File.Create(file);
        whole.WriteContentTo(stream);
    }

    private StringHandle Name(string text) => metadata.GetOrAddString(text);

    private static void AddToken(InstructionEncoder code, EntityHandle token)
    {
        code.OpCode(ILOpCode.Ldtoken);
        code.Token(token);
        code.OpCode(ILOpCode.Pop);
    }
}
