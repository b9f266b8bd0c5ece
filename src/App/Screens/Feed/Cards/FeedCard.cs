/*
 * Shows one post at a time and is bound anew as the feed moves on. SetFeedElement puts a post on
 * the card and starts the waits for its picture and follow state. SetActions brings the feed's
 * handlers, which taps and buttons reach through Do with the post shown at that moment. Since the
 * post can change during a wait, whatever comes back later is compared with FeedElement before it
 * touches the view. Buttons are wired once in OnCreated, while tap handlers are replaced with each
 * SetActions.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>What both kinds of cards have: the look, who wears it, and what one can do about that.</summary>
public abstract class FeedCard : ItemView<FeedElement>, IFeedScrollerItem
{
    [Authored] public VideoPlayerWidget _videoPlayer = null!;

    /// <summary>The look's picture, until the video is there.</summary>
    [Authored] public RawImage _picture = null!;

    /// <summary>Turns until the picture is there.</summary>
    [Authored] public Spinner _loading = null!;

    /// <summary>Stands where the picture can't be had. The video, which is asked for again and again, covers it.</summary>
    [Authored] public Node _missing = null!;
    [Authored] public UIInputDetectorArea _inputArea = null!;
    [Authored] public Text _usernameText = null!, _fullNameText = null!;
    [Authored] public StarGlint _star = null!;
    [Authored] public MoxarisButton _goToProfileButton = null!;
    [Authored] public MoxarisButton _followButton = null!;
    [Authored] public Node _followingView = null!;
    [Authored] public Node _notFollowingView = null!;
    [Authored] public MoxarisButton _shareButton = null!;
    [Authored] public MoxarisButton _moreButton = null!;
    [Authored] public Node _filteredOverlay = null!;

    /// <summary>
    /// Made when the menu is first opened, then kept for later posts.
    /// </summary>
    private PopupMenu? popupMenu;
    private FeedElement? postOfMenu;

    public FeedElement? FeedElement => Item;

    public Node RootObject => Node;

    /// <summary>
    /// Read while the card is constructed, so the scene context has to exist by then.
    /// </summary>
    protected HomeFeed Home { get; } = MoxarisSceneContext.Context.HomeFeed;

    /// <summary>
    /// The second argument lets the handler cover the post again later. It does nothing once the
    /// card shows another post.
    /// </summary>
    private Action<FeedElement, Action?>? OnFeedReported { get; set; }

    protected Action<FeedElement>? OnFeedLikeButtonClick { get; private set; }

    protected Action<FeedElement>? OnFeedFollowButtonClick { get; private set; }

    protected Action<FeedElement>? OnFeedSelected { get; private set; }

    protected static bool CanFollow => FeatureManager.IsOn(TavrelFeatureFlags.SocialM2);

    /// <summary>
    /// Without an account service this is false, so the post is treated as somebody else's.
    /// </summary>
    private bool IsOwnPost => ServiceManager.TryGet<IAccountService>()?.IsSelf(FeedElement?.UserId) == true;

    public virtual Task SetFeedElement(FeedElement feedElement, FeedScroller feedScroller, bool createThumbnail)
    {
        // The same post may be set again. Its follow button and full name then stay, instead of
        // vanishing until they are known anew.
        if (feedElement != FeedElement)
        {
            // What is still to be asked is nobody else's.
            _followButton.Node.IsActive = false;
            ShowFullName("");
        }
        // Has to come before the rest: IsOwnPost and the checks after each wait read FeedElement,
        // which is the bound item.
        Bind(feedElement, 0);
        var blocked = ServiceManager.TryGet<MoxarisAppStateManager>()?.GetState<HashSet<string>>(StateNames.BlockedFeeds);
        // Set either way, so that the cover of a reported post doesn't stay on the next one.
        _filteredOverlay.IsActive = blocked?.Contains(feedElement.Id!) == true;
        _inputArea.Node.IsActive = true;
        ShowName("@" + feedElement.Username);
        _moreButton.Node.IsActive = !IsOwnPost;
        (_videoPlayer.Url, _videoPlayer.ShouldCreateThumbnail) = (feedElement.Url ?? "", createThumbnail);
        _videoPlayer.Initialize();
        // Both run side by side. The task ends only when the picture has been dealt with and the
        // follow state is known or no longer wanted.
        return Task.WhenAll(ShowPicture(feedElement), ShowFollowState(feedElement));
    }

    public virtual void SetActions(
        Action<FeedElement, Action?> onFeedReported, Action<FeedElement> onFeedLikeButtonClick,
        Action<FeedElement> onFeedFollowButtonClick, Action<FeedElement> onFeedSelected)
    {
        (OnFeedReported, OnFeedLikeButtonClick, OnFeedFollowButtonClick, OnFeedSelected) =
            (onFeedReported, onFeedLikeButtonClick, onFeedFollowButtonClick, onFeedSelected);
        // Clears the earlier subscriptions first; otherwise a card given its actions twice would
        // answer one tap twice.
        ForgetTaps();
        _inputArea.SubscribeEvent(DetectorType.Tap, () => Do(OnFeedSelected));
    }

    /// <summary>
    /// Empty here because only a card that shows a face needs the service.
    /// </summary>
    public virtual void SetProfilePictureService(IProfilePictureThumbService? profilePictureService) { }

    public void PlayVideo()
    {
        _videoPlayer.Play();
        _star.Play();
        // Asks again, as the answer may have changed since the post was bound.
        if (FeedElement is { } post) ShowFollowState(post).Forget();
    }

    public void StopVideo()
    {
        _videoPlayer.StopWithLastFrame();
        // The menu hangs from the screen when there is one, not from the card, so it has to be
        // hidden separately.
        popupMenu.OrNull()?.Hide();
    }

    public void ShowFilteredOveraly() => _filteredOverlay.IsActive = true;

    public void HideFilteredOverlay() => _filteredOverlay.IsActive = false;

    /// <summary>What the person is called, for screens that have only this card.</summary>
    public void ShowFullName(string name)
    {
        (_fullNameText.Content, _fullNameText.Node.IsActive) = (name, name.Length > 0);
        // Measured after the text is set. A name 90 wide gets 90, one of 400 gets NameWidth, 150.
        _fullNameText.Node.GetOrAdd<LayoutElement>().PreferredWidth = Math.Min(_fullNameText.PreferredWidth, FeedCardTemplates.NameWidth);
    }

    public void GoToUserProfile()
    {
        if (FeedElement is { } post) UserProfileTransitioner.GoToUserProfile(post.Username, post.UserId).Forget();
    }

    public override void Dispose()
    {
        // The taps are gone after this, so a card that is used again needs SetActions; the button
        // handlers from OnCreated stay.
        ForgetTaps();
        Node.IsActive = false;
        base.Dispose();
    }

    protected override void OnCreated()
    {
        _shareButton.onClick.Add(() => Do(post => FeedVideoSharing.DownloadAndShare(this, post).Forget()));
        _moreButton.onClick.Add(ShowMenu);
        _goToProfileButton.onClick.Add(GoToUserProfile);
        _followButton.onClick.Add(() => Do(OnFeedFollowButtonClick));
        // Home's follows are shared beyond this card, so OnDestroyed has to take the handler off
        // again.
        Home.Follows.Changed += FollowsChanged;
        _followButton.Node.IsActive = false;
    }

    protected override void OnDestroyed()
    {
        Home.Follows.Changed -= FollowsChanged;
    }

    protected void Do(Action<FeedElement>? action)
    {
        if (FeedElement != null) action?.Invoke(FeedElement);
    }

    /// <summary>Somebody chose to report the post that was shown then. It is covered at once, and again if it was shown anew meanwhile.</summary>
    private void Report(FeedElement post)
    {
        Cover();
        OnFeedReported?.Invoke(post, Cover);

        void Cover()
        {
            // The feed may call this after a wait, when the card is destroyed or shows another
            // post, which must not be covered.
            if (this.IsAlive() && FeedElement == post) ShowFilteredOveraly();
        }
    }

    /// <summary>A long name in smaller letters.</summary>
    private void ShowName(string name)
    {
        (_usernameText.Content, _usernameText.Size) = (name, StyleSheet.Strong.Size);
        // The size was just reset, so this measures the name at full size. At a width of 200 the
        // letters shrink to 150 / 200, or 0.75, but not below the caption size; what is still too
        // wide then is held to NameWidth below.
        if (_usernameText.PreferredWidth is var width && width > FeedCardTemplates.NameWidth)
            _usernameText.Size = Math.Max(StyleSheet.Strong.Size * FeedCardTemplates.NameWidth / width, StyleSheet.Caption.Size);
        _usernameText.Node.GetOrAdd<LayoutElement>().PreferredWidth = Math.Min(_usernameText.PreferredWidth, FeedCardTemplates.NameWidth);
    }

    private async Task ShowPicture(FeedElement post)
    {
        (_picture.Texture, _picture.Color, _missing.IsActive) = (null, StyleSheet.Dark.Raised, false);
        _loading.Show();
        var picture = await Home.PictureOf(post);
        // For another post, a newer call has taken over the spinner and picture, so this one
        // leaves them alone.
        if (!this.IsAlive() || FeedElement != post) return;
        _loading.Hide();
        if (picture != null) (_picture.Texture, _picture.Color) = (picture, Color.White);
        else _missing.IsActive = !string.IsNullOrEmpty(post.FeedData?.Look.ThumbnailUrl);
    }

    private async Task ShowFollowState(FeedElement post)
    {
        if (!CanFollow || IsOwnPost || post.UserId == null)
        {
            _followButton.Node.IsActive = false;
            return;
        }
        // An answer already known is shown at once, so the button needn't wait for the one asked
        // for below.
        if (Home.Follows.Known(post.UserId) is { } latest) Show(latest);
        bool? known = null;
        // Null means no answer yet, and the question is repeated. A change of post ends it too,
        // which is why the post is checked once more before showing.
        await AskAgain.UntilDone(async () => (known = await Home.Follows.IsFollowing(post.UserId)) != null || FeedElement != post, Lifetime);
        if (known is { } isFollowed && this.IsAlive() && FeedElement == post) Show(isFollowed);

        void Show(bool isFollowing)
        {
            // Kept in the post as well, so that its handlers see the same state as the button.
            post.IsFollowingCreator = isFollowing;
            _followButton.Node.IsActive = true;
            (_followingView.IsActive, _notFollowingView.IsActive) = (isFollowing, !isFollowing);
        }
    }

    private void FollowsChanged(string userId, bool isFollowed)
    {
        // Goes by the author, not the post, so a follow made elsewhere reaches this card too.
        if (FeedElement?.UserId == userId) ShowFollowState(FeedElement).Forget();
    }

    private void ShowMenu()
    {
        // By the time somebody has chosen, the card may show another one.
        postOfMenu = FeedElement;
        (popupMenu ??= MakeMenu()).Show();
    }

    private PopupMenu MakeMenu()
    {
        var menu = this.AddMenu();
        menu.MenuItemPressed += index =>
        {
            // Index 0 is Report, the one entry AddMenu gives the menu.
            if (index == 0 && postOfMenu != null) Report(postOfMenu);
        };
        return menu;
    }

    private void ForgetTaps()
    {
        _inputArea.Clear();
        _inputArea.UnsubscribeEvent(DetectorType.Tap);
        // Double taps are subscribed by FeedScrollerItem alone, but cleared here for both kinds of
        // card.
        _inputArea.UnsubscribeEvent(DetectorType.DoubleTap);
    }
}
