using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Engine.Json;

/// <summary>Names the program's own classes without their libraries, and finds no others.</summary>
public sealed class OwnClasses : ISerializationBinder
{
    /// <summary>The program's own libraries, as far as they are loaded.</summary>
    public static IEnumerable<Assembly> Assemblies => AppDomain.CurrentDomain.GetAssemblies().Where(assembly => IsOwn(assembly.GetName()));

    public static bool IsOwn(AssemblyName library) => library.Name?.StartsWith("Moxaris.", StringComparison.Ordinal) == true;

    public static Type? Find(string fullName) => Assemblies.Select(assembly => assembly.GetType(fullName)).FirstOrDefault(type => type != null);

    public Type BindToType(string? assemblyName, string typeName) => Find(typeName) ?? throw new JsonSerializationException($"There is no class {typeName}.");

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName) => (assemblyName, typeName) = (null, serializedType.FullName);
}
