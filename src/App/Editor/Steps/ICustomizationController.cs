using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>
/// One step of an editor, as the shell knows it. Each visit goes in this order: initialised, started, stopped, disposed.
/// Whoever refuses answers false; nothing throws for it.
/// </summary>
public interface ICustomizationController
{
    /// <summary>Runs before the step is shown, while the one before is still there. False keeps the user where they are.</summary>
    Task<bool> TryToInitialize(Customizer customizer);

    void StartCustomization();

    void StopCustomization();

    /// <summary>Runs when the step is out of sight. The actions below may be asked for after it all the same.</summary>
    void Dispose();

    /// <summary>Buttons that take the place of those of the node's children; none leaves those.</summary>
    IReadOnlyList<NavBarNodeButtonData>? GetCustomNavBarOptions();

    bool HasSaveAction();

    bool HasCreateAction();

    bool HasDiscardAction();

    Task<bool> OnSaveAsync();

    Task<bool> OnCreateAsync();

    Task<bool> OnDiscardAsync();

    /// <summary>Something was undone or done again while this step is the current one.</summary>
    void OnUndoRedo();

    /// <summary>True lets the editor go back.</summary>
    Task<bool> OnSubmit();

    void OnResetAllChanges();

    /// <summary>Whether the button that leads here has a dot.</summary>
    bool HasNotification();

    /// <summary>A name that takes the place of the configured one.</summary>
    string? GetCustomBreadcrumbName();
}

/// <summary>A step together with how the editor shows it.</summary>
public interface ICustomizationConfig : ICustomizationController
{
    string BreadcrumbName { get; }

    CustomizerViewConfig CustomizerViewConfig { get; }

    ICustomizationController? CustomizationController { get; }
}
