using System.Runtime.CompilerServices;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Ui.Look;

namespace Moxaris.Desktop.Tests;

public sealed class AvatarMemoryTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void Ten_avatars_leave_nothing_behind()
    {
        Assert.NotNull(stage);
        FrameLoop.Reset();
        CastCommand.Run(BuiltContent.OpenAsync());
        // What all avatars share stays after the first ones.
        ShowTen();
        Clean();
        var (onCard, managed) = (ObjectsOnCard(), GC.GetTotalMemory(true));
        var gone = ShowTen();
        Clean();
        Assert.Empty(LiveHandles.ByType);
        Assert.DoesNotContain(gone, avatar => avatar.IsAlive);
        Assert.Equal(onCard, ObjectsOnCard());
        // The runtime's own tables move by some 100 KB; one forgotten mesh would be more.
        Assert.InRange(GC.GetTotalMemory(true) - managed, long.MinValue, 500_000);
    }

    [Fact]
    public void A_released_bake_leaves_nothing_behind()
    {
        Assert.NotNull(stage);
        FrameLoop.Reset();
        FrameLoop.Attach();
        FrameLoop.DrawsFrames = false;
        var person = CastCommand.Run(BakingScene.MakePersonAsync("Person"));
        FrameLoop.DrawsFrames = true;
        // What all bakes share stays after the first one.
        BakeAndRelease(person);
        Clean();
        var (onCard, managed, handles) = (ObjectsOnCard(), GC.GetTotalMemory(true), LiveHandles.ByType);
        var gone = BakeAndRelease(person);
        Clean();
        Assert.DoesNotContain(gone, material => material.IsAlive);
        Assert.Equal(handles, LiveHandles.ByType);
        Assert.Equal(onCard, ObjectsOnCard());
        Assert.InRange(GC.GetTotalMemory(true) - managed, long.MinValue, 500_000);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] BakeAndRelease(RendererMaterialBaker person)
    {
        var materials = person.Node.Get<Renderer>()!.SharedMaterials;
        using var baked = CastCommand.Run(person.materialBaker!.SingleRefBakeAsync(materials));
        Assert.Equal(materials.Length, baked.Item!.Length);
        return [.. baked.Item.Select(material => new WeakReference(material))];
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] ShowTen()
    {
        var place = PlainStage.Make(new(0, 0.9f, 6), Look.Light.Raised);
        var dresser = new AvatarDresser(new AddressableAssetsService());
        var making = Enumerable.Range(0, 10).Select(i => dresser.MakeAsync(People.All[i % People.All.Count], place)).ToArray();
        CastCommand.Run(Task.WhenAll(making));
        BodyMoxari[] avatars = [.. making.Select(avatar => avatar.Result!)];
        for (var i = 0; i < avatars.Length; i++) avatars[i].Root.LocalPosition = new((i - 4.5f) * 0.5f, 0, 0);
        FrameLoop.Step(0.1f);
        foreach (var avatar in avatars) avatar.Dispose();
        place.Parent!.Destroy();
        return [.. avatars.Select(avatar => new WeakReference(avatar))];
    }

    private static void Clean()
    {
        for (var i = 0; i < 5; i++)
        {
            FrameLoop.Step(0.1f);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
    }

    private static int ObjectsOnCard() => Enumerable.Range(1, 20_000).Sum(name => (Gpu.Gl.IsTexture((uint)name) ? 1 : 0) + (Gpu.Gl.IsBuffer((uint)name) ? 1 : 0));
}
