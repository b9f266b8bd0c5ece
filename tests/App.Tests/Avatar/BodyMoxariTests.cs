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
        Assert.Empty(events);

        var (shirt, processor) = (Wearable("shirt", "shirt"), new Processor());
        moxari.AddOutfitAssetProcessor(processor);
        Run(Task.WhenAll(moxari.AddOutfitAssetAsync(shirt), moxari.AddOutfitAssetAsync(shirt)));
        Assert.Equal(["+shirt"], processor.Calls);
        Run(Task.WhenAll(moxari.RebuildAsync(), moxari.RebuildAsync()));
        Assert.Equal(["root", "rebuilt"], events);
        Assert.Equal(2, moxari.Renderer!.Mesh!.Submeshes.Count);
        Assert.True(moxari.Components!.TryGet<Badge>(out _));

        // The place belongs to the newer one: taking the older off leaves it alone.
        var blouse = Wearable("blouse", "shirt");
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
        Assert.Same(mesh, moxari.Renderer.Mesh);
        Assert.Equal("Engine/Unlit", moxari.Renderer.SharedMaterial!.Shader.Name);

        moxari.SetBodyAvatarDirty();
        Run(moxari.RebuildAsync());
        Assert.Equal("Engine/Unlit", moxari.Renderer.SharedMaterial!.Shader.Name);
        moxari.RemoveMaterial(own);
        Run(moxari.RebuildAsync());
        Assert.Equal("Engine/Lit", moxari.Renderer.SharedMaterial!.Shader.Name);
    }

    [Fact]
    public void An_edit_during_a_build_is_not_lost()
    {
        var moxari = Make();
        Assert.True(moxari.SetDna("tall", 1));
        Assert.False(moxari.SetDna("unknown", 1));
        var first = moxari.RebuildAsync();
        moxari.SetDna("tall", 0.5f);
        Assert.True(moxari.IsDirty);
        Run(first);
        Assert.True(moxari.IsDirty);
        Run(moxari.RebuildAsync());
        Assert.Equal(0, moxari.Renderer!.Mesh!.Positions[0].Y);
    }

    [Fact]
    public void A_failed_creation_and_a_disposed_avatar_leave_nothing_behind()
    {
        Assert.Null(Run(BodyMoxariFactory.CreateAsync("dragons", null, context: context)));
        Step();
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name == "Moxari");
        Assert.Contains(Reports, report => report.Contains("couldn't load the species asset for the species dragons"));
        var moxari = Make();
        var disposals = 0;
        moxari.Disposed += () => disposals++;
        moxari.Dispose();
        moxari.Dispose();
        Step();
        Assert.Equal(1, disposals);
        Assert.False(moxari.Root.IsAlive());
    }

    [Fact]
    public void It_stands_on_the_ground()
    {
        var parent = new Node("place") { Position = new(3, 1, 0) };
        var moxari = Run(BodyMoxariFactory.CreateAsync("unified", parent, context: context))!;
        Assert.Equal(1, moxari.Renderer!.Bounds.Min.Y, 4);
    }

    private BodyMoxari Make() => Run(BodyMoxariFactory.CreateAsync("unified", null, context: context))!;

    private static OutfitAsset Wearable(string id, string slot) => SmallBody.Wearable(id, slot, new BadgeMaker());

    private sealed class Processor : IOutfitAssetProcessor
    {
        public List<string> Calls { get; } = [];

        public async Task ProcessAddedAssetAsync(OutfitAsset asset)
        {
            await Engine.Loop.Waits.NextFrame();
            Calls.Add("+" + asset.Id);
        }

        public Task ProcessRemovedAssetAsync(OutfitAsset asset)
        {
            Calls.Add("-" + asset.Id);
            return Task.CompletedTask;
        }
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

        public event Action? Updated { add { } remove { } }

        public void OnApplyingMaterial(Material? previousMaterial) { }
    }
}
