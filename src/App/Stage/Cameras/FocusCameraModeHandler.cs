/*
 * Blends the two cameras of the MixingCamera on its node: a change of mode starts one tween per
 * camera, which carries its weight to a new target.
 */
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Motion;

namespace Moxaris.Stage;

public enum FocusCameraMode { Default = 0, ZoomIn = 1, ZoomOut = 2 }

/// <summary>Brings the mixed view beside it nearer and farther.</summary>
public sealed class FocusCameraModeHandler : Component
{
    /// <summary>Seconds.</summary>
    [Authored] public float TransitionTime { get; set; } = 1;

    [Authored]
    public FocusCameraMode FocusCameraMode
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // Tweens of the former mode would go on writing the same weights.
            this.KillTweens();
            // The two targets add up to 1: ZoomIn ends at 1 and 0, Default at 0.5 each.
            Weigh(0, value switch { FocusCameraMode.ZoomIn => 1, FocusCameraMode.ZoomOut => 0, _ => 0.5f });
            Weigh(1, value switch { FocusCameraMode.ZoomIn => 0, FocusCameraMode.ZoomOut => 1, _ => 0.5f });
        }
    }

    private void Weigh(int camera, float weight)
    {
        var mixing = Get<MixingCamera>()!;
        Tweens.Value(() => mixing.GetWeight(camera), now => mixing.SetWeight(camera, now), weight, TransitionTime, this);
    }
}
