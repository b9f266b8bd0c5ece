using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Objects;

/// <summary>Marks a field, or the field behind a property, that a copy takes over. All others start fresh.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Marks a class whose objects belong to their holder: a copy gets its own, with the authored members.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AuthoredRecordAttribute : Attribute;

/// <summary>
/// Copies a node with everything below. References into the copied tree lead to the copies, also inside lists and
/// authored records; all others, and assets, are shared. Works on templates and on live trees alike.
/// </summary>
public static class DeepCopy
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> fields = new();

    // How authored records are made; null for classes whose objects are shared.
    private static readonly ConcurrentDictionary<Type, Func<object>?> records = new();

    /// <summary>Hooks of an active copy run inside this call.</summary>
    public static Node Copy(this Node source, Node? parent = null, bool keepWorldPlacement = false, string? name = null)
    {
        var copy = new Node(name ?? source.Name + " (copy)", parent, active: false);
        var (position, rotation) = (source.Position, source.Rotation);
        Fill(copy, source, isPicture: false);
        copy.LocalRotation = source.LocalRotation;
        copy.LocalScale = source.LocalScale;
        if (copy.Rect == null) copy.LocalPosition = source.LocalPosition;
        copy.MarkMoved();
        if (keepWorldPlacement) copy.SetPlacement(position, rotation);
        copy.IsActive = source.IsActive;
        return copy;
    }

    /// <summary>
    /// Copies what is seen of a part of the interface now, in its place and size. Nothing in the copy lives: it doesn't
    /// load, listen, arrange or take touches.
    /// </summary>
    public static Node CopyPicture(this Node source, Node parent)
    {
        var copy = new Node(source.Name + " (picture)", parent, active: false);
        Fill(copy, source, isPicture: true);
        var (rect, seen) = (copy.Rect!, source.Rect!);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new(0.5f), new(0.5f), seen.Size);
        copy.LocalScale = source.LocalScale;
        copy.SetPlacement(source.Position, source.Rotation);
        var group = copy.GetOrAdd<CanvasGroup>();
        (group.IsInteractable, group.BlocksHits) = (false, false);
        copy.IsActive = source.IsActive;
        return copy;
    }

    /// <summary>The fields that a copy takes over.</summary>
    internal static IReadOnlyList<FieldInfo> AuthoredFields(Type type) => fields.GetOrAdd(type, FindAuthored);

    private static void Fill(Node copy, Node source, bool isPicture)
    {
        var map = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        CopyNodes(source, copy, map, isPicture);
        foreach (var (original, made) in map.ToArray())
            if (original is Component) CopyFields(original, made, map);
        foreach (var made in map.Values.ToArray())
            if (made is Component component) component.OnAttached();
    }

    private static void CopyNodes(Node source, Node copy, Dictionary<object, object> map, bool isPicture)
    {
        map[source] = copy;
        copy.Layer = source.Layer;
        foreach (var component in source.Components)
        {
            if (component.IsDestroyed || isPicture && component is not (RectTransform or IDrawingPart)) continue;
            var made = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
            copy.AttachCopy(made);
            map[component] = made;
        }
        foreach (var child in source.Children)
        {
            if (child.IsDestroyed || isPicture && !child.IsActive) continue;
            var childCopy = new Node(child.Name, copy, child.IsActive)
            {
                LocalRotation = child.LocalRotation,
                LocalScale = child.LocalScale,
            };
            CopyNodes(child, childCopy, map, isPicture);
            if (childCopy.Rect == null) childCopy.LocalPosition = child.LocalPosition;
        }
    }

    private static void CopyFields(object source, object target, Dictionary<object, object> map)
    {
        foreach (var field in AuthoredFields(source.GetType()))
            field.SetValue(target, CopyValue(field.GetValue(source), map));
    }

    private static object? CopyValue(object? value, Dictionary<object, object> map)
    {
        switch (value)
        {
            case null or string or ValueType: return value;
            case Node or Component: return map.GetValueOrDefault(value, value);
            case EngineObject or Delegate: return value;
            case IListeners listeners: return listeners.CopyBound(target => (Component)map.GetValueOrDefault(target, target));
        }
        if (map.TryGetValue(value, out var known)) return known;
        var type = value.GetType();
        if (value is Array array)
        {
            var copy = (Array)array.Clone();
            if (!IsPlain(type.GetElementType()!))
                for (var i = 0; i < copy.Length; i++) copy.SetValue(CopyValue(array.GetValue(i), map), i);
            return copy;
        }
        if (value is IList list && type.IsGenericType)
        {
            var copy = (IList)Activator.CreateInstance(type)!;
            foreach (var item in list) copy.Add(CopyValue(item, map));
            return copy;
        }
        if (value is IDictionary dictionary && type.IsGenericType)
        {
            var copy = (IDictionary)Activator.CreateInstance(type)!;
            foreach (DictionaryEntry entry in dictionary)
                copy.Add(CopyValue(entry.Key, map)!, CopyValue(entry.Value, map));
            return copy;
        }
        if (records.GetOrAdd(type, FindRecord) is not { } create) return value;
        var record = create();
        map[value] = record;
        CopyFields(value, record, map);
        return record;
    }

    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string) || type.IsValueType;

    private static Func<object>? FindRecord(Type type)
    {
        if (type.GetCustomAttribute<AuthoredRecordAttribute>() == null) return null;
        var constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        return () => constructor?.Invoke(null) ?? System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(type);
    }

    private static FieldInfo[] FindAuthored(Type type)
    {
        var found = new List<FieldInfo>();
        // An authored record without marks of its own is copied whole.
        var takesAll = type.GetCustomAttribute<AuthoredRecordAttribute>() != null;
        for (var level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            var declared = level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly);
            found.AddRange(declared.Where(field => takesAll || field.GetCustomAttribute<AuthoredAttribute>() != null || IsBehindAuthored(field)));
        }
        return [.. found];

        static bool IsBehindAuthored(FieldInfo field) =>
            field.Name.StartsWith('<') && field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')],
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                ?.GetCustomAttribute<AuthoredAttribute>() != null;
    }
}
