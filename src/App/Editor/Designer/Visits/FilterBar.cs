/*
 * Turns a list of options into toggle chips and leads a press on a chip back to that option's
 * callback. A chip's name is its index in the list, so SetOptions, SetCount and Click find the
 * same entry through one number. SetOptions comes first, since it makes the chips that SetCount
 * writes on.
 */
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>One of the kinds that a gallery can be narrowed to.</summary>
public sealed class FilterBarOption
{
    public string displayName = "";

    /// <summary>Empty for everything.</summary>
    public string filterId = "";
    public Sprite? icon;

    /// <summary>Null until it is counted.</summary>
    public int? countDisplay;
    public Action? onClicked;

    public static FilterBarOption Of(TemplateFilter filter) => new() { displayName = filter.displayText, filterId = filter.filterText, icon = filter.icon };
}

/// <summary>The chips above a gallery, of which one is selected.</summary>
public sealed class FilterBar : Component
{
    [Authored] public ToggleResponsive _chips = null!;

    private IReadOnlyList<FilterBarOption> options = [];

    public void SetOptions(IReadOnlyList<FilterBarOption> options, int selectedIndex)
    {
        this.options = options;
        // Click is off while the chips are rebuilt and the first one is selected, so only later
        // presses reach the callbacks. Removing it first also keeps a second call from subscribing
        // it twice.
        _chips.OnButtonClicked.Remove(Click);
        _chips._toggleConfigs = [.. options.Select((option, i) => new ToggleConfig { ToggleName = NameOf(i), Label = option.displayName, Icon = option.icon })];
        _chips.Initialize();
        for (var i = 0; i < options.Count; i++)
        {
            // Zero is a known count and is shown; only null leaves the chip waiting for SetCount.
            if (options[i].countDisplay is { } count) SetCount(i, count);
            else _chips.SetWaitingFilterCount(NameOf(i));
        }
        SetSelected(selectedIndex);
        _chips.OnButtonClicked.Add(Click);
    }

    public void SetCount(int index, int count) => _chips.SetToggleCount(NameOf(index), count);

    private static string NameOf(int index) => index.ToString(System.Globalization.CultureInfo.InvariantCulture);

    private void SetSelected(int index) => _chips.SetToggleActive(NameOf(index));

    private void Click(Chip chip) => options[int.Parse(chip.ToggleName, System.Globalization.CultureInfo.InvariantCulture)].onClicked?.Invoke();
}
