/*
 * Reads the properties of a shader into new arrays, either all of them or those of one type. Ids
 * and names come in the same order, so entry 2 of the one array belongs to entry 2 of the other.
 * The typed variants for ids and names build on GetPropertiesForType.
 */
namespace Moxaris.Components.Shaders;

/// <summary>What can be set on materials of a shader, in its order.</summary>
public static class ShaderExtensions
{
    public static (string Name, int Id, PropertyType Type)[] GetAllProperties(this Shader shader) =>
        [.. shader.Properties.Select(property => (property.Name, property.Id, property.Type))];

    public static int[] GetAllPropertyIds(this Shader shader) => [.. shader.Properties.Select(property => property.Id)];

    public static string[] GetAllPropertyNames(this Shader shader) => [.. shader.Properties.Select(property => property.Name)];

    /// <summary>
    /// Gives an empty array when no property has that type.
    /// </summary>
    public static (string Name, int Id)[] GetPropertiesForType(this Shader shader, PropertyType propertyType) =>
        [.. shader.Properties.Where(property => property.Type == propertyType).Select(property => (property.Name, property.Id))];

    public static int[] GetPropertyIdsForType(this Shader shader, PropertyType propertyType) =>
        [.. shader.GetPropertiesForType(propertyType).Select(property => property.Id)];

    public static string[] GetPropertyNamesForType(this Shader shader, PropertyType propertyType) =>
        [.. shader.GetPropertiesForType(propertyType).Select(property => property.Name)];
}
