using System.Diagnostics;
using System.Globalization;

namespace Moxaris.Core;

/// <summary>
/// A step that prepares one thing of a scene. It starts by itself, waits for the steps that it depends on, runs once,
/// and tells everybody who asks whether it succeeded.
/// </summary>
public abstract class Initializer : Component
{
    private readonly Completion<bool> initialization = new();
    private readonly HashSet<Type> requiredDependencyTypes = [];
    private bool startedInitialization;

    [Authored] public List<Initializer> dependencies = [];

    /// <summary>Logged with the time that it took; nothing is logged without it.</summary>
    protected virtual string? _InitializationSuccessMessage => null;

    /// <summary>Ends when the step has succeeded or failed.</summary>
    public async Task WaitUntilInitializedAsync() => await initialization;

    /// <summary>Runs before the dependencies are looked at: say here which are needed.</summary>
    protected virtual void PreInitialize() { }

    protected virtual Task InitializeAsync() => Task.CompletedTask;

    /// <summary>A step of exactly that class must be among the dependencies.</summary>
    protected void Require<T>() where T : Initializer => requiredDependencyTypes.Add(typeof(T));

    protected void ClearRequiredDependencies() => requiredDependencyTypes.Clear();

    protected override void OnCreated() => ResolvedInitializeAsync().Forget();

    private async Task<bool> ResolvedInitializeAsync()
    {
        if (startedInitialization) return await initialization;
        startedInitialization = true;
        var succeeded = false;
        try
        {
            succeeded = await Run();
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[INIT ERROR] {GetType().Name} initialization exception: {exception}");
        }
        initialization.TrySetResult(succeeded);
        return succeeded;
    }

    private async Task<bool> Run()
    {
        PreInitialize();
        if (!HasRequiredDependencies()) throw new InvalidOperationException($"[{GetType().Name}] missing required dependencies");
        if (DependsOn(this, [])) throw new InvalidOperationException($"[{GetType().Name}] depends on itself");
        if ((await Task.WhenAll(dependencies.Select(step => step.ResolvedInitializeAsync()))).Contains(false))
        {
            Log.Info($"[INIT SKIP] {GetType().Name}: one ore more dependencies failed to initialize.");
            return false;
        }
        var watch = Stopwatch.StartNew();
        await InitializeAsync();
        if (!string.IsNullOrEmpty(_InitializationSuccessMessage))
            Log.Info(string.Create(CultureInfo.InvariantCulture,
                $"[INIT SUCCESS] Took {watch.Elapsed.TotalSeconds:0.00} seconds: {_InitializationSuccessMessage}"));
        return true;
    }

    private bool HasRequiredDependencies()
    {
        var missing = requiredDependencyTypes.Except(dependencies.Select(step => step.GetType())).ToArray();
        foreach (var type in missing) CrashReporter.LogError($"[{GetType().Name}] missing required dependency: {type.Name}");
        return missing.Length == 0;
    }

    // Steps that wait for each other would wait for ever.
    private bool DependsOn(Initializer wanted, HashSet<Initializer> seen) =>
        dependencies.Exists(step => step == wanted || seen.Add(step) && step.DependsOn(wanted, seen));
}
