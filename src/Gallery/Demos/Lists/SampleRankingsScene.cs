/*
 * Opens the leaderboard widget on mock data, with small replacements for the services around it.
 * Names supplies the people and their ids, two StandIns answer for the account and the profile,
 * and Faces paints a picture for each id. The ids tie these together: a person's id is the place
 * in the names array plus one.
 */
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>The rankings with ten made-up people.</summary>
public sealed class SampleRankingsScene : GalleryScene
{
    /// <summary>
    /// Belongs to names[2], the name that the profile below gives; change both together.
    /// </summary>
    private const string User = "user-3";

    private static readonly string[] names = ["lin_makes", "noor", "atelier_kim", "sol", "paper_moon", "jonas_k", "the_tailor", "mira", "okapi", "velvet_days"];

    public override string Steps => """
        see People You
        see People noor
        tap cozy
        see Heading Cozy
        """;

    public override void Build(Canvas canvas)
    {
        SampleLooks.Open();
        ServiceManager.RegisterSelf<IABTestingService>(new Names());
        // StandIn looks answers up by method name, so each must already have the method's return
        // type, here a finished task.
        var account = StandIn.For<IAccountService>((nameof(IAccountService.GetUserId), Task.FromResult(User)));
        var profiles = StandIn.For<IConsumerGQLService>((nameof(IConsumerGQLService.GetMyProfile),
            Task.FromResult<ConsumerTypes.UserProfile?>(new() { prefUsername = names[2] })));
        var widget = LeaderboardWidget.Make(new(canvas.Node, StyleSheet.Dark), "Rankings");
        Loading = widget.Initialize(account, ServiceManager.Need<ITagsService>(),
            new LeaderboardService(new MockLeaderboardApiDataRepository(account, profiles)), new Faces(), widget.Lifetime);
    }

    /// <summary>Knows only who takes part.</summary>
    private sealed class Names : IABTestingService
    {
        public bool CheckFeatureFlag(string flagId) => false;

        public void GetAllKeysFromConfig(string configName, List<string> keys) => keys.AddRange(names);

        /// <summary>
        /// "noor" is at index 1 and gives "user-2"; an unknown key gives "user-0". The cast works
        /// only where T can hold a string.
        /// </summary>
        public T GetFromConfig<T>(string configName, string key, T defaultValue) => (T)(object)$"user-{Array.IndexOf(names, key) + 1}";

        public T GetObjectFromConfig<T>(string configName, string key) => throw new NotSupportedException();

        public Task<bool> SetUser(string userId) => Task.FromResult(true);
    }

    private sealed class Faces : IProfilePictureThumbService
    {
        public Task<Sprite?> GetOrCreateProfileThumbnail(string? userId)
        {
            // The remainder lies between -96 and 96, so the hue stays below 1 once Abs has removed
            // the sign. .NET seeds string hashes per process, so colours differ between runs.
            var hue = userId!.GetHashCode(StringComparison.Ordinal) % 97 / 97f;
            return Task.FromResult<Sprite?>(
                new(Landscape.Paint(44, 44, Color.FromHsv(Math.Abs(hue), 0.4f, 1), Color.White, Color.FromHsv(Math.Abs(hue), 0.7f, 0.8f))));
        }

        public void Dispose() { }
    }
}
