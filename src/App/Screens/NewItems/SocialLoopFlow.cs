using Moxaris.UI.Behaviours;

namespace Moxaris.Notifications;

/// <summary>Somebody designs from a new piece, and goes home with it.</summary>
public sealed class SocialLoopFlow : UIFlowBase
{
    protected override void OverrideScreensToBehaviours() =>
        ScreensToBehavioursMap[ScreenName.CustomWearableEditScreen] =
            ServiceManager.Make<SocialLoopTemplateEditBehaviour>(ScreenSvc!.GetScreen(ScreenName.CustomWearableEditScreen)!);
}
