namespace Moxaris.LocalServices.Hooks;

/// <summary>An answer that goes wrong on purpose. Without host, path or method it hits any.</summary>
/// <param name="Status">A status code, or "drop" to close the connection without an answer.</param>
internal sealed record Fault(string? Host, string? Path, string? Method, System.Text.Json.Nodes.JsonNode? Status, long DelayMs = 0, long Times = 1)
{
    public bool Drops => Status?.ToString() == "drop";
    public int? StatusCode => int.TryParse(Status?.ToString(), out var code) ? code : null;
    public TimeSpan Delay => TimeSpan.FromMilliseconds(DelayMs);

    public bool Hits(string host, string path, string method) =>
        (Host is null || Host == host) && (Path is null || path.StartsWith(Path, StringComparison.Ordinal))
        && (Method is null || Method.Equals(method, StringComparison.OrdinalIgnoreCase));
}

internal sealed class Faults
{
    private readonly List<Fault> faults = [];

    public void Add(Fault fault)
    {
        lock (faults) faults.Add(fault);
    }

    public void Clear()
    {
        lock (faults) faults.Clear();
    }

    /// <summary>The first fault that hits this request; it counts as used once.</summary>
    public Fault? Take(string host, string path, string method)
    {
        if (host == Http.HostNames.Hooks) return null;
        lock (faults)
        {
            var index = faults.FindIndex(fault => fault.Hits(host, path, method));
            if (index < 0) return null;
            var fault = faults[index];
            if (fault.Times > 1) faults[index] = fault with { Times = fault.Times - 1 };
            else faults.RemoveAt(index);
            return fault;
        }
    }
}
