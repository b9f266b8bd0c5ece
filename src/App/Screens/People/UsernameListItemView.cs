using Moxaris.Engine.Text;
using Moxaris.Social;

namespace Moxaris.Screens;

/// <summary>A user in a list, with something that can be done about them and taken back.</summary>
public sealed class UsernameListItemView : Component
{
    public const float Height = 56;
    private const float ActionWidth = 88;

    [Authored] public Text _usernameText = null!;
    [Authored] public Button _usernameButton = null!;
    [Authored] public Button _activateButton = null!;
    [Authored] public Button _deactivateButton = null!;

    private bool showActionButtons;

    public event Action<UserInfo>? OnUsernameClick;

    public event Action<UsernameListItemView>? OnActivateButtonClick;

    public event Action<UsernameListItemView>? OnDeactivateButtonClick;

    public UserInfo UserInfo { get; private set; }

    /// <param name="activate">What one can do, such as "Follow".</param>
    /// <param name="deactivate">What takes it back, such as "Unfollow".</param>
    public static UsernameListItemView Make(Area list, string activate, string deactivate)
    {
        var row = list.Row("Person").Sized(-1, Height);
        var name = row.AnimatedButton("Name", -1, StyleSheet.Touch, content => content.Label("Username", "", StyleSheet.Strong).Rect.Fill());
        name.Node.GetOrAdd<LayoutElement>().Flexibility = 1;
        var (first, second) = (row.TextButton("Activate", activate), row.TextButton("Deactivate", deactivate, list.Colors.SecondText));
        foreach (var button in (Button[])[first, second]) new Area(button.Node, list.Colors).Sized(ActionWidth, StyleSheet.Touch);
        return row.Node.Add<UsernameListItemView>(set =>
            (set._usernameText, set._usernameButton, set._activateButton, set._deactivateButton) =
                (name.Node.GetBelow<Text>(includeInactive: true)!, name, first, second));
    }

    public void Initialize(UserInfo user, bool showActionButtons)
    {
        (UserInfo, this.showActionButtons) = (user, showActionButtons);
        _usernameText.Content = "@" + user.Username;
        // Until it is known which of them it is.
        (_activateButton.Node.IsActive, _deactivateButton.Node.IsActive) = (false, false);
    }

    /// <param name="value">Null when neither can be done now.</param>
    public void SetActivated(bool? value)
    {
        if (showActionButtons) (_activateButton.Node.IsActive, _deactivateButton.Node.IsActive) = (value == false, value == true);
    }

    public void Dispose() => (UserInfo, OnUsernameClick, OnActivateButtonClick, OnDeactivateButtonClick) = (UserInfo.Empty, null, null, null);

    protected override void OnCreated()
    {
        _usernameButton.Clicked.Add(() => OnUsernameClick?.Invoke(UserInfo));
        _activateButton.Clicked.Add(() => OnActivateButtonClick?.Invoke(this));
        _deactivateButton.Clicked.Add(() => OnDeactivateButtonClick?.Invoke(this));
    }
}
