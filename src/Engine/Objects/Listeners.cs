using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Objects;

/// <summary>Can be copied without those that code added.</summary>
internal interface IListeners
{
    /// <param name="map">Gives the copy of whom a listener is bound to.</param>
    IListeners CopyBound(Func<Component, Component> map);
}

/// <summary>
/// Who is told of something. Listeners bound in a template belong to it and are copied with it; those added by code
/// are the ones that <see cref="RemoveAll"/> drops. Adding twice calls twice; all run over a snapshot.
/// </summary>
public sealed class Listeners<T> : IListeners
{
    private readonly List<(Component Target, Action<Component, T> Call)> bound = [];
    private readonly List<Action<T>> added = [];

    public bool IsEmpty => bound.Count == 0 && added.Count == 0;

    public void Bind<TTarget>(TTarget target, Action<TTarget, T> call) where TTarget : Component =>
        bound.Add((target, (component, value) => call((TTarget)component, value)));

    public void Add(Action<T> listener) => added.Add(listener);

    public void Remove(Action<T> listener) => added.Remove(listener);

    public void RemoveAll() => added.Clear();

    public void Invoke(T value)
    {
        if (bound.Count > 0)
            foreach (var (target, call) in bound.ToArray())
                if (target.IsAlive()) call(target, value);
        if (added.Count == 1) added[0](value);
        else if (added.Count > 1)
            foreach (var listener in added.ToArray()) listener(value);
    }

    IListeners IListeners.CopyBound(Func<Component, Component> map) => CopyBound(map);

    internal Listeners<T> CopyBound(Func<Component, Component> map)
    {
        var copy = new Listeners<T>();
        copy.bound.AddRange(bound.Select(entry => (map(entry.Target), entry.Call)));
        return copy;
    }
}

/// <inheritdoc cref="Listeners{T}"/>
public sealed class Listeners : IListeners
{
    private readonly Listeners<bool> inner;

    public Listeners() : this(new Listeners<bool>()) { }

    private Listeners(Listeners<bool> inner) => this.inner = inner;

    private readonly Dictionary<Action, List<Action<bool>>> wrapped = [];

    public void Bind<TTarget>(TTarget target, Action<TTarget> call) where TTarget : Component =>
        inner.Bind(target, (component, _) => call(component));

    public void Add(Action listener)
    {
        Action<bool> wrapper = _ => listener();
        if (!wrapped.TryGetValue(listener, out var list)) wrapped[listener] = list = [];
        list.Add(wrapper);
        inner.Add(wrapper);
    }

    /// <summary>Nobody waits for its end; what goes wrong is reported.</summary>
    public void Add(Func<Task> listener) => Add(() => listener().Forget());

    public void Remove(Action listener)
    {
        if (!wrapped.TryGetValue(listener, out var list)) return;
        inner.Remove(list[^1]);
        list.RemoveAt(list.Count - 1);
        if (list.Count == 0) wrapped.Remove(listener);
    }

    public void RemoveAll()
    {
        wrapped.Clear();
        inner.RemoveAll();
    }

    public void Invoke() => inner.Invoke(true);

    IListeners IListeners.CopyBound(Func<Component, Component> map) => new Listeners(inner.CopyBound(map));
}
