using System.Numerics;

namespace Moxaris.Utils;

public static class SceneObjectExtensions
{
    /// <summary>Sets the layer here and on everything below, inactive nodes included.</summary>
    public static void SetLayerRecursive(this Node sceneObject, int layer)
    {
        sceneObject.Layer = layer;
        foreach (var child in sceneObject.Children) child.SetLayerRecursive(layer);
    }

    /// <summary>Moves the object as little as needed so that it lies inside the canvas; a larger one ends at its lower left.</summary>
    public static void ClampOnScreen(this Node uiObject, RectTransform canvasRect)
    {
        if (uiObject.Rect is not { } rect)
        {
            CrashReporter.LogError($"[SceneObjectExtensions] {uiObject.Name} has no UI rectangle.");
            return;
        }
        var lowest = canvasRect.Rect.Min - rect.Rect.Min;
        var highest = canvasRect.Rect.Max - rect.Rect.Max;
        var position = uiObject.LocalPosition;
        var inside = Vector2.Max(lowest, Vector2.Min(new(position.X, position.Y), highest));
        uiObject.LocalPosition = new(inside, position.Z);
    }
}

public static class UIUtils
{
    /// <summary>Brings the parent to that many children by copying the template or destroying the last ones.</summary>
    public static void BalanceChildTemplates(Node template, int amount, Node parent)
    {
        while (parent.Children.Count < amount) template.Copy(parent);
        foreach (var child in parent.Children.Skip(amount).ToArray()) child.Destroy();
    }

    /// <inheritdoc cref="BalanceChildTemplates(Node, int, Node)"/>
    public static void BalanceChildTemplates<T>(T template, int amount, Node parent)
        where T : Component => BalanceChildTemplates(template.Node, amount, parent);

    /// <summary>The same, with the components of the children kept in a list of their order.</summary>
    public static void BalanceListOfChildTemplates<T>(T template, int amount, Node parent, List<T>? list) where T : Component
    {
        if (list == null)
        {
            CrashReporter.LogError("[UIUtils] There is no list to balance.");
            return;
        }
        while (list.Count < amount) list.Add(template.Node.Copy(parent).Get<T>()!);
        for (var i = list.Count - 1; i >= amount; i--)
        {
            var child = parent.Children[i];
            if (child.Get<T>() is { } component) list.Remove(component);
            child.Destroy();
        }
    }
}
