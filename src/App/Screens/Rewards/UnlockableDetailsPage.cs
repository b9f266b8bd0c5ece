/*
 * Shows one reward in a sliding panel where it can be claimed. SetData fills in the words, the
 * progress and the button at once, then starts loading the picture, which is taken only if the
 * same reward is still shown. A press on the claim button disables it and raises ClaimClick; the
 * listener does the claiming and calls SetData again with the outcome. The drag handlers move the
 * panel with the finger and end in Close or in a tween back to ShownY.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Service.Rewards;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>One reward, how far the user has come, and the button that claims it. It goes when it is pulled down.</summary>
public sealed class UnlockableDetailsPage : UI.Widgets.SlidingPopupWidget, IBeginDrag, IDrag, IEndDrag
{
    private const string RateOutfitsText = "Rate outfits on the feed";

    /// <summary>Pulled down by this part of its height, it is let go.</summary>
    private const float PartToClose = 0.25f;
    private const float ReturnTime = 0.25f;

    [Authored] public Image _icon = null!;
    [Authored] public Text _titleLabel = null!, _designedByLabel = null!, _descriptionLabel = null!, _taskLabel = null!;
    [Authored] public LoadingBar _progressBar = null!;
    [Authored] public OutlineButton _claimButton = null!;
    [Authored] public MoxarisButton _closeButton = null!;

    /// <summary>
    /// Held as long as its thumbnail is shown. ShowPicture replaces it, and OnDestroyed releases
    /// the last one.
    /// </summary>
    private Ref<OutfitAssetUiData> piece;
    /// <summary>
    /// The panel's height less the finger's when the drag began. Added to the finger on each move,
    /// it keeps the panel from jumping.
    /// </summary>
    private float grip;
    private bool isPulled;

    public UnlockableData Data { get; private set; } = null!;

    /// <summary>Tells the reward and its picture.</summary>
    public event Action<UnlockableData, Image>? ClaimClick;

    public static UnlockableDetailsPage Make(Area screen, string name) => screen.SlidingPanel<UnlockableDetailsPage>(name, 560, (panel, page) =>
    {
        page._icon = panel.Free("Picture", -1, 200).Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        page._titleLabel = panel.Label("Title", "", StyleSheet.Title, align: HorizontalAlign.Center);
        page._designedByLabel = panel.Label("Designer", "", StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center);
        page._descriptionLabel = panel.Label("Description", "", StyleSheet.Body, align: HorizontalAlign.Center);
        (page._titleLabel.MaxLines, page._designedByLabel.MaxLines, page._descriptionLabel.MaxLines) = (1, 1, 3);
        // SetData puts bold tags round the name.
        page._designedByLabel.IsRich = true;
        page._progressBar = panel.LoadingBar("Progress");
        page._taskLabel = panel.Label("Task", "", StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center);
        panel.Push();
        page._claimButton = panel.MainButton("Claim", "Claim");
        page._closeButton = panel.TextButton("Close", "Close", panel.Colors.SecondText);
    });

    public override void OnWidgetInitialized()
    {
        _closeButton.onClick.Add(Close);
        _claimButton.onClick.Add(() =>
        {
            // Comes before the event, so that a listener that calls SetData has the last word on
            // the button. It also keeps a second press out while the answer is awaited.
            ShowButton("Claimed", canClaim: false);
            CrashReporter.Guard(() => ClaimClick?.Invoke(Data, _icon));
        });
    }

    /// <param name="isClaiming">Somebody has pressed the button, and the answer is still to come.</param>
    public void SetData(UnlockableData shown, bool isClaiming = false)
    {
        // Has to be read before Data is replaced.
        var isOther = Data != shown;
        Data = shown;
        (_titleLabel.Content, _designedByLabel.Content, _descriptionLabel.Content) =
            (shown.Title, $"Designed by <b>@{shown.DesignedBy}</b>", shown.Description);
        // Capped, so that 12 of 10 reads as 10/10.
        var progress = Math.Min(shown.CompletedTaskItems, shown.TotalTaskItems);
        // A task without items counts as done and is never divided by. Otherwise 3 of 4 gives
        // 0.75; without the cast, whole numbers would give 0.
        _progressBar.SetLoadingBarProgress(shown.TotalTaskItems == 0 ? 1 : (float)progress / shown.TotalTaskItems, StyleSheet.Slow);
        _taskLabel.Content = $"{progress}/{shown.TotalTaskItems}   {RateOutfitsText}";
        var isClaimed = isClaiming || shown.Claimed == true;
        ShowButton(isClaimed ? "Claimed" : shown.IsEarned ? "Claim" : "Not yet", !isClaimed && shown.IsEarned);
        // The old picture must not stand beside the new words while the next one loads. When the
        // same reward is shown again, its picture stays.
        if (isOther) _icon.Enabled = false;
        ShowPicture(shown).Forget();
    }

    public void OnBeginDrag(PointerEvent e)
    {
        // A tween still running would pull the panel against the finger.
        RectTransform.KillTweens();
        (isPulled, grip) = (true, RectTransform.AnchoredPosition.Y - Finger(e));
    }

    public void OnDrag(PointerEvent e)
    {
        if (!isPulled) return;
        // The panel can't be pulled above the place where it rests.
        var y = Math.Min(Finger(e) + grip, ShownY);
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { Y = y };
        // A panel 600 high, for example, is let go once it is 150 below ShownY.
        if (y > ShownY - RectTransform.Size.Y * PartToClose) return;
        // Cleared before closing, so that further drag events don't move the panel and OnEndDrag
        // doesn't send it back up.
        isPulled = false;
        Close();
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (isPulled) RectTransform.TweenAnchoredY(ShownY, ReturnTime);
        isPulled = false;
    }

    protected override void OnDestroyed() => piece.Dispose();

    /// <summary>
    /// Measured in the parent, since the panel's own space moves along with the finger.
    /// </summary>
    private float Finger(PointerEvent e) => RectTransform.Parent!.ToLocal(e.Position)?.Y ?? 0;

    private void ShowButton(string label, bool canClaim)
    {
        _claimButton.ButtonText.Content = label;
        _claimButton.SetButtonEnabled(canClaim);
    }

    private async Task ShowPicture(UnlockableData shown)
    {
        var loaded = await ServiceManager.Need<UserOutfitUiDataProvider>().GetUnlockableDataAsyncFromGUID(shown.RewardItemId);
        // The page may have been destroyed or given another reward during the wait. Nobody else
        // holds what was loaded, so it is released here.
        if (!this.IsAlive() || Data != shown)
        {
            loaded.Dispose();
            return;
        }
        piece.Dispose();
        piece = loaded;
        (_icon.Sprite, _icon.Enabled) = (loaded.Item?.Thumbnail, loaded.Item?.Thumbnail != null);
    }
}
