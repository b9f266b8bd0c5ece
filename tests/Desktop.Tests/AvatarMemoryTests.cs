/*
 * Checks that avatars and baked materials are wholly let go after use: as objects, as handles, as
 * textures and buffers on the card, and as managed memory. Each test hands LeavesNothing a method
 * that makes things, releases them and returns only weak references. LeavesNothing repeats it,
 * with Clean before each measurement so that late releases are done.
 */
using System.Runtime.CompilerServices;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Tests;

public sealed class AvatarMemoryTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void Ten_avatars_leave_nothing_behind() => stage.Run(() =>
    {
        Stage.Run(BuiltContent.OpenAsync());
        LeavesNothing(ShowTen);
    });

    [Fact]
    public void A_released_bake_leaves_nothing_behind() => stage.Run(() =>
    {
        // Made before measuring and kept, so that only the bake itself is counted.
        var person = Stage.Run(BakingScene.MakePersonAsync(new("Person")));
        LeavesNothing(() => BakeAndRelease(person));
    });

    /// <summary>What the first use leaves is shared by all. The runtime warms up for some rounds more, but what is forgotten grows every time.</summary>
    private static void LeavesNothing(Func<WeakReference[]> use)
    {
        const int Rounds = 20, Growth = 100_000;
        use();
        Clean();
        // The baseline is taken after one use and a cleaning, so what is loaded once and kept
        // doesn't count as growth.
        var (onCard, handles, managed) = (ObjectsOnCard(), LiveHandles.ByType, GC.GetTotalMemory(true));
        for (var round = 1; round <= Rounds; round++)
        {
            var gone = use();
            Clean();
            Assert.DoesNotContain(gone, thing => thing.IsAlive);
            Assert.Equal(handles, LiveHandles.ByType);
            // What others lent the card may go in any round; one in which something went doesn't show whether something came.
            var (left, now) = (ObjectsOnCard(), GC.GetTotalMemory(true));
            Assert.InRange(left, 0, onCard);
            // One clean round is enough: as many objects on the card as before, and less than
            // 100,000 bytes more in memory. Otherwise this round becomes the new baseline, so a
            // lower count on the card can't rise again unnoticed.
            if (left == onCard && now - managed < Growth) return;
            (onCard, managed) = (left, now);
        }
        Assert.Fail($"Each of {Rounds} rounds left more than {Growth} bytes.");
    }

    /// <summary>
    /// Inlined, its locals could live on in the caller's frame and keep the materials from being
    /// collected. The weak references are made before the bake is disposed of on return.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] BakeAndRelease(RendererMaterialBaker person)
    {
        var materials = person.Node.Get<Renderer>()!.SharedMaterials;
        using var baked = Stage.Run(person.materialBaker!.SingleRefBakeAsync(materials));
        Assert.Equal(materials.Length, baked.Item!.Length);
        return [.. baked.Item.Select(material => new WeakReference(material))];
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] ShowTen()
    {
        var place = PlainStage.Make(0.9f, 3.44f, StyleSheet.Light.Raised);
        var making = Enumerable.Range(0, 10)
            .Select(i => AvatarsFactory.CreateUnifiedMoxariAsync(People.All[i % People.All.Count].SerializeDefinition(), place)).ToArray();
        Stage.Run(Task.WhenAll(making));
        IEditableMoxari[] avatars = [.. making.Select(avatar => avatar.Result!.Moxari)];
        // Stands them in a row, half a metre apart, from -2.25 to 2.25.
        for (var i = 0; i < avatars.Length; i++) avatars[i].Root.LocalPosition = new((i - 4.5f) * 0.5f, 0, 0);
        FrameLoop.DrawsFrames = true;
        // Draws one frame, so that what drawing puts on the card is part of the test.
        FrameLoop.Step(0.1f);
        FrameLoop.DrawsFrames = false;
        foreach (var avatar in avatars) avatar.Dispose();
        place.Parent!.Destroy();
        return [.. avatars.Select(avatar => new WeakReference(avatar))];
    }

    /// <summary>
    /// The first 120 steps let 1.2 s pass without drawing. Collecting is repeated because an object
    /// with a finalizer outlives the collection that finds it, and the steps in between can run
    /// what finalizers leave to the loop.
    /// </summary>
    private static void Clean()
    {
        // Targets that wait for their next use are freed once nobody wanted them for a while.
        for (var i = 0; i < 120; i++) FrameLoop.Step(0.01f);
        FrameLoop.DrawsFrames = true;
        RenderTexture.Return(RenderTexture.Borrow(1, 1));
        for (var i = 0; i < 5; i++)
        {
            FrameLoop.Step(0.1f);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        FrameLoop.DrawsFrames = false;
    }

    /// <summary>
    /// Asks for each name in turn. Textures and buffers are numbered separately, so one number can
    /// count twice; names above 20,000 aren't seen.
    /// </summary>
    private static int ObjectsOnCard() =>
        Enumerable.Range(1, 20_000).Sum(name => (Gpu.Gl.IsTexture((uint)name) ? 1 : 0) + (Gpu.Gl.IsBuffer((uint)name) ? 1 : 0));
}
