using Moxaris.Engine.Input;

namespace Moxaris.UI.Components;

/// <summary>Keeps exactly one of the toggles below it on: the one that was pressed last.</summary>
public sealed class ToggleGroup : Component
{
    private List<Toggle> toggles = [];
    private bool isSelecting;

    /// <summary>After toggles came or went.</summary>
    public void RefreshToggleList()
    {
        foreach (var toggle in toggles) toggle.Changed.Remove(OnToggleSelected);
        toggles = Node.GetAllBelow<Toggle>();
        foreach (var toggle in toggles) toggle.Changed.Add(OnToggleSelected);
    }

    public void SetFirstItemSelected() => SetToggleSelected(toggles.FirstOrDefault());

    public void SetToggleSelected(Toggle? toggle)
    {
        if (!toggle.IsAlive() || isSelecting) return;
        // The others report that they went off, which is no choice.
        isSelecting = true;
        foreach (var other in toggles)
            if (other != toggle) other.IsOn = false;
        toggle.IsOn = true;
        isSelecting = false;
    }

    protected override void OnCreated() => RefreshToggleList();

    private void OnToggleSelected(bool isOn) => SetToggleSelected(Pointers.Selected.OrNull()?.GetBelow<Toggle>());
}
