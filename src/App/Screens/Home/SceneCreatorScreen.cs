/*
 * Lays out the home and hands its input to SceneCreatorBehaviour. Build creates the cover, the
 * avatar, the tap area, the floating buttons, the scene menu and the popups, and stores them in
 * the authored fields; OnScreenInitialized then connects their events to Logic. WithRoom and
 * AboveMenu are invisible frames that the behaviour passes to the cameras to move the avatar, so
 * their sizes have to follow the buttons and the menu.
 */
using System.Numerics;
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The home: the user's avatar lives here in a scene of its own. A tap on it leads to its clothes.</summary>
public sealed class SceneCreatorScreen : TavrelScreen<SceneCreatorBehaviour>, IScreenLayout<SceneCreatorScreen>
{
    private const float ButtonSize = StyleSheet.Touch;

    [Authored] public OwnAvatarView Avatar = null!;

    /// <summary>Lies over the stage until the scene is whole.</summary>
    [Authored] public CanvasGroup Cover = null!;

    /// <summary>
    /// Takes the tap on the avatar. HideUI switches it off while the buttons are hidden, so that a
    /// tap beside the menu doesn't lead to the clothes.
    /// </summary>
    [Authored] public Button InteractionController = null!;
    [Authored] public MoxarisButton ShareMoxariButton = null!, editSceneButton = null!, EditDollButton = null!;
    [Authored] public Graphic editSceneBackground = null!, notificationIcon = null!;
    [Authored] public Node Buttons = null!, Hint = null!;
    [Authored] public ScenesMenuView sceneMenuView = null!;

    /// <summary>Where the avatar stands in scenes in which it needs room: its raised hands are below the buttons, not behind them.</summary>
    [Authored] public RectTransform WithRoom = null!;

    /// <summary>Where the avatar stands above the menu, and above the question whether to share it.</summary>
    [Authored] public RectTransform AboveMenu = null!;

    [Authored] public OkCancelOutlinePopupWidget SoCute = null!, OutfitSaved = null!, SocialCta = null!;
    [Authored] public FilePopups Files = null!;
    [Authored] public SaveRestoreWidget Saving = null!;

    public static void Build(SceneCreatorScreen screen, Node root)
    {
        // Distances from the top and bottom edges, and the extra space kept free for raised hands.
        const float Top = 84, Bottom = BarTemplates.NavBarSpace + 44, RaisedHands = 76;
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.IsMoxarisTopHudVisible) = (true, true);
        var area = new Area(root, StyleSheet.Light);
        var cover = area.Box("Cover", area.Colors.Raised);
        (cover.IsHitTarget, screen.Cover) = (false, cover.Node.Add<CanvasGroup>());
        cover.Rect.Fill();
        screen.Avatar = OwnAvatarView.Make(root, Top, Bottom);
        screen.WithRoom = area.Free("WithRoom").Rect;
        // The top edge lies below three buttons, each with its gap of 12, and the raised hands: 3
        // * 12 + 76 = 112, plus TopInset and three times ButtonSize. Another button in the column
        // needs a change here.
        screen.WithRoom.Fill(0, StyleSheet.TopInset + 3 * (ButtonSize + 12) + RaisedHands, 0, Bottom);
        screen.AboveMenu = area.Free("AboveMenu").Rect;
        // Ends one margin above the menu, so it follows ScenesMenuView.Height.
        screen.AboveMenu.Fill(0, Top, 0, ScenesMenuView.Height + StyleSheet.Margin);
        var middle = area.Free("Dress");
        middle.Rect.Fill(0, Top, 0, Bottom);
        // Clear, as it only gives the tap area a surface. A pressed scale of 1 keeps that area at
        // its size under the finger.
        middle.Node.Add<Image>(set => set.Color = Color.Clear);
        screen.InteractionController = middle.Node.Add<TapArea>(set => set.PressedScale = 1);
        // Without an avatar its view has a button of its own.
        screen.Avatar.Node.MoveLast();

        var buttons = area.Column("Buttons", 12);
        // Below the way to the settings.
        buttons.Rect.Pin(Vector2.One, new(-StyleSheet.Margin, -StyleSheet.TopInset - ButtonSize - 12));
        // Three buttons and the two gaps of 12 between them, so the height has to change with
        // their number.
        buttons.Rect.SizeDelta = new(ButtonSize, 3 * ButtonSize + 2 * 12);
        screen.ShareMoxariButton = buttons.FloatingButton("Share", "share", out _);
        screen.editSceneButton = buttons.FloatingButton("EditScene", "landscape", out screen.editSceneBackground);
        screen.EditDollButton = buttons.FloatingButton("EditDoll", "smart_toy", out _);
        // A box of 12 with a corner radius of 6 is a full circle. It sits at the upper right
        // corner of the edit button and isn't a hit target, so a tap on it still reaches the
        // button.
        var dot = new Area(screen.editSceneButton.Node, area.Colors).Box("New", area.Colors.Pink, 6);
        dot.Rect.AnchorMin = Vector2.One;
        dot.Rect.AnchorMax = Vector2.One;
        dot.Rect.SizeDelta = new(12);
        dot.Rect.AnchoredPosition = new(-6, -6);
        dot.IsHitTarget = false;
        (screen.notificationIcon, screen.Buttons) = (dot, buttons.Node);
        screen.Hint = AddHint(area, "Tap your avatar to dress it");

        screen.sceneMenuView = ScenesMenuView.Make(area, "Menu");
        // The whole outfit stays in view, above a sheet that hides where the stage ends.
        screen.SoCute = area.SheetQuestion("SoCute", "So cute!", "Keep pictures of your new outfit, and show them to your friends?",
            "Save and share", "Keep editing");
        // Without a cancel text there is only one way on, so OnScreenInitialized connects nothing
        // but the OK event.
        screen.OutfitSaved = area.LightQuestion("OutfitSaved", "Your pictures are saved",
            "They are among the pictures on this device.", "Got it", cancel: null);
        // Following takes the place of cancel here: OnCancelButtonClicked leads to
        // OnFollowUsClick, not merely to closing.
        screen.SocialCta = area.LightQuestion("SocialCta", "Show the world your look", "Share it, and see what others make of theirs.", "Share", "Follow us");
        screen.Files = FilePopups.Make(area, "Files", ShareSubject.OwnAvatar);
        screen.Saving = area.SavingPanel("SavingPictures");
    }

    protected override void OnScreenInitialized()
    {
        EditDollButton.Node.IsActive = FeatureManager.IsOn(SharedFeatureFlags.Dolls);
        EditDollButton.onClick.Add(() => PassingNotice.ShowError("Dolls can't be changed yet."));
        InteractionController.Clicked.Add(() => Logic.OnMoxariClick().Forget());
        ShareMoxariButton.onClick.Add(() => Logic.OnShareMoxariClicked().Forget());
        editSceneButton.onClick.Add(() => Logic.ToggleScenesMenuView());
        sceneMenuView.SceneClicked += scene => Logic.OnSceneClicked(scene).Forget();
        sceneMenuView.ApplyClicked += scene => Logic.OnApplyClicked(scene);
        sceneMenuView.CancelClicked += () => Logic.OnCancelClicked();
        // Each button of this sheet has two handlers. The press itself moves the cameras back to
        // the whole avatar, while the popup's own events below start saving or editing.
        SoCute.OkButton!.onClick.Add(() => Logic.OnSoCuteAnswered());
        SoCute.CancelButton!.onClick.Add(() => Logic.OnSoCuteAnswered());
        SoCute.OnOkButtonClicked.Add(() => Logic.OnSaveAndShare().Forget());
        SoCute.OnCancelButtonClicked.Add(() => Logic.OnContinueEditing().Forget());
        OutfitSaved.OnOkButtonClicked.Add(() => Logic.OnShowAllUI());
        SocialCta.OnOkButtonClicked.Add(() => Logic.OnShareMoxariClicked().Forget());
        SocialCta.OnCancelButtonClicked.Add(() => Logic.OnFollowUsClick());
    }

    private static Node AddHint(Area area, string text)
    {
        const float Height = 32;
        var hint = area.Row("Hint", 0, new(16, 16, 0, 0), ChildAlignment.MiddleCenter);
        hint.Rect.Pin(new(0.5f, 0), new(0, BarTemplates.NavBarSpace));
        // The width is left at 0 for the SizeFitter, which takes it from the text and the padding
        // of 16 on either side.
        hint.Rect.SizeDelta = new(0, Height);
        // Half the height as radius, 32 / 2 = 16, rounds the ends fully. It isn't a hit target, so
        // that a tap on the hint isn't caught by its panel.
        hint.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (area.Colors.Floating.WithAlpha(0.85f), Height / 2, false));
        hint.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        hint.Label("Text", text, StyleSheet.Small, area.Colors.Text);
        return hint.Node;
    }
}
