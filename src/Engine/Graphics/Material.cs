/*
 * Keeps the values that shaders are drawn with. PropertyBlock stores them by number in one table
 * for each kind, and Material joins such a block with a shader, keywords, arrays and buffers.
 * Names are turned into numbers by PropertyId.Of, so calls by name end in those by number. A
 * material's setters store the value and then raise Version, while the block itself calls
 * PictureChanges.Mark when a value differs and it has been drawn with. Reading a vector falls back
 * from the block to the shader's default and then to zero.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

/// <summary>Values for shader properties, by name or number. Number 0 belongs to no property and is ignored.</summary>
public sealed class PropertyBlock
{
    private readonly Dictionary<int, Vector4> values = [];
    private readonly Dictionary<int, Matrix4x4> matrices = [];
    private readonly Dictionary<int, Texture?> textures = [];

    /// <summary>Something was drawn with it. Until then, no change of it can be seen.</summary>
    internal bool IsDrawn { get; set; }

    public bool TryGetValue(int id, out Vector4 value) => values.TryGetValue(id, out value);

    public bool TryGetMatrix(int id, out Matrix4x4 value) => matrices.TryGetValue(id, out value);

    public Texture? GetTexture(int id) => textures.GetValueOrDefault(id).OrNull();

    public void SetValue(int id, Vector4 value) => Set(values, id, value);

    public void SetMatrix(int id, Matrix4x4 value) => Set(matrices, id, value);

    public void SetTexture(int id, Texture? texture) => Set(textures, id, texture);

    public void SetFloat(string name, float value) => SetValue(PropertyId.Of(name), new(value, 0, 0, 0));

    public void SetColor(string name, Color value) => SetValue(PropertyId.Of(name), value.ToVector4());

    public void SetVector(string name, Vector4 value) => SetValue(PropertyId.Of(name), value);

    public void SetTexture(string name, Texture? texture) => SetTexture(PropertyId.Of(name), texture);

    /// <summary>
    /// Merges rather than replaces: values of the other block win, and those that only this one has
    /// stay.
    /// </summary>
    public void CopyFrom(PropertyBlock other)
    {
        foreach (var (id, value) in other.values) values[id] = value;
        foreach (var (id, value) in other.matrices) matrices[id] = value;
        foreach (var (id, value) in other.textures) textures[id] = value;
    }

    public void Clear()
    {
        values.Clear();
        matrices.Clear();
        textures.Clear();
        if (IsDrawn) PictureChanges.Mark();
    }

    private void Set<T>(Dictionary<int, T> all, int id, T value)
    {
        if (id == 0) return;
        // One lookup serves both the comparison and the write. The reference holds only as long as
        // nothing is added to or removed from the table.
        ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(all, id, out var isKnown);
        // A new entry already holds the type's default, so equality alone isn't enough: a first
        // zero must count as a change, since it hides the shader's default.
        if (isKnown && EqualityComparer<T>.Default.Equals(place, value)) return;
        place = value;
        if (IsDrawn) PictureChanges.Mark();
    }
}

/// <summary>A shader with the values that it is drawn with.</summary>
public sealed class Material : EngineObject
{
    private Shader shader;

    public Material(Shader shader)
    {
        this.shader = shader;
        Name = shader.Name;
        // Taken from the shader only here. Setting Shader later leaves Name and Queue as they are.
        Queue = shader.Queue;
    }

    /// <summary>A copy, with the same name.</summary>
    public Material(Material source) : this(source.shader)
    {
        (Name, Queue) = (source.Name, source.Queue);
        CopyPropertiesFrom(source);
        // Goes through the setter, which builds Defines for the copy too.
        Keywords = source.Keywords;
        DisabledPasses.UnionWith(source.DisabledPasses);
        // Both materials share the array itself. SetArray puts a new one in its place and GetArray
        // hands out copies, so neither changes what the other reads.
        foreach (var (id, values) in source.arrays) arrays[id] = values;
        foreach (var (id, part) in source.buffers) buffers[id] = part;
    }

    private readonly Dictionary<int, Array> arrays = [];
    private readonly Dictionary<int, (GraphicsBuffer Buffer, int Offset, int Size)> buffers = [];
    private string[] keywords = [];

    /// <summary>
    /// Counts as drawn from the start, so a changed value is marked at once.
    /// </summary>
    public static PropertyBlock Globals { get; } = new() { IsDrawn = true };

    /// <summary>
    /// Values set directly on this block don't raise Version; the material's own setters do.
    /// </summary>
    public PropertyBlock Properties { get; } = new();

    /// <summary>Counts changes, so that what shows the material can tell.</summary>
    public int Version { get; private set; }

    public Shader Shader
    {
        get => shader;
        set
        {
            // Values stay in Properties under their numbers. Those never set now come from the new
            // shader's defaults.
            shader = value;
            Version++;
            if (Properties.IsDrawn) PictureChanges.Mark();
        }
    }

    public int Queue { get; set; }

    /// <summary>Variants of the shader that are switched on: its text sees each as a define.</summary>
    public IReadOnlyCollection<string> Keywords
    {
        get => keywords;
        set
        {
            // Sorted and without duplicates, so the same set gives the same Defines in whatever
            // order it came: B, A, B becomes "#define A\n#define B\n".
            keywords = [.. value.Order(StringComparer.Ordinal).Distinct()];
            Defines = string.Concat(keywords.Select(word => $"#define {word}\n"));
            Version++;
            if (Properties.IsDrawn) PictureChanges.Mark();
        }
    }

    internal string Defines { get; private set; } = "";

    public HashSet<string> DisabledPasses { get; } = [];

    /// <summary>
    /// Stands for the property that the shader names as its main one. Without one, reading gives
    /// null and setting does nothing.
    /// </summary>
    public Texture? MainTexture
    {
        get => shader.Main == null ? null : GetTexture(shader.Main.Id);
        set
        {
            if (shader.Main != null) SetTexture(shader.Main.Id, value);
        }
    }

    public bool HasProperty(string name) => shader.Property(name) != null;

    public bool HasProperty(int id) => shader.Property(id) != null;

    public Color GetColor(string name) => GetColor(PropertyId.Of(name));

    public Color GetColor(int id) => GetVector(id) is var v ? new(v.X, v.Y, v.Z, v.W) : default;

    public Vector4 GetVector(string name) => GetVector(PropertyId.Of(name));

    /// <summary>
    /// A value set here wins, even a zero; then comes the shader's default, and zero when the
    /// shader doesn't know the property.
    /// </summary>
    public Vector4 GetVector(int id) => Properties.TryGetValue(id, out var value) ? value
        : shader.Property(id)?.Default ?? Vector4.Zero;

    public float GetFloat(string name) => GetVector(name).X;

    public float GetFloat(int id) => GetVector(id).X;

    public int GetInt(string name) => (int)GetVector(name).X;

    /// <summary>
    /// Cuts off the fraction towards zero: 2.9 gives 2 and -2.9 gives -2.
    /// </summary>
    public int GetInt(int id) => (int)GetVector(id).X;

    public void SetKeyword(string name, bool isOn)
    {
        // Assigns only when the state really changes; otherwise Version would rise and Defines be
        // built again for nothing.
        if (keywords.Contains(name) != isOn) Keywords = isOn ? [.. keywords, name] : [.. keywords.Where(word => word != name)];
    }

    public Matrix4x4 GetMatrix(string name) => GetMatrix(PropertyId.Of(name));

    /// <summary>
    /// Unlike vectors, matrices have no default from the shader: one that was never set reads as
    /// identity.
    /// </summary>
    public Matrix4x4 GetMatrix(int id) => Properties.TryGetMatrix(id, out var matrix) ? matrix : Matrix4x4.Identity;

    /// <summary>What <see cref="SetArray"/> was given; empty when that is nothing of this type.</summary>
    public T[] GetArray<T>(int id) => arrays.GetValueOrDefault(id) is T[] values ? [.. values] : [];

    /// <summary>Null when none is set, even where a default one is drawn.</summary>
    public Texture? GetTexture(string name) => GetTexture(PropertyId.Of(name));

    public Texture? GetTexture(int id) => Properties.GetTexture(id);

    public void SetColor(string name, Color value) => SetVector(PropertyId.Of(name), value.ToVector4());

    public void SetColor(int id, Color value) => SetVector(id, value.ToVector4());

    public void SetVector(string name, Vector4 value) => SetVector(PropertyId.Of(name), value);

    public void SetVector(int id, Vector4 value)
    {
        Properties.SetValue(id, value);
        // Rises even when the value is the same as before, so a new Version doesn't prove a
        // difference.
        Version++;
    }

    public void SetFloat(string name, float value) => SetFloat(PropertyId.Of(name), value);

    public void SetFloat(int id, float value) => SetVector(id, new(value, 0, 0, 0));

    /// <summary>
    /// Stored as a float, which is exact only up to 16777216: 16777217 reads back as 16777216.
    /// </summary>
    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetMatrix(string name, Matrix4x4 value) => SetMatrix(PropertyId.Of(name), value);

    public void SetMatrix(int id, Matrix4x4 value)
    {
        Properties.SetMatrix(id, value);
        Version++;
    }

    /// <summary>Keeps a list of values with the material. Shaders have no lists, so it isn't drawn.</summary>
    public void SetArray<T>(int id, IEnumerable<T> values)
    {
        if (id != 0) arrays[id] = values.ToArray();
        Version++;
    }

    /// <summary>For shaders that read the buffer as a samplerBuffer.</summary>
    public void SetBuffer(int id, GraphicsBuffer buffer) => SetConstantBuffer(id, buffer, 0, buffer.Count * GraphicsBuffer.Stride);

    /// <summary>For shaders with a uniform block of this name. Cards want parts to begin at multiples of 256 bytes.</summary>
    public void SetConstantBuffer(int id, GraphicsBuffer buffer, int offset, int size)
    {
        if (id != 0) buffers[id] = (buffer, offset, size);
        Version++;
        // Marks at every call, whether or not the part is new or the material was drawn.
        PictureChanges.Mark();
    }

    /// <summary>
    /// False as well when the buffer is no longer alive, though its entry stays and part is still
    /// filled in.
    /// </summary>
    internal bool TryGetBuffer(int id, out (GraphicsBuffer Buffer, int Offset, int Size) part) => buffers.TryGetValue(id, out part) && part.Buffer.IsAlive();

    public void SetTexture(string name, Texture? texture) => SetTexture(PropertyId.Of(name), texture);

    public void SetTexture(int id, Texture? texture)
    {
        Properties.SetTexture(id, texture);
        Version++;
    }

    public void SetTexture(int id, RenderTexture texture, RenderTextureSubElement element) =>
        SetTexture(id, element == RenderTextureSubElement.Depth ? texture.Depth : texture);

    /// <summary>Tiles and shifts the texture: uv * scale + offset. It is the vector property with "_ST" behind the name.</summary>
    public void SetTextureTransform(string name, Vector2 scale, Vector2 offset) =>
        SetVector(name + "_ST", new(scale, offset.X, offset.Y));

    /// <summary>
    /// Looks only at what was set here, not at the shader's default. A stored (2, 2, 0.5, 0) gives
    /// scale (2, 2) and offset (0.5, 0); with nothing set, the texture coordinates stay unchanged.
    /// </summary>
    public (Vector2 Scale, Vector2 Offset) GetTextureTransform(string name) =>
        Properties.TryGetValue(PropertyId.Of(name + "_ST"), out var value) ? (new(value.X, value.Y), new(value.Z, value.W)) : (Vector2.One, Vector2.Zero);

    /// <summary>
    /// Takes vectors, matrices and textures only; keywords, arrays, buffers and disabled passes are
    /// left alone. Version rises by one, however many values came over.
    /// </summary>
    public void CopyPropertiesFrom(Material other)
    {
        Properties.CopyFrom(other.Properties);
        Version++;
    }
}
