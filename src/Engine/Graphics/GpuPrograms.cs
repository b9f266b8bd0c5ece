/*
 * Compiles shader passes into programs, hands them their values and sets the card's state for
 * them. GpuPrograms.Get finds or builds the program for a pass and its keywords, and SetState sets
 * blending, culling, depth and colour writing. GpuProgram looks up its uniforms once, when it is
 * built, and sorts them by where their values come from; Use then walks that list for a material,
 * and Place adds what differs from thing to thing. Place writes to the current program, so Use has
 * to come first. The last state is remembered to save calls, so code that changes it elsewhere
 * must call ForgetState.
 */
using System.Numerics;
using Moxaris.Engine.Maths;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>A compiled pass, with the places of its values.</summary>
internal sealed class GpuProgram
{
    /// <summary>
    /// Where the value of a slot comes from, chosen by FindSlots from the uniform's type and name.
    /// Use has a way of setting for each kind.
    /// </summary>
    private enum Source { Value, Matrix, Texture, Buffer, Shadows, ShadowDepths, Depth, TexelSize, Transform }

    /// <summary>
    /// Whether a sampler object is bound to a texture unit. Units belong to the context and not to
    /// a program, so all programs share this. SetSampler indexes it by unit, which limits a program
    /// to sixteen samplers.
    /// </summary>
    private static readonly bool[] hasSampler = new bool[16];

    /// <summary>
    /// TextureUnit is -1 for what is no sampler. Property is null where the shader declares none of
    /// that name.
    /// </summary>
    private readonly record struct Slot(int Location, int Id, UniformType Type, Source Source, int TextureUnit, ShaderProperty? Property);

    /// <summary>The first place for the uniform blocks of a shader's own.</summary>
    private const uint FirstBlock = SceneBlock.Binding + 1;

    private readonly Slot[] slots;
    /// <summary>
    /// The shader's own uniform blocks, whose buffers come from the material.
    /// </summary>
    private readonly (uint Binding, int Id)[] blocks;
    private readonly Shader shader;
    private readonly uint handle;
    /// <summary>
    /// Locations are -1 when the program has no use for the value; Place then skips it.
    /// </summary>
    private readonly int model, lightMask;

    public GpuProgram(Shader shader, ShaderPass pass, string defines)
    {
        var gl = Gpu.Gl;
        this.shader = shader;
        Generation = Gpu.Generation;
        Gpu.NoteNews();
        handle = gl.CreateProgram();
        // The version has to be the first line of a shader, so the defines go between it and the
        // source.
        var head = "#version 330 core\n" + defines;
        var vertex = Compile(ShaderType.VertexShader, head + pass.Vertex);
        var fragment = Compile(ShaderType.FragmentShader, head + pass.Fragment);
        gl.AttachShader(handle, vertex);
        gl.AttachShader(handle, fragment);
        gl.LinkProgram(handle);
        if (gl.GetProgram(handle, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"The shader {shader.Name} does not link: {gl.GetProgramInfoLog(handle)}");
        // Attached shaders are merely marked here; the card frees them together with the program.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);

        // FindSlots writes the texture units into uniforms, which goes to the program in use.
        gl.UseProgram(handle);
        BindBlock("Bones", GpuSkin.BonesBinding);
        BindBlock("Scene", SceneBlock.Binding);
        (model, lightMask) = (gl.GetUniformLocation(handle, "_Model"), gl.GetUniformLocation(handle, "_LightMask"));
        // Needs model and lightMask to be known, as it leaves these two out.
        slots = FindSlots();
        blocks = FindBlocks();

        uint Compile(ShaderType type, string source)
        {
            var compiled = gl.CreateShader(type);
            gl.ShaderSource(compiled, source);
            gl.CompileShader(compiled);
            if (gl.GetShader(compiled, ShaderParameterName.CompileStatus) == 0)
                throw new InvalidOperationException($"The shader {shader.Name} does not compile ({type}): {gl.GetShaderInfoLog(compiled)}");
            return compiled;
        }

        void BindBlock(string name, uint binding)
        {
            var index = gl.GetUniformBlockIndex(handle, name);
            // The greatest number is OpenGL's answer for a block that the program does not have,
            // such as the bones in a pass without skinning.
            if (index != uint.MaxValue) gl.UniformBlockBinding(handle, index, binding);
        }
    }

    public int Generation { get; }

    /// <summary>
    /// Draws with this program from now on. Values come from the block, else from the material, the global ones, and the
    /// defaults. The source, if any, is the main texture.
    /// </summary>
    public void Use(Material material, PropertyBlock? overrides, Texture? source = null)
    {
        Gpu.Gl.UseProgram(handle);
        material.Properties.IsDrawn = true;
        overrides?.IsDrawn = true;
        // A block for which the material has no buffer keeps what was bound to its place before.
        foreach (var (binding, id) in blocks)
            if (material.TryGetBuffer(id, out var part)) part.Buffer.BindBlock(binding, part.Offset, part.Size);
        foreach (var slot in slots)
        {
            switch (slot.Source)
            {
                case Source.Texture: SetTexture(slot, FindTexture(slot.Id, slot.Property, material, overrides, source)); break;
                case Source.Depth:
                    // The unit is chosen first, since both the texture and the sampler belong to
                    // it.
                    Gpu.Gl.ActiveTexture(TextureUnit.Texture0 + slot.TextureUnit);
                    Gpu.Gl.BindTexture(TextureTarget.Texture2D, LightAndShade.Depth);
                    SetSampler(slot.TextureUnit, 0);
                    break;
                case Source.Buffer:
                    Gpu.Gl.ActiveTexture(TextureUnit.Texture0 + slot.TextureUnit);
                    SetSampler(slot.TextureUnit, 0);
                    // Without a buffer nothing is bound, so that the shader does not read what an
                    // earlier material left in the unit.
                    if (material.TryGetBuffer(slot.Id, out var all)) all.Buffer.BindTexture();
                    else Gpu.Gl.BindTexture(TextureTarget.TextureBuffer, 0);
                    break;
                case Source.Shadows or Source.ShadowDepths: SetShadows(slot); break;
                case Source.Matrix: SetMatrix(slot, material, overrides); break;
                case Source.TexelSize:
                    // Asks for the same texture that the sampler gets, the source included, so the
                    // two agree. A texture of 512 by 256 gives 1/512, 1/256, 512, 256.
                    var size = FindTexture(slot.Id, slot.Property, material, overrides, source).Size;
                    Gpu.Gl.Uniform4(slot.Location, 1 / size.X, 1 / size.Y, size.X, size.Y);
                    break;
                default: SetValue(slot, material, overrides); break;
            }
        }
    }

    /// <summary>Sets where the thing stands, and a bit for each light that reaches it.</summary>
    public unsafe void Place(Matrix4x4 matrix, int lights)
    {
        // Not transposed: System.Numerics stores rows for row vectors, and OpenGL reads the same
        // numbers as columns for column vectors, which is the same transformation.
        if (model >= 0) Gpu.Gl.UniformMatrix4(model, 1, false, (float*)&matrix);
        if (lightMask >= 0) Gpu.Gl.Uniform1(lightMask, lights);
    }

    /// <summary>
    /// Lists the uniforms that Use has to set, and gives each sampler a texture unit of its own for
    /// good.
    /// </summary>
    private Slot[] FindSlots()
    {
        var gl = Gpu.Gl;
        var found = new List<Slot>();
        var unit = 0;
        var count = gl.GetProgram(handle, ProgramPropertyARB.ActiveUniforms);
        for (uint i = 0; i < count; i++)
        {
            var name = gl.GetActiveUniform(handle, i, out _, out UniformType type);
            var location = gl.GetUniformLocation(handle, name);
            // Members of uniform blocks have no location; their values come with the buffer.
            if (location < 0 || location == model || location == lightMask) continue;
            // The samplers with a special name are tested before the general case of their type,
            // which would take them otherwise.
            var source = type switch
            {
                UniformType.Sampler2DArray when name == "_ShadowDepths" => Source.ShadowDepths,
                UniformType.Sampler2D when name == "_Depth" => Source.Depth,
                UniformType.Sampler2D or UniformType.Sampler2DArray => Source.Texture,
                UniformType.Sampler2DArrayShadow => Source.Shadows,
                UniformType.SamplerBuffer => Source.Buffer,
                UniformType.FloatMat4 => Source.Matrix,
                _ => name.EndsWith("_TexelSize") ? Source.TexelSize : name.EndsWith("_ST") ? Source.Transform : Source.Value,
            };
            // The slot takes the name of the texture itself, so "_MainTex_TexelSize" looks up
            // "_MainTex". A name with "_ST" stays whole, because that value is stored under it.
            if (source == Source.TexelSize) name = name[..^"_TexelSize".Length];
            var isTexture = source is Source.Texture or Source.Buffer or Source.Shadows or Source.ShadowDepths or Source.Depth;
            // Units count up over samplers alone: with a sampler, a float and another sampler, the
            // samplers get 0 and 1. Use need not set these uniforms again.
            if (isTexture) gl.Uniform1(location, unit);
            found.Add(new(location, PropertyId.Of(name), type, source, isTexture ? unit++ : -1, shader.Property(name)));
        }
        return [.. found];
    }

    private (uint, int)[] FindBlocks()
    {
        var gl = Gpu.Gl;
        var found = new List<(uint, int)>();
        var count = gl.GetProgram(handle, ProgramPropertyARB.ActiveUniformBlocks);
        for (uint i = 0; i < count; i++)
        {
            gl.GetActiveUniformBlockName(handle, i, 64, out _, out string name);
            // The constructor has given these two their fixed places.
            if (name is "Bones" or "Scene") continue;
            // The place follows the block's index among all blocks, so the shared ones leave gaps:
            // index 2 goes to FirstBlock + 2, whatever 0 and 1 are.
            gl.UniformBlockBinding(handle, i, FirstBlock + i);
            found.Add((FirstBlock + i, PropertyId.Of(name)));
        }
        return [.. found];
    }

    /// <summary>
    /// The first that has the texture wins: the source, the block, the material, the global ones,
    /// the default of the property, and black at last. The source counts for the shader's main
    /// texture alone; a shader without one ignores it.
    /// </summary>
    private Texture FindTexture(int id, ShaderProperty? property, Material material, PropertyBlock? overrides, Texture? source) =>
        (id == shader.Main?.Id ? source : null) ?? overrides?.GetTexture(id) ?? material.Properties.GetTexture(id) ??
        Material.Globals.GetTexture(id) ?? property?.DefaultTexture ?? Texture.Black;

    private void SetTexture(Slot slot, Texture texture)
    {
        // First the unit: bringing a texture up to date binds it as well.
        Gpu.Gl.ActiveTexture(TextureUnit.Texture0 + slot.TextureUnit);
        var isArray = slot.Type == UniformType.Sampler2DArray;
        // An array sampler cannot read a plain texture, so anything without several layers is
        // replaced by empty ones.
        if (isArray && texture is not RenderTexture { Layers: > 1 }) texture = RenderTexture.EmptyLayers;
        var handle = GpuTextures.Use(texture);
        var kind = isArray ? TextureTarget.Texture2DArray : TextureTarget.Texture2D;
        Gpu.Gl.BindTexture(kind, handle);
        SetSampler(slot.TextureUnit, 0);
        // How a texture is decoded stays with the texture, so it is switched when this shader
        // wants it otherwise than the last reader. That works on the bound texture, so it comes
        // after binding. Linear textures are left alone.
        if (texture.IsReadAsDisplay != shader.IsDisplaySpace && !texture.IsLinear) GpuTextures.SetDecoding(texture, kind, shader.IsDisplaySpace);
    }

    /// <summary>
    /// Both kinds read the same texture. A sampler object overrides the texture's own settings, and
    /// that is how _ShadowDepths gets at the depths while the other sampler compares.
    /// </summary>
    private static void SetShadows(Slot slot)
    {
        Gpu.Gl.ActiveTexture(TextureUnit.Texture0 + slot.TextureUnit);
        Gpu.Gl.BindTexture(TextureTarget.Texture2DArray, ShadowMap.Texture);
        SetSampler(slot.TextureUnit, slot.Source == Source.ShadowDepths ? ShadowMap.DepthSampler : 0);
    }

    // A sampler stays with its unit, whatever texture comes next.
    private static void SetSampler(int unit, uint sampler)
    {
        // Saves a call in the usual case, in which no sampler is wanted and none is bound.
        if (sampler == 0 && !hasSampler[unit]) return;
        hasSampler[unit] = sampler != 0;
        Gpu.Gl.BindSampler((uint)unit, sampler);
    }

    /// <summary>
    /// The block goes before the material, and that before the global ones. When none has the
    /// matrix, the program keeps the one it was last given.
    /// </summary>
    private static unsafe void SetMatrix(Slot slot, Material material, PropertyBlock? overrides)
    {
        if (overrides?.TryGetMatrix(slot.Id, out var matrix) == true || material.Properties.TryGetMatrix(slot.Id, out matrix) ||
            Material.Globals.TryGetMatrix(slot.Id, out matrix))
            Gpu.Gl.UniformMatrix4(slot.Location, 1, false, (float*)&matrix);
    }

    /// <summary>
    /// Looks in the block, the material and the global values. If none has it, the default of a
    /// property is taken; without a property a transform becomes scale 1 and offset 0, and the rest
    /// zero.
    /// </summary>
    private void SetValue(Slot slot, Material material, PropertyBlock? overrides)
    {
        var gl = Gpu.Gl;
        if (overrides?.TryGetValue(slot.Id, out var value) != true && !material.Properties.TryGetValue(slot.Id, out value) &&
            !Material.Globals.TryGetValue(slot.Id, out value))
        {
            // A shadow is drawn with the thing's material, whose own shader knows its defaults best.
            if ((material.Shader == shader ? slot.Property : material.Shader.Property(slot.Id) ?? slot.Property) is { } property) value = property.Default;
            else value = slot.Source == Source.Transform ? new(1, 1, 0, 0) : Vector4.Zero;
        }
        // Colours are kept as display colours, defaults too, while most of the arithmetic in a
        // shader that is not in display space is on light.
        if (slot.Property?.Type == PropertyType.Color && !shader.IsDisplaySpace) value = new Color(value.X, value.Y, value.Z, value.W).ToLinear().ToVector4();
        switch (slot.Type)
        {
            case UniformType.Float: gl.Uniform1(slot.Location, value.X); break;
            // Numbers are stored as floats; the cast cuts the fraction off, so 2.7 becomes 2.
            case UniformType.Int or UniformType.Bool: gl.Uniform1(slot.Location, (int)value.X); break;
            case UniformType.FloatVec2: gl.Uniform2(slot.Location, value.X, value.Y); break;
            case UniformType.FloatVec3: gl.Uniform3(slot.Location, value.X, value.Y, value.Z); break;
            case UniformType.FloatVec4: gl.Uniform4(slot.Location, value); break;
        }
    }
}

/// <summary>
/// Keeps the compiled programs with their passes, and remembers the state that was set last.
/// </summary>
internal static class GpuPrograms
{
    /// <summary>
    /// All that SetState depends on. The default has no pass, which equals no real one, so the next
    /// call sets everything.
    /// </summary>
    private static (ShaderPass? Pass, bool Encodes, int Channels) lastState;

    /// <summary>Draws into depth and stencil alone, whatever the pass wants.</summary>
    public static bool HidesColor { get; set; }

    /// <summary>The program of a pass for the keywords that the defines set.</summary>
    public static GpuProgram Get(Shader shader, ShaderPass pass, string defines, bool isSkinned)
    {
        // The two switches are part of the key because they add defines below; the same pass can
        // have programs with and without them.
        var key = (defines, isSkinned, SetsShadeApart);
        // A program of an earlier device is of no use, and the new one takes its place under the
        // same key.
        if (pass.Programs.TryGetValue(key, out var program) && program.Generation == Gpu.Generation) return program;
        if (isSkinned) defines += "#define SKINNED\n";
        if (SetsShadeApart) defines += "#define SHADE_APART\n";
        return pass.Programs[key] = new(shader, pass, defines);
    }

    /// <summary>Draws into the two pictures of <see cref="LightAndShade"/>.</summary>
    public static bool SetsShadeApart { get; set; }

    /// <summary>Sets blending, culling and depth as the pass wants them.</summary>
    public static void SetState(Material material, ShaderPass pass)
    {
        // The card encodes light as display values while writing. That must not happen when the
        // shader puts out display values already, or when the target stores plain numbers.
        var encodes = !material.Shader.IsDisplaySpace && !GpuTargets.Current.IsLinear;
        // A pass without a mask property writes all four channels, which is 15; else the material
        // has the number.
        var channels = HidesColor ? 0 : pass.ChannelMask == 0 ? 15 : material.GetInt(pass.ChannelMask);
        // Material and target matter through encodes and channels alone; everything else below
        // follows from the pass.
        if ((pass, encodes, channels) == lastState) return;
        lastState = (pass, encodes, channels);
        var gl = Gpu.Gl;
        Switch(EnableCap.FramebufferSrgb, encodes);
        Switch(EnableCap.SampleAlphaToCoverage, pass.IsCoverage);
        // What coverage has cut out is solid where it remains, also in pictures with a clear background.
        Switch(EnableCap.SampleAlphaToOne, pass.IsCoverage);
        // From the highest bit on red, green, blue and alpha: 14 writes the colour and leaves
        // alpha as it is.
        gl.ColorMask((channels & 8) != 0, (channels & 4) != 0, (channels & 2) != 0, (channels & 1) != 0);
        Switch(EnableCap.Blend, pass.Blend != BlendMode.Opaque);
        if (pass.Blend != BlendMode.Opaque)
        {
            var (source, target) = pass.Blend switch
            {
                BlendMode.Alpha => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
                BlendMode.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
                BlendMode.Screen => (BlendingFactor.OneMinusDstColor, BlendingFactor.One),
                BlendMode.Additive => (BlendingFactor.SrcAlpha, BlendingFactor.One),
                _ => (BlendingFactor.DstColor, BlendingFactor.Zero),
            };
            // Alpha adds up as coverage whatever the colours do: 0.5 over 0.5 gives 0.5 + 0.5 *
            // 0.5 = 0.75.
            gl.BlendFuncSeparate(source, target, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        Switch(EnableCap.CullFace, pass.Cull != CullMode.None);
        if (pass.Cull != CullMode.None) gl.CullFace(pass.Cull == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
        Switch(EnableCap.DepthTest, pass.TestsDepth);
        // Equal depth passes, so a further pass over the same triangles is not hidden by the
        // first.
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(pass.WritesDepth);

        void Switch(EnableCap what, bool isOn)
        {
            if (isOn) gl.Enable(what);
            else gl.Disable(what);
        }
    }

    /// <summary>Has the next pass set everything, after other code changed the card's state.</summary>
    public static void ForgetState() => lastState = default;
}
