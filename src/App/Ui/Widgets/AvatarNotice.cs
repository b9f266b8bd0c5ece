namespace Moxaris.UI.Widgets;

/// <summary>Stands where an avatar is to be seen: it is on its way, or couldn't be loaded and can be tried again.</summary>
public sealed class AvatarNotice : Component
{
    [Authored] public Node Spinner = null!;
    [Authored] public StandIn Failure = null!;

    public MoxarisButton AgainButton => Failure.WayOn;

    public static AvatarNotice Make(Area place)
    {
        var words = place.Column("Words", alignment: ChildAlignment.MiddleCenter);
        words.Rect.Fill();
        var spinner = words.Spinner("Spinner");
        var failure = words.Failure("Your avatar could not be loaded.");
        return words.Node.Add<AvatarNotice>(set => (set.Spinner, set.Failure) = (spinner.Node, failure));
    }

    public void ShowLoading() => Show(isLoading: true, hasFailed: false);

    public void ShowFailure() => Show(isLoading: false, hasFailed: true);

    public void Hide() => Show(isLoading: false, hasFailed: false);

    private void Show(bool isLoading, bool hasFailed) => (Spinner.IsActive, Failure.Node.IsActive) = (isLoading, hasFailed);
}
