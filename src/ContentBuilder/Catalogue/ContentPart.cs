/*
 * Collects the assets of one part of the content and writes them to a folder with a catalogue.
 * Each asset goes into one dictionary under its name; what it uses is entered first through the
 * Use methods, so that its entry can list its direct dependencies. Settings, materials and
 * templates become JSON at once, but the bytes of the files are made only when Write runs, in
 * parallel. So everything must be added before Write, and packages, textures, meshes and clips
 * must stay as they are until then.
 */
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Moxaris.Characters;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Objects;
using Moxaris.Models;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>
/// One part of the content tree, such as "static", with its catalogue. The name of an asset is its address; whatever an asset
/// uses is put in with it.
/// </summary>
internal sealed class ContentPart(string root, string kind)
{
    /// <summary>
    /// The key is the asset's name, so names must be unique across all types. Add throws on a name
    /// that is taken, whereas the Use methods take it for the same asset and keep the first.
    /// </summary>
    private readonly Dictionary<string, (CatalogEntry Entry, string File, Func<byte[]> Make)> assets = [];

    /// <summary>How a body stands is put in elsewhere, with the other movements.</summary>
    public void Add(CharacterPackage package, string type, params string[] labels) =>
        Add(package.Name, type, package.Name + ".package", labels,
            [.. package.Textures.Select(Use), .. package.Extras.Select(Use), .. package.IdleAnimator is { } idle ? [idle.Name] : (string[])[]], () =>
        {
            // One lost point would make everyone who wears this invisible.
            if (package.Slots.Select(slot => slot.MeshData).OfType<MeshData>()
                .Any(mesh => !mesh.BlendShapes.SelectMany(shape => shape.Positions).Concat(mesh.Vertices).All(place => float.IsFinite(place.LengthSquared()))))
                throw new InvalidOperationException($"{package.Name} has points without a place.");
            using var file = new MemoryStream();
            PackageFile.Write(file, package);
            return file.ToArray();
        });

    public void Add(AnimationClip clip) => Add(clip.Name, nameof(AnimationClip), clip.Name + ".clip", [], [], () =>
    {
        using var file = new MemoryStream();
        ClipFile.Write(clip, file);
        return file.ToArray();
    });

    /// <summary>
    /// Settings with labels must be added before anything uses them: Use would enter them without
    /// labels, and this call would then throw.
    /// </summary>
    public void Add(DataAsset settings, params string[] labels)
    {
        // Writes each asset as its name and remembers that name, so the list of dependencies is
        // complete only after the serialising below.
        var used = new AssetNames(this);
        var json = JsonConvert.SerializeObject(settings, new JsonSerializerSettings
        {
            ContractResolver = new OwnMembers(),
            NullValueHandling = NullValueHandling.Ignore,
            Converters = { used, new JsonColorConverter(), new JsonVector2Converter(), new JsonVector3Converter() },
            SerializationBinder = new OwnClasses(),
        });
        Add(settings.Name, settings.GetType().Name, settings.Name + ".json", labels, [.. used.Found], () => Encoding.UTF8.GetBytes(json));
    }

    /// <summary>The setups of shaders, by which loaded materials find them again.</summary>
    public void AddSetups(IEnumerable<Shader> shaders)
    {
        // A shader given twice would bring the same name twice, which Add refuses. The material
        // has a suffix for the same reason, being an asset beside its container.
        foreach (var shader in shaders.Distinct())
            Add(new ShadersContainer
            {
                Name = ShadersContainer.KeyOf(shader),
                AssetId = ShadersContainer.KeyOf(shader),
                Material = new(shader) { Name = ShadersContainer.KeyOf(shader) + "_material" },
            });
    }

    /// <summary>A picture that is asked for by its labels.</summary>
    public void AddPicture(Texture picture, params string[] labels) =>
        Add(picture.Name, nameof(Sprite), picture.Name + ".png", labels, [], () => ImageCodec.EncodePng(picture));

    /// <summary>A texture that materials are given by its labels.</summary>
    public void AddTexture(Texture texture, params string[] labels) =>
        Add(texture.Name, nameof(Texture), texture.Name + ".png", labels, [], () => ImageCodec.EncodePng(texture));

    /// <summary>How settings name an asset without loading it.</summary>
    public static AssetReference Reference(string address) => new(IdOf(address));

    /// <summary>Writes the files side by side, then what lists them. Files of assets that are gone are deleted.</summary>
    /// <param name="keepsOthers">Assets of an earlier build stay where this one has none of their names.</param>
    public void Write(bool keepsOthers = false)
    {
        var folder = Directory.CreateDirectory(Path.Combine(root, AssetCatalogs.Platform, kind)).FullName;
        // AsOrdered keeps the hashes in the order of the assets, whichever thread ends first;
        // otherwise the version could change between equal builds. If an asset cannot be made,
        // this throws before the catalogue is written.
        var written = assets.Values.AsParallel().AsOrdered().Select(asset =>
        {
            var bytes = asset.Make();
            File.WriteAllBytes(Path.Combine(folder, asset.File), bytes);
            return SHA256.HashData(bytes);
        }).ToArray();
        var list = Path.Combine(folder, "catalog_moxaris.json");
        // An asset of this build wins over an earlier one of the same name; without an earlier
        // catalogue there is nothing to keep.
        CatalogEntry[] others = keepsOthers && File.Exists(list)
            ? [.. CatalogFile.Parse(File.ReadAllText(list)).Entries.Where(entry => !assets.ContainsKey(entry.Address))]
            : [];
        var catalogue = new CatalogFile { Entries = [.. assets.Values.Select(asset => asset.Entry), .. others] }.ToJson();
        File.WriteAllText(list, catalogue);
        // The same content has the same version, whenever it was built.
        var version = Convert.ToHexStringLower(SHA256.HashData([.. written.SelectMany(hash => hash), .. Encoding.UTF8.GetBytes(catalogue)]))[..12];
        // The field timestamp holds the version, twelve hexadecimal digits, and no time.
        File.WriteAllText(Path.Combine(folder, "build-info.json"), JsonConvert.SerializeObject(
            new { timestamp = version, catalogFileName = "catalog_moxaris.json", catalogFileNames = new[] { "catalog_moxaris.json" } }));
        // Kept assets still need their files, which the set below does not know.
        if (keepsOthers) return;
        var known = assets.Values.Select(asset => asset.File).Append("catalog_moxaris.json").Append("build-info.json").ToHashSet();
        foreach (var file in Directory.EnumerateFiles(folder))
            if (!known.Contains(Path.GetFileName(file))) File.Delete(file);
    }

    /// <summary>
    /// Depends on the address alone, not on the content. So Reference can name an asset that has
    /// not been added, and renaming an asset changes its id.
    /// </summary>
    private static string IdOf(string address) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(address)));

    /// <summary>
    /// A texture that was added before, say as a picture, keeps its type and labels. Only a new one
    /// is entered here, linear ones under a type of their own.
    /// </summary>
    private string Use(Texture texture)
    {
        if (!assets.ContainsKey(texture.Name))
            Add(texture.Name, texture.IsLinear ? "LinearTexture" : nameof(Texture), texture.Name + ".png", [], [], () => ImageCodec.EncodePng(texture));
        return texture.Name;
    }

    private string Use(DataAsset settings)
    {
        if (!assets.ContainsKey(settings.Name)) Add(settings);
        return settings.Name;
    }

    private string Use(AnimationClip clip)
    {
        if (!assets.ContainsKey(clip.Name)) Add(clip);
        return clip.Name;
    }

    private string Use(Mesh mesh)
    {
        if (!assets.ContainsKey(mesh.Name))
        {
            Add(mesh.Name, nameof(Mesh), mesh.Name + ".mesh", [], [], () =>
            {
                using var file = new MemoryStream();
                MeshFile.Write(mesh, file);
                return file.ToArray();
            });
        }
        return mesh.Name;
    }

    private string Use(Template template)
    {
        if (!assets.ContainsKey(template.Name))
        {
            var used = new AssetNames(this);
            var json = TemplateFile.Write(template, used);
            Add(template.Name, nameof(Template), template.Name + ".template", [], [.. used.Found], () => Encoding.UTF8.GetBytes(json));
        }
        return template.Name;
    }

    private string Use(Material material)
    {
        if (!assets.ContainsKey(material.Name))
        {
            var json = MaterialFile.Write(material);
            Add(material.Name, nameof(Material), material.Name + ".material", [],
                [.. MaterialFile.Textures(material).Select(texture => Use(texture.Texture))], () => Encoding.UTF8.GetBytes(json));
        }
        return material.Name;
    }

    /// <summary>
    /// The double braces leave {BaseUrl} in the path as plain text, as in
    /// {BaseUrl}/platform/static/hat.png. An asset may be named twice in what is used; the entry
    /// lists it once.
    /// </summary>
    private void Add(string address, string type, string file, string[] labels, string[] uses, Func<byte[]> make) => assets.Add(address, (new()
    {
        Address = address,
        Id = IdOf(address),
        Labels = labels,
        Type = type,
        Path = $"{{BaseUrl}}/{AssetCatalogs.Platform}/{kind}/{file}",
        Deps = [.. uses.Distinct()],
    }, file, make));

    /// <summary>Everything but what all engine objects have.</summary>
    private sealed class OwnMembers : CamelCasePropertyNamesContractResolver
    {
        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);
            // Leaves out what EngineObject itself declares and what cannot be set, such as
            // computed values.
            if (member.DeclaringType == typeof(EngineObject) || !property.Writable) property.Ignored = true;
            return property;
        }
    }

    private sealed class AssetNames(ContentPart part) : JsonConverter
    {
        public List<string> Found { get; } = [];

        public override bool CanRead => false;

        /// <summary>
        /// Settings are excluded because the root of the JSON is one: WriteJson has no case for it
        /// and would throw. Settings within settings are therefore written out in place.
        /// </summary>
        public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(EngineObject)) && !type.IsAssignableTo(typeof(DataAsset));

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
        {
            if (value is Shader shader)
            {
                // A shader is not stored as a file of its own, so its name is written but not
                // counted as a dependency.
                writer.WriteValue(shader.Name);
                return;
            }
            Found.Add(value switch
            {
                Texture texture => part.Use(texture),
                Material material => part.Use(material),
                Mesh mesh => part.Use(mesh),
                Template template => part.Use(template),
                AnimationClip clip => part.Use(clip),
                _ => throw new JsonSerializationException($"{value} is no asset."),
            });
            writer.WriteValue(Found[^1]);
        }

        /// <summary>
        /// CanRead is false, so the serializer does not come here; the base class demands the
        /// method.
        /// </summary>
        public override object ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer) => throw new NotSupportedException();
    }
}
