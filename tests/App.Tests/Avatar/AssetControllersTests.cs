/*
 * Checks how AssetsController, which holds a set, and AssetSlotsController, which holds one asset
 * per slot, turn overlapping wishes into hook calls. The subclasses Shelf and Drawers write
 * equipping, unequipping and freeing into Calls, and the tests compare that log, often in exact
 * order. A completion in Loads holds back the load of one id, and Hook holds back the hooks, so a
 * test decides itself what overlaps and needs no timing.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.App.Tests.Avatar;

public class AssetControllersTests : AppTest
{
    /// <summary>
    /// A plain class, so two things with the same id are still different objects. The comparison by
    /// version in Shelf relies on that.
    /// </summary>
    private sealed class Thing(string id) : IAsset
    {
        public string? Id => id;

        public string Lod => AssetLod.Mid;
    }

    /// <summary>Tells what its hooks were asked; loads and hooks wait while a completion is set for them.</summary>
    private sealed class Shelf : AssetsController<Thing>
    {
        public readonly List<string> Calls = [];
        public readonly Dictionary<string, Completion> Loads = [];
        public Completion? Hook;

        public bool HasVersions { get; init; }

        public void Hide(string id) => ResolutionRules.Add(new Hiding(id));

        protected override async Task<Ref<Thing>> LoadAssetAsync(string assetId)
        {
            if (Loads.TryGetValue(assetId, out var load)) await load;
            // "nothing" gives an empty reference, as for an asset that isn't there. For others the
            // callback logs the moment the loaded reference is released.
            return assetId == "nothing" ? default : CreateRef.FromAny(new Thing(assetId), _ => Calls.Add("free " + assetId));
        }

        protected override Task OnAssetEquippedAsync(Thing asset) => Note("+" + asset.Id);

        protected override Task OnAssetUnequippedAsync(Thing asset) => Note("-" + asset.Id);

        /// <summary>
        /// Without versions, a reloaded asset with the same id counts as the one already there and
        /// causes no hooks. With them, only the same object does.
        /// </summary>
        protected override bool IsSame(Thing before, Thing now) => !HasVersions || before == now;

        protected override bool IsAlike(Thing before, Thing now) => true;

        private async Task Note(string call)
        {
            // Logged before the failure or the wait, so Calls shows that a hook was begun, not
            // that it finished.
            Calls.Add(call);
            if (call == "+broken") throw new InvalidOperationException();
            if (Hook != null) await Hook;
        }

        private sealed class Hiding(string id) : IAssetsValidationRule<Thing>
        {
            /// <summary>
            /// Takes the asset out of what is resolved only; it remains among the equipped ones.
            /// </summary>
            public void Apply(HashSet<Thing> assets) => assets.RemoveWhere(asset => asset.Id == id);
        }
    }

    private sealed class Drawers : AssetSlotsController<Thing>
    {
        public readonly List<string> Calls = [];
        public readonly Dictionary<string, Completion> Loads = [];
        public Completion? Hook;

        public bool IsChanging { get; init; }

        /// <summary>
        /// When changing, even the same id loaded again counts as different.
        /// </summary>
        protected override bool IsSame(Thing before, Thing now) => !IsChanging;

        protected override bool IsSlotValid(string slotId) => slotId is "left" or "right";

        protected override async Task<Ref<Thing>> LoadAssetAsync(string assetId, string slotId)
        {
            if (Loads.TryGetValue(assetId, out var load)) await load;
            return assetId == "nothing" ? default : CreateRef.FromAny(new Thing(assetId), _ => Calls.Add("free " + assetId));
        }

        protected override Task OnAssetEquippedAsync(Thing asset, string slotId) => Note($"{slotId}+{asset.Id}");

        protected override Task OnAssetUnequippedAsync(Thing asset, string slotId) => Note($"{slotId}-{asset.Id}");

        private async Task Note(string call)
        {
            Calls.Add(call);
            if (Hook != null) await Hook;
        }
    }

    [Fact]
    public void A_set_gets_what_is_new_loses_what_is_gone_and_frees_it()
    {
        var shelf = new Shelf();
        var updates = 0;
        shelf.Updated += () => updates++;
        Run(shelf.LoadAndSetEquippedAssetsAsync(["a", "nothing", "broken"]));
        Assert.Equal(["a", "broken"], shelf.EquippedAssetIds);
        // Already equipped, so the fresh reference is freed at once, and neither this nor the
        // unknown id below raises Updated.
        Run(shelf.LoadAndEquipAssetAsync("a"));
        Run(shelf.UnequipAssetAsync("unknown"));
        Assert.Equal(1, updates);
        Run(shelf.LoadAndSetEquippedAssetsAsync(["a", "c"]));
        // The first set gives "+a" and "+broken", and equipping a again gives the early "free a".
        // The second set takes off broken before it puts on c, and frees it last. A hook that
        // throws is reported but leaves its asset equipped.
        Assert.Equal(["+a", "+broken", "free a", "-broken", "+c", "free broken"], shelf.Calls);
        Assert.Contains(Reports, report => report.Contains("trying to equip the asset broken"));
        Assert.True(shelf.TryGetEquippedAsset("c", out var reference));
        // The caller owns this reference. Were it kept, "free c" would be missing after the
        // controller is disposed.
        reference.Dispose();
        Assert.Equal(2, updates);

        shelf.Calls.Clear();
        shelf.Dispose();
        // Sorted, because the order in which a disposed set lets go of its assets is no part of
        // the promise.
        Assert.Equal(["-a", "-c", "free a", "free c"], shelf.Calls.Order(StringComparer.Ordinal));
        Assert.False(shelf.IsAssetEquipped("a"));
        Assert.Equal(2, updates);
    }

    [Fact]
    public void Changes_during_a_pass_join_it_and_undone_ones_reach_no_hook()
    {
        var shelf = new Shelf { Hook = new() };
        var updates = 0;
        shelf.Updated += () => updates++;
        var first = shelf.LoadAndEquipAssetAsync("a");
        // These come while the hook for a is held. b is wanted and unwanted before the pass gets
        // to it, so no hook hears of it, and c is put on by the same pass, with one update for
        // all.
        var others = Task.WhenAll(shelf.LoadAndEquipAssetAsync("b"), shelf.LoadAndEquipAssetAsync("c"), shelf.UnequipAssetAsync("b"));
        Assert.False(first.IsCompleted || others.IsCompleted);
        shelf.Hook.TrySetResult();
        Run(Task.WhenAll(first, others));
        Assert.Equal(["+a", "+c"], shelf.Calls.Where(call => !call.StartsWith("free", StringComparison.Ordinal)));
        Assert.Equal(1, updates);
    }

    [Fact]
    public void The_last_wish_wins_however_long_an_earlier_one_loads()
    {
        var shelf = new Shelf { Loads = { ["slow"] = new() } };
        // slow is taken off while it still loads, so its late arrival must not put it on.
        var wishes = Task.WhenAll(shelf.LoadAndEquipAssetAsync("slow"), shelf.UnequipAssetAsync("slow"), shelf.LoadAndEquipAssetAsync("quick"));
        shelf.Loads["slow"].TrySetResult();
        Run(wishes);
        Assert.Equal(["quick"], shelf.EquippedAssetIds);

        // One that doesn't end holds up nobody, and comes to its place if it ends after all.
        shelf.Loads["slow"] = new();
        shelf.Loads["late"] = new();
        wishes = Task.WhenAll(shelf.LoadAndSetEquippedAssetsAsync(["quick", "slow"]), shelf.LoadAndEquipAssetAsync("late"));
        // Two loads are pending here, and still these calls finish and take effect.
        Run(shelf.UnequipAssetAsync("quick"));
        Run(shelf.LoadAndEquipAssetAsync("next"));
        Assert.Equal(["next"], shelf.EquippedAssetIds);
        shelf.Loads["slow"].TrySetResult();
        Step(2);
        // No later call spoke against slow, so it joins next, which was equipped meanwhile.
        Assert.Equal(["next", "slow"], shelf.EquippedAssetIds.Order());
        // A whole set replaces earlier wishes, those still loading included. late therefore ends
        // after it only to be freed, without being put on.
        Run(shelf.LoadAndSetEquippedAssetsAsync(["last"]));
        shelf.Loads["late"].TrySetResult();
        Run(wishes);
        Assert.Equal(["last"], shelf.EquippedAssetIds);
        Assert.Equal("free late", shelf.Calls[^1]);

        var drawers = new Drawers { Loads = { ["slow"] = new() } };
        wishes = Task.WhenAll(drawers.LoadAndEquipAssetAsync("slow", "left"), drawers.LoadAndEquipAssetAsync("quick", "left"));
        // True without stepping a frame: the slot doesn't wait for the earlier load.
        Assert.True(drawers.IsAssetEquipped("quick", "left"));
        drawers.Loads["slow"].TrySetResult();
        Run(wishes);
        Assert.Equal(["left+quick", "free slow"], drawers.Calls);
    }

    [Fact]
    public void What_rules_hide_stays_equipped_and_what_was_taken_off_can_stay_loaded()
    {
        var shelf = new Shelf { ReleaseUnequippedAssetsAutomatically = false };
        shelf.Hide("a");
        Run(shelf.LoadAndSetEquippedAssetsAsync(["a", "b"]));
        Assert.True(shelf.IsAssetEquipped("a") && !shelf.IsAssetResolved("a"));
        Run(shelf.UnequipAllAssetsAsync());
        Run(shelf.LoadAndEquipAssetAsync("b"));
        // Hidden a reaches no hook at all. b comes back after being taken off, and the "free b"
        // entries are left out because they aren't the point here.
        Assert.Equal(["+b", "-b", "+b"], shelf.Calls.Where(call => call != "free b"));
        shelf.ReleaseUnequippedAssets();
        // a was taken off but kept loaded until this explicit release.
        Assert.Equal("free a", shelf.Calls[^1]);
    }

    [Fact]
    public void A_newer_version_takes_the_place_of_the_former_one_and_stays_hidden_where_that_was()
    {
        var shelf = new Shelf { HasVersions = true };
        shelf.Hide("a");
        Run(shelf.LoadAndSetEquippedAssetsAsync(["a", "b"]));
        // New objects under the old ids: b is taken off and put on again, while a is replaced
        // without a hook because it is hidden.
        foreach (var id in (string[])["a", "b"]) Run(shelf.EquipAssetAsync(CreateRef.FromAny(new Thing(id), _ => { })));
        Assert.Equal(["+b", "-b", "+b"], shelf.Calls.Where(call => !call.StartsWith("free", StringComparison.Ordinal)));
        Assert.Equal(["a", "b"], shelf.EquippedAssetIds.Order());
    }

    [Fact]
    public void A_slot_goes_straight_to_what_was_asked_for_last()
    {
        var drawers = new Drawers();
        Run(drawers.LoadAndEquipAssetAsync("old", "left"));
        // Set once old is on, so the change away from it is the first thing to be held.
        drawers.Hook = new();
        var wishes = Task.WhenAll(((string[])["a", "b", "c"]).Select(id => drawers.LoadAndEquipAssetAsync(id, "left")));
        drawers.Hook.TrySetResult();
        Run(wishes);
        // a was already under way when the others came, so it is put on and taken off again. b had
        // been replaced by c before its turn and is skipped.
        Assert.Equal(["left+old", "left-old", "left+a", "left-a", "left+c"], drawers.Calls.Where(call => call.StartsWith("left", StringComparison.Ordinal)));
        Assert.Equal(["c"], drawers.EquippedAssetIds);
    }

    [Fact]
    public void What_changed_under_its_name_is_put_on_anew()
    {
        var drawers = new Drawers { IsChanging = true };
        var updates = 0;
        drawers.Updated += () => updates++;
        // The id is the same both times, but IsSame says no, so the second round takes it off,
        // puts it on and raises Updated again.
        for (var i = 0; i < 2; i++) Run(drawers.LoadAndEquipAssetAsync("colour", "left"));
        Assert.Equal(["left+colour", "free colour", "left-colour", "left+colour"], drawers.Calls);
        Assert.Equal(2, updates);
    }

    [Fact]
    public void A_batch_empties_the_other_slots_at_the_end()
    {
        var drawers = new Drawers();
        // The slot "none" isn't valid, so its pair is dropped and the others go on.
        Run(drawers.LoadAndSetEquippedAssetsAsync([("a", "left"), ("a", "right"), ("a", "none")]));
        var where = new List<string>();
        drawers.GetSlotIdsWhereEquipped("a", where);
        Assert.Equal(["left", "right"], where);
        drawers.Calls.Clear();
        Run(drawers.LoadAndSetEquippedAssetsAsync([("b", "right"), (null, "left")]));
        // right is changed first and left is emptied last. a was loaded once for each slot, hence
        // freed twice.
        Assert.Equal(["right-a", "right+b", "free a", "left-a", "free a"], drawers.Calls);
        // A null batch leaves the slots as they are: right still holds b.
        Run(drawers.LoadAndSetEquippedAssetsAsync(null));
        Assert.False(drawers.IsSlotEquipped("left"));
        Assert.True(drawers.TryGetEquippedAssetId("right", out var id));
        Assert.Equal("b", id);
        drawers.Dispose();
        Assert.Equal(["right-b", "free b"], drawers.Calls[^2..]);
    }
}
