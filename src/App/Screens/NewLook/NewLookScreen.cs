/*
 * Lays out the look editor with its loader, popups and saving panel, and hands what people press
 * to NewLookBehaviour as Logic. Build fills the fields with nodes, and OnScreenInitialized then
 * hangs listeners on them, so the fields must be set by that time. The behaviour works back
 * through the same fields: it covers the stage with ShowLoading, uncovers it with ShowLook when
 * editing starts, and opens the popups. Publishing passes a check for pose and scene here before
 * the behaviour saves anything.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Developer;
using Moxaris.Engine.Text;
using Moxaris.Looks;
using Moxaris.Models;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>People make looks here: they dress their avatar, pose it and choose a scene, and keep that as a draft or show it to everybody.</summary>
public sealed class NewLookScreen : TavrelScreen<NewLookBehaviour>, IScreenLayout<NewLookScreen>
{
    [Authored] public Customizer Customizer = null!;

    /// <summary>Where the avatar stands while nobody edits it, as in its video.</summary>
    [Authored] public RectTransform MoxariInteractionRect = null!;

    /// <summary>Lies over the stage until the look is there, with why it isn't.</summary>
    [Authored] public Node Loader = null!;
    [Authored] public AvatarNotice Notice = null!;
    [Authored] public MoxarisButton LeaveButton = null!;

    [Authored] public SaveRestoreWidget SaveRestoreWidget = null!;
    [Authored] public RenderPreview RenderPreview = null!;
    [Authored] public LoadingBar Progress = null!;

    /// <summary>
    /// MayLeave compares what was chosen here with onDiscardClicked when the program ends, so that
    /// a look given up isn't kept as a draft.
    /// </summary>
    [Authored] public UpdateOrDiscardPopup UpdateOrDiscardLookPopup = null!;
    [Authored] public SocialCTAPublishOrDraftPopupWidget PublishOrDraftPopup = null!;
    [Authored] public UpdateOrDiscardPopup BeforeYouPost = null!;
    [Authored] public Text WhatIsMissing = null!;
    [Authored] public ExpandableGalleryItemPicker Drafts = null!;
    [Authored] public LookDevButtons DevButtons = null!;

    public static void Build(NewLookScreen screen, Node root)
    {
        // One can leave until the editor starts, which hides the bar.
        screen.ScreenOptions.IsNavBarVisible = true;
        var area = new Area(root, StyleSheet.Light);
        // The anchors span the full width and a share of the height. With no size added to them,
        // the rectangle is exactly that part of its parent. The cameras frame the avatar by it
        // once editing stops.
        var whole = screen.MoxariInteractionRect = area.Free("WholeAvatar").Rect;
        (whole.AnchorMin, whole.AnchorMax, whole.SizeDelta) = (new(0, LookFraming.From), new(1, LookFraming.From + LookFraming.Share), default);
        screen.Customizer = area.DrawerEditor("Editor");
        screen.DevButtons = LookDevButtons.Make(area, canLoad: true);

        var loader = area.Free("Loader");
        loader.Rect.Fill();
        loader.Box("Ground", area.Colors.Background).Rect.Fill();
        (screen.Loader, screen.Notice, screen.LeaveButton) = (loader.Node, AvatarNotice.Make(loader), loader.WayOut());

        screen.Drafts = area.ExpandableItemGallery("DraftGallery");
        // The preview and the progress bar are made within this panel, so they are set from its
        // callback.
        screen.SaveRestoreWidget = area.BottomPanel<SaveRestoreWidget>("Saving", (panel, widget) =>
        {
            screen.RenderPreview = panel.Row("Pictures", alignment: ChildAlignment.MiddleCenter).Sized(-1, 270).Preview("Picture", 180, 270);
            panel.Gap(StyleSheet.Gap);
            widget.DialogText = panel.Label("Text", "", StyleSheet.Strong, align: HorizontalAlign.Center);
            var hearts = panel.Row("Hearts", 4, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.IconSize);
            for (var i = 0; i < 2; i++) hearts.Icon("Heart", "favorite-fill", panel.Colors.Pink);
            screen.Progress = panel.LoadingBar("Progress");
        });

        screen.UpdateOrDiscardLookPopup = area.UpdateOrDiscard("KeepLook", "Keep your look?",
            "A draft waits for you until you go on with it.", "Save as draft", "Discard");
        screen.PublishOrDraftPopup = area.PublishOrDraft("PublishOrDraft");
        // The blank title is filled in when something is missing. Here the update button means
        // going back, and the discard button means publishing.
        screen.BeforeYouPost = area.UpdateOrDiscard("BeforeYouPost", " ",
            "You can add that now, or publish it as it is.", "Keep editing", "Publish anyway", cancel: null);
        // Found by the node's name: the popup must keep a "Title" that carries a Text.
        screen.WhatIsMissing = screen.BeforeYouPost.panelRectTransform!.Node.Find("Title")!.Get<Text>()!;
    }

    public void ShowLoading()
    {
        Loader.IsActive = true;
        Notice.ShowLoading();
    }

    public void ShowLook() => Loader.IsActive = false;

    protected override void OnScreenInitialized()
    {
        // Starts the whole loading again. What was to be copied, worn or designed is still in the
        // behaviour's fields, though its states were removed on entering.
        Notice.AgainButton.onClick.Add(() => Logic.InitializeScreenDependencies().Forget());
        LeaveButton.onClick.Add(() => Logic.OnLeaveClicked());
        UpdateOrDiscardLookPopup.onDiscardClicked.Add(() => Logic.OnDiscardClicked());
        UpdateOrDiscardLookPopup.onUpdateClicked.Add(() => Logic.OnUpdateClicked());
        foreach (var goesOn in (Listeners[])[UpdateOrDiscardLookPopup.onCancelButtonClicked, PublishOrDraftPopup.onCancelButtonClicked,
            BeforeYouPost.onCancelButtonClicked]) goesOn.Add(() => Logic.OnKeepEditing());
        PublishOrDraftPopup.onPublishClicked.Add(OnPublishClicked);
        PublishOrDraftPopup.onDraftClicked.Add(() => Logic.OnDraftClicked());
        // Takes the way of a cancel, and so ends in OnKeepEditing, which leads back into the
        // editor.
        BeforeYouPost.onUpdateClicked.Add(() => BeforeYouPost.onCancelButtonClicked.Invoke());
        BeforeYouPost.onDiscardClicked.Add(OnPostAnyway);
        DevButtons.CopyButton.onClick.Add(() => SingleRealtimeLook.CopyAvatarDefinitionToClipboard().Forget());
    }

    protected override void OnQuitting() => Logic.CancelLookCreation();

    private void OnPublishClicked()
    {
        var (hasPose, hasScene) = (SingleRealtimeLook.IsAnimationAssigned(), SingleRealtimeLook.IsSceneAssigned());
        if (hasPose && hasScene)
        {
            AnalyticsReporter.LogEvent(AnalyticEvents.ActionCompleteLookPublished);
            Logic.OnPublishClicked();
            return;
        }
        // A pose without a scene gives "no scene yet", a scene without a pose "no pose yet", and
        // neither gives "no pose and no scene yet".
        WhatIsMissing.Content = $"Your look has no {(hasPose ? "scene" : hasScene ? "pose" : "pose and no scene")} yet";
        BeforeYouPost.Show();
    }

    private void OnPostAnyway()
    {
        // At least one was missing when the question came up, so a look with a pose lacks its
        // scene: "Scene". With a scene alone it is "Pose", with neither "All".
        AnalyticsReporter.LogEvent(AnalyticEvents.ActionIncompleteLookPublished,
            ("missingElement", SingleRealtimeLook.IsAnimationAssigned() ? "Scene" : SingleRealtimeLook.IsSceneAssigned() ? "Pose" : "All"));
        Logic.OnPublishClicked();
    }
}
