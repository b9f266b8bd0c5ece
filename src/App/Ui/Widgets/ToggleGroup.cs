using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.Components;

/// <summary>Keeps exactly one of the toggles below it on: the one that was pressed last.</summary>
public sealed class ToggleGroup : Component
{
    private List<Toggle> _toggles = [];
    private bool isSelecting;

    /// <summary>After toggles came or went.</summary>
    public void RefreshToggleList()
    {
        foreach (var toggle in _toggles) toggle.Changed.Remove(OnToggleSelected);
        _toggles = Node.GetAllBelow<Toggle>();
        foreach (var toggle in _toggles) toggle.Changed.Add(OnToggleSelected);
    }

    public void SetFirstItemSelected() => SetToggleSelected(_toggles.FirstOrDefault());

    public void SetToggleSelected(Toggle? toggle)
    {
        if (!toggle.IsAlive() || isSelecting) return;
        // The others report that they went off, which is no choice.
        isSelecting = true;
        foreach (var other in _toggles)
            if (other != toggle) other.IsOn = false;
        toggle.IsOn = true;
        isSelecting = false;
    }

    protected override void OnCreated() => RefreshToggleList();

    private void OnToggleSelected(bool isOn) => SetToggleSelected(Pointers.Selected.OrNull()?.GetBelow<Toggle>());
}
