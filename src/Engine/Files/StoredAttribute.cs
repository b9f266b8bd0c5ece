using System.Reflection;
using Moxaris.Engine.Json;

namespace Moxaris.Engine.Files;

/// <summary>
/// Lets <see cref="StateFormat"/> write objects of this class, record or enumeration, under a name that stays the
/// same when the type is renamed. An interface needs it too, where it is what a stored collection holds. All fields are
/// kept, except those marked <see cref="NotStoredAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface, Inherited = false)]
public sealed class StoredAttribute(string name) : Attribute
{
    public string Name => name;
}

[AttributeUsage(AttributeTargets.Field)]
public sealed class NotStoredAttribute : Attribute;

/// <summary>The types that stored data may contain. Nothing else is ever created from a file.</summary>
internal static class StoredTypes
{
    private static readonly HashSet<Assembly> searched = [];
    private static readonly Dictionary<string, Type> byName = [];

    public static string? NameOf(Type type) => type.GetCustomAttribute<StoredAttribute>()?.Name;

    /// <summary>The stored fields by the names they have in files; a property's own field bears the property's name.</summary>
    public static List<(string Name, FieldInfo Field)> FieldsOf(Type type)
    {
        var found = new List<(string, FieldInfo)>();
        for (var level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            foreach (var field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (field.GetCustomAttribute<NotStoredAttribute>() == null)
                    found.Add((field.Name[0] == '<' ? field.Name[1..field.Name.IndexOf('>')] : field.Name, field));
        }
        return found;
    }

    public static Type Find(string name)
    {
        lock (byName)
        {
            if (!byName.ContainsKey(name)) SearchNewAssemblies();
            return byName.GetValueOrDefault(name) ?? throw new InvalidDataException($"No stored type is called \"{name}\".");
        }
    }

    /// <summary>Any thread may call, so that the first one who reads something needn't wait for it.</summary>
    public static void LookAhead()
    {
        lock (byName) SearchNewAssemblies();
    }

    private static void SearchNewAssemblies()
    {
        foreach (var assembly in OwnClasses.Assemblies)
            if (searched.Add(assembly)) Search(assembly);
    }

    private static void Search(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (NameOf(type) is not { } name) continue;
            if (!byName.TryAdd(name, type))
                throw new InvalidOperationException($"{type} and {byName[name]} are both stored as \"{name}\".");
        }
    }
}
