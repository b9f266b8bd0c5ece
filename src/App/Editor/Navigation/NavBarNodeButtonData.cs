namespace Moxaris.Customization.Framework.Navigation;

/// <summary>One button of the editor's navigation bar.</summary>
public sealed class NavBarNodeButtonData
{
    public string displayName = "";
    public Sprite? icon;

    /// <summary>Stands in the icon's place, where a word says more than a picture.</summary>
    public string? heading;

    /// <summary>Takes the place of the bar's own kind of button.</summary>
    public NavBarNodeButton? overrideTemplate;
    public Action? clickCommand;
    public bool showNotification;

    /// <summary>Of several the first is selected.</summary>
    public bool isSelected;
}
