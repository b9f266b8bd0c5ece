/*
 * Holds the sign-in steps that several screens share. SignIn makes an account for a new number and
 * asks for a challenge; SetConfirmationMethod answers that challenge with the way the code should
 * travel. The challenge is static, so the next screen's behaviour goes on with what the one before
 * received. Both steps note the visit before they wait, and drop their result if it was cancelled
 * meanwhile. Subclasses say in OnSignedIn what follows, and in HandleSignInException how a failure
 * is shown.
 */
using Moxaris.Accounts;
using Moxaris.Services.Client;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.Screens;

/// <summary>Signs a phone number up and in, and has the code sent.</summary>
public abstract class SignInBehaviourBase(Screen ownerScreen, IAccountService account, UserAccountModel model, MoxarisAppStateManager states)
    : BehaviourBase(ownerScreen)
{
    public const string Unreachable = "We can't reach Moxaris. Please check your connection and try again.";
    public const string Unwritable = "Moxaris can't write to your disk. Is it full?";

    /// <summary>
    /// SignIn compares this letter for letter, so it has to be exactly what the provider sends.
    /// </summary>
    public const string AccountExistsError = "An account with the given phone_number already exists.";
    public const string TooManyRequestError = "UserLambdaValidationException: CreateAuthChallenge failed with error Too many OTP requests!.";
    public const string TooManyWrongCodes = "Too many wrong OTP entries!";
    public const string CodeIsSpent = "This code no longer counts.";
    public const string TooManyRequestsFriendlyError = "Too many confirmation code requests!";

    private const string FriendlyConfirmationCodeError = "Please enter a valid verification code";

    /// <summary>What the identity provider says, and what people are told.</summary>
    public static readonly IReadOnlyDictionary<string, string> FriendlyErrors = new Dictionary<string, string>
    {
        ["UserLambdaValidationException: VerifyAuthChallengeResponse failed with error Expected params.UserAttributes[0].Value to be a string."] =
            FriendlyConfirmationCodeError,
        [CustomAuth.ConfirmationRequiredChallenge.WrongCodeError] = FriendlyConfirmationCodeError,
        ["UserLambdaValidationException: VerifyAuthChallengeResponse failed with error *Too many wrong OTP entries!*."] = TooManyWrongCodes,
        // It was accepted already, and the answer got lost.
        ["Invalid session for the user."] = CodeIsSpent,
        [TooManyRequestError] = TooManyRequestsFriendlyError,
    };

    /// <summary>What the identity provider asks now. Each sign-in and each code takes its place.</summary>
    public static AuthClient.Challenge? Challenge { get; set; }

    protected IAccountService Account => account;

    protected UserAccountModel Model => model;

    protected MoxarisAppStateManager States => states;

    /// <summary>A new number gets an account first. Whatever fails goes to <see cref="HandleSignInException"/>.</summary>
    public async Task SignIn()
    {
        // The model must have a number by now. It is read once, so sign-up and sign-in use the
        // same one even if the model changes between them.
        var (visit, number) = (Visit, Model.UserPhoneNumber!);
        try
        {
            var signUp = await Account.PasswordlessSignUp(number);
            // No error means a new account, which is logged. An account that exists is no failure,
            // as its number can sign in all the same; any other error ends in the catch block.
            if (string.IsNullOrEmpty(signUp.Error)) AnalyticsReporter.LogEvent(AnalyticEvents.AccountCreatedEvent);
            else if (signUp.Error != AccountExistsError) throw new InvalidOperationException(signUp.Error);
            var asked = await Account.PasswordlessSignIn(number);
            // Whoever went back may be signing in with another number by now.
            if (visit.IsCancellationRequested) return;
            Challenge = asked;
            if (Challenge is not CustomAuth.ConfirmationRequiredChallenge challenge)
                throw new InvalidOperationException(CustomAuth.ConfirmationRequiredChallenge.LastError);
            // Must come before OnSignedIn, which may read the address from the model to decide
            // where to go.
            Model.SetEmail(challenge.Email);
            await OnSignedIn();
        }
        catch (Exception exception)
        {
            // A failure that arrives after someone left is dropped, as they have gone on from this
            // attempt.
            if (!visit.IsCancellationRequested) HandleSignInException(exception);
        }
    }

    /// <summary>Has the code sent that way.</summary>
    public async Task SetConfirmationMethod(CustomAuth.AuthConfirmationMethod method)
    {
        // Set before anything is sent, so the chosen way is kept even when sending fails.
        States.SetState(StateNames.DeliveryMethod, method);
        var visit = Visit;
        var next = await SendCustomChallangeAnswer(Challenge, method);
        if (visit.IsCancellationRequested) return;
        // An answer of null leaves the present challenge in place. If there was none to begin
        // with, the helper logs that and returns null, and this throws.
        Challenge = next ?? Challenge ?? throw new InvalidOperationException(CustomAuth.ConfirmationRequiredChallenge.LastError);
        // A challenge of another kind becomes null in this cast, and the model is given that null.
        Model.SetConfirmationChallenge(Challenge as CustomAuth.ConfirmationRequiredChallenge);
    }

    /// <summary>What people are told. The own words of the network and the system help nobody.</summary>
    public static string TextOf(Exception exception) => exception switch
    {
        HttpRequestException or HttpIOException or OperationCanceledException or TimeoutException or ApiException => Unreachable,
        IOException or UnauthorizedAccessException => Unwritable,
        _ => exception.Message,
    };

    /// <summary>
    /// Awaited inside the try block of SignIn, so what an override throws reaches
    /// HandleSignInException too.
    /// </summary>
    protected virtual Task OnSignedIn() => Task.CompletedTask;

    protected virtual void HandleSignInException(Exception exception) { }

    /// <summary>
    /// Answers a challenge that asks for confirmation. Any other is logged and handed back as it
    /// came, so the caller keeps it.
    /// </summary>
    private static async Task<AuthClient.Challenge?> SendCustomChallangeAnswer(AuthClient.Challenge? challenge, CustomAuth.AuthConfirmationMethod method)
    {
        if (challenge is CustomAuth.ConfirmationRequiredChallenge required) return await required.SendCustomChallengeAnswer(method);
        CrashReporter.LogError("Critical Error: notificationTypeChallange is null!");
        return challenge;
    }
}
