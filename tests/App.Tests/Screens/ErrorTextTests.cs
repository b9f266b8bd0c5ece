/*
 * Checks the wording of sign-in failures in two stages, as TextOf makes a text of the exception
 * and FriendlyErrors may replace it, and checks that the answer to the notification prompt reaches
 * the app's state.
 */
using Moxaris.Screens;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Screens;

public class ErrorTextTests : AppTest
{
    /// <summary>
    /// Network errors, timeouts, cancelled calls and both API errors, with codes 0 and 500, have to
    /// end in this one sentence.
    /// </summary>
    private const string Unreachable = "We can't reach Moxaris. Please check your connection and try again.";

    public static TheoryData<Exception, string> Failures => new()
    {
        { new HttpRequestException("Name or service not known"), Unreachable },
        { new TimeoutException(), Unreachable },
        { new TaskCanceledException(), Unreachable },
        { new ApiException(0, "Connection refused"), Unreachable },
        { new ApiException(500, "Error calling GetUser: <html>"), Unreachable },
        { new UnauthorizedAccessException("Access to the path 'secrets.json' is denied."), "Moxaris can't write to your disk. Is it full?" },
        { new InvalidOperationException("Wrong confirmation code"), "Please enter a valid verification code" },
        { new InvalidOperationException("UserLambdaValidationException: CreateAuthChallenge failed with error Too many "
            + "OTP requests!."), "Too many confirmation code requests!" },
        { new InvalidOperationException("UserLambdaValidationException: VerifyAuthChallengeResponse failed with error *Too many wrong "
            + "OTP entries!*."), "Too many wrong OTP entries!" },
        { new InvalidOperationException("Invalid phone number format."), "Invalid phone number format." },
    };

    [Theory, MemberData(nameof(Failures))]
    public void People_are_told_in_plain_words(Exception failure, string told)
    {
        var text = SignInBehaviourBase.TextOf(failure);
        // A text without an entry in FriendlyErrors is shown as it is, so raw server wording gets
        // through unless TextOf or the table deals with it.
        Assert.Equal(told, SignInBehaviourBase.FriendlyErrors.GetValueOrDefault(text, text));
    }

    [Fact]
    public void A_sign_in_can_ask_whether_the_user_may_be_written_to()
    {
        var states = new MoxarisAppStateManager();
        // The other four services are null, so the prompt's answer has to reach the state without
        // using them.
        new SignInBehaviour(null!, null!, null!, null!, states).OnPromptResponse(true);
        Assert.True(states.GetState<bool>(Moxaris.Notifications.NotificationStateNames.AreNotificationsEnabled));
    }
}
