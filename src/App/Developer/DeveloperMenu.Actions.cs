/*
 * Holds what the buttons of the developer menu and of its feature-flag page do. DynamicMenuBuilder
 * finds the methods by reflection through their Button attribute, whose number places the row, and
 * DynamicDevToolsBehaviour runs them and awaits a returned task. The string of a Task<string> is
 * then shown as a success notice and the message of a MenuException as an error; other exceptions
 * only get a general sentence. A method with this attribute must therefore take no parameters, and
 * must throw a MenuException where the user should learn the reason.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Developer.Tools;
using Moxaris.OwnAvatar;
using Moxaris.Screens;
using Newtonsoft.Json;

namespace Moxaris.Developer;

// Each gives the sentence that says what came of it, if one doesn't see it.
public sealed partial class DeveloperMenu
{
    private const string Copied = "Copied to clipboard: ";

    private static DevToolsStateService State => MoxarisSceneContext.Context.DevToolsStateService;

    private static IScreenService Screens => ServiceManager.Need<IScreenService>();

    [Button("Reload", "Reload App", -2)]
    private void ReloadApp() => MoxarisAppManager.ReloadApp();

    [Button("Reset", "Reset Local Save Data", -1)]
    private void ResetLocalSaveData()
    {
        // They would last until the program ends, without anything that says so.
        State.RemoveOverrides();
        // Both kinds of state go before the reload, so that the app begins without them.
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        states.RemoveAllStates();
        states.RemoveAllPermanentStates();
        MoxarisAppManager.ReloadApp();
    }

    [Button("Toggle", "Show/Hide FPS Display", 0)]
    private void ToggleFPSDisplay()
    {
        if (State.FPSDisplay is not { } display) throw new MenuException("There is no frame-rate display.");
        display.Toggle();
        Log.Info("Toggle FPS Display");
    }

    [Button("Copy", "Copy Current User ID to Clipboard", 1)]
    private async Task<string> CopyUserIDToClipboard()
    {
        // A missing account service and a missing id both end as null, which is written as an
        // empty text: the clipboard loses its former content even then.
        var id = ServiceManager.TryGet<IAccountService>() is { } account ? await account.GetUserId() : null;
        ClipboardService.SetText(id ?? "");
        Log.Info(Copied + id);
        return string.IsNullOrEmpty(id) ? "Nobody is signed in: the clipboard is empty." : "The user id is on the clipboard.";
    }

    [Button("Copy", "Copy Persistent Moxari to Clipboard", 6)]
    private async Task<string> CopyAvatarDefToClipboard()
    {
        // Without a stored definition the default one is copied, so there is an avatar even for a
        // user who has none.
        var definition = await ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync() ?? AvatarExtensions.DefaultDefinition();
        var text = JsonConvert.SerializeObject(definition);
        ClipboardService.SetText(text);
        Log.Info(Copied + text);
        return "The avatar is on the clipboard.";
    }

    [Button("Load", "Load Persistent Moxari from Clipboard", 7)]
    private async Task<string> LoadAvatarDefFromClipboard()
    {
        var avatars = ServiceManager.Need<IAvatarService>();
        // Throws a MenuException when the clipboard holds no avatar, before anything is saved: the
        // stored one then stays.
        var definition = LookDevButtons.ReadClipboard();
        // Only an avatar that was read can be replaced.
        await avatars.GetAvatarDefinitionAsync();
        await avatars.UpdateAvatarAsync(definition);
        return "The avatar is saved. Reload the app to see it.";
    }

    [Button("Start", "Start the Avatar Onboarding", 10)]
    private async Task StartTheAvatarOnboarding()
    {
        ServiceManager.Need<MoxarisAppStateManager>().SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.AvatarEditor);
        await ServiceManager.Need<IUserUnifiedMoxari>().DiscardChangesAsync();
        // The page takes no part in the transition, so it would go on covering the profile screen
        // if it weren't closed first.
        DynamicDevToolsScreen.Instance!.Close();
        await Screens.TransitionTo<MyProfileScreen>(TransitionType.None, leaving: TransitionType.SlideUp);
    }

    // Content isn't kept on the device, so there is nothing to remove.
    [Button("Start", "Empty Addressables Cache", 11)]
    private void EmptyCache() => MoxarisAppManager.ReloadApp();

    [Button("View", "View Performance Stats", 12)]
    private Task ViewPerformanceStats()
    {
        DynamicDevToolsScreen.Instance!.Close();
        return Screens.TransitionTo<AppPerformanceScreen>(TransitionType.SlideLeft, leaving: TransitionType.None);
    }

    [Button("Delete", "Delete Account", 14)]
    private async Task DeleteAccount()
    {
        // A plain Task has no sentence to give, so a refusal must become an exception to be seen.
        if (!await MoxarisAppManager.DeleteAccount()) throw new MenuException("The account could not be deleted.");
    }

    [Button("Delete", "Delete all Feeds and Looks", 19)]
    private Task<string> DeleteAllLooks() => AllLooks.Delete();
}

public sealed partial class FeatureFlagsSubmenu
{
    [Button("Remove", "Remove Feature Flag Overrides", 1)]
    private async Task RestoreFromStatsig()
    {
        if (!await MoxarisSceneContext.Context.DevToolsStateService.SetFeatureFlagsFromStatsig())
            throw new MenuException("There is no network: the flags stay as they are.");
        MoxarisAppManager.ReloadApp();
    }
}
