using Moxaris.Closet;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.OwnAvatar;
using Moxaris.Screens;
using Moxaris.UGCW.Basic;
using Newtonsoft.Json;

namespace Moxaris.UI.Behaviours;

/// <summary>The wearable editor on the way from a new piece to the home, which praises the design and leads back to it.</summary>
public sealed class SocialLoopTemplateEditBehaviour(CustomWearableEditScreen screen, IScreenService screens, MoxarisAppStateManager states,
    ICustomWearableService designing, IWearableService wearables, IDataRepository<Style> keptStyles,
    WearableSkinIconService icons, IUserUnifiedMoxari avatar, IUIFlowService flows)
    : CustomWearableEditBehaviour(screen, screens, states, designing, wearables, keptStyles, icons, avatar)
{
    /// <summary>Whoever designs next, on whatever way, does so as usual.</summary>
    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        base.OnPostLeavingScreen(toScreen);
        if (IsOnlyAside(toScreen?.ScreenId)) return;
        flows.SetDefaultFlow();
        _Screen.RestoreDefaultBehaviour();
    }

    /// <summary>Without a question.</summary>
    protected override void OnSaveClicked() => SaveWearableAsync(equipAfter: true).Forget();

    protected override void OnStored(string id, Wearable design)
    {
        _AppStates.SetState(StateNames.ShowSoCutePopup, true);
        _AppStates.SetState(StateNames.TemplateId, _TemplateId);
        _AppStates.SetState(StateNames.WearableId, id);
        _AppStates.SetState(StateNames.WearableJson, JsonConvert.SerializeObject(design));
    }

    protected override void OnPopupOkButtonClick() => _ScreenService.TransitionTo<SceneCreatorScreen>().Forget();
}
