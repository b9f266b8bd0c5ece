/*
 * Checks what copies of an avatar share with it and how long they live. A clone uses the mesh of
 * its source and is disposed with it, while a bake and a snapshot stay when the source changes or
 * goes. The second test changes the avatar while a bake is still under way.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;

namespace Moxaris.Desktop.Tests;

public sealed class CopiesTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void A_clone_follows_its_original_and_a_bake_and_a_snapshot_outlive_it() => stage.Run(() =>
    {
        Stage.Run(BuiltContent.OpenAsync());
        var avatar = Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[1].SerializeDefinition()))!;
        var moxari = avatar.Moxari;
        var clone = moxari.Clone()!;
        Assert.Same(moxari.Renderer!.Mesh, clone.Renderer!.Mesh);
        Assert.NotSame(moxari.Renderer, clone.Renderer);
        var place = new Node("place") { Position = new(2, 0, 0) };
        var bake = Stage.Run(moxari.BakeAsync(place))!;
        using var snapshot = Stage.Run(moxari.TakeSnapshotAsync(place));

        Stage.Run(avatar.Outfit!.UnequipAllAssetsAsync());
        Stage.Run(avatar.RebuildMoxariAsync());
        Assert.Same(moxari.Renderer.Mesh, clone.Renderer!.Mesh);
        // Kept to compare: undressing has changed the source's vertex count, but the bake must
        // still hold the mesh with clothes.
        var dressed = bake.Renderer!.Mesh!;
        Assert.NotEqual(dressed.Positions.Length, moxari.Renderer.Mesh!.Positions.Length);

        avatar.Dispose();
        FrameLoop.Step();
        Assert.True(clone.IsDisposed && !clone.Root.IsAlive());
        Assert.True(dressed.IsAlive());
        Assert.All(bake.Renderer.SharedMaterials, material => Assert.True(material.IsAlive()));
        // A head that has turned after 1.5 seconds shows that the bake still moves although its
        // source is disposed.
        var before = bake.Root.Find("Head")!.Rotation;
        FrameLoop.Step(1.5f);
        Assert.NotEqual(before, bake.Root.Find("Head")!.Rotation);
        // One renderer is the bake's and one the snapshot's. Once the bake is disposed, the
        // snapshot is the one child left.
        Assert.Equal(2, place.GetAllBelow<Renderer>().Count());
        bake.Dispose();
        FrameLoop.Step();
        Assert.False(dressed.IsAlive());
        Assert.Single(place.Children);
    });

    [Fact]
    public void A_bake_of_an_avatar_that_changes_meanwhile_is_whole() => stage.Run(() =>
    {
        Stage.Run(BuiltContent.OpenAsync());
        var avatar = Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[1].SerializeDefinition()))!;
        var baking = avatar.Moxari.BakeAsync(null);
        // The bake isn't awaited yet, so these frames let it get under way before the clothes are
        // taken off.
        for (var i = 0; i < 3; i++) FrameLoop.Step();
        Stage.Run(avatar.Outfit!.UnequipAllAssetsAsync());
        Stage.Run(avatar.RebuildMoxariAsync());
        var bake = Stage.Run(baking)!;
        avatar.Dispose();
        FrameLoop.Step();
        // A mesh from before the change with materials from after it could differ in these counts.
        Assert.Equal(bake.Renderer!.Mesh!.Submeshes.Count, bake.Renderer.SharedMaterials.Length);
        Assert.All(bake.Renderer.SharedMaterials, material => Assert.True(material.IsAlive()));
        bake.Dispose();
    });
}
