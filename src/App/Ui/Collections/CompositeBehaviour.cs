namespace Moxaris;

/// <summary>Made of other components on its node, each with a role of its own.</summary>
public interface ICompositeBehaviour
{
    /// <summary>The one component with that role. Without it, null where that is allowed.</summary>
    T? GetTrait<T>(bool optional) where T : class;

    void RefreshTraits();
}

public abstract class CompositeBehaviour : Component, ICompositeBehaviour
{
    public virtual T? GetTrait<T>(bool optional) where T : class
    {
        var found = Node.GetAll<T>().ToArray();
        return found switch
        {
            [var only] => only,
            [] => optional ? null : throw new RequiredTraitMissingException(typeof(T)),
            _ => throw new NonSingleTraitException(typeof(T), found.Select(trait => trait.GetType())),
        };
    }

    /// <summary>Finds the traits again, after some were added or removed.</summary>
    public virtual void RefreshTraits() { }

    protected override void OnCreated() => RefreshTraits();
}

public sealed class NonSingleTraitException(Type wanted, IEnumerable<Type> found) : Exception(
    $"Multiple trait components found for {wanted.Name}: {string.Join(' ', found.Select(type => type.Name))}. Only one trait component per type "
        + $"should be defined.");

public sealed class RequiredTraitMissingException(Type wanted) : Exception($"No trait component was found for {wanted.Name}");
