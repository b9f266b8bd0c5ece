/*
 * Builds the services that the Router chooses from, one for each host name. Some come ready from
 * their own classes; the main, social and developer kit ones are put together here, by handing an
 * empty Service to classes that add their routes to it. The order of those calls counts, because
 * Service.Find takes the first route that matches.
 */
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Agreements;
using Moxaris.LocalServices.Content;
using Moxaris.LocalServices.Experiments;
using Moxaris.LocalServices.Feed;
using Moxaris.LocalServices.Graph;
using Moxaris.LocalServices.Helpdesk;
using Moxaris.LocalServices.Hooks;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Looks;
using Moxaris.LocalServices.Media;
using Moxaris.LocalServices.Pages;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Wardrobe;

namespace Moxaris.LocalServices.Http;

/// <summary>Which service answers for which host.</summary>
internal static class ServiceTable
{
    /// <summary>
    /// Each call builds new services, so the Router calls it once and keeps the result. Two equal
    /// host names would not fail here: the later entry would replace the earlier.
    /// </summary>
    public static Dictionary<string, Service> Create() => new()
    {
        [HostNames.Main] = MainBackEnd(),
        [HostNames.Identity] = IdentityProvider.Service(),
        [HostNames.Social] = SocialBackEnd(),
        [HostNames.Search] = UserSearch.Service(),
        [HostNames.Upload] = ObjectStorage.Uploads(),
        [HostNames.Media] = ObjectStorage.Media(),
        [HostNames.Delivery] = ContentDelivery.Service(),
        [HostNames.Tables] = TableService.Service(),
        [HostNames.Experiments] = ExperimentService.Service(),
        [HostNames.Graph] = GraphService.Service(),
        [HostNames.Helpdesk] = HelpdeskService.Service(),
        [HostNames.Agreements] = AgreementService.Service(),
        [HostNames.Pages] = PublicPages.Site(),
        [HostNames.Check] = PublicPages.ConnectionCheck(),
        [HostNames.Sheets] = PublicPages.Sheets(),
        [HostNames.DeveloperKit] = DeveloperKit(),
        [HostNames.Hooks] = TestHooks.Service(),
    };

    /// <summary>
    /// The prefix is put before each path, so "/log" is reached as "/v1/log". Unused routes come
    /// last, since their wide patterns would otherwise take requests from real ones.
    /// </summary>
    private static Service MainBackEnd()
    {
        var main = new Service("/v1");
        UserRoutes.AddTo(main);
        Avatars.AddTo(main);
        GameFeatures.AddTo(main);
        WearableRoutes.AddTo(main);
        ObjectStorage.AddTo(main);
        ContentQueries.AddTo(main);
        UnusedRoutes.AddToMain(main);
        return main;
    }

    private static Service DeveloperKit()
    {
        var kit = new Service();
        UnusedRoutes.AddToDeveloperKit(kit);
        return kit;
    }

    /// <summary>
    /// Has no prefix, so paths stand as the classes write them. The unused routes come last here
    /// too.
    /// </summary>
    private static Service SocialBackEnd()
    {
        var social = new Service();
        ClosetRoutes.AddTo(social);
        LookRoutes.AddTo(social);
        FeedRoutes.AddTo(social);
        TagRoutes.AddTo(social);
        FollowRoutes.AddTo(social);
        ActivityRoutes.AddTo(social);
        Rewards.AddTo(social);
        UnusedRoutes.AddToSocial(social);
        return social;
    }
}
