using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Loop;

namespace Moxaris.Characters;

/// <summary>
/// Sits on the state in which an avatar stands at ease: after some rounds of its clip it sets off one of the variations that the
/// animator has triggers for.
/// </summary>
public sealed class CycleIdleBehavior : StateBehaviour
{
    private float enterBaseIdleTime, baseIdleSwitchTime;
    private string lastIdleTrigger = "";
    private bool selectedNextIdle;

    /// <summary>How many rounds the clip runs before a variation, at least and at most.</summary>
    public Vector2 BaseIdleMinMaxCycles { get; set; } = new(1, 3);

    /// <summary>Whether the same variation may come twice in a row.</summary>
    public bool AllowRepeatIdles { get; set; }

    protected override void OnEnter(Animator animator, StateInfo state, int layer)
    {
        enterBaseIdleTime = Clock.Now;
        baseIdleSwitchTime = state.Length * float.Lerp(BaseIdleMinMaxCycles.X, BaseIdleMinMaxCycles.Y, Random.Shared.NextSingle());
        selectedNextIdle = false;
    }

    protected override void OnUpdate(Animator animator, StateInfo state, int layer)
    {
        if (selectedNextIdle || Clock.Now - enterBaseIdleTime <= baseIdleSwitchTime) return;
        string[] choices = [.. animator.Parameters.Where(parameter => parameter.Kind == ParameterKind.Trigger).Select(parameter => parameter.Name)
            .Where(name => AllowRepeatIdles || name != lastIdleTrigger).Where(CameraFocusStateMachine.GetAllowableAnimationTransitions().Contains)];
        selectedNextIdle = choices.Length > 0;
        lastIdleTrigger = selectedNextIdle ? choices[Random.Shared.Next(choices.Length)] : "";
        if (selectedNextIdle) animator.SetTrigger(lastIdleTrigger);
    }
}
