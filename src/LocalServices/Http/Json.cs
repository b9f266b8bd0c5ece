/*
 * Holds the JSON settings that the services share: two for writing, which differ only in how
 * members are named, and a stricter one for reading what clients send. Make builds the first two
 * with the WholeNumber converter, and Reading copies Options and adds FullList, so changes in Make
 * reach all three.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Moxaris.LocalServices.Http;

internal static class Json
{
    /// <summary>Member names start with a small letter; members without a value are left out.</summary>
    public static readonly JsonSerializerOptions Options = Make(JsonNamingPolicy.CamelCase);

    /// <summary>Member names as they stand in the code.</summary>
    public static readonly JsonSerializerOptions AsWritten = Make(null);

    /// <summary>For what others send: a name that comes twice and a list with nothing in a place are refused.</summary>
    public static readonly JsonSerializerOptions Reading = new(Options) { AllowDuplicateProperties = false, Converters = { new FullList() } };

    public static string Write(object? value) => JsonSerializer.Serialize(value, Options);

    private static JsonSerializerOptions Make(JsonNamingPolicy? names) => new()
    {
        PropertyNamingPolicy = names,
        PropertyNameCaseInsensitive = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new WholeNumber() },
    };

    /// <summary>
    /// The serializer accepts null inside a list whatever the element's type says, so handlers
    /// would meet it unprepared.
    /// </summary>
    private sealed class FullList : JsonConverterFactory
    {
        /// <summary>
        /// Takes arrays of reference types, string[] among them. long[] can't hold null and is left
        /// to the serializer.
        /// </summary>
        public override bool CanConvert(Type type) => type.IsArray && type.GetElementType()!.IsClass;

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Reader<>).MakeGenericType(type.GetElementType()!))!;

        private sealed class Reader<T> : JsonConverter<T[]> where T : class
        {
            public override T[]? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
            {
                // Reads a List<T>, because asking for T[] with the same options would lead back to
                // this converter without end. ["a", null] is refused.
                var items = JsonSerializer.Deserialize<List<T>>(ref reader, options);
                return items?.Contains(null!) == true ? throw new JsonException("A list has nothing in one of its places") : items?.ToArray();
            }

            /// <summary>
            /// Only Reading has this converter, so answers must be written with the other options.
            /// </summary>
            public override void Write(Utf8JsonWriter writer, T[] value, JsonSerializerOptions options) => throw new NotSupportedException();
        }
    }

    /// <summary>The app's clients write whole numbers as 3 or as 3.0.</summary>
    private sealed class WholeNumber : JsonConverter<long>
    {
        public override long Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.Number || !reader.TryGetDecimal(out var number) || Math.Abs(number) > 1e15m)
                throw new JsonException("A whole number is expected");
            // The cast drops a fraction: 3.0 and 3.7 both give 3. The limit above keeps the number
            // well within a long.
            return (long)number;
        }

        public override void Write(Utf8JsonWriter writer, long value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }
}
