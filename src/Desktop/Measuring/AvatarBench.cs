/*
 * Measures building and baking an avatar, frames with a dancing crowd, and rays cast at a single
 * body. Build and Bake hand their work to MainThreadShare, which steps the frames itself until the
 * task is done, while Dance and CastRays repeat a fixed job under Bench.Time. The four open a
 * hidden stage of their own and switch drawing off before they load or make anything, so the times
 * hold no drawing. The results pair the time with a second one to judge it by.
 */
using System.Diagnostics;
using System.Numerics;
using Moxaris.Characters.EyeAim;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Physics;
using Moxaris.Gallery;
using Moxaris.Refs;

namespace Moxaris.Desktop.Measuring;

/// <summary>What avatars cost: to build one anew, and to hit one with many rays.</summary>
internal static class AvatarBench
{
    private const int Rays = 1_000_000;

    /// <summary>The main thread's share of a build; the pool does the rest.</summary>
    public static Measurement Build()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var avatar = MakeAvatar();
        var turn = 0;
        return MainThreadShare(() =>
        {
            // Switches between 0 and 1, so two builds in a row never ask for the same DNA.
            avatar.SetDna("female", turn++ % 2);
            return avatar.RebuildAsync();
        });
    }

    /// <summary>All materials of somebody with make-up, tattoos and a designed shirt, at 1024.</summary>
    public static Measurement Bake()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var person = Stage.Run(BakingScene.MakePersonAsync(new("Person")));
        return MainThreadShare(async () =>
        {
            // Without this, later rounds could take their materials from the cache, and the time
            // would no longer be that of a bake.
            person.materialBaker!.ClearCache();
            using var baked = await person.materialBaker.SingleRefBakeAsync(person.Node.Get<Renderer>()!.SharedMaterials);
        });
    }

    /// <summary>
    /// Compares ten dancers with long hair and eye contact to ten with neither. Both differences
    /// are in the one result, so it can't tell what hair or eyes cost alone.
    /// </summary>
    public static Measurement Dance()
    {
        const int Frames = 240;
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var assets = Stage.Run(BuiltContent.OpenAsync());
        using var clip = Stage.Run(assets.LoadAssetAsync<AnimationClip>("anim-0006-groove"));
        // These dancers bring no camera along, and would look for it in every frame.
        clip.Item!.Tracks.RemoveAll(track => track.Path == "animatedCamera");
        new Node("Camera") { Position = new(0, 1.5f, 5) }.Add<Camera>(camera => camera.IsMain = true);
        var (alive, garbage) = FrameOf("hair-0002-waves_skin0000", hasEyeContact: true);
        var (stiff, usual) = FrameOf("hair-0026-buzz_skin0000", hasEyeContact: false);
        return new(alive, "the same with short hair and fixed eyes", stiff) { Also = $"{garbage - usual} bytes a frame more left behind" };

        (double Time, long Garbage) FrameOf(string hair, bool hasEyeContact)
        {
            var crowd = new Node("Crowd");
            for (var i = 0; i < 10; i++)
            {
                var dancer = Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(new AvatarDefinition
                {
                    Species = MoxariSpecies.Unified, Outfits = [[hair]],
                }.SerializeDefinition(), crowd))!.Moxari;
                dancer.Animator!.Controller = AnimatorController.Of(clip.Item!);
                if (!hasEyeContact) dancer.Root.Get<EyeContact>()!.Destroy();
            }
            var time = Bench.Time(Frames, () => FrameLoop.Step());
            // Counts what this thread allocates, whether or not it has been collected since; work
            // on other threads is left out. It has its own run of frames, apart from the timed
            // one.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < Frames; i++) FrameLoop.Step();
            var left = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
            // The first crowd must be gone before the second is made, or the second would be timed
            // with twenty dancers.
            crowd.DestroyImmediate();
            return (time, left);
        }
    }

    /// <summary>
    /// Runs the work twenty times and gives the time this thread was busy beside the time until the
    /// task ended. The work must be able to finish while frames are stepped here.
    /// </summary>
    public static Measurement MainThreadShare(Func<Task> work)
    {
        var (ownTimes, wholeTimes) = (new List<double>(), new List<double>());
        for (var i = 0; i < 20; i++)
        {
            var (own, begun) = (0d, Stopwatch.GetTimestamp());
            var task = work();
            // What the work does before its first real wait runs inside the call, so it belongs to
            // the thread's own time.
            own += Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
            while (!task.IsCompleted)
            {
                var frame = Stopwatch.GetTimestamp();
                FrameLoop.Step();
                own += Stopwatch.GetElapsedTime(frame).TotalMilliseconds;
                // Sleeping counts towards the whole time but not towards the thread's own.
                Thread.Sleep(1);
            }
            ownTimes.Add(own);
            wholeTimes.Add(Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
        }
        // Index 10 of twenty sorted values is the upper of the two middle ones, so a slow first
        // round hardly matters. The lists are sorted apart, so the two numbers may come from
        // different rounds.
        return new(ownTimes.Order().ElementAt(10), "the whole time until it is done", wholeTimes.Order().ElementAt(10));
    }

    public static Measurement CastRays()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var avatar = MakeAvatar();
        FrameLoop.Step();
        // The collider gets a mesh baked after one frame, so the rays meet a fixed shape and not a
        // moving figure.
        new Node("Target").Add<MeshCollider>(collider => collider.Mesh = avatar.Renderer!.Bake());
        FrameLoop.Step();
        var targets = RayTargets.Take();
        var time = Bench.Time(5, () => Parallel.For(0, Rays / 1000, row =>
        {
            // A thousand rows of a thousand rays start at z = 5 and go towards negative z: x runs
            // from -0.5 to 0.499, y from 0 to about 1.8.
            for (var i = 0; i < 1000; i++) targets.Cast(new(i / 1000f - 0.5f, row * 1.8f / (Rays / 1000), 5), -Vector3.UnitZ, out _);
        }));
        // Each row adds to its own element, so the parallel rows need no lock.
        var sums = new float[Rays / 1000];
        return new(time, "as many distances between two points", Bench.Time(5, () => Parallel.For(0, Rays / 1000, row =>
        {
            for (var i = 0; i < 1000; i++) sums[row] += Vector3.Distance(new(i, row, 5), Vector3.UnitY);
        })));
    }

    /// <summary>
    /// Needs an open stage. It throws when no avatar comes back, so that a benchmark doesn't go on
    /// without one.
    /// </summary>
    private static IEditableMoxari MakeAvatar()
    {
        Stage.Run(BuiltContent.OpenAsync());
        return Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[4].SerializeDefinition()))?.Moxari
            ?? throw new InvalidOperationException("The content is missing.");
    }
}
