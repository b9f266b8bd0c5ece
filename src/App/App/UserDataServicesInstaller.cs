/*
 * Registers the social services and wakes the one for blocking. Install lets feature flags decide
 * which class stands behind an interface such as IBlockService or IFeedDataRepository, so whoever
 * uses it needn't know the flag. Other interfaces, such as those for follows, rewards and tags,
 * are registered here only when their flags are on. Initialize runs on what Install has registered
 * and starts the migration of blocked users if the backend keeps them.
 */
using Moxaris.Accounts;
using Moxaris.Blocking;
using Moxaris.Service.Rewards;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.Apps;

/// <summary>
/// What people do with each other: posts, follows, ratings and blocking, and what happened to the user's things. Flags choose
/// between likes and tags, and what there is at all.
/// </summary>
public sealed class UserDataServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    /// <summary>
    /// Looked up each time one of the factories below runs, not during Install, so the
    /// configuration may be registered later than this installer.
    /// </summary>
    private static SocialApiConfiguration Configuration => ServiceManager.Need<SocialApiConfiguration>();

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new SocialUserApi(Configuration)).As<ISocialUserApi>();
        builder.Register(() => new UserV2Api(Configuration)).As<IUserV2Api>();
        builder.Register(() => new FeedApi(Configuration)).As<IFeedApi>();
        builder.Register<FeedService>().As<IFeedService>();
        if (FeatureManager.IsOn(TavrelFeatureFlags.SocialM2))
        {
            builder.Register(() => new FollowApi(Configuration)).As<IFollowApi>();
            builder.Register<FollowApiDataRepository>().As<IFollowApiDataRepository>();
            builder.Register<FollowService>().As<IFollowService>();
        }
        if (FeatureManager.IsOn(TavrelFeatureFlags.SocialM4))
            builder.Register(() => new UserSearchService(ServiceManager.Need<IAccountService>().Environment, AppSettings.UserSearch))
                .As<IUserSearchService>().AsSelf();
        // One of the two is registered in either case, and Initialize relies on that.
        if (FeatureManager.IsOn(TavrelFeatureFlags.BackendBlocking)) builder.Register<BlockService>().As<IBlockService>();
        else builder.Register<LocalBlockService>().As<IBlockService>();
        builder.Register<SocialUserService>().As<ISocialUserService>().AsSelf();
        // Either flag is enough, as both scopes use the same reward services.
        if (FeatureManager.IsOn(SharedFeatureFlags.UnlockablesMiniScope) || FeatureManager.IsOn(TavrelFeatureFlags.UnlockablesFullScope))
        {
            builder.Register(() => new RewardApi(Configuration)).As<IRewardApi>();
            builder.Register<RewardsRepository>().As<IRewardsRepository>();
            builder.Register<RewardsService>().As<IRewardsService>().AsSelf();
        }
        // Both branches register ISocialUserDataRepository and IFeedDataRepository, but with
        // different classes. The return also skips tags and leaderboards, so whatever is needed
        // without ratings has to be registered above this.
        if (!FeatureManager.IsOn(TavrelFeatureFlags.LookRating))
        {
            builder.Register<LegacySocialUserDataRepository>().As<ISocialUserDataRepository>();
            builder.Register<FeedApiDataRepository>().As<IFeedDataRepository>();
            return;
        }
        builder.Register<SocialUserDataRepository>().As<ISocialUserDataRepository>();
        builder.Register<FeedWithTagsApiDataRepository>().As<IFeedDataRepository>();
        builder.Register<StatsigTagsRepository>().As<ITagsRepository>();
        builder.Register<FeedWithTagsProvider>().As<ITagsProvider>();
        builder.Register<TagsService>().As<ITagsService>();
        builder.Register(() => new LeaderboardApi(Configuration)).As<ILeaderboardApi>();
        builder.Register<LeaderboardApiDataRepository>().As<ILeaderboardApiDataRepository>();
        builder.Register<LeaderboardService>().As<ILeaderboardService>();
    }

    public Task Initialize()
    {
        // It begins to read the list when it is made.
        var blocking = ServiceManager.Need<IBlockService>();
        // The type tells which way the flag went. LocalBlockService keeps its own list, so there
        // is nothing to migrate. The GQL service is handed over as a function, because it may not
        // be there yet at this moment.
        if (blocking is BlockService)
            BlockServiceLocalToBackendMigration.AttemptMigration(ServiceManager.Need<MoxarisAppStateManager>(), ServiceManager.Need<IAccountService>(),
                blocking, () => ServiceManager.TryGet<IConsumerGQLService>()).Forget();
        // The migration runs on by itself, and the start of the app doesn't wait for it.
        return Task.CompletedTask;
    }
}
