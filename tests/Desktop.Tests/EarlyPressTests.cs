/*
 * Drives the whole app by lines of script and presses at moments when a screen or an answer is
 * still on its way. Do runs the lines in order. Where a press must come at an exact moment, a test
 * first asks ScreenReader for the pixel and then sends the tap itself through PointerScript,
 * stepping the frames on its own.
 */
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Screens;

namespace Moxaris.Desktop.Tests;

/// <summary>Quick people press while screens still come and go.</summary>
public sealed class EarlyPressTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void An_answer_that_is_there_before_its_screen_leads_on() => stage.Run(() =>
    {
        using var driver = new Driver();
        // Going back from the code leaves SignInScreen on its way in. Steps of a hundredth of a
        // second then find Next almost as soon as it exists.
        Do(driver, "data fresh", "wait OnboardingScreen", "open SignInScreen", "tap Phone", "type 7715558300",
            "tap Next", "wait ConfirmationCodeScreen", "tap ConfirmationCodeScreen/Back");
        while (ScreenReader.Find("SignInScreen/Next") == null) FrameLoop.Step(0.01f);
        // Null means that nothing hinders a press, and only then is the pixel worth tapping.
        Assert.Null(ScreenReader.WhyNotPressable(ScreenReader.Find("SignInScreen/Next")!, out var pixel));
        PointerScript.Tap(pixel).Forget();
        // Read before the answer can come, so that a changed value tells that it has.
        var before = SignInBehaviourBase.Challenge;
        Do(driver, "step 0.2");
        // Next to no time passes in the app until the services have answered.
        for (var left = 500; left > 0; left -= SignInBehaviourBase.Challenge == before ? 0 : 1)
        {
            // A turn takes a millisecond of real time but a millionth of a second in the app. The
            // count goes down only once the challenge has changed, so 500 further turns add just
            // 0.0005 seconds to the app's clock, and the answer is there long before the screen
            // has finished moving.
            FrameLoop.Step(0.000001f);
            Thread.Sleep(1);
        }
        Do(driver, "within 5 wait ConfirmationCodeScreen");
    });

    [Fact]
    public void A_late_answer_to_a_sign_in_fetches_nobody_back_and_names_the_number_that_was_sent() => stage.Run(() =>
    {
        using var driver = new Driver();
        Do(driver, "data fresh", "wait OnboardingScreen", "open SignInScreen", "tap Phone", "type 7715558301", "tap Next", "wait PhoneOrEmailScreen");
        // The form is closed half a second before the answer is due. After 1.5 seconds it has
        // come, and SignInScreen must still be there.
        Do(driver, "services slow 0.5", "tap GetCode", "tap Close", "wait SignInScreen", "pace", "step 1.5", "within 1 wait SignInScreen");
        // The number sent ends in 0150. While the answer is awaited the field is changed to end in
        // 0159, and the next screen must still name 0150.
        Do(driver, "tap Phone", "key Control+A", "type 4155550150", "tap Next", "tap Phone", "key Backspace", "type 9",
            "wait ConfirmationCodeScreen", "within 1 see SentTo 0150");
    });

    [Fact]
    public void A_look_that_is_copied_with_two_presses_is_copied_once() => stage.Run(() =>
    {
        using var driver = new Driver();
        OpenOwnLook(driver);
        Assert.Null(ScreenReader.WhyNotPressable(ScreenReader.Find("Buttons/Copy")!, out var pixel));
        // Both taps go to the pixel found before the first, a tenth of a second apart, whatever
        // has become of the button meanwhile.
        PointerScript.Tap(pixel).Forget();
        Do(driver, "step 0.1");
        PointerScript.Tap(pixel).Forget();
        Do(driver, "wait NewLookScreen");
        Assert.False(ServiceManager.Need<MoxarisAppStateManager>().HasState(StateNames.CopyFeed));
    });

    [Fact]
    public void Nobody_is_asked_about_deleting_a_look_that_they_share() => stage.Run(() =>
    {
        using var driver = new Driver();
        OpenOwnLook(driver);
        // The place is looked up while Delete can still be pressed, so that its tap can follow
        // directly on that of Share.
        Assert.Null(ScreenReader.WhyNotPressable(ScreenReader.Find("Buttons/Delete")!, out var delete));
        Do(driver, "tap Buttons/Share");
        PointerScript.Tap(delete).Forget();
        // Exit has to lead straight back to the look, which a question about deleting would
        // prevent.
        Do(driver, "wait ShareMoxariScreen", "step 1", "tap Exit", "wait SelectedFeedLookWithTagsScreen");
    });

    [Fact]
    public void Pictures_of_an_avatar_that_is_not_there_yet_wait_for_it_or_say_that_it_did_not_come() => stage.Run(() =>
    {
        using var driver = new Driver();
        SignIn(driver);
        // Without services both screens must show their failure instead of waiting on.
        Do(driver, "restart", "wait SocialFeedsScreen", "services off", "tap NavBar/Avatar", "wait SceneCreatorScreen", "see Words/Failure",
            "tap Buttons/Share", "wait ShareMoxariScreen", "see Look/Failure could not be loaded", "tap Exit", "wait SceneCreatorScreen");
        // With answers a second late, the button must show that it is loading, and go on to save
        // once the avatar is there.
        Do(driver, "services on", "services slow 1", "tap Buttons/Share", "wait ShareMoxariScreen", "tap OutfitPictures", "step 0.5",
            "within 0.1 see OutfitPanel/Panel/Download Loading", "services on", "tap OutfitPanel/Panel/Download", "see Saving");
    });

    /// <summary>
    /// Empty lines and those with # are dropped, as each remaining line goes to the driver by
    /// itself.
    /// </summary>
    private static void SignIn(Driver driver) =>
        Do(driver, [.. File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "journeys", "home.txt"))
            .TakeWhile(line => line != "tap NavBar/Avatar").Where(line => line.Length > 0 && line[0] != '#')]);

    private static void OpenOwnLook(Driver driver)
    {
        SignIn(driver);
        Do(driver, "open MyProfileScreen", "tap Looks/Cell", "wait SelectedFeedLookWithTagsScreen", "gone Loading/Spinner");
    }

    private static void Do(Driver driver, params string[] lines)
    {
        foreach (var line in lines) driver.Do(line, TextWriter.Null);
    }
}
