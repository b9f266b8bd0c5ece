/*
 * Shows a person as a row with picture, names and a pair of opposite actions, of which at most one
 * is visible. Make builds the nodes and Initialize fills them for a user with both actions hidden;
 * SetActivated then shows the fitting one once the caller knows the state. Clicks are passed on as
 * events and change nothing in the row itself, so the caller has to act and call SetActivated
 * again. The picture loads on its own and is held by the row until it is replaced or the row ends.
 */
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.Stage;

namespace Moxaris.Screens;

/// <summary>A user in a list, with something that can be done about them and taken back.</summary>
public sealed class UsernameListItemView : Component
{
    public const float Height = 56;
    private const float ActionWidth = 88, FaceSize = 40;

    [Authored] public Image _face = null!;
    [Authored] public Text _usernameText = null!, _ownNameText = null!;
    [Authored] public Button _usernameButton = null!;
    [Authored] public Button _activateButton = null!;
    [Authored] public Button _deactivateButton = null!;

    /// <summary>
    /// While this is false SetActivated does nothing, so both actions stay hidden as Initialize
    /// left them, as for the user's own row in a search.
    /// </summary>
    private bool showActionButtons;
    /// <summary>
    /// Held by this row, which has to dispose it: SetFace does so on a change, OnDestroyed at the
    /// end.
    /// </summary>
    private Ref<Sprite> face;

    public event Action<UserInfo>? OnUsernameClick;

    public event Action<UsernameListItemView>? OnActivateButtonClick;

    public event Action<UsernameListItemView>? OnDeactivateButtonClick;

    public UserInfo UserInfo { get; private set; }

    /// <param name="activate">What one can do, such as "Follow".</param>
    /// <param name="deactivate">What takes it back, such as "Unfollow".</param>
    public static UsernameListItemView Make(Area list, string activate, string deactivate)
    {
        var row = list.Row("Person").Sized(-1, Height);
        // The content callback below fills these three, and they go on into the fields when the
        // component is added.
        Image face = null!;
        Text username = null!, ownName = null!;
        var name = row.AnimatedButton("Name", -1, StyleSheet.Touch, content =>
        {
            var line = content.Row("Line", 12);
            line.Rect.Fill();
            face = line.Portrait("Picture", FaceSize);
            var names = line.Column("Names", 0, alignment: ChildAlignment.MiddleLeft).Stretched();
            (username, ownName) = (names.Label("Username", "", StyleSheet.Strong), names.Label("OwnName", "", StyleSheet.Small, list.Colors.SecondText));
            (username.MaxLines, ownName.MaxLines, ownName.Node.IsActive) = (1, 1, false);
        });
        // The name takes the width that is left, while the two actions keep their fixed one.
        name.Node.GetOrAdd<LayoutElement>().Flexibility = 1;
        var (first, second) = (row.TextButton("Activate", activate), row.TextButton("Deactivate", deactivate, list.Colors.SecondText));
        foreach (var button in (Button[])[first, second]) new Area(button.Node, list.Colors).Sized(ActionWidth, StyleSheet.Touch);
        // OnCreated hooks up the three buttons, so they are set within Add and not after it.
        return row.Node.Add<UsernameListItemView>(set =>
        {
            (set._face, set._usernameText, set._ownNameText) = (face, username, ownName);
            (set._usernameButton, set._activateButton, set._deactivateButton) = (name, first, second);
        });
    }

    public void Initialize(UserInfo user, bool showActionButtons)
    {
        (UserInfo, this.showActionButtons) = (user, showActionButtons);
        _usernameText.Content = "@" + user.Username;
        // Until it is known which of them it is.
        (_activateButton.Node.IsActive, _deactivateButton.Node.IsActive) = (false, false);
        ShowFace(user).Forget();
    }

    /// <summary>For lists in which people are found by it.</summary>
    public void ShowOwnName(string name) => (_ownNameText.Content, _ownNameText.Node.IsActive) = (name, name.Length > 0);

    /// <param name="value">Null when neither can be done now.</param>
    public void SetActivated(bool? value)
    {
        // Null equals neither false nor true, so both are hidden. False shows the activate button,
        // true the deactivate button.
        if (showActionButtons) (_activateButton.Node.IsActive, _deactivateButton.Node.IsActive) = (value == false, value == true);
    }

    /// <summary>
    /// Emptying UserInfo also turns away a picture that is still loading, since ShowFace compares
    /// it with the user it loads for. With the events cleared a late click reaches nobody.
    /// </summary>
    public void Dispose()
    {
        (UserInfo, OnUsernameClick, OnActivateButtonClick, OnDeactivateButtonClick) = (UserInfo.Empty, null, null, null);
        SetFace(default);
    }

    /// <summary>The row leaves its list at once: it would be drawn once more, above those that take its place.</summary>
    public void Remove()
    {
        Dispose();
        Node.IsActive = false;
        Node.Destroy();
    }

    protected override void OnCreated()
    {
        // The event is read at the time of the click, so listeners may be added after the row is
        // made, and those that Dispose removed aren't called.
        _usernameButton.Clicked.Add(() => OnUsernameClick?.Invoke(UserInfo));
        _activateButton.Clicked.Add(() => OnActivateButtonClick?.Invoke(this));
        _deactivateButton.Clicked.Add(() => OnDeactivateButtonClick?.Invoke(this));
    }

    protected override void OnDestroyed() => face.Dispose();

    private async Task ShowFace(UserInfo user)
    {
        // Without an id or a loader the row keeps the portrait as it is.
        if (!user.HasUserId || ServiceManager.TryGet<ImageLoader>() is not { } images) return;
        var picture = await images.LoadWhenAnsweredAsync(ProfileService.GetUserProfileIconURL(user.UserId!), Lifetime);
        // The row may have been removed or given to another user during the load. Then nobody else
        // holds the picture, and it is released right here.
        if (this.IsAlive() && UserInfo == user) SetFace(picture);
        else picture.Dispose();
    }

    private void SetFace(Ref<Sprite> picture)
    {
        (_face.Sprite, _face.Enabled) = (picture.Item, picture.Item != null);
        // The old picture is released only after the image has stopped showing it.
        face.Dispose();
        face = picture;
    }
}
