using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>
/// What every step derives from. The object outlives its visits, and all graphs that use it share it: what
/// <see cref="TryToInitialize"/> sets up, <see cref="Dispose"/> lets go of.
/// </summary>
public abstract class CustomizationControllerBase : DataAsset, ICustomizationController
{
    private static readonly Task<bool> accepted = Task.FromResult(true);

    public abstract Task<bool> TryToInitialize(Customizer customizer);

    public abstract void StartCustomization();

    public abstract void StopCustomization();

    public abstract void Dispose();

    public virtual void OnUndoRedo() { }

    public virtual Task<bool> OnSubmit() => accepted;

    public virtual void OnResetAllChanges() { }

    public virtual bool HasNotification() => false;

    public virtual string? GetCustomBreadcrumbName() => null;

    public virtual IReadOnlyList<NavBarNodeButtonData>? GetCustomNavBarOptions() => null;

    public virtual bool HasSaveAction() => false;

    public virtual bool HasCreateAction() => false;

    public virtual bool HasDiscardAction() => false;

    public virtual Task<bool> OnSaveAsync() => accepted;

    public virtual Task<bool> OnCreateAsync() => accepted;

    public virtual Task<bool> OnDiscardAsync() => accepted;
}
