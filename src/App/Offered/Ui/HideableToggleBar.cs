using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>Colours the icon of the selected button, and comes and goes with an animation.</summary>
public sealed class HideableToggleBar : SelectableToggleBar
{
    /// <summary>The one on the same node when it is left out.</summary>
    [Authored] public IShowHideAnimation? _showHideAnimation;

    protected override void OnCreated()
    {
        _showHideAnimation ??= Get<IShowHideAnimation>();
        base.OnCreated();
    }

    protected override void OnShow() => _showHideAnimation?.Show();

    protected override void OnHide() => _showHideAnimation?.Hide();
}
