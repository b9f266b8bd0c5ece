using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Services.Client;

/// <summary>
/// A JSON object of a back end. Its text, its equality and its hash go over the properties in the order in which they
/// are declared; a property's key is its name with a small first letter, unless an attribute names another.
/// </summary>
[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy), ItemNullValueHandling = NullValueHandling.Ignore)]
[JsonConverter(typeof(ModelConverter))]
public abstract class ApiModel : IValidatableObject
{
    public string ToJson() => ToJson(this);

    public IEnumerable<ValidationResult> Validate(ValidationContext validationContext) => [];

    internal static string ToJson(object value) => JsonConvert.SerializeObject(value, Formatting.Indented, ModelContracts.Settings);

    /// <summary>The text of a model that wraps another text.</summary>
    internal static string Enclose(string name, string text) =>
        $"class {name} {{\n  {text.Replace("\n", "\n  ")}\n}}\n";
}

/// <inheritdoc/>
public abstract class ApiModel<T> : ApiModel, IEquatable<T> where T : ApiModel<T>
{
    private static readonly PropertyInfo[] Members =
    [
        .. typeof(T).GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .OrderBy(property => property.MetadataToken),
    ];

    public override string ToString()
    {
        var text = new StringBuilder($"class {typeof(T).Name} {{\n");
        foreach (var member in Members)
            text.Append($"  {member.Name}: ").Append(Convert.ToString(member.GetValue(this), CultureInfo.InvariantCulture)).Append('\n');
        return text.Append("}\n").ToString();
    }

    public bool Equals(T? other) => Equals((object?)other);

    /// <summary>A model can equal one of a derived class, but not the other way round.</summary>
    public override bool Equals(object? other) =>
        GetType().IsInstanceOfType(other) && Array.TrueForAll(Members, member => Same(member.GetValue(this), member.GetValue(other)));

    public override int GetHashCode() => Members.Aggregate(41, (hash, member) => Mix(hash, member.GetValue(this)));

    /// <summary>Refuses a missing argument of the constructor.</summary>
    protected static TValue Required<TValue>(TValue? value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        value ?? throw new InvalidDataException($"{name} is a required property for {typeof(T).Name} and cannot be null");

    private static bool Same(object? one, object? other) => ReferenceEquals(one, other) || (one, other) switch
    {
        // Pictures are compared by identity, not byte by byte.
        (byte[], _) => false,
        (IList list, IList second) => list.Count == second.Count
            && list.Cast<object?>().Zip(second.Cast<object?>()).All(pair => Same(pair.First, pair.Second)),
        _ => Equals(one, other),
    };

    private static int Mix(int hash, object? value) => value switch
    {
        null => hash,
        IList list and not byte[] => unchecked(hash * 59 + list.Cast<object?>().Aggregate(41, Mix)),
        _ => unchecked(hash * 59 + value.GetHashCode()),
    };
}
