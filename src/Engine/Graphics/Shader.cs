using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

public enum PropertyType { Color = 0, Vector = 1, Float = 2, Range = 3, Texture = 4, Int = 5 }

/// <summary>One value that materials of a shader can set. An unset texture draws as the default one.</summary>
public sealed record ShaderProperty(string Name, int Id, PropertyType Type, Vector4 Default, Texture? DefaultTexture,
    bool IsFixedTexture, bool IsMain);

public enum BlendMode { Opaque, Alpha, Premultiplied, Additive, Multiply, Screen }

public enum CullMode { Back, Front, None }

/// <summary>One way of drawing a mesh: two programs and the fixed settings.</summary>
public sealed class ShaderPass
{
    public required string Name { get; init; }

    public required string Vertex { get; init; }

    public required string Fragment
    {
        get;
        init =>
            (field, SetsShade, IsLit) = (value, value.Contains("inShade", StringComparison.Ordinal), value.Contains("_LightMask", StringComparison.Ordinal));
    }

    public BlendMode Blend { get; init; }

    public CullMode Cull { get; init; }

    public bool TestsDepth { get; init; }

    public bool WritesDepth { get; init; }

    /// <summary>Alpha decides how many samples of a pixel are covered: soft edges without sorting.</summary>
    public bool IsCoverage { get; init; }

    /// <summary>Whether it can draw into <see cref="LightAndShade"/>.</summary>
    internal bool SetsShade { get; private init; }

    /// <summary>Whether light and shadows fall on it.</summary>
    internal bool IsLit { get; private init; }

    /// <summary>The property that says which channels are written (red 8, green 4, blue 2, alpha 1); 0 for all.</summary>
    public int ChannelMask { get; init; }

    /// <summary>Writes the material's maps into textures; cameras leave it out.</summary>
    public bool IsExport => Name == "Export";

    /// <summary>Adds what is thinner than a pixel; quick pictures do without.</summary>
    public bool IsFine => Name == "Edges";

    /// <summary>By the keywords that are on, and the ways in which it is drawn.</summary>
    internal Dictionary<(string Keywords, bool IsSkinned, bool SetsShadeApart), GpuProgram> Programs { get; } = [];
}

/// <summary>
/// How something is drawn. Shaders are text files, built into the projects that use them and found by name:
/// <code>
/// shader Engine/Unlit
/// queue 2000
/// space Display
/// property _Color Color 1 1 1 1
/// property _MainTex Texture white main
/// pass Forward blend Alpha cull None depth Test coverage On mask _ChannelMask
/// vertex
///   (GLSL) ...
/// fragment
///   (GLSL) ...
/// </code>
/// "#include name" takes in another text. With "space Display" it works on display colours and not on linear light.
/// </summary>
public sealed class Shader : EngineObject
{
    // Assets are read on many threads, and the first may come while the shaders are taken in.
    private static readonly Lock gate = new();
    private static readonly Dictionary<string, Shader> shaders = [];
    private static readonly Dictionary<string, string> includes = [];
    private static readonly HashSet<Assembly> registered = [];

    private Shader(string name) => Name = name;

    public IReadOnlyList<ShaderProperty> Properties { get; private set; } = [];

    public IReadOnlyList<ShaderPass> Passes { get; private set; } = [];

    /// <summary>The order of drawing: below 2500 solid things, above it see-through ones.</summary>
    public int Queue { get; private set; } = 2000;

    /// <summary>Reads, blends and writes display colours, as an interface does; all others work with linear light.</summary>
    public bool IsDisplaySpace { get; private set; }

    /// <summary>The texture that a draw, an image or "main texture" sets.</summary>
    public ShaderProperty? Main { get; private set; }

    /// <summary>The shaders of all projects.</summary>
    public static IReadOnlyCollection<Shader> All
    {
        get
        {
            lock (gate)
            {
                RegisterAll();
                return [.. shaders.Values];
            }
        }
    }

    /// <summary>Finds shaders of all projects: a *.shader file built into any of them is enough.</summary>
    public static Shader? Find(string name)
    {
        lock (gate)
        {
            if (!shaders.TryGetValue(name, out var shader)) RegisterAll();
            return shader ?? shaders.GetValueOrDefault(name);
        }
    }

    public static Shader Get(string name) =>
        Find(name) ?? throw new ArgumentException($"There is no shader \"{name}\".", nameof(name));

    /// <summary>Takes in the shaders (*.shader) and included texts (*.glsl) of the engine and all projects that use it.</summary>
    private static void RegisterAll()
    {
        var found = new List<Assembly>();
        var waiting = new Queue<Assembly>(OwnClasses.Assemblies);
        while (waiting.TryDequeue(out var assembly))
        {
            if (!registered.Add(assembly)) continue;
            found.Add(assembly);
            foreach (var name in assembly.GetReferencedAssemblies())
                if (OwnClasses.IsOwn(name)) waiting.Enqueue(Assembly.Load(name));
        }
        // Texts to include may come from another project than the shader, so they go first.
        foreach (var (assembly, resource) in Resources(".glsl")) includes[resource.Split('.')[^2]] = Read(assembly, resource);
        foreach (var (assembly, resource) in Resources(".shader")) Parse(Read(assembly, resource));

        IEnumerable<(Assembly, string)> Resources(string ending) => found.SelectMany(assembly =>
            assembly.GetManifestResourceNames().Where(name => name.EndsWith(ending, StringComparison.Ordinal)).Select(name => (assembly, name)));
    }

    public ShaderProperty? Property(string name) => Properties.FirstOrDefault(property => property.Name == name);

    public ShaderProperty? Property(int id)
    {
        foreach (var property in Properties)
            if (property.Id == id) return property;
        return null;
    }

    /// <summary>Reads a shader's text and makes it known under its name.</summary>
    public static Shader Parse(string text)
    {
        Shader? shader = null;
        var properties = new List<ShaderProperty>();
        var passes = new List<ShaderPass>();
        StringBuilder? code = null;
        var (vertex, fragment) = (new StringBuilder(), new StringBuilder());
        string[] head = [];
        foreach (var line in text.Split('\n').Select(line => line.TrimEnd('\r')))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            switch (words.FirstOrDefault())
            {
                case "shader" when code == null:
                    shader = new(line["shader ".Length..].Trim());
                    break;
                case "queue" when code == null:
                    shader!.Queue = int.Parse(words[1], CultureInfo.InvariantCulture);
                    break;
                case "space" when code == null:
                    shader!.IsDisplaySpace = words[1] == "Display";
                    break;
                case "property" when code == null:
                    properties.Add(ParseProperty(words));
                    break;
                case "pass" when char.IsLetter(line[0]):
                    FinishPass();
                    head = words;
                    break;
                case "vertex" when words.Length == 1 && line[0] == 'v':
                    code = vertex;
                    break;
                case "fragment" when words.Length == 1 && line[0] == 'f':
                    code = fragment;
                    break;
                case "#include":
                    code!.AppendLine(Include(words[1]));
                    break;
                default:
                    code?.AppendLine(line);
                    break;
            }
        }
        FinishPass();
        shader!.Properties = properties;
        shader.Passes = passes;
        shader.Main = properties.Find(property => property.IsMain);
        return shaders[shader.Name] = shader;

        void FinishPass()
        {
            if (head.Length == 0) return;
            passes.Add(ParsePass(head, vertex.ToString(), fragment.ToString()));
            vertex.Clear();
            fragment.Clear();
            code = null;
        }
    }

    private static ShaderPass ParsePass(string[] head, string vertex, string fragment)
    {
        var blend = Enum.Parse<BlendMode>(Option("blend", "Opaque"));
        var depth = Option("depth", blend == BlendMode.Opaque ? "Write" : "Test");
        return new()
        {
            Name = head[1],
            Vertex = vertex,
            Fragment = fragment,
            Blend = blend,
            Cull = Enum.Parse<CullMode>(Option("cull", "Back")),
            TestsDepth = depth != "None",
            WritesDepth = depth == "Write",
            IsCoverage = Option("coverage", "Off") == "On",
            ChannelMask = Option("mask", "") is { Length: > 0 } mask ? PropertyId.Of(mask) : 0,
        };

        string Option(string name, string otherwise) => Array.IndexOf(head, name) is > 0 and var at ? head[at + 1] : otherwise;
    }

    private static string Include(string name)
    {
        if (!includes.ContainsKey(name)) RegisterAll();
        // A text may take in others.
        return string.Join('\n',
            includes[name].Split('\n').Select(line => line.StartsWith("#include ", StringComparison.Ordinal) ? Include(line.Split(' ')[1]) : line));
    }

    private static ShaderProperty ParseProperty(string[] words)
    {
        var type = Enum.Parse<PropertyType>(words[2]);
        var numbers = words.Skip(3).TakeWhile(word => char.IsDigit(word[0]) || word[0] == '-')
            .Select(word => float.Parse(word, CultureInfo.InvariantCulture)).ToArray();
        var value = new Vector4(numbers.ElementAtOrDefault(0), numbers.ElementAtOrDefault(1),
            numbers.ElementAtOrDefault(2), numbers.ElementAtOrDefault(3));
        var texture = type != PropertyType.Texture ? null : words.ElementAtOrDefault(3) switch
        {
            "black" => Texture.Black,
            "mask" => Texture.EmptyMask,
            "normal" => Texture.FlatNormal,
            "grey" => Texture.Grey,
            _ => Texture.White,
        };
        return new(words[1], PropertyId.Of(words[1]), type, value, texture, words.Contains("fixed"), words.Contains("main"));
    }

    private static string Read(Assembly assembly, string resource)
    {
        using var reader = new StreamReader(assembly.GetManifestResourceStream(resource)!);
        return reader.ReadToEnd();
    }
}
