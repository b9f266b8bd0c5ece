using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Content;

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
}
