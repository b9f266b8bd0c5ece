using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Stands where an avatar is to be seen: it is on its way, or couldn't be loaded and can be tried again.</summary>
public sealed class AvatarNotice : Component
{
    [Authored] public Node Spinner = null!;
    [Authored] public Text FailureText = null!;
    [Authored] public MoxarisButton AgainButton = null!;

    public static AvatarNotice Make(Area place)
    {
        var words = place.Column("Words", StyleSheet.Gap, new(StyleSheet.Margin), ChildAlignment.MiddleCenter);
        words.Rect.Fill();
        var spinner = words.Spinner("Spinner");
        var failure = words.Label("Failure", "Your avatar could not be loaded.", StyleSheet.Body, place.Colors.SecondText, HorizontalAlign.Center);
        var again = words.TextButton("Again", "Try again");
        return words.Node.Add<AvatarNotice>(set => (set.Spinner, set.FailureText, set.AgainButton) = (spinner.Node, failure, again));
    }

    public void ShowLoading() => Show(isLoading: true, hasFailed: false);

    public void ShowFailure() => Show(isLoading: false, hasFailed: true);

    public void Hide() => Show(isLoading: false, hasFailed: false);

    private void Show(bool isLoading, bool hasFailed) =>
        (Spinner.IsActive, FailureText.Node.IsActive, AgainButton.Node.IsActive) = (isLoading, hasFailed, hasFailed);
}
