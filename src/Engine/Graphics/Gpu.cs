using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Moxaris.Engine.Loop;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>The graphics card. Without one, everything but drawing works all the same.</summary>
public static class Gpu
{
    private static readonly ConcurrentQueue<Action> releases = new();
    private static GL? gl;
    private static Func<GpuHelper?>? startHelper;
    private static GpuHelper? helper;
    [ThreadStatic] private static bool isAvailable;

    /// <summary>Whether the running thread can draw.</summary>
    public static bool IsAvailable { get => isAvailable; internal set => isAvailable = value; }

    /// <summary>For the drawing code of the engine only.</summary>
    public static GL Gl => gl ?? throw new InvalidOperationException("There is no graphics device.");

    internal static int MaxSamples { get; private set; }

    /// <summary>Draws through these functions of the current context from now on.</summary>
    public static void Start(Func<string, nint> findFunction) => Start(findFunction, null);

    /// <param name="startHelper">Called when there is something to do for it, as that takes a frame. Null when there can be none.</param>
    internal static void Start(Func<string, nint> findFunction, Func<GpuHelper?>? startHelper)
    {
        Gpu.startHelper = startHelper;
        KeepFreedMemory();
        gl = GL.GetApi(findFunction);
        IsAvailable = true;
        gl.FrontFace(FrontFaceDirection.CW);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.Enable(EnableCap.TextureCubeMapSeamless);
        MaxSamples = gl.GetInteger((GetPName)GLEnum.MaxSamples);
    }

    internal static void Stop()
    {
        GpuPrograms.ForgetState();
        helper?.Dispose();
        (helper, startHelper) = (null, null);
        gl?.Dispose();
        (gl, IsAvailable) = (null, false);
        releases.Clear();
        Generation++;
    }

    /// <summary>The last frame that gave the card something new. Such frames take longer than others, and so does the next.</summary>
    internal static int LastNews { get; private set; }

    internal static void NoteNews() => LastNews = Clock.Frame;

    /// <summary>Counts the devices; what belongs to an earlier one is made anew.</summary>
    internal static int Generation { get; private set; }

    /// <summary>Frees something of the card between two frames; any thread may ask.</summary>
    internal static void Later(Action release)
    {
        if (gl != null) releases.Enqueue(release);
    }

    /// <summary>Makes a texture beside the frames, for whoever can wait. Without a helper it is made now.</summary>
    internal static async Task<uint> MakeBeside(Func<uint> make)
    {
        helper ??= startHelper?.Invoke();
        startHelper = null;
        if (helper != null) return await helper.Run(make);
        var made = make();
        await Waits.NextFrame();
        return made;
    }

    /// <summary>Ends in the frame in which the card has drawn all that it was asked for until now. Nobody is held up.</summary>
    public static async Task Finished()
    {
        if (!IsAvailable) return;
        var fence = Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        await Waits.Until(() => Gl.ClientWaitSync(fence, SyncObjectMask.Bit, 0) is GLEnum.AlreadySignaled or GLEnum.ConditionSatisfied);
        Gl.DeleteSync(fence);
    }

    /// <summary>Draws, and tells how many seconds the card was busy with that, in the frame in which it has drawn it.</summary>
    internal static async Task<float> Measure(Action draw)
    {
        if (!IsAvailable) return 0;
        var query = Gl.GenQuery();
        Gl.BeginQuery(QueryTarget.TimeElapsed, query);
        try
        {
            draw();
        }
        finally
        {
            Gl.EndQuery(QueryTarget.TimeElapsed);
            Gl.Flush();
        }
        await Waits.Until(() => Gl.GetQueryObject(query, QueryObjectParameterName.ResultAvailable) != 0);
        var nanoseconds = Gl.GetQueryObject(query, QueryObjectParameterName.Result);
        Gl.DeleteQuery(query);
        return nanoseconds / 1e9f;
    }

    /// <summary>
    /// Where the processor draws, the driver needs the same memory in every frame. Giving it back to the system in between
    /// took a fifth of a frame's time. These are the most that the C library comes to by itself, after large blocks were freed.
    /// </summary>
    private static unsafe void KeepFreedMemory()
    {
        const int TrimThreshold = -1, OwnBlockThreshold = -3, Megabyte = 1 << 20;
        if (!NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out var found)) return;
        var set = (delegate* unmanaged<int, int, int>)found;
        _ = set(TrimThreshold, 64 * Megabyte);
        _ = set(OwnBlockThreshold, 32 * Megabyte);
    }

    internal static void RunReleases()
    {
        while (IsAvailable && releases.TryDequeue(out var release)) release();
    }

    internal static void Release(Texture texture)
    {
        var handle = texture.Handle;
        texture.Handle = 0;
        // An earlier device took its things along, and this one may have given the names to others.
        if (handle == 0 || texture.DeviceGeneration != Generation) return;
        if (texture is RenderTexture target) GpuTargets.Release(target);
        Later(() => Gl.DeleteTexture(handle));
    }
}
