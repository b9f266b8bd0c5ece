namespace Moxaris.UI.ViewableCollections;

/// <summary>Makes views that are copies of a template.</summary>
public interface IItemViewFactory
{
    ItemView Template { get; }

    /// <summary>The view still has no item. Null when the factory was disposed.</summary>
    ItemView? Create(Node? parent = null);
}

/// <inheritdoc/>
public interface IItemViewFactory<T> : IItemViewFactory
{
    new ItemView<T> Template { get; }

    /// <inheritdoc cref="IItemViewFactory.Create"/>
    new ItemView<T>? Create(Node? parent = null);
}

/// <summary>
/// Keeps the views that come back, and hands them out again before it copies the template. Whoever made the factory
/// disposes it, after the lists gave their views back.
/// </summary>
public class PooledItemViewFactory : IItemViewFactory, IDisposable
{
    private readonly Stack<ItemView> idle = [];
    private readonly Node pool;
    private bool isDisposed;

    /// <summary>Views that wait are kept below the pool, which ends with the factory.</summary>
    public PooledItemViewFactory(ItemView template, Node? pool = null) =>
        (Template, this.pool) = (template, pool ?? new Node(template.Node.Name + " Pool"));

    public ItemView Template { get; }

    public virtual ItemView? Create(Node? parent = null)
    {
        if (isDisposed) return null;
        ItemView? view;
        while (idle.TryPop(out view) && !view.IsAlive()) { }
        if (view == null) view = Template.Node.Copy(parent, name: Template.Node.Name).Get<ItemView>()!;
        else view.Node.SetParent(parent, keepWorldPlacement: false);
        view.IsIdle = false;
        view.SetDisposeHandler(DisposeItemView);
        view.Node.IsActive = true;
        return view;
    }

    /// <summary>Destroys the views that wait.</summary>
    public void ClearPool()
    {
        if (isDisposed) return;
        foreach (var view in idle)
        {
            if (!view.IsAlive()) continue;
            // One that fails here is destroyed all the same.
            CrashReporter.Guard(view.Unbind);
            view.Node.Destroy();
        }
        idle.Clear();
    }

    public virtual void Dispose()
    {
        if (isDisposed) return;
        ClearPool();
        pool.Destroy();
        isDisposed = true;
        GC.SuppressFinalize(this);
    }

    protected virtual void DisposeItemView(ItemView itemView)
    {
        if (!itemView.IsAlive() || isDisposed || itemView.IsIdle) return;
        CrashReporter.Guard(itemView.Unbind);
        if (!pool.IsAlive())
        {
            // The scene that held the pool is being taken down.
            itemView.Node.Destroy();
            return;
        }
        itemView.IsIdle = true;
        itemView.Node.IsActive = false;
        itemView.Node.SetParent(pool, keepWorldPlacement: false);
        idle.Push(itemView);
    }
}

/// <summary>Keeps views for one type of items, and takes no others back.</summary>
public class PooledItemViewFactory<T>(ItemView<T> template, Node? pool = null) : PooledItemViewFactory(template, pool), IItemViewFactory<T>
{
    public new ItemView<T> Template => (ItemView<T>)base.Template;

    public override ItemView<T>? Create(Node? parent = null) => (ItemView<T>?)base.Create(parent);

    protected override void DisposeItemView(ItemView itemView)
    {
        if (itemView is ItemView<T>) base.DisposeItemView(itemView);
        else CrashReporter.LogError($"Tried to dispose an ItemView of type {itemView.GetType()} with a PooledItemViewFactory");
    }
}
