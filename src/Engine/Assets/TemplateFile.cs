/*
 * Turns a template's node tree into JSON and back, through the private Part records that mirror
 * it. Write walks the tree from its root and stores, for each component, the fields that
 * DeepCopy.AuthoredFields lists. Read parses the Part tree first, then gives the template a
 * callback by which Fill rebuilds nodes, components and children. Both ways take field names from
 * NameOf and converters from Serializer, so a change to either must suit files already written.
 */
using System.Numerics;
using System.Reflection;
using System.Text;
using Moxaris.Engine.Json;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Engine.Assets;

/// <summary>
/// Templates as JSON: the tree of their nodes, and what copies take over of each component, under the full name of its class. An asset
/// stands there by its address. No component can name other parts of the tree.
/// </summary>
public static class TemplateFile
{
    /// <param name="addresses">Writes assets as their addresses.</param>
    public static string Write(Template template, JsonConverter addresses)
    {
        var serializer = Serializer(addresses);
        // Needs no serializer of its own: Part's vectors name their converters, and the members
        // are already tokens.
        return JsonConvert.SerializeObject(Describe(template.Root));

        // Components are keyed by class, so a node with two of the same class makes ToDictionary
        // throw.
        Part Describe(Node node) => new()
        {
            Name = node.Name,
            Layer = node.Layer,
            IsActive = node.IsActive,
            Position = node.LocalPosition,
            Turn = node.LocalEuler,
            Scale = node.LocalScale,
            Components = node.Components.ToDictionary(component => component.GetType().FullName!, Members),
            Children = [.. node.Children.Select(Describe)],
        };

        // A field named <Body>k__BackingField is stored as "Body", one named weights as it is.
        Dictionary<string, JToken?> Members(Component component) => DeepCopy.AuthoredFields(component.GetType())
            .ToDictionary(NameOf, field => field.GetValue(component) is { } value ? JToken.FromObject(value, serializer) : null);
    }

    internal static async Task<Template> Read(AssetSource source)
    {
        var serializer = Serializer(new DataAssetReader.AssetConverter(source));
        // An empty text or a bare null parses to null, and is refused here.
        var part = await Task.Run(() => JsonConvert.DeserializeObject<Part>(Encoding.UTF8.GetString(source.Bytes)))
            ?? throw new InvalidDataException($"{source.Name} is empty.");
        // The callback holds on to the parsed parts and the serializer, whose converter looks up
        // addresses in the source while Fill runs.
        var template = new Template(source.Name, root => Fill(root, part, serializer));
        // What is broken fails here, and not where it is first copied.
        _ = template.Root;
        return template;
    }

    private static void Fill(Node node, Part part, JsonSerializer serializer)
    {
        (node.Layer, node.LocalPosition, node.LocalEuler, node.LocalScale) = (part.Layer, part.Position, part.Turn, part.Scale);
        // A member that the file lacks is skipped, so the component keeps the value it was created
        // with.
        foreach (var (name, members) in part.Components)
        {
            var component = node.Add(FindComponent(name));
            foreach (var field in DeepCopy.AuthoredFields(component.GetType()))
                if (members.GetValueOrDefault(NameOf(field)) is { } value) field.SetValue(component, value.ToObject(field.FieldType, serializer));
        }
        // A child gets its name and active state from the constructor, which is why Fill sets
        // neither.
        foreach (var child in part.Children) Fill(new Node(child.Name, node, child.IsActive), child, serializer);
    }

    /// <summary>A field behind a property goes by the property's name.</summary>
    private static string NameOf(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    private static JsonSerializer Serializer(JsonConverter addresses) =>
        JsonSerializer.Create(new() { Converters = { addresses, new JsonColorConverter(), new JsonVector2Converter(), new JsonVector3Converter() } });

    /// <summary>
    /// The initial values stand in for what a file leaves out: without Scale, a node has size one
    /// and not zero.
    /// </summary>
    private sealed class Part
    {
        public string Name { get; init; } = "";

        public int Layer { get; init; }

        public bool IsActive { get; init; } = true;

        [JsonConverter(typeof(JsonVector3Converter))] public Vector3 Position { get; init; }

        /// <summary>In degrees.</summary>
        [JsonConverter(typeof(JsonVector3Converter))] public Vector3 Turn { get; init; }

        [JsonConverter(typeof(JsonVector3Converter))] public Vector3 Scale { get; init; } = Vector3.One;

        public Dictionary<string, Dictionary<string, JToken?>> Components { get; init; } = [];

        public Part[] Children { get; init; } = [];
    }

    /// <summary>
    /// IsSubclassOf is strict, so Component itself is refused, as is an unknown name.
    /// </summary>
    private static Type FindComponent(string name) =>
        OwnClasses.Find(name) is { } type && type.IsSubclassOf(typeof(Component)) ? type : throw new InvalidDataException($"There is no component {name}.");
}
