/*
 * Fills a MultiCollectionView with the numbers from 0 up to InitialCount, itself left out; the
 * view and the template must be set before OnCreated, and the pooled factory is disposed of with
 * the component.
 */
using Moxaris.Engine.Objects;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>Numbers that several lists share.</summary>
public sealed class MultiCollectionViewDemo : Component
{
    private PooledItemViewFactory<int> factory = null!;

    public MultiCollectionView CollectionView { get; set; } = null!;

    public ItemView<int> Template { get; set; } = null!;

    public int InitialCount { get; set; }

    protected override void OnCreated()
    {
        factory = new(Template);
        CollectionView.Collection = new ViewableCollection<int>(factory, Enumerable.Range(0, InitialCount));
    }

    protected override void OnDestroyed() => factory.Dispose();
}
