/*
 * Follows an account through sign-in, restart, change of user and deletion, and checks what is
 * left of it when an answer is late, lost or refused. Tests hold, cut or replace the traffic at
 * Http.Handler, and let it through again before the calls that must succeed. StartServices plays
 * the restart: the services are made anew, while the token in SecureStore stays. Since Account
 * looks up the current service, a value of the old one has to be read before that.
 */
using System.Net;
using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Files;
using Moxaris.Engine.Text;
using Moxaris.Services.Api;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Accounts;

public sealed class SignInTests : SignedInTest
{
    private const string PhoneNumber = "+14155550150";

    /// <summary>Carries what is sent once it is told to.</summary>
    private sealed class SlowNetwork(HttpMessageHandler inner) : DelegatingHandler(inner)
    {
        /// <summary>
        /// One gate for all requests: after Go, later ones pass at once. Without the option, Go
        /// would run the held requests' continuations inside the caller.
        /// </summary>
        private readonly TaskCompletionSource go = new(TaskCreationOptions.RunContinuationsAsynchronously);
        private int waiting;

        /// <summary>
        /// Counts the requests that have arrived and never goes down, so above zero means that one
        /// has got this far, not that it is still held.
        /// </summary>
        public int Waiting => waiting;

        public void Go() => go.SetResult();

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            Interlocked.Increment(ref waiting);
            // A cancelled request stops waiting too, even if Go is never called.
            await go.Task.WaitAsync(stop);
            return await base.SendAsync(request, stop);
        }
    }

    /// <summary>
    /// The two flags differ only where nothing certain was learnt. A refused token or a missing
    /// account removes the stored token (false, false), while silence, a server error or an empty
    /// answer keeps it for the next start (false, true).
    /// </summary>
    [Theory]
    [InlineData("none", false, false)]
    [InlineData("good", true, true)]
    [InlineData("good, kept openly by an earlier version", true, true)]
    [InlineData("refused", false, false)]
    [InlineData("good, but the account is gone", false, false)]
    [InlineData("good, but nobody answers", false, true)]
    [InlineData("good, but the provider is out of order", false, true)]
    [InlineData("good, but the answer is empty", false, true)]
    public void The_next_start_brings_back_a_sign_in(string token, bool isSignedIn, bool isKept)
    {
        Run(SignIn(PhoneNumber));
        // Read before the sign-out, to be stored again below and compared with the store at the
        // end.
        var good = Account.RefreshToken!;
        var handler = Http.Handler;
        // A new process knows none of the short-lived tokens.
        Account.SignOut();
        StartServices();
        if (token.Contains("openly")) ServiceManager.Need<MoxarisAppStateManager>().SetPermanentState(AccountStateNames.UserToken, good);
        else if (token != "none") SecureStore.Write(AccountStateNames.UserToken, token == "refused" ? "worn out" : good);
        // The fakes come after StartServices, so that they meet the automatic sign-in.
        if (token.Contains("empty")) _ = new WebAnswers(_ => WebAnswers.Text("{}"));
        if (token.Contains("nobody")) _ = Interference.CutOff(_ => true);
        // Only the path that ends in /user answers 404; the rest goes on to the former handler, so
        // the token itself is still accepted. The invoker is needed because a handler's own
        // SendAsync can't be called from here.
        if (token.Contains("gone"))
            _ = new WebAnswers(request => request.RequestUri!.AbsolutePath.EndsWith("/user") ? WebAnswers.Refusal(HttpStatusCode.NotFound)
                : new HttpMessageInvoker(handler).SendAsync(request, default));
        if (token.Contains("out of order"))
            _ = new WebAnswers(_ => Task.FromResult(new HttpResponseMessage(HttpStatusCode.InternalServerError)
            {
                Content = new StringContent("""{"__type":"InternalErrorException","message":"?"}"""),
            }));

        Assert.Equal(isSignedIn, Run(ServiceManager.Need<AutoLoginService>().TryAutoLogin()));
        // The fakes above are not disposed, so the handler is put back by hand.
        Http.Handler = handler;

        Assert.Equal((isSignedIn, isSignedIn), (Account.DidCompleteOnUserSignedIn, Account.AuthIdToken != null));
        Assert.Equal(isKept ? good : null, SecureStore.Read(AccountStateNames.UserToken));
        // Holds for every row; for the openly kept token it means that it has moved to
        // SecureStore.
        Assert.False(ServiceManager.Need<MoxarisAppStateManager>().HasState(AccountStateNames.UserToken));
    }

    [Fact]
    public void Another_user_finds_nothing_of_the_one_before()
    {
        Run(SignIn(PhoneNumber));
        Run(Account.SetUsername("first_user"));
        var first = Run(Account.GetUserId());
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);

        // Begun for the first user and awaited after the second has signed in. It must still give
        // the first name, but not leave it behind as the second user's, who has none.
        var lateAnswer = Account.GetUsername();
        Run(SignIn("+14155550151"));
        Assert.Equal("first_user", Run(lateAnswer));
        Assert.Null(Run(Account.GetUsername()));
        Assert.NotEqual(first, Run(Account.GetUserId()));
        Assert.False(states.HasState(StateNames.MoxarisOnboarding));

        Assert.True(Run(Account.DeleteUserAsync()));
        Assert.Equal(("", null, null), (Run(Account.GetUserId()), Account.AuthIdToken, Configuration.Default.AccessToken));
    }

    [Fact]
    public void A_code_that_is_accepted_late_does_not_take_the_place_of_whoever_has_signed_in_since()
    {
        // The steps of SignIn are taken one by one here, because the last of them has to be held
        // up.
        Run(Account.PasswordlessSignUp(PhoneNumber));
        var asked = (CustomAuth.ConfirmationRequiredChallenge)Run(Account.PasswordlessSignIn(PhoneNumber))!;
        var sent = (CustomAuth.ConfirmationRequiredChallenge)Run(asked.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms))!;
        var handler = Http.Handler;
        var slow = new SlowNetwork(handler);
        Http.Handler = slow;
        var late = sent.Confirm(Backend.Code);
        // Without this wait the handler could be swapped back before the code is sent, and the
        // request would not be held.
        Until(() => slow.Waiting > 0);
        Http.Handler = handler;

        Run(SignIn("+14155550151"));
        slow.Go();
        // WhenAny succeeds even if the task in it fails, so the failure doesn't throw here and can
        // be checked below.
        Run(Task.WhenAny(late));

        Assert.Equal("+14155550151", Run(Account.GetUserAttributes())!["phone_number"]);
        Assert.True(late.IsFaulted);
    }

    [Fact]
    public void What_somebody_edits_ends_with_their_sign_in()
    {
        Scenes.Define(MoxarisAppManager.MainScene, "Main", () => { });
        Run(SignIn(PhoneNumber));
        // The context is static, so this would still be there for the next user if signing out
        // didn't clear it.
        CustomizationContext.EquippedUnifiedMoxariHairColorId = "hair-mine";
        MoxarisAppManager.SignOut();
        Assert.Null(CustomizationContext.EquippedUnifiedMoxariHairColorId);
    }

    [Fact]
    public void An_account_that_was_deleted_without_an_answer_is_gone()
    {
        Run(SignIn(PhoneNumber));
        // The deletion is carried out and only its answer is lost, so the service has to find out
        // in another way that it worked.
        using (Interference.LoseAnswers(request => request.Method == HttpMethod.Delete)) Assert.True(Run(Account.DeleteUserAsync()));
        Assert.False(Account.DidCompleteOnUserSignedIn);

        // Nobody can be asked afterwards at first.
        Run(SignIn(PhoneNumber));
        var sent = 0;
        // The first request keeps its answer (0 > 0 is false) and each later one loses it. With
        // nothing certain, the account counts as still there and the user stays signed in.
        using (Interference.LoseAnswers(_ => sent++ > 0)) Assert.False(Run(Account.DeleteUserAsync()));
        Assert.True(Account.DidCompleteOnUserSignedIn);
        // Now that answers arrive again, a second try succeeds, even if the first one has already
        // removed the account.
        Assert.True(Run(Account.DeleteUserAsync()));
    }

    [Fact]
    public void An_account_whose_tokens_have_run_out_is_not_taken_for_deleted()
    {
        Run(SignIn(PhoneNumber));
        // This time the request never arrives, so the account does exist afterwards.
        using (Interference.CutOff(request => request.Method == HttpMethod.Delete)) Assert.False(Run(Account.DeleteUserAsync()));
        // A 401 speaks of the tokens, not of the account, so it is no proof of a deletion.
        using (new Interference((request, send) => request.Method == HttpMethod.Delete ? WebAnswers.Refusal(HttpStatusCode.Unauthorized) : send()))
            Assert.False(Run(Account.DeleteUserAsync()));
        Assert.True(Account.DidCompleteOnUserSignedIn);
    }

    [Fact]
    public void An_account_that_was_signed_out_elsewhere_is_not_taken_for_deleted()
    {
        Run(SignIn(PhoneNumber));
        // Ends the session at the provider behind the service's back. Questions about the account
        // are then refused as well, which must not be read as its absence.
        Run(Account.AuthClient!.Idp.GlobalSignOut(new() { AccessToken = Account.AuthAccessToken! }));
        using (Interference.CutOff(request => request.Method == HttpMethod.Delete)) Assert.False(Run(Account.DeleteUserAsync()));
    }

    [Fact]
    public void A_new_name_whose_answer_gets_lost_is_ones_own_at_the_next_try()
    {
        Run(SignIn(PhoneNumber));
        using (Interference.LoseAnswers(request => request.Method == HttpMethod.Patch))
            Assert.Throws<ApiException>(() => Run(Account.SetUsername("lost_lena")));
        // The first try has taken the name although its answer was lost. The same user asking
        // again gets the empty string of a success, not word that the name is taken.
        Assert.Equal("", Run(Account.SetUsername("lost_lena")));
    }

    [Fact]
    public void Who_cannot_be_asked_for_is_not_taken_for_nobody()
    {
        // An empty id means that nobody is signed in. A failed question throws instead, so that
        // callers can tell the two apart.
        Assert.Equal("", Run(Account.GetUserId()));
        Run(SignIn(PhoneNumber));
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.BadGateway))) Assert.Throws<ApiException>(() => Run(Account.GetUserId()));
        Assert.NotEmpty(Run(Account.GetUserId()));
    }

    [Fact]
    public void A_sign_in_that_a_reload_overtakes_leaves_the_token_to_the_next_one()
    {
        Run(SignIn(PhoneNumber));
        SecureStore.Write(AccountStateNames.UserToken, Account.RefreshToken!);
        StartServices();
        // Stays in place to the end, since it lets everything through after Go.
        var line = new SlowNetwork(Http.Handler);
        Http.Handler = line;
        var overtaken = ServiceManager.Need<AutoLoginService>().TryAutoLogin();
        StartServices();
        // The held request goes on only after the reload, when its services are gone. It must end
        // as cancelled and leave the stored token usable for the new services.
        line.Go();
        Assert.Throws<OperationCanceledException>(() => Run(overtaken));
        Assert.True(Run(ServiceManager.Need<AutoLoginService>().TryAutoLogin()));
    }

    [Fact]
    public void No_secret_reaches_a_log()
    {
        Run(SignIn(PhoneNumber));
        SecureStore.Write(AccountStateNames.UserToken, Account.RefreshToken!);
        // The number goes without its plus sign, so that it is also found where the sign is left
        // out or encoded. The tokens are read before the restart replaces the service.
        string[] secrets = [PhoneNumber[1..], Backend.Code, Account.RefreshToken!, Account.AuthAccessToken!, Account.AuthIdToken!,
            TavrelAuthEncryptionParams.Default.PrivateSigningKey, Account.ApiKey!];
        StartServices();
        Run(ServiceManager.Need<AutoLoginService>().TryAutoLogin());
        Run(Account.SignIn(PhoneNumber, "wrong"));
        // Makes sure that the wrong code was reported at all; otherwise the search below could
        // pass without having seen a failure.
        Assert.NotEmpty(Problems);
        Assert.DoesNotContain(Log.Concat(Reports), line => secrets.Any(secret => line.Contains(secret)));
    }

    [Fact]
    public void A_client_with_a_secret_proves_it_when_it_signs_up()
    {
        // Only the request matters here, so an answer without content will do.
        using var answers = new WebAnswers(_ => WebAnswers.Text("{}"));
        Run(new CustomAuth(new("client", "secret")).PasswordlessSignUp("+1"));
        // From: printf '+1client' | openssl dgst -sha256 -hmac secret -binary | base64
        Assert.Contains("gl0AYRjQmgi3llCeF/LinnZOXTg0x+TBiPxAoK7OO9Q=", Assert.Single(answers.Requests));
    }

    [Fact]
    public void A_scene_without_screens_asks_for_number_and_code_once()
    {
        var prompt = Ask(out var form);
        var field = form.inputField;
        (field.Value, var login) = ("+1 (415) 555-0151", prompt);
        form.submitButton.Clicked.Invoke();
        // The same field takes number and code, so the code may only go in once the form asks for
        // it.
        Until(() => form.status.Content == "Enter SMS code");
        field.Value = Backend.Code;
        // The number went in by the button; the code goes in by the field's own event, so both
        // ways are tried.
        field.Submitted.Invoke(field.Value);
        Run(login.WaitUntilInitializedAsync());
        Assert.True(Account.DidCompleteOnUserSignedIn, string.Join('\n', Log));
        Assert.True(form.Node.IsDestroyed);

        StartServices();
        // Nobody types anything this time, so it ends only if the stored sign-in is used.
        Run(Ask(out form).WaitUntilInitializedAsync());
        Assert.True(Account.DidCompleteOnUserSignedIn);
    }

    private static UserLoginInitializer Ask(out SimpleUserLoginInterface form)
    {
        var canvas = Canvas.Make("Login");
        var page = Area.Page(canvas.Node, StyleSheet.Light);
        var (status, field, button) = (page.Label("Status", "", StyleSheet.Body), page.Field("Input", ""), page.MainButton("Submit", "OK"));
        // A lambda can't use an out parameter, so the caller below needs the form in a local as
        // well.
        var made = form = canvas.Node.Add<SimpleUserLoginInterface>(set =>
            (set.status, set.inputField, set.inputFieldPlaceholder, set.submitButton) = (status, field, (Text)field.Placeholder!, button));
        return new Node("SignIn").Add<UserLoginInitializer>(set => set.loginInterface = made);
    }
}
