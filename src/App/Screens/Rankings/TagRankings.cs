using Moxaris.Social;
using Moxaris.UI.Screens;

namespace Moxaris.Screens;

/// <summary>Leads from a tag to those who are best at it.</summary>
public static class TagRankings
{
    /// <summary>The feed opens with its rankings when its mode is this one.</summary>
    public const string FeedMode = "Leaderboard";

    public static async Task Open(string tagType)
    {
        var screens = ServiceManager.Need<IScreenService>();
        var visit = screens.Visit;
        if (ServiceManager.TryGet<ITagsService>() is not { } tags || (await tags.FetchAllTags()).Find(tag => tag.Type == tagType) is not { } chosen) return;
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        await screens.LeaveBy(() => screens.TransitionTo<SocialFeedsScreen>(TransitionType.SlideRight, _ =>
        {
            states.SetState(StateNames.SocialFeedsScreenMode, FeedMode);
            states.SetState(StateNames.LeaderboardTagSelected, chosen);
        }), visit);
    }
}
