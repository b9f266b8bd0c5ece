using Moxaris.Apps;

namespace Moxaris.Developer;

/// <summary>Loads the developer menu before any later service is chosen by a flag: its flags hold from the first one on.</summary>
public sealed class DeveloperMenuInitializer : IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    /// <summary>Once the gates can be asked.</summary>
    public int InitializationOrder => 1;

    public async Task Initialize()
    {
        // Finding all flags takes long.
        await Task.Run(() => FeatureFlagsHelper.AllFlagValues);
        MoxarisSceneContext.Context.DevToolsStateService.LoadOrCreateDeveloperMenu();
    }
}
