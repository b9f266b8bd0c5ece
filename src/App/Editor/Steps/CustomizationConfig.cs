using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>Speaks for its step. Without one the node only leads on to others: it can always be entered and has no actions.</summary>
public sealed class CustomizationConfig : DataAsset, ICustomizationConfig
{
    private static readonly Task<bool> accepted = Task.FromResult(true);

    /// <summary>Brings users back to the node.</summary>
    public string breadcrumbName = "";
    public CustomizationControllerBase? _customizationController;
    public CustomizerViewConfig _viewConfig = new();

    public string BreadcrumbName => GetCustomBreadcrumbName() is { Length: > 0 } own ? own : breadcrumbName;

    public CustomizerViewConfig CustomizerViewConfig => _viewConfig;

    public ICustomizationController? CustomizationController => _customizationController;

    public Task<bool> TryToInitialize(Customizer customizer) => _customizationController?.TryToInitialize(customizer) ?? accepted;

    public void StartCustomization() => _customizationController?.StartCustomization();

    public void StopCustomization() => _customizationController?.StopCustomization();

    public void Dispose() => _customizationController?.Dispose();

    public IReadOnlyList<NavBarNodeButtonData>? GetCustomNavBarOptions() => Ask(step => step.GetCustomNavBarOptions());

    public bool HasSaveAction() => _customizationController?.HasSaveAction() ?? false;

    public bool HasCreateAction() => _customizationController?.HasCreateAction() ?? false;

    public bool HasDiscardAction() => _customizationController?.HasDiscardAction() ?? false;

    public Task<bool> OnSaveAsync() => _customizationController?.OnSaveAsync() ?? accepted;

    public Task<bool> OnCreateAsync() => _customizationController?.OnCreateAsync() ?? accepted;

    public Task<bool> OnDiscardAsync() => _customizationController?.OnDiscardAsync() ?? accepted;

    public void OnUndoRedo() => _customizationController?.OnUndoRedo();

    public Task<bool> OnSubmit() => _customizationController?.OnSubmit() ?? accepted;

    public void OnResetAllChanges() => _customizationController?.OnResetAllChanges();

    public bool HasNotification() => Ask(step => step.HasNotification());

    public string? GetCustomBreadcrumbName() => Ask(step => step.GetCustomBreadcrumbName());

    /// <summary>How a place looks is asked in the middle of the way there, where a step that fails must hold up nobody.</summary>
    private T? Ask<T>(Func<CustomizationControllerBase, T?> question)
    {
        var answer = default(T);
        if (_customizationController is { } step) CrashReporter.Guard(() => answer = question(step));
        return answer;
    }
}
