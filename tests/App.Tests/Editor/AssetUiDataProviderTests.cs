/*
 * Tests a provider that lists ids by category and hands out shared, counted items, with its
 * sources held open on gates. The nested Provider adds one Completion per listing and per load, so
 * a test starts calls, completes or fails a gate by its index, and then runs the tasks. The number
 * of gates therefore also tells how often the source was asked. Clothes is a second provider,
 * built on records and delays, for the case where two listings overlap and end in reverse order.
 */
using Moxaris.MetadataProviders.Base;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.App.Tests.Editor;

public sealed class AssetUiDataProviderTests : AppTest
{
    private readonly Provider provider = new();

    [Fact]
    public void Ids_are_listed_once_and_in_order()
    {
        // Both calls are made before the list is there and have to share one listing. An empty
        // category asks for the ids of all categories.
        var (first, second) = (provider.GetAllIdsAsync("Tops"), provider.GetAllIdsAsync(""));
        Assert.False(first.IsCompleted);
        provider.Listings[0].TrySetResult();
        Assert.Equal(["tee", "shirt"], Run(first)!);
        // "shirt" is in both Tops and Warm. It keeps its first place and isn't repeated, so tee,
        // shirt + shirt, scarf gives three ids.
        Assert.Equal(["tee", "shirt", "scarf"], Run(second)!);
        // An unknown category gives null, not an empty list, and is answered from the list already
        // held.
        Assert.Null(Run(provider.GetAllIdsAsync("Shoes")));
        Assert.Single(provider.Listings);
    }

    [Fact]
    public void Who_waits_for_a_list_that_fails_is_told_and_the_next_call_tries_again()
    {
        // The second call joins the initialization under way, so the one failed gate has to reach
        // both callers.
        var (first, second) = (provider.InitializeAsync(), provider.HasIdAsync("tee"));
        provider.Listings[0].TrySetException(new IOException("no list"));
        Assert.Throws<IOException>(() => Run(first));
        Assert.Throws<IOException>(() => Run(second));
        // A failed listing isn't kept. This call must ask the source again, or there would be no
        // Listings[1] to complete.
        var third = provider.HasIdAsync("tee");
        provider.Listings[1].TrySetResult();
        Assert.True(Run(third));
    }

    [Fact]
    public void An_item_is_built_once_for_all_and_lives_as_long_as_it_is_used()
    {
        provider.List();
        var (first, second) = (provider.GetDataAsync("tee"), provider.GetDataAsync("tee"));
        // One gate is enough for both requests, because the second waits for the load of the
        // first.
        provider.Loads[0].TrySetResult();
        var (a, b) = (Run(first), Run(second));
        Assert.Same(a.Item, b.Item);
        var item = a.Item!;
        // Each request has its own Ref to the same item. Disposing one leaves the item alive for
        // the other, and the last one disposes it.
        a.Dispose();
        Assert.False(item.IsDisposed);
        b.Dispose();
        Assert.True(item.IsDisposed);
        // A disposed item must not be handed out again, so the same id now starts a second load.
        // Nobody waits for it here.
        _ = provider.GetDataAsync("tee");
        Assert.Equal(2, provider.Loads.Count);
    }

    [Fact]
    public void After_a_failed_load_one_of_those_who_wait_tries_for_all()
    {
        provider.List();
        Task<Ref<Item>>[] asked = [.. Enumerable.Range(0, 3).Select(_ => provider.GetDataAsync("tee"))];
        provider.Loads[0].TrySetException(new IOException("no item"));
        // The first caller gets the exception. Of the two others one starts the second load and
        // the other waits for it, which is why there are two loads and not three.
        Assert.Throws<IOException>(() => Run(asked[0]));
        Assert.Equal(2, provider.Loads.Count);
        provider.Loads[1].TrySetResult();
        Assert.Same(Run(asked[1]).Item, Run(asked[2]).Item);
    }

    [Fact]
    public void An_unknown_id_is_reported_and_gives_nothing()
    {
        provider.List();
        Assert.False(Run(provider.GetDataAsync("hat")).IsAlive);
        Assert.Equal(["exception Trying to request data for an id that doesn't exist! hat"], Problems);
        Assert.Empty(provider.Loads);
    }

    [Fact]
    public void A_reload_lists_anew_and_leaves_what_is_held_to_its_holder()
    {
        provider.List();
        var asked = provider.GetDataAsync("tee");
        provider.Loads[0].TrySetResult();
        var held = Run(asked);
        var item = held.Item!;
        var reload = provider.ReloadAsync();
        provider.Listings[1].TrySetResult();
        Run(reload);
        // The reload neither replaces nor disposes an item in use. It still ends with its holder's
        // Ref, as it would have without the reload.
        Assert.Same(item, held.Item);
        held.Dispose();
        Assert.True(item.IsDisposed);
        Assert.True(Run(provider.HasIdAsync("tee")));
    }

    [Fact]
    public void A_list_that_was_asked_for_before_and_comes_late_takes_no_item_away()
    {
        var clothes = new Clothes { Stored = ["tee"], Delay = 10 };
        // This listing takes "tee" alone and needs 10 frames. The next one takes "tee" and "hat"
        // and needs 1, so the older result arrives last and must not replace the newer one.
        var first = clothes.ListAnewAsync();
        (clothes.Stored, clothes.Delay) = (["tee", "hat"], 1);
        Run(clothes.ListAnewAsync());
        Run(first);
        Assert.Equal("hat", Run(clothes.GetDataAsync("hat")).Item!.AssetId);
    }

    private sealed class Clothes : RecordUiDataProvider<string, Item>
    {
        public List<string> Stored { get; set; } = [];

        /// <summary>In frames.</summary>
        public int Delay { get; set; }

        protected override async Task<List<string>> ListAsync()
        {
            // Taken before the wait, so that a list assigned to Stored in the meantime doesn't
            // change what this call returns.
            var listed = Stored;
            await Waits.Frames(Delay);
            return listed;
        }

        protected override string IdOf(string record) => record;

        protected override Task<Item?> LoadAsync(string id, string record) => Task.FromResult<Item?>(new(id));
    }

    private sealed class Provider : AssetUiDataProviderBase<Item>
    {
        public List<Completion> Listings { get; } = [];

        public List<Completion> Loads { get; } = [];

        /// <summary>
        /// Needs a provider that hasn't listed yet: InitializeAsync adds the gate that is then
        /// completed at index 0.
        /// </summary>
        public void List()
        {
            var listed = InitializeAsync();
            Listings[0].TrySetResult();
            Run(listed);
        }

        protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync()
        {
            Listings.Add(new());
            // The index is evaluated before the wait begins, so each call stays with its own gate
            // even if later calls add more.
            await Listings[^1];
            return new() { ["Tops"] = ["tee", "shirt"], ["Warm"] = ["shirt", "scarf"] };
        }

        protected override async Task<Item?> LoadDataAsync(string id)
        {
            Loads.Add(new());
            await Loads[^1];
            return new(id);
        }
    }

    private sealed class Item(string id) : AssetUiBaseData(id, id, isNftAsset: false, isEditable: false)
    {
        public bool IsDisposed { get; private set; }

        protected override void OnDispose() => IsDisposed = true;
    }
}
