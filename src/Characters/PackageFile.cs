/*
 * Saves a character package to a binary stream and builds it again from one. Write and Read are
 * mirror images: beyond the mark at the start, the stream holds no field names or tags, so a value
 * added, dropped or moved in one must be treated likewise in the other. The small helpers come in
 * pairs for the same reason, with lists preceded by their count and optional things by a flag or
 * an empty value. Textures, shaders, the idle animator and extras are stored by name only, and
 * Read looks them up again, mostly through the functions its caller gives.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>
/// Writes and reads packages. A package is one file of plain values in a fixed order; its textures are pictures
/// beside it, by their names, so that packages can share them.
/// </summary>
public static class PackageFile
{
    /// <summary>
    /// BinaryWriter puts the lowest byte first, so 0x4D, the "M", opens the file. Nothing else
    /// tells which layout follows, so a changed layout needs another mark, or older files would be
    /// read out of step.
    /// </summary>
    private const uint Mark = 0x3250584D; // "MXP2"

    public static void Write(Stream stream, CharacterPackage package)
    {
        // The stream stays open and belongs to the caller, unlike in Read.
        using var file = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        file.Write(Mark);
        file.Write(package.Name);
        // Sorted, and by ordinal, so that the same facts give the same bytes whatever order they
        // come in and whatever the culture is.
        WriteAll(file, package.Facts.OrderBy(fact => fact.Key, StringComparer.Ordinal), fact =>
        {
            file.Write(fact.Key);
            file.Write(fact.Value);
        });
        WriteAll(file, package.Extras, extra => file.Write(extra.Name));
        // Materials go before overlays and slots, which name them: Read can only look among those
        // it has already read.
        WriteAll(file, package.Materials, material => WriteMaterial(file, material));
        WriteAll(file, package.Overlays, overlay =>
        {
            file.Write(overlay.Name);
            file.Write(overlay.Material.Name);
            WriteAll(file, overlay.Textures, texture => WriteTexture(file, texture));
            file.Write(overlay.Tint.HasValue);
            if (overlay.Tint is { } tint) WriteValue(file, tint.ToVector4());
        });
        WriteAll(file, package.Slots, slot =>
        {
            file.Write(slot.Name);
            file.Write(slot.Material.Name);
            // The flag tells Read whether a mesh follows; a slot may have none.
            file.Write(slot.MeshData != null);
            if (slot.MeshData != null) WriteMesh(file, slot.MeshData);
        });
        // The idle animator's name sits inside this block, so it is stored only along with a race.
        file.Write(package.Race != null);
        if (package.Race is { } race)
        {
            file.Write(race.Name);
            WriteAll(file, race.TPose.Bones, bone =>
            {
                file.Write(bone.Name);
                // No parent becomes an empty string, which Read turns back into null.
                file.Write(bone.Parent ?? "");
                WriteValue(file, (bone.Position, bone.Rotation, bone.Scale));
            });
            WriteAll(file, race.TPose.Human.Bones, bone =>
            {
                file.Write((int)bone.Part);
                file.Write(bone.BoneName);
            });
            WriteEntries(file, race.BaseRecipe.Entries);
            file.Write(package.IdleAnimator?.Name ?? "");
        }
        // There is no flag for DNA: a missing one is written as a list of no entries, and Read
        // makes null of such a list.
        WriteAll(file, package.Dna?.Entries ?? [], entry =>
        {
            file.Write(entry.Name);
            file.Write(entry.Neutral);
            WriteAll(file, entry.Effects, effect => WriteEffect(file, effect));
        });
        file.Write(package.Recipe != null);
        // Without a recipe the file ends here, so anything new that each package should have must
        // be written before this point.
        if (package.Recipe is not { } recipe) return;
        file.Write(recipe.WardrobeSlot);
        WriteEntries(file, recipe.Entries);
        WriteAll(file, recipe.SuppressedSlots, file.Write);
        WriteAll(file, recipe.Hides, hide =>
        {
            file.Write(hide.Slot);
            // A set has no order to rely on; sorting gives equal sets equal bytes.
            file.WriteArray(hide.Triangles.Order().ToArray());
        });
    }

    /// <summary>Reads on the calling thread, a pool thread at best. The functions give what it uses by its name.</summary>
    /// <exception cref="InvalidDataException">The file is no package, or a part of one.</exception>
    public static CharacterPackage Read(Stream stream, Func<string, bool, Texture?> findTexture, Func<string, AnimatorController>? findIdle = null,
        Func<string, DataAsset>? findExtra = null)
    {
        // Disposing the reader closes the stream as well, so the caller can't go on with it.
        using var file = new BinaryReader(stream);
        try
        {
            if (file.ReadUInt32() != Mark) throw new InvalidDataException("This is no character package.");
            var name = file.ReadString();
            // A key that comes twice makes ToDictionary throw an ArgumentException, which the
            // catch below reports as a damaged package.
            var facts = ReadAll(file, () => (Key: file.ReadString(), Value: file.ReadString())).ToDictionary(fact => fact.Key, fact => fact.Value);
            var extras = ReadAll(file, file.ReadString);
            var materials = ReadAll(file, () => ReadMaterial(file, findTexture));
            // Takes the first material of exactly that name. A missing one ends the reading, so no
            // overlay or slot is left without a material.
            PackageMaterial Material(string wanted) =>
                materials.FirstOrDefault(material => material.Name == wanted) ?? throw new InvalidDataException($"The material {wanted} is missing.");
            // Initialisers run from top to bottom, so the order of these lines is the order of the
            // bytes. Swapping two of them would put everything after them out of step. The same
            // holds for the other initialisers here that read. The tint is read only if its flag
            // is true, because && stops at false.
            var overlays = ReadAll(file, () => new OverlayDataAsset
            {
                Name = file.ReadString(),
                Material = Material(file.ReadString()),
                Textures = ReadAll(file, () => ReadTexture(file, findTexture)),
                Tint = file.ReadBoolean() && ReadValue<Vector4>(file) is var tint ? new Color(tint.X, tint.Y, tint.Z, tint.W) : null,
            });
            // A mesh is checked as soon as it is read, since MeshAssembler uses its corner and
            // bone numbers as indices without a check of its own.
            var slots = ReadAll(file, () => new SlotDataAsset
            {
                Name = file.ReadString(),
                Material = Material(file.ReadString()),
                MeshData = !file.ReadBoolean() ? null : ReadMesh(file) is { IsWhole: true } mesh ? mesh
                    : throw new InvalidDataException("A mesh lacks corners or bones."),
            });
            Race? race = null;
            AnimatorController? idle = null;
            if (file.ReadBoolean())
            {
                var raceName = file.ReadString();
                // Pose and recipe have no names in the file; they are made from the race's name,
                // so a race "Elf" gets "Elf_TPose" and "Elf_Recipe".
                race = new()
                {
                    Name = raceName,
                    TPose = new()
                    {
                        Name = raceName + "_TPose",
                        Bones = ReadAll(file, () =>
                        {
                            var (bone, parent) = (file.ReadString(), file.ReadString());
                            var (position, rotation, scale) = ReadValue<(Vector3, Quaternion, Vector3)>(file);
                            return new PoseBone(bone, parent.Length > 0 ? parent : null, position, rotation, scale);
                        }),
                        Human = new(ReadAll(file, () => new HumanBoneEntry((HumanBone)file.ReadInt32(), file.ReadString()))),
                    },
                    BaseRecipe = new() { Name = raceName + "_Recipe", Entries = ReadEntries(file) },
                };
                // The name is read even if there is no findIdle, or the DNA would start at the
                // wrong byte.
                if (file.ReadString() is { Length: > 0 } idleName) idle = findIdle?.Invoke(idleName);
            }
            var dna = ReadAll(file, () =>
            {
                // The neutral value is stored before the effects but comes after them in the
                // constructor, so it has to be read ahead here.
                var (entry, neutral) = (file.ReadString(), file.ReadSingle());
                return new DnaEntry(entry, ReadAll(file, () => ReadEffect(file)), neutral);
            });
            // Of all these only Recipe still reads from the file, and it is the last thing in it.
            // Without findExtra the names of the extras are dropped.
            return new()
            {
                Name = name,
                Facts = facts,
                Extras = findExtra == null ? [] : [.. extras.Select(findExtra)],
                Materials = materials,
                Overlays = overlays,
                Slots = slots,
                Race = race,
                IdleAnimator = idle,
                Dna = dna.Length > 0 ? new() { Name = name + "_Dna", Entries = dna } : null,
                Recipe = file.ReadBoolean() ? new()
                {
                    Name = name + "_Recipe",
                    WardrobeSlot = file.ReadString(),
                    Entries = ReadEntries(file),
                    SuppressedSlots = ReadAll(file, file.ReadString),
                    Hides = ReadAll(file, () => new HiddenTriangles(file.ReadString(), file.ReadArray<int>().ToHashSet())),
                } : null,
            };
        }
        catch (Exception exception) when (exception is EndOfStreamException or ArgumentException or FormatException)
        {
            // Callers need to expect only one type for a file cut short, a malformed string length
            // or a doubled key. The InvalidDataExceptions thrown above pass by unchanged, while an
            // ArgumentException from one of the find functions ends up here too.
            throw new InvalidDataException("The character package is damaged.", exception);
        }
    }

    /// <summary>
    /// Stores the shader's name and the template's values under property names. Properties other
    /// than textures are all stored as four floats, whatever their type, and textures only where
    /// one is set.
    /// </summary>
    private static void WriteMaterial(BinaryWriter file, PackageMaterial material)
    {
        file.Write(material.Name);
        file.Write(material.Template.Shader.Name);
        file.Write(material.Template.Queue);
        WriteAll(file, material.TextureProperties, file.Write);
        var properties = material.Template.Shader.Properties;
        WriteAll(file, properties.Where(property => property.Type != PropertyType.Texture).ToArray(), property =>
        {
            file.Write(property.Name);
            WriteValue(file, material.Template.GetVector(property.Id));
        });
        WriteAll(file,
            properties.Where(property => property.Type == PropertyType.Texture && material.Template.GetTexture(property.Id) != null).ToArray(), property =>
            {
                file.Write(property.Name);
                WriteTexture(file, material.Template.GetTexture(property.Id));
            });
    }

    private static PackageMaterial ReadMaterial(BinaryReader file, Func<string, bool, Texture?> findTexture)
    {
        var name = file.ReadString();
        var shader = file.ReadString();
        // The constructor's argument is evaluated before the initialiser, so the queue is read
        // after the shader's name, as it was written. An unknown shader ends the reading.
        var template = new Material(Shader.Find(shader) ?? throw new InvalidDataException($"There is no shader {shader}."))
        {
            Name = name, Queue = file.ReadInt32(),
        };
        var textureProperties = ReadAll(file, file.ReadString);
        foreach (var (property, value) in ReadAll(file, () => (file.ReadString(), ReadValue<Vector4>(file)))) template.SetVector(property, value);
        // A texture that findTexture doesn't find is handed on as null.
        foreach (var (property, texture) in ReadAll(file, () => (file.ReadString(), ReadTexture(file, findTexture)))) template.SetTexture(property, texture);
        return new() { Name = name, Template = template, TextureProperties = textureProperties };
    }

    /// <summary>
    /// No texture is an empty name and false, so that both values are there in every case.
    /// </summary>
    private static void WriteTexture(BinaryWriter file, Texture? texture)
    {
        file.Write(texture?.Name ?? "");
        file.Write(texture?.IsLinear ?? false);
    }

    private static Texture? ReadTexture(BinaryReader file, Func<string, bool, Texture?> findTexture)
    {
        // Both values are read before the name is judged, or the unused flag would be taken for
        // the start of the next value.
        var (name, isLinear) = (file.ReadString(), file.ReadBoolean());
        return name.Length > 0 ? findTexture(name, isLinear) : null;
    }

    /// <summary>
    /// Nothing is checked here: lists that don't fit each other are written as they are, and Read
    /// then refuses the file.
    /// </summary>
    private static void WriteMesh(BinaryWriter file, MeshData mesh)
    {
        file.WriteArray(mesh.Vertices);
        file.WriteArray(mesh.Normals);
        file.WriteArray(mesh.Tangents);
        file.WriteArray(mesh.Uv0);
        file.WriteArray(mesh.Colors);
        WriteAll(file, mesh.Submeshes, triangles => file.WriteArray(triangles));
        WriteAll(file, mesh.Bones, bone =>
        {
            file.Write(bone.Name);
            file.Write(bone.Parent ?? "");
            WriteValue(file, (bone.Position, bone.Rotation, bone.Scale));
            WriteValue(file, bone.BindPose);
        });
        file.WriteArray(mesh.Weights);
        WriteAll(file, mesh.BlendShapes, shape =>
        {
            file.Write(shape.Name);
            file.WriteArray(shape.Vertices);
            file.WriteArray(shape.Positions);
            // Missing normals become an empty array, which ReadMesh turns back into null, so that
            // MeshAssembler can tell that the shape has none.
            file.WriteArray(shape.Normals ?? []);
        });
    }

    /// <summary>
    /// Gives the mesh unchecked; the caller asks IsWhole.
    /// </summary>
    private static MeshData ReadMesh(BinaryReader file) => new()
    {
        Vertices = file.ReadArray<Vector3>(),
        Normals = file.ReadArray<Vector3>(),
        Tangents = file.ReadArray<Vector4>(),
        Uv0 = file.ReadArray<Vector2>(),
        Colors = file.ReadArray<uint>(),
        Submeshes = ReadAll(file, () => file.ReadArray<int>()),
        Bones = ReadAll(file, () =>
        {
            var (name, parent) = (file.ReadString(), file.ReadString());
            var (position, rotation, scale) = ReadValue<(Vector3, Quaternion, Vector3)>(file);
            return new MeshBone(name, parent.Length > 0 ? parent : null, position, rotation, scale, ReadValue<Matrix4x4>(file));
        }),
        Weights = file.ReadArray<BoneWeight>(),
        BlendShapes = [.. ReadAll(file, () =>
        {
            var (name, vertices, positions, normals) = (file.ReadString(), file.ReadArray<int>(), file.ReadArray<Vector3>(), file.ReadArray<Vector3>());
            return new BlendShape(name, vertices, positions, normals.Length > 0 ? normals : null);
        })],
    };

    /// <summary>
    /// Both kinds of effect have the same layout: a flag, a name and two vectors. A shape's amount
    /// of 0.3 becomes (0.3, 0.3, 0.3) and a zero vector; a bone has its scale and then its offset.
    /// A third kind would fail at the cast to BoneEffect, so it needs a layout that ReadEffect can
    /// tell apart.
    /// </summary>
    private static void WriteEffect(BinaryWriter file, DnaEffect effect)
    {
        var shape = effect as ShapeEffect;
        file.Write(shape != null);
        file.Write(shape?.BlendShape ?? ((BoneEffect)effect).Bone);
        WriteValue(file, shape != null ? (new Vector3(shape.Amount), Vector3.Zero) : (((BoneEffect)effect).Scale, ((BoneEffect)effect).Offset));
    }

    private static DnaEffect ReadEffect(BinaryReader file)
    {
        var (isShape, name, (first, second)) = (file.ReadBoolean(), file.ReadString(), ReadValue<(Vector3, Vector3)>(file));
        // The amount is the same in all three places, so X is enough.
        return isShape ? new ShapeEffect(name, first.X) : new BoneEffect(name, first, second);
    }

    /// <summary>
    /// Serves both the race's base recipe and the package's own; overlays are stored by name.
    /// </summary>
    private static void WriteEntries(BinaryWriter file, RecipeEntry[] entries) => WriteAll(file, entries, entry =>
    {
        file.Write(entry.Slot);
        WriteAll(file, entry.Overlays, file.Write);
    });

    private static RecipeEntry[] ReadEntries(BinaryReader file) =>
        ReadAll(file, () => new RecipeEntry(file.ReadString(), ReadAll(file, file.ReadString)));

    /// <summary>
    /// The count has to come before the items, so a lazy sequence is run once into an array first.
    /// </summary>
    private static void WriteAll<T>(BinaryWriter file, IEnumerable<T> items, Action<T> write)
    {
        T[] all = [.. items];
        file.Write(all.Length);
        foreach (var item in all) write(item);
    }

    /// <summary>
    /// Calls read once for each item, in order. It must take exactly the bytes that the matching
    /// write put there, as nothing marks where an item ends.
    /// </summary>
    private static T[] ReadAll<T>(BinaryReader file, Func<T> read)
    {
        var items = new T[file.ReadCount()];
        for (var i = 0; i < items.Length; i++) items[i] = read();
        return items;
    }

    /// <summary>
    /// Writes the value's bytes as they lie in memory, without a length. The layout of T is thus
    /// part of the format, and ReadValue must be called with the very same T, tuples included.
    /// </summary>
    private static void WriteValue<T>(BinaryWriter file, T value) where T : unmanaged => file.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(ref value)));

    private static T ReadValue<T>(BinaryReader file) where T : unmanaged
    {
        T value = default;
        // Reading past the reader works because BinaryReader doesn't read ahead for strings and
        // numbers. Too few bytes raise an EndOfStreamException, which Read reports as a damaged
        // package.
        file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref value)));
        return value;
    }
}
