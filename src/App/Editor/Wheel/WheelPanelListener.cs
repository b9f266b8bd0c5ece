/*
 * Hooks nine virtual handlers to a wheel's events in OnCreated and takes the same nine off again
 * in OnDestroyed. The handlers are empty, so a subclass overrides just those it needs. One that
 * overrides OnCreated or OnDestroyed must call the base too, or it hears nothing or stays
 * subscribed. An event added to one list belongs in the other as well.
 */
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Told of everything that happens on a wheel.</summary>
public abstract class WheelPanelListener : Component
{
    /// <summary>
    /// Must be set before OnCreated runs and stay the same afterwards, because OnDestroyed
    /// unsubscribes from whatever panel stands here then.
    /// </summary>
    [Authored] public WheelPanel? wheelPanel;

    protected override void OnCreated()
    {
        // Without a living panel the component stays, but no handler is hooked up.
        if (!wheelPanel.IsAlive())
        {
            CrashReporter.LogError("[WheelPanelListener] a WheelPanel has not been assigned or it is destroyed");
            return;
        }
        wheelPanel.SwitchingCategory += OnSwitchingCategory;
        wheelPanel.SwitchedCategory += OnSwitchedCategory;
        wheelPanel.SwitchingSubcategory += OnSwitchingSubcategory;
        wheelPanel.SwitchedSubcategory += OnSwitchedSubcategory;
        wheelPanel.SwitchingSubItems += OnSwitchingSubItems;
        wheelPanel.SwitchedSubItems += OnSwitchedSubItems;
        wheelPanel.CreatedItemView += OnCreatedItemView;
        wheelPanel.LoadedItemView += OnLoadedItemView;
        wheelPanel.UnloadingItemView += OnUnloadingItemView;
    }

    protected override void OnDestroyed()
    {
        // Taking off a handler that was never added does nothing to an ordinary event, so an
        // OnCreated that returned early needs no flag here.
        if (wheelPanel == null) return;
        wheelPanel.SwitchingCategory -= OnSwitchingCategory;
        wheelPanel.SwitchedCategory -= OnSwitchedCategory;
        wheelPanel.SwitchingSubcategory -= OnSwitchingSubcategory;
        wheelPanel.SwitchedSubcategory -= OnSwitchedSubcategory;
        wheelPanel.SwitchingSubItems -= OnSwitchingSubItems;
        wheelPanel.SwitchedSubItems -= OnSwitchedSubItems;
        wheelPanel.CreatedItemView -= OnCreatedItemView;
        wheelPanel.LoadedItemView -= OnLoadedItemView;
        wheelPanel.UnloadingItemView -= OnUnloadingItemView;
    }

    protected virtual void OnSwitchingCategory(WheelCategory? category) { }

    protected virtual void OnSwitchedCategory(WheelCategory category) { }

    protected virtual void OnSwitchingSubcategory(IWheelSubcategory subcategory) { }

    protected virtual void OnSwitchedSubcategory(IWheelSubcategory subcategory) { }

    protected virtual void OnSwitchingSubItems(IWheelSubcategory subcategory, int? index) { }

    protected virtual void OnSwitchedSubItems(IWheelSubcategory subcategory, int? index) { }

    protected virtual void OnCreatedItemView(ItemView itemView) { }

    protected virtual void OnLoadedItemView(ItemView itemView) { }

    protected virtual void OnUnloadingItemView(ItemView itemView) { }
}
