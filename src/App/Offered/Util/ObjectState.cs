using System.Reflection;

namespace Moxaris.Utils;

/// <summary>Copies public members by name between objects whose types may differ. What has no counterpart is left out.</summary>
public static class DataCopier<TParent, TChild> where TParent : notnull where TChild : notnull
{
    public static void CopyFields(TParent parent, TChild child)
    {
        foreach (var (from, to) in MemberPairs.Fields(parent, child)) to.SetValue(child, from.GetValue(parent));
    }

    public static void CopyProperties(TParent parent, TChild child)
    {
        foreach (var (from, to) in MemberPairs.Properties(parent, child)) to.SetValue(child, from.GetValue(parent));
    }
}

/// <summary>What an object's public members were when it was last looked at.</summary>
public sealed class ObjectState<T> where T : class, new()
{
    private T? saved;

    public ObjectState(T state) => UpdateState(state);

    public void UpdateState(T newState)
    {
        saved ??= new();
        DataCopier<T, T>.CopyFields(newState, saved);
        DataCopier<T, T>.CopyProperties(newState, saved);
    }

    /// <summary>Whether any member still holds the very same object. Numbers and other plain values never count.</summary>
    public bool IsEquals(T other) =>
        MemberPairs.Fields(saved!, other).Any(pair => IsSame(pair.From.GetValue(saved), pair.To.GetValue(other)))
        || MemberPairs.Properties(saved!, other).Any(pair => IsSame(pair.From.GetValue(saved), pair.To.GetValue(other)));

    private static bool IsSame(object? a, object? b) => ReferenceEquals(a, b);
}

internal static class MemberPairs
{
    public static IEnumerable<(FieldInfo From, FieldInfo To)> Fields(object source, object target) =>
        from field in source.GetType().GetFields()
        let other = target.GetType().GetFields().FirstOrDefault(other => other.Name == field.Name && other.FieldType == field.FieldType)
        where other != null
        select (field, other);

    public static IEnumerable<(PropertyInfo From, PropertyInfo To)> Properties(object source, object target) =>
        from property in source.GetType().GetProperties()
        where property.GetIndexParameters().Length == 0
        let other = target.GetType().GetProperties().FirstOrDefault(other => other.Name == property.Name && other.PropertyType == property.PropertyType)
        where other != null
        select (property, other);
}
