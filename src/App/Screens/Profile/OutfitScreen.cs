/*
 * Puts the user's avatar behind a page of controls and turns each control into a step to another
 * screen. Build fills the authored fields; InitializeWidgets and OnScreenInitialized read them, so
 * they must be set by then. A click goes through Logic to OutfitBehaviour, which starts the
 * transition and doesn't wait for its end. The behaviour also ties the avatar to the visit, from
 * just before entering until after leaving.
 */
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's avatar whole on its stage; a tap on it leads to its clothes.</summary>
public sealed class OutfitScreen : TavrelScreen<OutfitBehaviour>, IScreenLayout<OutfitScreen>
{
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public MoxarisButton BackButton = null!;
    [Authored] public Button MoxariInteractionButton = null!;
    [Authored] public OutlineButton UseMyMoxari = null!;

    public RectTransform InteractionButtonRT { get; private set; } = null!;

    public static void Build(OutfitScreen screen, Node root)
    {
        // Both ends keep 110 free; the lower one adds the navigation bar's space, as that bar is
        // visible here.
        const float Top = 110, Bottom = BarTemplates.NavBarSpace + 110;
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.IsMoxarisTopHudVisible) = (true, true);
        screen.Avatar = OwnAvatarView.Make(root, Top, Bottom);
        var page = Area.Overlay(root, StyleSheet.Light, StyleSheet.Gap);
        screen.BackButton = page.BackButton("Back");
        var middle = page.Free("Avatar").Stretched();
        middle.Node.Add<Image>(set => set.Color = Color.Clear);
        // At a pressed scale of 1 the area keeps its size under the finger.
        screen.MoxariInteractionButton = middle.Node.Add<TapArea>(set => set.PressedScale = 1);
        screen.UseMyMoxari = page.SecondButton("UseMyAvatar", "Take pictures");
        page.Gap(BarTemplates.NavBarSpace - StyleSheet.BottomInset);
        // Without an avatar its view has a button of its own.
        screen.Avatar.Node.MoveLast();
    }

    /// <summary>For layouts with a button of their own for it. Here the top bar has one.</summary>
    public void OnSettingsClick() => Logic.OnSettingsClick();

    public void OnUseMyMoxariClick() => Logic.OnUseMyMoxariClick();

    public void OnMoxariClick() => Logic.OnMoxariClick();

    protected override void InitializeWidgets() => InteractionButtonRT = MoxariInteractionButton.Node.Rect!;

    protected override void OnScreenInitialized()
    {
        BackButton.onClick.Add(() => Logic.OnBackClick());
        UseMyMoxari.onClick.Add(OnUseMyMoxariClick);
        MoxariInteractionButton.Clicked.Add(OnMoxariClick);
    }
}

public sealed class OutfitBehaviour(OutfitScreen screen, IScreenService screens) : BehaviourBase(screen)
{
    /// <summary>
    /// Shown before the transition, so that loading has begun when the screen comes in.
    /// </summary>
    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.Avatar.Show();

    /// <summary>
    /// The next screen may have shown its own view by now. Hide then leaves the avatar visible,
    /// because this view is no longer the current one.
    /// </summary>
    public override void OnPostLeavingScreen(Screen? toScreen) => screen.Avatar.Hide();

    public void OnBackClick() => screens.GoBack().Forget();

    public void OnSettingsClick() => screens.TransitionTo<SettingsScreen>(TransitionType.SlideLeft).Forget();

    public void OnUseMyMoxariClick() =>
        screens.TransitionTo<UseYourMoxariScreen>(TransitionType.SlideUp, leaving: TransitionType.Fade, layer: ScreenLayer.ModalScreen).Forget();

    public void OnMoxariClick() => screens.TransitionTo(ScreenName.AvatarScreen).Forget();
}
