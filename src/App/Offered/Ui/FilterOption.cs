namespace Moxaris.Customization.Framework.Actions;

/// <summary>One entry of a list of filters.</summary>
public sealed class FilterOption
{
    public string displayName = "";
    public Action? filterApplied;
}
