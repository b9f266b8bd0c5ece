namespace Moxaris.Customization.Framework.Actions;

/// <summary>One entry of a sheet of options.</summary>
public sealed class ActionDrawerOption
{
    public string displayName = "";
    public Action? onClick;

    /// <summary>Asked whenever the sheet refreshes.</summary>
    public Func<bool>? getOptionEnabled;

    /// <summary>Destroys something, and looks like it.</summary>
    public bool riskOption;
}
