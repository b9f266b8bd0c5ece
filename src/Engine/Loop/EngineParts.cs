/*
 * Hooks the engine's subsystems into the frame loop and clears their state on a reset. The static
 * constructor of FrameLoop calls AddAll, so registration happens once, before the first frame.
 * FrameLoop.Reset calls Reset, which leaves those registrations in place.
 */
using Moxaris.Engine.Animation;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Loop;

/// <summary>The engine's own parts that run in every frame, whatever the program does.</summary>
internal static class EngineParts
{
    public static void AddAll()
    {
        // These all get order 0, and equal orders run as added, so moving a line within its step
        // changes the sequence in the frame.
        FrameLoop.Add(FrameStep.Input, InputQueue.ReadFrame);
        FrameLoop.Add(FrameStep.Input, MouseFingers.ReadFrame);
        FrameLoop.Add(FrameStep.Input, InputActionSet.UpdateAll);
        FrameLoop.Add(FrameStep.Input, Pointers.ReadFrame);
        FrameLoop.Add(FrameStep.Input, KeyFocus.ReadFrame);
        FrameLoop.Add(FrameStep.Tweens, Tweens.Run);
        FrameLoop.Add(FrameStep.Animators, Animator.UpdateAll);
        FrameLoop.Add(FrameStep.Constraints, RigBuilder.ApplyAll);
        FrameLoop.Add(FrameStep.Cameras, CameraBrain.UpdateAll);
        FrameLoop.Add(FrameStep.Layout, Layout.UpdateAll);
        FrameLoop.Add(FrameStep.AfterLayout, FocusRing.Follow);
        FrameLoop.Add(FrameStep.End, Gpu.RunReleases);
        FrameLoop.Add(FrameStep.End, GpuTextures.Refine);
        // Skipped while FrameLoop.DrawsFrames is off; the End and Present steps still run then.
        FrameLoop.Add(FrameStep.Render, PictureAtlas.BeginFrame);
        FrameLoop.Add(FrameStep.Render, Camera.RenderAll);
        FrameLoop.Add(FrameStep.Render, CanvasRenderer.DrawOverlays);
        FrameLoop.Add(FrameStep.Present, Tidying.EndFrame);
        // An event rather than a step: a second subscription would call DrawFor twice each time it
        // fires.
        SceneRenderer.DrawingCanvases += CanvasRenderer.DrawFor;
    }

    public static void Reset()
    {
        InputQueue.Reset();
        MouseFingers.Reset();
        InputActionSet.Reset();
        Pointers.Reset();
        KeyFocus.Reset();
        Tweens.Reset();
        Layout.Reset();
        Atmosphere.Reset();
    }
}
