namespace Moxaris.Utils;

/// <summary>Says what an object must implement that is assigned to the field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ImplementsAttribute(IEnumerable<Type> types) : Attribute
{
    public ImplementsAttribute(params Type[] types) : this((IEnumerable<Type>)types)
    {
    }

    /// <summary>Those of the types that are interfaces.</summary>
    public Type[] InterfaceTypes { get; } = [.. types.Where(type => type.IsInterface)];
}

/// <summary>Names a scene of the program.</summary>
/// <param name="buildIndex">Negative for one that can't be loaded.</param>
public readonly record struct SceneReference(string name, string path, int buildIndex)
{
    public bool isInBuild => buildIndex >= 0;
}
