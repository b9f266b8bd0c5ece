/*
 * Follows an avatar from its creation through edits and builds to its disposal, on a small test
 * body instead of real content. Edits mark the avatar dirty, and RebuildAsync turns them into a
 * mesh, materials and components. Much here concerns timing: edits that arrive while a build runs,
 * and garments whose textures must stay loaded until a build no longer shows them. The nested
 * classes stand in for loaders and processors and record what was asked of them.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.App.Tests.Avatar;

public class BodyMoxariTests : AppTest
{
    private readonly AvatarsContext context = new() { SpeciesLoader = new SmallBody() };

    [Fact]
    public void An_avatar_is_made_dressed_and_undressed()
    {
        var moxari = Make();
        var events = new List<string>();
        moxari.RootRebuilt += () => events.Add("root");
        moxari.Rebuilt += () => events.Add("rebuilt");
        Run(moxari.RebuildAsync());
        // A new avatar is already built and clean, so this rebuild has nothing to do and raises no
        // event.
        Assert.Empty(events);

        var (shirt, processor) = (Wearable("shirt", "shirt"), new Processor());
        moxari.AddOutfitAssetProcessor(processor);
        // The second call comes while the first still waits in the processor, yet the shirt may be
        // processed only once.
        Run(Task.WhenAll(moxari.AddOutfitAssetAsync(shirt), moxari.AddOutfitAssetAsync(shirt)));
        Assert.Equal(["+shirt"], processor.Calls);
        // Two calls at the same time share one build, so each event comes once, the root before
        // the rest.
        Run(Task.WhenAll(moxari.RebuildAsync(), moxari.RebuildAsync()));
        Assert.Equal(["root", "rebuilt"], events);
        // One submesh is the body and the other the shirt.
        Assert.Equal(2, moxari.Renderer!.Mesh!.Submeshes.Count);
        Assert.True(moxari.Components!.TryGet<Badge>(out _));

        // The place belongs to the newer one: taking the older off leaves it alone.
        var blouse = Wearable("blouse", "shirt");
        // The blouse has an id of its own but the slot of the shirt, so it takes the shirt's
        // place.
        Run(moxari.AddOutfitAssetAsync(blouse));
        Run(moxari.RemoveOutfitAssetAsync(shirt));
        Run(moxari.RebuildAsync());
        Assert.Equal(2, moxari.Renderer.Mesh!.Submeshes.Count);
        Assert.Equal([blouse], moxari.OutfitAssets);
    }

    [Fact]
    public void Materials_show_without_a_build_and_survive_one()
    {
        var moxari = Make();
        var own = new TestMaterial("Skin", new(Shader.Get("Engine/Unlit")));
        moxari.AddMaterial(own);
        moxari.AddMaterial(new TestMaterial("Hair", new(Shader.Get("Engine/Unlit"))));
        Assert.True(moxari.IsDirty);
        var mesh = moxari.Renderer!.Mesh;
        Run(moxari.RebuildAsync());
        // New materials alone don't need a new mesh: the rebuild applies them to the one that is
        // there.
        Assert.Same(mesh, moxari.Renderer.Mesh);
        Assert.Equal("Engine/Unlit", moxari.Renderer.SharedMaterial!.Shader.Name);

        // This forces a full build, which must put the added material back on the new mesh.
        moxari.SetBodyAvatarDirty();
        Run(moxari.RebuildAsync());
        Assert.Equal("Engine/Unlit", moxari.Renderer.SharedMaterial!.Shader.Name);
        moxari.RemoveMaterial(own);
        Run(moxari.RebuildAsync());
        // Once the added material is gone, the body's own one with the lit shader shows again.
        Assert.Equal("Engine/Lit", moxari.Renderer.SharedMaterial!.Shader.Name);
    }

    [Fact]
    public void An_edit_during_a_build_is_not_lost()
    {
        var moxari = Make();
        Assert.True(moxari.SetDna("tall", 1));
        // A name that the body doesn't know is refused with false and no exception.
        Assert.False(moxari.SetDna("unknown", 1));
        var first = moxari.RebuildAsync();
        // The build has started with 1 and can't take in this value. It must leave the avatar
        // dirty when it ends, or 0.5 would never be shown.
        moxari.SetDna("tall", 0.5f);
        Assert.True(moxari.IsDirty);
        Run(first);
        Assert.True(moxari.IsDirty);
        Run(moxari.RebuildAsync());
        Assert.Equal(0, moxari.Renderer!.Mesh!.Positions[0].Y);
    }

    [Fact]
    public void What_comes_during_a_build_brings_its_components_after_the_next()
    {
        var moxari = Make();
        // Without this the avatar would be clean and the first rebuild would have nothing to run,
        // so the shirt couldn't arrive during it.
        moxari.SetBodyAvatarDirty();
        var first = moxari.RebuildAsync();
        Run(moxari.AddOutfitAssetAsync(Wearable("shirt", "shirt")));
        Run(first);
        // The first build began without the shirt, so its component must wait for the next one.
        Assert.False(moxari.Components!.TryGet<Badge>(out _));
        Run(moxari.RebuildAsync());
        Assert.True(moxari.Components.TryGet<Badge>(out _));
    }

    [Fact]
    public void Clothes_keep_their_textures_until_the_avatar_is_built_without_them()
    {
        var (moxari, wardrobe, processor) = (Make(), new Wardrobe(), new Processor());
        using var outfit = new OutfitController(moxari, wardrobe, wardrobe);
        Run(outfit.LoadAndSetEquippedAssetsAsync(["shirt", "hat"]));
        Run(moxari.RebuildAsync());

        moxari.SetDna("tall", 1);
        var build = moxari.RebuildAsync();
        // The shirt is taken off while a build that may still show it is running.
        Run(outfit.UnequipAssetAsync("shirt"));
        Run(build);
        // That build doesn't release the shirt. Only the next one, which starts without it, does.
        Assert.Equal(["shirt", "hat"], wardrobe.Held);
        Run(moxari.RebuildAsync());
        Assert.Equal(["hat"], wardrobe.Held);

        // Its own materials show at once, while something still prepares to be taken off.
        moxari.AddOutfitAssetProcessor(processor);
        // As long as this isn't completed, the processor holds up the removal of the hat.
        processor.Removal = new();
        // It isn't awaited here, so that a rebuild can run in the middle of the removal.
        var undressing = outfit.UnequipAssetAsync("hat");
        moxari.AddMaterial(new TestMaterial("Skin", new(Shader.Get("Engine/Unlit"))));
        Run(moxari.RebuildAsync());
        // The rebuild only brought the new material. The hat hasn't been taken off yet, so its
        // textures must stay.
        Assert.Equal(["hat"], wardrobe.Held);
        processor.Removal.TrySetResult();
        Run(undressing);
        Run(moxari.RebuildAsync());
        Assert.Empty(wardrobe.Held);
    }

    [Fact]
    public void A_design_that_was_changed_takes_the_place_of_the_former_one()
    {
        // This wardrobe makes a new one each time.
        var (moxari, wardrobe) = (Make(), new Wardrobe());
        using var outfit = new OutfitController(moxari, wardrobe, wardrobe);
        Run(outfit.LoadAndSetEquippedAssetsAsync(["shirt"]));
        Run(moxari.RebuildAsync());
        // Setting the whole outfit and replacing one asset must both exchange the old object for
        // the new one, though the id is the same.
        foreach (var change in (Func<Task>[])[() => outfit.LoadAndSetEquippedAssetsAsync(["shirt"]), () => outfit.LoadAndReplaceAssetAsync("shirt")])
        {
            var former = Assert.Single(moxari.OutfitAssets);
            Run(change());
            Assert.NotSame(former, Assert.Single(moxari.OutfitAssets));
            // It is seen until the avatar is built anew.
            Assert.Equal(["shirt", "shirt"], wardrobe.Held);
            Run(moxari.RebuildAsync());
            Assert.Equal(["shirt"], wardrobe.Held);
        }
        // One call by id must suffice, as no former shirt may remain under the same id.
        Run(outfit.UnequipAssetAsync("shirt"));
        Assert.Empty(moxari.OutfitAssets);
    }

    [Fact]
    public void A_failed_creation_and_a_disposed_avatar_leave_nothing_behind()
    {
        // The species is unknown, so the factory returns null and reports it. The node made on the
        // way must be gone after a frame.
        Assert.Null(Run(BodyMoxariFactory.CreateAsync("dragons", null, context: context)));
        Step();
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name == "Moxari");
        Assert.Contains(Reports, report => report.Contains("couldn't load the species asset for the species dragons"));
        var moxari = Make();
        var disposals = 0;
        moxari.Disposed += () => disposals++;
        moxari.Dispose();
        // A second call must do nothing, so Disposed is raised once.
        moxari.Dispose();
        Step();
        Assert.Equal(1, disposals);
        Assert.False(moxari.Root.IsAlive());
    }

    [Fact]
    public void It_stands_on_the_ground()
    {
        // The place lies at height 1, so the lowest point of the avatar has to be at 1 in the
        // world, not at 0.
        var parent = new Node("place") { Position = new(3, 1, 0) };
        var moxari = Run(BodyMoxariFactory.CreateAsync("unified", parent, context: context))!;
        Assert.Equal(1, moxari.Renderer!.Bounds.Min.Y, 4);

        // Who looks at its back goes on doing so.
        moxari.Root.LocalEuler = new(0, 150, 0);
        // Another height moves the feet, so the rebuild has to set the avatar on the ground again
        // without touching its turn of 150 degrees.
        moxari.SetDna("tall", 1);
        Run(moxari.RebuildAsync());
        Assert.Equal(150, moxari.Root.LocalEuler.Y, 3);
        Assert.Equal(1, moxari.Renderer.Bounds.Min.Y, 4);
    }

    private BodyMoxari Make() => Run(BodyMoxariFactory.CreateAsync("unified", null, context: context))!;

    private static OutfitAsset Wearable(string id, string slot) => SmallBody.Wearable(id, slot, new BadgeMaker());

    private sealed class Processor : IOutfitAssetProcessor
    {
        public List<string> Calls { get; } = [];

        /// <summary>
        /// While null, removals finish at once. A test sets it to hold a removal open until it
        /// completes it.
        /// </summary>
        public Completion? Removal { get; set; }

        public async Task ProcessAddedAssetAsync(OutfitAsset asset)
        {
            // The wait comes before the record, so that a second add can overlap the first.
            await Engine.Loop.Waits.NextFrame();
            Calls.Add("+" + asset.Id);
        }

        public async Task ProcessRemovedAssetAsync(OutfitAsset asset)
        {
            Calls.Add("-" + asset.Id);
            if (Removal != null) await Removal;
        }
    }

    private sealed class Wardrobe : IOutfitAssetLoader, IOutfitAssetMetadataService
    {
        /// <summary>
        /// One entry for each reference not yet released, so the same id stands here twice while an
        /// old and a new garment are both held.
        /// </summary>
        public List<string> Held { get; } = [];

        public IReadOnlyList<string> SupportedTypes => [];

        public bool IsOutfitAssetTypeSupported(string? type) => true;

        public Task<Ref<OutfitAsset>> LoadAsync(OutfitAssetMetadata metadata, string lod)
        {
            Held.Add(metadata.Id!);
            // Each load makes a new asset, with the id as its slot as well. Releasing the
            // reference takes one entry of that id off the list.
            return Task.FromResult(CreateRef.FromAny(Wearable(metadata.Id!, metadata.Id!), asset => Held.Remove(asset.Id!)));
        }

        public Task<OutfitAssetMetadata> FetchAsync(string? assetId) => Task.FromResult(new OutfitAssetMetadata(null, null) { Id = assetId });

        public Task FetchAsync(IEnumerable<string?> assetIds, ICollection<OutfitAssetMetadata> assets) => Task.CompletedTask;

        public Task<bool> ExistsAsync(string assetId) => Task.FromResult(true);
    }

    private sealed class BadgeMaker : IMoxariComponentCreator
    {
        public MoxariComponent CreateComponent() => new Badge();
    }

    private sealed class Badge : MoxariComponent
    {
        public override string Name => "Badge";

        public override MoxariComponent Copy() => new Badge();

        protected override bool TryInitialize() => true;

        protected override void OnRemoved() { }
    }

    private sealed class TestMaterial(string slot, Material material) : IMoxariMaterial
    {
        public string SlotId => slot;

        public Material Material => material;

        /// <summary>
        /// It is never raised, so the accessors keep no handlers.
        /// </summary>
        public event Action? Updated { add { } remove { } }

        public void OnApplyingMaterial(Material? previousMaterial) { }
    }
}
