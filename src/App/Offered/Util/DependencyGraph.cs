/*
 * Keeps values under string keys with links to what they depend on, and sorts them so that
 * dependencies come first. Nodes are added first and linked by key afterwards. Cycles are accepted
 * when linking and only found by TopologicalSort.
 */
using System.Text;
using Newtonsoft.Json;

namespace Moxaris.Utils;

public sealed class Node<T>(T value)
{
    public T Value => value;

    public List<Node<T>> Dependencies { get; } = [];
}

/// <summary>Named nodes that depend on each other, and an order in which each comes after what it needs.</summary>
public sealed class DependencyGraph<T>
{
    /// <summary>
    /// Keeps the order of adding, which decides the sort between nodes that don't depend on each
    /// other.
    /// </summary>
    private readonly OrderedDictionary<string, Node<T>> nodes = [];

    /// <summary>
    /// A copy, so callers can add or remove nodes while going through it.
    /// </summary>
    public IEnumerable<Node<T>> AllNodes => nodes.Values.ToArray();

    public void AddNode(string key, Node<T> node) => nodes.Add(key, node);

    public bool TryGetNode(string key, out Node<T>? node) => nodes.TryGetValue(key, out node);

    public void RemoveNode(string key)
    {
        if (!nodes.Remove(key, out var removed)) throw new KeyNotFoundException($"No such key exists: {key}");
        // Otherwise the sort would still reach the removed node through those that depend on it.
        foreach (var node in nodes.Values) node.Dependencies.RemoveAll(dependency => dependency == removed);
    }

    public void AddDependency(string fromKey, string toKey)
    {
        if (!nodes.TryGetValue(fromKey, out var from) || !nodes.TryGetValue(toKey, out var to))
            throw new KeyNotFoundException("One or both keys do not exist in the graph.");
        from.Dependencies.Add(to);
    }

    public List<Node<T>> TopologicalSort()
    {
        var (sorted, visiting, visited) = (new List<Node<T>>(), new HashSet<Node<T>>(), new HashSet<Node<T>>());
        foreach (var node in nodes.Values) Visit(node);
        return sorted;

        void Visit(Node<T> node)
        {
            if (visited.Contains(node)) return;
            // A node stays in visiting for good, but finished ones have returned above. So one
            // found here is still waiting for its own dependencies, as when A needs B and B needs
            // A.
            if (!visiting.Add(node)) throw new InvalidOperationException("There is a cycle in the graph.");
            foreach (var dependency in node.Dependencies) Visit(dependency);
            visited.Add(node);
            // Added after its dependencies: if A needs B, the list is B, A.
            sorted.Add(node);
        }
    }

    public string PrintGraph()
    {
        var text = new StringBuilder();
        foreach (var (key, node) in nodes)
        {
            text.Append($"Node {key} ({JsonConvert.SerializeObject(node.Value, Formatting.Indented)}): ");
            foreach (var dependency in node.Dependencies) text.Append($"-> {KeyOf(dependency)} ");
            text.AppendLine();
        }
        return text.ToString();
    }

    public string PrintTopologicalSort() => "Topological Sort: " + string.Concat(TopologicalSort().Select(node => $"{KeyOf(node)} ->"));

    /// <summary>
    /// Compares references, and gives an empty key for a node that was linked without being added
    /// to the graph.
    /// </summary>
    private string KeyOf(Node<T> node) => nodes.FirstOrDefault(entry => entry.Value == node).Key ?? "";
}
