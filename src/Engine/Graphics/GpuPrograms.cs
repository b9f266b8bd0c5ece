using System.Numerics;
using Moxaris.Engine.Maths;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>A compiled pass, with the places of its values.</summary>
internal sealed class GpuProgram
{
    private readonly record struct Slot(int Location, int Id, UniformType Type, int TextureUnit, ShaderProperty? Property, int TransformOf);

    private readonly Slot[] slots;
    private readonly bool isDisplaySpace;
    private readonly int mainTexture;

    public GpuProgram(Shader shader, ShaderPass pass, string keywords)
    {
        var gl = Gpu.Gl;
        Handle = gl.CreateProgram();
        (isDisplaySpace, mainTexture) = (shader.IsDisplaySpace, shader.Main?.Id ?? -1);
        var head = "#version 330 core\n" + keywords;
        var vertex = Compile(ShaderType.VertexShader, head + pass.Vertex);
        var fragment = Compile(ShaderType.FragmentShader, head + pass.Fragment);
        gl.AttachShader(Handle, vertex);
        gl.AttachShader(Handle, fragment);
        gl.LinkProgram(Handle);
        if (gl.GetProgram(Handle, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"The shader {shader.Name} does not link: {gl.GetProgramInfoLog(Handle)}");
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);

        var found = new List<Slot>();
        var unit = 0;
        var count = gl.GetProgram(Handle, ProgramPropertyARB.ActiveUniforms);
        gl.UseProgram(Handle);
        for (uint i = 0; i < count; i++)
        {
            var name = gl.GetActiveUniform(Handle, i, out var size, out UniformType type);
            var location = gl.GetUniformLocation(Handle, name);
            if (location < 0) continue;
            if (size > 1) name = name.Replace("[0]", "");
            var isTexture = type is UniformType.Sampler2D or UniformType.Sampler2DArray or UniformType.Sampler2DShadow;
            if (isTexture) gl.Uniform1(location, unit);
            found.Add(new(location, PropertyId.Of(name), type, isTexture ? unit++ : -1, shader.Property(name),
                name.EndsWith("_ST") ? 1 : 0));
        }
        slots = [.. found];

        uint Compile(ShaderType type, string source)
        {
            var handle = gl.CreateShader(type);
            gl.ShaderSource(handle, source);
            gl.CompileShader(handle);
            if (gl.GetShader(handle, ShaderParameterName.CompileStatus) == 0)
                throw new InvalidOperationException($"The shader {shader.Name} does not compile ({type}): {gl.GetShaderInfoLog(handle)}");
            return handle;
        }
    }

    public uint Handle { get; }

    public int Find(string name) => Gpu.Gl.GetUniformLocation(Handle, name);

    /// <summary>
    /// Sets all values: the block's first, then the material's, the global ones, and the defaults. The source, if any,
    /// is the main texture.
    /// </summary>
    public unsafe void Apply(Material material, PropertyBlock? overrides, Texture? source = null)
    {
        var gl = Gpu.Gl;
        foreach (var slot in slots)
        {
            if (slot.TextureUnit >= 0)
            {
                var texture = (slot.Id == mainTexture ? source : null) ?? overrides?.GetTexture(slot.Id) ?? material.Properties.GetTexture(slot.Id) ??
                    Material.Globals.GetTexture(slot.Id) ?? slot.Property?.DefaultTexture ?? Texture.Black;
                var handle = GpuTextures.Use(texture);
                gl.ActiveTexture(TextureUnit.Texture0 + slot.TextureUnit);
                var kind = slot.Type == UniformType.Sampler2D ? TextureTarget.Texture2D : TextureTarget.Texture2DArray;
                gl.BindTexture(kind, handle);
                if (texture.IsReadAsDisplay != isDisplaySpace && !texture.IsLinear) GpuTextures.SetDecoding(texture, kind, isDisplaySpace);
                continue;
            }
            if (slot.Type == UniformType.FloatMat4)
            {
                if (overrides?.TryGetMatrix(slot.Id, out var matrix) == true || material.Properties.TryGetMatrix(slot.Id, out matrix) ||
                    Material.Globals.TryGetMatrix(slot.Id, out matrix))
                    gl.UniformMatrix4(slot.Location, 1, false, (float*)&matrix);
                continue;
            }
            if (overrides?.TryGetValue(slot.Id, out var value) != true && !material.Properties.TryGetValue(slot.Id, out value) &&
                !Material.Globals.TryGetValue(slot.Id, out value))
            {
                if (slot.Property != null) value = slot.Property.Default;
                else if (slot.TransformOf != 0) value = new(1, 1, 0, 0);
                else continue;
            }
            if (slot.Property?.Type == PropertyType.Color && !isDisplaySpace) value = new Color(value.X, value.Y, value.Z, value.W).ToLinear().ToVector4();
            switch (slot.Type)
            {
                case UniformType.Float: gl.Uniform1(slot.Location, value.X); break;
                case UniformType.Int or UniformType.Bool: gl.Uniform1(slot.Location, (int)value.X); break;
                case UniformType.FloatVec2: gl.Uniform2(slot.Location, value.X, value.Y); break;
                case UniformType.FloatVec3: gl.Uniform3(slot.Location, value.X, value.Y, value.Z); break;
                case UniformType.FloatVec4: gl.Uniform4(slot.Location, value); break;
            }
        }
    }
}

internal static class GpuPrograms
{
    private static readonly Dictionary<(ShaderPass, string), GpuProgram> programs = [];
    private static (ShaderPass? Pass, bool Encodes) lastState;

    /// <summary>The program of a pass for the material's keywords.</summary>
    public static GpuProgram Get(Shader shader, ShaderPass pass, IReadOnlyCollection<string>? keywords = null)
    {
        var defines = keywords is { Count: > 0 } ? string.Concat(keywords.Order(StringComparer.Ordinal).Select(word => $"#define {word}\n")) : "";
        if (!programs.TryGetValue((pass, defines), out var program))
            programs[(pass, defines)] = program = new(shader, pass, defines);
        return program;
    }

    /// <summary>Sets blending, culling and depth as the pass wants them.</summary>
    public static void SetState(Shader shader, ShaderPass pass)
    {
        var encodes = !shader.IsDisplaySpace && !GpuTargets.Current.IsLinear;
        if (ReferenceEquals(pass, lastState.Pass) && encodes == lastState.Encodes) return;
        lastState = (pass, encodes);
        var gl = Gpu.Gl;
        if (encodes) gl.Enable(EnableCap.FramebufferSrgb);
        else gl.Disable(EnableCap.FramebufferSrgb);
        if (pass.Blend == BlendMode.Opaque)
        {
            gl.Disable(EnableCap.Blend);
        }
        else
        {
            gl.Enable(EnableCap.Blend);
            var (source, target) = pass.Blend switch
            {
                BlendMode.Alpha => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
                BlendMode.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
                BlendMode.Additive => (BlendingFactor.SrcAlpha, BlendingFactor.One),
                _ => (BlendingFactor.DstColor, BlendingFactor.Zero),
            };
            gl.BlendFuncSeparate(source, target, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        if (pass.Cull == CullMode.None) gl.Disable(EnableCap.CullFace);
        else
        {
            gl.Enable(EnableCap.CullFace);
            gl.CullFace(pass.Cull == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
        }
        if (pass.TestsDepth) gl.Enable(EnableCap.DepthTest);
        else gl.Disable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(pass.WritesDepth);
    }

    /// <summary>Has the next pass set everything, after other code changed the card's state.</summary>
    public static void ForgetState() => lastState = default;

    public static void Reset()
    {
        programs.Clear();
        lastState = default;
    }
}
