using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Stands in place of the items: while they are on their way, when there are none, and when they can't be had.</summary>
public sealed class ItemPickerNotice : Component
{
    [Authored] public Node _placeholders = null!;
    [Authored] public Text _message = null!;
    [Authored] public MoxarisButton _retryButton = null!;
    [Authored] public string _nothing = "There is nothing here yet.";

    /// <summary>Holds message and button where there is room for a picture, too.</summary>
    [Authored] public StandIn? _standIn;

    public void ShowLoading() => Show(null, null);

    public void ShowNothing() => Show(_nothing, null);

    public void ShowFailure(Action retry) => Show("This can't be loaded right now.", retry);

    public void Hide() => Node.IsActive = false;

    private void Show(string? message, Action? retry)
    {
        Node.IsActive = true;
        (_placeholders.IsActive, _message.Node.IsActive, _retryButton.Node.IsActive) = (message == null, message != null, retry != null);
        _message.Content = message ?? "";
        _standIn?.Say(_message.Content, hasFailed: retry != null);
        _retryButton.onClick.RemoveAll();
        if (retry != null) _retryButton.onClick.Add(retry);
    }
}
