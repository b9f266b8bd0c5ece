using Moxaris.Apps;
using Newtonsoft.Json;

namespace Moxaris.Developer;

/// <summary>Loads the developer menu before any later service is chosen by a flag: its flags hold from the first one on.</summary>
public sealed class DeveloperMenuInitializer : IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    /// <summary>Once the gates can be asked.</summary>
    public int InitializationOrder => 1;

    public async Task Initialize()
    {
        // Finding all flags takes long, and so does the first menu that is written down.
        await Task.Run(() => FeatureFlagsHelper.AllFlagValues);
        var menu = new DeveloperMenu();
        await Task.Run(() => JsonConvert.SerializeObject(menu));
        MoxarisSceneContext.Context.DevToolsStateService.LoadOrCreateDeveloperMenu();
    }
}
