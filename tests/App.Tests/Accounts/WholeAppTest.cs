using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.Accounts;

/// <summary>All services of the app, with the main person of the seed signed in.</summary>
public abstract class WholeAppTest : SignedInTest
{
    protected WholeAppTest() : base(ContentTree.Folder, "full")
    {
        AvatarResources.Register();
        Restart();
    }

    protected void Restart()
    {
        ServiceManager.Dispose();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, AppServices.Initializers));
        Run(SignIn("+17715558300"));
    }

    /// <summary>Nothing is loaded until the result is set.</summary>
    protected static TaskCompletionSource HoldFiles()
    {
        var (fetch, held) = (AssetCatalogs.Fetch, new TaskCompletionSource());
        AssetCatalogs.Fetch = async path =>
        {
            await held.Task;
            return await fetch(path);
        };
        return held;
    }
}
