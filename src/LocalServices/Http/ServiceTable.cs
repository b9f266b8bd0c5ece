using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Experiments;
using Moxaris.LocalServices.Hooks;
using Moxaris.LocalServices.Identity;

namespace Moxaris.LocalServices.Http;

/// <summary>Which service answers for which host.</summary>
internal static class ServiceTable
{
    public static Dictionary<string, Service> Create() => new()
    {
        [HostNames.Main] = MainBackEnd(),
        [HostNames.Identity] = IdentityProvider.Service(),
        [HostNames.Experiments] = ExperimentService.Service(),
        [HostNames.Hooks] = TestHooks.Service(),
    };

    private static Service MainBackEnd()
    {
        var main = new Service("/v1");
        UserRoutes.AddTo(main);
        return main;
    }
}
