/*
 * Keeps an on/off state and, through an optional group, lets one toggle switch the others off.
 * Changes by click, property or silent call run through Toggle.Set, which asks the group for
 * leave, stores the state and then has the group switch off the others. A toggle belongs to its
 * group only while enabled, so the group's rules look at enabled members alone.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>On or off. In a group, one that is switched on switches the others off.</summary>
public class Toggle : Control, IPointerClick
{
    [Authored] private bool isOn;
    [Authored] private ToggleGroup? group;

    public bool IsOn
    {
        get => isOn;
        set => Set(value, isSilent: false);
    }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            // Leaves the old group before the field changes; a disabled toggle joins the new one
            // in OnEnabled.
            group?.Leave(this);
            group = value;
            if (IsActiveAndEnabled) group?.Join(this);
        }
    }

    [Authored] public Listeners<bool> Changed { get; private set; } = new();

    /// <summary>Follows every change, silent ones too, to show it.</summary>
    [Authored] public Listeners<bool> Shown { get; private set; } = new();

    public void SetSilently(bool value) => Set(value, isSilent: true);

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable) IsOn = !isOn;
    }

    protected internal override void OnEnabled()
    {
        group?.Join(this);
        Shown.Invoke(isOn);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        group?.Leave(this);
    }

    private void Set(bool value, bool isSilent)
    {
        if (isOn == value || !value && group?.KeepsOn(this) == true) return;
        // Stored before the others go off: KeepsOn then finds this one on and lets them go.
        isOn = value;
        Shown.Invoke(value);
        if (value) group?.SwitchOffOthers(this, isSilent);
        if (!isSilent) Changed.Invoke(value);
    }
}

public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    /// <summary>Whether pressing the one that is on leaves none.</summary>
    [Authored] public bool AllowsNone { get; set; }

    public Toggle? Current => members.Find(toggle => toggle.IsOn);

    internal void Join(Toggle toggle)
    {
        if (members.Contains(toggle)) return;
        members.Add(toggle);
        // Of two that are on, the one that joins later stays on.
        if (toggle.IsOn) SwitchOffOthers(toggle, isSilent: false);
    }

    internal void Leave(Toggle toggle) => members.Remove(toggle);

    internal bool KeepsOn(Toggle toggle) => !AllowsNone && !members.Exists(other => other != toggle && other.IsOn);

    internal void SwitchOffOthers(Toggle toggle, bool isSilent)
    {
        // Goes over a copy, because listeners called here may enable or disable toggles and so
        // change the list.
        foreach (var other in members.ToArray())
        {
            if (other == toggle || !other.IsOn) continue;
            if (isSilent) other.SetSilently(false);
            else other.IsOn = false;
        }
    }
}
