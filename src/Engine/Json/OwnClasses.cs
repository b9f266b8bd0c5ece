using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Engine.Json;

/// <summary>Names the program's own classes without their libraries, and finds no others.</summary>
public sealed class OwnClasses : ISerializationBinder
{
    public static Type? Find(string fullName) => AppDomain.CurrentDomain.GetAssemblies()
        .Where(assembly => assembly.GetName().Name?.StartsWith("Moxaris.", StringComparison.Ordinal) == true)
        .Select(assembly => assembly.GetType(fullName)).FirstOrDefault(type => type != null);

    public Type BindToType(string? assemblyName, string typeName) => Find(typeName) ?? throw new JsonSerializationException($"There is no class {typeName}.");

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName) => (assemblyName, typeName) = (null, serializedType.FullName);
}
