using Moxaris.Accounts;
using Moxaris.Blocking;
using Moxaris.Service.Rewards;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.Apps;

/// <summary>What happened to the user's things, and how people rate each other. Flags choose between likes and tags.</summary>
public sealed class UserDataServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new SocialUserApi(ServiceManager.Get<SocialApiConfiguration>())).As<ISocialUserApi>();
        builder.Register(() => new UserV2Api(ServiceManager.Get<SocialApiConfiguration>())).As<IUserV2Api>();
        builder.Register<SocialUserService>().As<ISocialUserService>().AsSelf();
        if (FeatureManager.IsOn(SharedFeatureFlags.UnlockablesMiniScope) || FeatureManager.IsOn(TavrelFeatureFlags.UnlockablesFullScope))
        {
            builder.Register(() => new RewardApi(ServiceManager.Get<SocialApiConfiguration>())).As<IRewardApi>();
            builder.Register<RewardsRepository>().As<IRewardsRepository>();
            builder.Register<RewardsService>().As<IRewardsService>().AsSelf();
        }
        if (!FeatureManager.IsOn(TavrelFeatureFlags.LookRating))
        {
            builder.Register<LegacySocialUserDataRepository>().As<ISocialUserDataRepository>();
            return;
        }
        builder.Register<SocialUserDataRepository>().As<ISocialUserDataRepository>();
        builder.Register(() => new TagsService(
            new StatsigTagsRepository(), new FeedWithTagsProvider(new FeedApi(ServiceManager.Get<SocialApiConfiguration>())),
            ServiceManager.Get<ISocialUserService>()!)).As<ITagsService>();
        builder.Register(() => new LeaderboardService(new LeaderboardApiDataRepository(
            new LeaderboardApi(ServiceManager.Get<SocialApiConfiguration>()), ServiceManager.Get<IAccountService>()!))).As<ILeaderboardService>();
    }
}

/// <summary>What screens find in the context to read posts, follow people and search for them.</summary>
internal static class SocialServices
{
    public static void Register(MoxarisContext context, SocialApiConfiguration configuration, IAccountService account)
    {
        if (FeatureManager.IsOn(TavrelFeatureFlags.SocialM4)) context.RegisterUserSearchService(new(account.Environment, AppSettings.UserSearch));
        var feedApi = new FeedApi(configuration);
        context.RegisterFeedService(new FeedService(
            FeatureManager.IsOn(TavrelFeatureFlags.LookRating) ? new FeedWithTagsApiDataRepository(feedApi) : new FeedApiDataRepository(feedApi)));
        if (FeatureManager.IsOn(TavrelFeatureFlags.SocialM2))
            context.RegisterFollowService(new FollowService(new FollowApiDataRepository(new FollowApi(configuration))));

        var states = ServiceManager.Get<MoxarisAppStateManager>()!;
        if (!FeatureManager.IsOn(TavrelFeatureFlags.BackendBlocking))
        {
            context.RegisterBlockService(new LocalBlockService(states));
            return;
        }
        context.RegisterBlockService(new BlockService(account, new SocialUserApi(configuration), states));
        BlockServiceLocalToBackendMigration.AttemptMigration(states, account, context.BlockService!, () => context.ConsumerGQLService).Forget();
    }
}
