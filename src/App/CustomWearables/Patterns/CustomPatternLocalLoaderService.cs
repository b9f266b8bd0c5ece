/*
 * Stores each pattern as two files that share a name: a picture in the main folder and a JSON
 * record in PatternData. The picture alone decides whether a pattern exists and is listed.
 * Deleting moves the picture to Deleted, where it can still be loaded, and removes the record.
 * Saving, deleting and reading records report their exceptions and answer null or false. Nothing
 * is known here of other users, so questions about them get empty answers.
 */
using System.Globalization;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Files;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.CustomWearables.Service;

/// <summary>Keeps own patterns on this device: a picture each, and a record beside it.</summary>
public sealed class CustomPatternLocalLoaderService(ImageLoader imageLoader) : ICustomPatternService
{
    // The record has the names of the fields, unlike those in the cloud.
    private static readonly JsonSerializerSettings format = new() { ContractResolver = new FieldNames() };

    private readonly string path = Path.Combine(Folders.Data, "CustomPatterns");

    private string PatternDataPath => Path.Combine(path, "PatternData");

    private string DeletedPath => Path.Combine(path, "Deleted");

    public Task InitializeAsync() => Task.CompletedTask;

    /// <summary>
    /// The name is checked before a path is made of it, so an id that is no valid name counts as
    /// missing.
    /// </summary>
    public Task<bool> DoesCustomPatternExistAsync(string? patternId) =>
        Task.FromResult(!string.IsNullOrEmpty(patternId) && PatternFiles.IsName(patternId) && File.Exists(PictureOf(patternId)));

    public Task<string?> DoesCustomPatternFromOtherUser(string patternId) => Task.FromResult<string?>(null);

    public async Task<int> GetCustomPatternsCountAsync() => (await GetAllCustomPatternIdsAsync()).Count;

    /// <summary>
    /// GetFiles doesn't look into subfolders, so deleted pictures aren't listed. Before the first
    /// save there may be no folder, which gives an empty list. The ordinal order doesn't depend on
    /// the device's language.
    /// </summary>
    public Task<List<string>> GetAllCustomPatternIdsAsync() => Task.FromResult<List<string>>(
        Directory.Exists(path)
            ? [.. Directory.GetFiles(path, "*.jpg").Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)] : []);

    public async Task<Ref<Texture>> LoadCustomPatternTextureAsync(string customPatternId) =>
        await DoesCustomPatternExistAsync(customPatternId) ? await imageLoader.LoadPrintAsync(PictureOf(customPatternId)) : default;

    public async Task<Ref<Texture>> LoadDeletedPatternTextureAsync(string customPatternId) =>
        PatternFiles.IsName(customPatternId) && File.Exists(DeletedPictureOf(customPatternId))
            ? await imageLoader.LoadPrintAsync(DeletedPictureOf(customPatternId)) : default;

    public Task<Ref<Texture>> LoadCustomPatternTextureAsync(string userId, string customPatternId) => Task.FromResult(default(Ref<Texture>));

    /// <summary>
    /// Looks only for the record, not the picture. A missing record gives null without a report, an
    /// unreadable one gives null with a report.
    /// </summary>
    public Task<Pattern?> LoadCustomPatternAsync(string customPatternId)
    {
        try
        {
            var file = RecordOf(customPatternId);
            return Task.FromResult(File.Exists(file) ? JsonConvert.DeserializeObject<Pattern>(File.ReadAllText(file), format) : null);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return Task.FromResult<Pattern?>(null);
        }
    }

    /// <summary>
    /// Saving under an existing id overwrites both of its files; null or empty makes a new id. The
    /// id is returned on success, null on failure. The caller's pattern object is changed too, as
    /// its TextureId is set to the id.
    /// </summary>
    public async Task<string?> CreateOrUpdateCustomPatternAsync(Texture newPattern, Pattern? pattern, string? customPatternId)
    {
        var now = DateTime.UtcNow.ToString(CustomPatternNameFactory.Time, CultureInfo.InvariantCulture);
        // The time is UTC in an invariant format, and the Guid keeps apart patterns that are made
        // at the same moment.
        var id = string.IsNullOrEmpty(customPatternId) ? $"{CustomPatternNameFactory.CustomPatternKey}-{now}-{Guid.NewGuid()}" : customPatternId;
        try
        {
            Directory.CreateDirectory(PatternDataPath);
            pattern ??= new();
            pattern.TextureId = id;
            // The picture makes it a pattern, so it comes last.
            SafeFile.Write(RecordOf(id), JsonConvert.SerializeObject(pattern, format));
            // If encoding or writing fails for a new id, its record stays behind without a
            // picture, so the pattern is neither listed nor said to exist.
            SafeFile.Write(PictureOf(id), await PatternFiles.EncodeAsync(newPattern));
            return id;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }

    /// <summary>
    /// False means that there was no picture or that something failed. Without a picture nothing is
    /// touched, not even a record.
    /// </summary>
    public Task<bool> DeletePatternAsync(string customPatternId)
    {
        try
        {
            var picture = PictureOf(customPatternId);
            if (!File.Exists(picture)) return Task.FromResult(false);
            Directory.CreateDirectory(DeletedPath);
            // Once moved, the pattern no longer exists for the other methods. An id can be saved
            // again after its deletion, so an older picture may already lie there; without
            // overwriting, the move would throw.
            File.Move(picture, DeletedPictureOf(customPatternId), overwrite: true);
            File.Delete(RecordOf(customPatternId));
            return Task.FromResult(true);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return Task.FromResult(false);
        }
    }

    /// <summary>
    /// Works on a list made beforehand, so moving files doesn't disturb it. A pattern that can't be
    /// deleted doesn't stop the others, as DeletePatternAsync turns its exception into false.
    /// </summary>
    public async Task DeleteAllPatternsAsync() => await Task.WhenAll((await GetAllCustomPatternIdsAsync()).Select(DeletePatternAsync));

    private string PictureOf(string id) => Path.Combine(path, PatternFiles.NameOf(id));

    private string DeletedPictureOf(string id) => Path.Combine(DeletedPath, PatternFiles.NameOf(id));

    /// <summary>
    /// Swaps the ending of the picture's name: "a.jpg" goes with "a.pattern" in PatternData.
    /// </summary>
    private string RecordOf(string id) => Path.Combine(PatternDataPath, Path.ChangeExtension(PatternFiles.NameOf(id), ".pattern"));

    /// <summary>
    /// Shapes the JSON of the records for both writing and reading, so a change here also affects
    /// whether records already on the device can be read.
    /// </summary>
    private sealed class FieldNames : Newtonsoft.Json.Serialization.DefaultContractResolver
    {
        private static readonly Dictionary<Type, JsonConverter> converters = new()
        {
            [typeof(Color)] = new ColorParts(), [typeof(System.Numerics.Vector2)] = new VectorParts(),
        };

        protected override Newtonsoft.Json.Serialization.JsonProperty CreateProperty(System.Reflection.MemberInfo member,
            MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);
            // Replaces whatever name the base class chose, including one from an attribute, with
            // the member's own.
            property.PropertyName = member.Name;
            // Only the exact declared type matches, so a member that is a nullable or a list of
            // colours keeps the usual handling.
            if (converters.TryGetValue(property.PropertyType!, out var converter)) property.Converter = converter;
            return property;
        }
    }

    private sealed class ColorParts : JsonConverter<Color>
    {
        public override void WriteJson(JsonWriter writer, Color color, JsonSerializer serializer) =>
            new JObject { ["r"] = color.R, ["g"] = color.G, ["b"] = color.B, ["a"] = color.A }.WriteTo(writer);

        /// <summary>
        /// Parts are found by name, so their order doesn't matter. A missing one makes the cast
        /// throw, and LoadCustomPatternAsync then answers null. The var pattern always matches and
        /// merely names the loaded object.
        /// </summary>
        public override Color ReadJson(JsonReader reader, Type type, Color existing, bool hasExisting, JsonSerializer serializer) =>
            JObject.Load(reader) is var parts ? new((float)parts["r"]!, (float)parts["g"]!, (float)parts["b"]!, (float)parts["a"]!) : default;
    }

    private sealed class VectorParts : JsonConverter<System.Numerics.Vector2>
    {
        /// <summary>
        /// Writes just the two coordinates, so (1, 2) becomes an object with x 1 and y 2.
        /// </summary>
        public override void WriteJson(JsonWriter writer, System.Numerics.Vector2 vector, JsonSerializer serializer) =>
            new JObject { ["x"] = vector.X, ["y"] = vector.Y }.WriteTo(writer);

        public override System.Numerics.Vector2 ReadJson(JsonReader reader, Type type,
            System.Numerics.Vector2 existing, bool hasExisting, JsonSerializer serializer) =>
            JObject.Load(reader) is var parts ? new((float)parts["x"]!, (float)parts["y"]!) : default;
    }
}
