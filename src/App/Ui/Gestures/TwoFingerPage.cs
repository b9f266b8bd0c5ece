namespace Moxaris.UI.Gestures;

/// <summary>While it is shown, two fingers are for what is edited here, wherever they are on the screen.</summary>
public sealed class TwoFingerPage : Component
{
    protected override void OnEnabled() => TakeFingers(true);

    protected override void OnDisabled() => TakeFingers(false);

    private void TakeFingers(bool takes) => ServiceManager.TryGet<MoxariInteractionController>(this)?.LeavesTwoFingers = takes;
}
