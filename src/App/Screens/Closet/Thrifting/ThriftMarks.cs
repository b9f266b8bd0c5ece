using Moxaris.Screens;
using Moxaris.SocialFeeds;
using Moxaris.UI.Widgets;

namespace Moxaris.Thrifting;

/// <summary>Takes the designs of a grid that people mark into the user's closet, and says what happened once the closet has it.</summary>
internal sealed class ThriftMarks(UserProfileDesignsGridLayout designs, ToastMessageWithAction toast)
{
    private const float ToastFade = 0.2f, ToastSeconds = 2;
    private const string Thing = "thrift ";

    /// <summary>Ends when the closet has what was marked.</summary>
    public static Task Arrived => TappedSwitches.Answered(Thing);

    /// <param name="shownUserId">On whose page the design is.</param>
    public void Change(ThriftedItemData design, bool isWanted, string? shownUserId) => TappedSwitches.Tapped(
        Thing + design.WearableId, isWanted, $"The design could not be {(isWanted ? "thrifted" : "taken out of your closet")}. Please try again.", async () =>
        {
            if (!await Thrifts.Set(design, isWanted, shownUserId)) return false;
            if (!toast.IsAlive()) return true;
            if (isWanted) toast.ShowMessageSuccess(ToastFade, ToastSeconds, "Item Thrifted", new(OpenCloset, "My Closet >"));
            else toast.ShowMessageSuccess(ToastFade, ToastSeconds, "Item Removed from closet", default);
            return true;
        }, () =>
        {
            if (designs.IsAlive()) designs.RefreshMark(design);
        }).Forget();

    private static void OpenCloset() => ServiceManager.Need<IScreenService>().TransitionTo<MyClosetScreen>(TransitionType.SlideLeft).Forget();
}
