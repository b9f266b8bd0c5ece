using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Cameras;

/// <summary>How long the change between two views takes. Null as a view stands for any.</summary>
public sealed record CameraBlend(VirtualView? From, VirtualView? To, float Seconds);

/// <summary>Ways of changing between certain views; the first that fits counts.</summary>
public sealed class CameraBlends : EngineObject
{
    public List<CameraBlend> Blends { get; } = [];
}

/// <summary>Has the camera on its node show the live virtual view, and blends when another one becomes live.</summary>
public sealed class CameraBrain : Component
{
    private static readonly List<CameraBrain> active = [];

    private Camera? output;
    private VirtualView? live;
    private VirtualView? leaving;
    private CameraState from, shown;
    private float passed, duration;
    private bool wasPhysical, isLensOwn = true;

    [Authored] public float DefaultSeconds { get; set; } = 0.6f;

    [Authored] public CameraBlends? CustomBlends { get; set; }

    public VirtualView? Live => live;

    public bool IsBlending => passed < duration;

    /// <summary>Shows the live view now.</summary>
    public void Update(float seconds)
    {
        if (!output.IsAlive()) output = Get<Camera>();
        if (output == null || VirtualView.Live is not { } next) return;
        if (next != live) Change(next);
        passed += seconds;
        var target = next.State;
        if (IsBlending)
        {
            // A view that is left goes on moving, unless it was itself a blend.
            var start = leaving.IsAlive() ? leaving.State : from;
            target = CameraState.Lerp(Fitted(start), Fitted(target), Ease.InOutQuad.At(passed / duration));
        }
        Show(target);
    }

    /// <summary>The next view is there at once.</summary>
    public void Cut() => live = null;

    internal static void UpdateAll()
    {
        for (var i = 0; i < active.Count; i++) active[i].Update(Clock.Delta);
    }

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled() => active.Remove(this);

    private CameraState Fitted(CameraState state) => state with { Lens = state.Lens.FitTo(output!.Aspect) };

    private void Change(VirtualView next)
    {
        var wasBlending = IsBlending;
        // The first view is there at once.
        var seconds = live == null ? 0 : CustomBlends.OrNull()?.Blends.Find(blend =>
            (blend.From ?? live) == live && (blend.To ?? next) == next)?.Seconds ?? DefaultSeconds;
        (leaving, from) = (wasBlending ? null : live, shown);
        (live, passed, duration) = (next, 0, seconds);
    }

    private void Show(CameraState state)
    {
        shown = state;
        output!.Node.SetPlacement(state.FinalPosition, state.FinalRotation);
        if (state.Lens.IsPhysical == isLensOwn)
        {
            // A view without a sensor gives the camera back the kind of lens that it had.
            if (state.Lens.IsPhysical) wasPhysical = output.IsPhysical;
            output.IsPhysical = state.Lens.IsPhysical || wasPhysical;
            isLensOwn = !state.Lens.IsPhysical;
        }
        if (state.Lens.IsPhysical) (output.SensorSize, output.GateFit) = (state.Lens.SensorSize, state.Lens.GateFit);
        output.FieldOfView = state.Lens.FieldOfView;
    }
}
