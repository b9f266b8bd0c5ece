/*
 * Answers the phone sign-up and sign-in calls of the Cognito protocol at one POST address. Service
 * reads the operation's name from a header and runs its entry in Operations within the request's
 * transaction. A sign-in starts with InitiateAuth, then calls RespondToAuthChallenge once to have
 * a code sent and again to bring it; a row in sign_ins carries the state between these calls. The
 * right code deletes the row and yields tokens. Operations on an account find their user by the
 * access token in the body, through Owner.
 */
using System.Text.RegularExpressions;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Identity;

/// <summary>Sign-up and sign-in by phone. One address; a header names the operation.</summary>
internal static partial class IdentityProvider
{
    public const string OperationPrefix = "AWSCognitoIdentityProviderService.";
    private const string Challenge = "CUSTOM_CHALLENGE";
    /// <summary>
    /// Sent as the ANSWER when the client wants a code instead of bringing one. It is looked for
    /// before any code is compared.
    /// </summary>
    private const string CodeRequest = "__bzhpo__";

    /// <summary>Seconds after which nobody finishes one any more.</summary>
    private const long LongestSignIn = 24 * 3600;

    /// <summary>
    /// Keys are the header's text after OperationPrefix, with their case. A handler returns an
    /// Answer when it needs a status or error of its own, otherwise an object to be sent as JSON.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Call, object?>> Operations = new Dictionary<string, Func<Call, object?>>
    {
        ["SignUp"] = SignUp,
        ["InitiateAuth"] = InitiateAuth,
        ["RespondToAuthChallenge"] = RespondToAuthChallenge,
        ["GetUser"] = GetUser,
        ["GlobalSignOut"] = SignOut,
        ["DeleteUser"] = call => Nothing(() => Users.Delete(call, Owner(call))),
        ["UpdateUserAttributes"] = UpdateUserAttributes,
        ["DeleteUserAttributes"] = DeleteUserAttributes,
        // No account has a password, so there is none to confirm, to change or to forget.
        ["ConfirmSignUp"] = _ => new { },
        ["ConfirmForgotPassword"] = _ => new { },
        ["ChangePassword"] = _ => new { },
        ["ForgotPassword"] = call => new { CodeDeliveryDetails = Delivery(call.Read<Request>().Username) },
        ["ResendConfirmationCode"] = call => new { CodeDeliveryDetails = Delivery(call.Read<Request>().Username) },
    };

    /// <summary>
    /// One shape for all operations, each of which uses a few of the fields. Any of them can be
    /// missing, so handlers must reckon with null.
    /// </summary>
    private sealed record Request(
        string? Username, string? AccessToken, string? AuthFlow, Dictionary<string, string?>? AuthParameters,
        Dictionary<string, string?>? ChallengeResponses, Dictionary<string, string?>? ClientMetadata, string? Session,
        UserAttribute[]? UserAttributes, string[]? UserAttributeNames);

    private sealed record UserAttribute(string? Name, string? Value);

    /// <summary>
    /// Dapper fills this by column name from the query in RespondToAuthChallenge. Code is null
    /// until one was sent, and CodeSent stays 0 when no sent code is found. Error comes from
    /// test_phones and is null for other phones.
    /// </summary>
    private sealed class SignIn
    {
        public string SignInId { get; init; } = "";
        public string UserId { get; init; } = "";
        public string PhoneNumber { get; init; } = "";
        public string? Code { get; init; }
        public long CodeSent { get; init; }
        public long WrongCodes { get; init; }
        public string? Error { get; init; }
    }

    public static Service Service()
    {
        // Refusals thrown by shared code, such as TextLimits, get this protocol's error shape
        // here; those without a kind count as invalid parameters.
        var service = new Service { DescribeError = refusal => Failure(refusal.Kind ?? "InvalidParameterException", refusal.Message, refusal.Status) };
        // Asks for no token because the token is in the body, where Owner checks it. So the
        // Router's smaller body limit applies.
        service.Post("/", Needs.Nothing, call =>
        {
            var target = call.Http.Request.Headers["X-Amz-Target"].ToString();
            if (!target.StartsWith(OperationPrefix, StringComparison.Ordinal)
                || !Operations.TryGetValue(target[OperationPrefix.Length..], out var operation))
                return Failure("UnknownOperationException", $"Unknown operation '{target}'");
            var result = operation(call);
            // Turned into JSON here because the Router would do it without these options.
            return result as Answer ?? Answer.Json(result, options: Json.AsWritten);
        });
        return service;
    }

    private static object SignUp(Call call)
    {
        var request = call.Read<Request>();
        // The phone_number attribute goes before the user name. With neither, the text is empty
        // and fails the pattern.
        var phone = request.UserAttributes?.FirstOrDefault(a => a.Name == "phone_number")?.Value ?? request.Username ?? "";
        if (!PhoneNumber().IsMatch(phone)) return Failure("InvalidParameterException", "Invalid phone number format.");
        if (Users.FindByPhone(call.Db, phone) is not null)
            return Failure("UsernameExistsException", "An account with the given phone_number already exists.");

        var userId = Guid.NewGuid().ToString();
        call.Db.Execute(
            "insert into users (userId, phoneNumber, created, lastModified) values (@userId, @phone, @now, @now)",
            new { userId, phone, now = call.Now });
        // UserConfirmed tells the client that no confirmation has to follow; the account can sign
        // in at once.
        return new { CodeDeliveryDetails = Delivery(phone), UserConfirmed = true, UserSub = userId };
    }

    private static object? InitiateAuth(Call call)
    {
        var request = call.Read<Request>();
        var parameters = request.AuthParameters ?? [];
        switch (request.AuthFlow)
        {
            case "REFRESH_TOKEN_AUTH":
                // The client keeps its refresh token: none is issued here, just the other tokens.
                return Tokens.Owner(call.Db, parameters.GetValueOrDefault("REFRESH_TOKEN"), Tokens.Refresh) is { } userId
                    ? new { AuthenticationResult = Tokens.Issue(call.Db, userId, withRefreshToken: false) }
                    : Failure("NotAuthorizedException", "Refresh Token has been revoked");
            case "CUSTOM_AUTH":
                var phone = parameters.GetValueOrDefault("USERNAME") ?? "";
                if (Users.FindByPhone(call.Db, phone) is not { } user) return Failure("NotAuthorizedException", "Incorrect username or password.");
                // Old sign-ins are cleared when a new one starts, not by a timer. At the time
                // 100000, those created before 13600 go, which is 100000 less 86400.
                call.Db.Execute("delete from sign_ins where created < @oldest", new { oldest = call.Now - LongestSignIn });
                var signInId = Guid.NewGuid().ToString();
                // No code is sent yet; the row starts without one. Each start adds a row, so
                // sign-ins on two devices count their wrong codes apart.
                call.Db.Execute(
                    "insert into sign_ins (signInId, userId, created) values (@signInId, @UserId, @now)",
                    new { signInId, user.UserId, now = call.Now });
                return NextChallenge(signInId, phone, user.Email);
            case "USER_PASSWORD_AUTH":
                return Failure("NotAuthorizedException", "Incorrect username or password.");
            default:
                return Failure("InvalidParameterException", $"Unknown flow '{request.AuthFlow}'");
        }
    }

    /// <summary>The first answer of a sign-in asks for a code, the following ones bring it.</summary>
    private static object? RespondToAuthChallenge(Call call)
    {
        var request = call.Read<Request>();
        // Every session text of a sign-in begins with its id, so that a repeated code request spoils none of them.
        var signInId = request.Session?.Split('.')[0];
        // codeSent is the time of the newest message to this phone with the very code that the
        // sign-in holds, so sending the same code again makes it last longer. The left join keeps
        // phones that are not in test_phones.
        var signIn = call.Db.QueryFirstOrDefault<SignIn>(
            """
            select s.*, u.phoneNumber, t.error, (select max(created) from codes c where c.phoneNumber = u.phoneNumber and c.code = s.code and created <= @Now) as codeSent
            from sign_ins s join users u using (userId) left join test_phones t using (phoneNumber) where signInId = @signInId
            """, new { signInId, call.Now });
        // A missing, unknown, cleared or finished session ends here, since none of them finds a
        // row.
        if (signIn is null) return Failure("NotAuthorizedException", "Invalid session for the user.");
        var email = Users.Find(call.Db, signIn.UserId).Email;
        var answer = request.ChallengeResponses?.GetValueOrDefault("ANSWER") ?? "";

        if (answer == CodeRequest)
        {
            if (!OneTimeCodes.IsSigned(request.ClientMetadata ?? [], signIn.PhoneNumber, call.Backend.Options.SigningKey))
                return Failure("NotAuthorizedException", "The signature is not valid.");
            // For a phone marked E1 the left side decides, so no code is sent. Otherwise a null
            // from Send means that there were too many.
            if (signIn.Error == "E1" || OneTimeCodes.Send(call, signIn.PhoneNumber) is not { } code) return TooManyCodes();
            // The new code takes the place of the former one. wrongCodes stays as it is, so asking
            // again gives no further tries.
            call.Db.Execute("update sign_ins set code = @code where signInId = @signInId", new { code, signInId });
            return NextChallenge(signIn.SignInId, signIn.PhoneNumber, email);
        }

        // E3 and E2 are looked at before the code, so these test phones fail even with the right
        // one. They can still have codes sent.
        if (signIn.Error == "E3") return MissingAttribute();
        if (signIn.Error == "E2" || signIn.WrongCodes >= call.Db.Number("wrongCodeLimit")) return TooManyWrongCodes();
        // With codeSeconds at 300, a code sent at 1000 is taken at 1299 and no longer at 1300. A
        // right code that comes too late counts as a wrong one below.
        if (signIn.Code is not null && answer == signIn.Code && signIn.CodeSent > call.Now - call.Db.Number("codeSeconds"))
        {
            // Ends the session, so the same code cannot bring a second set of tokens through it.
            call.Db.Execute("delete from sign_ins where signInId = @signInId", new { signInId });
            return new { AuthenticationResult = Tokens.Issue(call.Db, signIn.UserId, withRefreshToken: true) };
        }
        // What follows is returned and not thrown, so that the transaction is committed and the
        // count is kept.
        call.Db.Execute("update sign_ins set wrongCodes = wrongCodes + 1 where signInId = @signInId", new { signInId });
        // signIn was read before the update, hence the + 1. With a limit of 3, the third wrong
        // code finds 2 here and gets the final error, while the first two get another challenge.
        return signIn.WrongCodes + 1 >= call.Db.Number("wrongCodeLimit")
            ? TooManyWrongCodes()
            : NextChallenge(signIn.SignInId, signIn.PhoneNumber, email);
    }

    private static object GetUser(Call call)
    {
        var user = Users.Find(call.Db, Owner(call));
        UserAttribute[] attributes =
        [
            new("sub", user.UserId), new("phone_number", user.PhoneNumber), new("preferred_username", user.Name),
            new("email", user.Email), new("custom:birthday", user.Birthday),
        ];
        // Attributes without a value are left out, not sent as null.
        return new { Username = user.UserId, UserAttributes = attributes.Where(a => a.Value is not null) };
    }

    /// <summary>
    /// Deletes all tokens of the user, those of other devices included. Owner throws first if the
    /// token is not valid.
    /// </summary>
    private static object? SignOut(Call call) =>
        Nothing(() => call.Db.Execute("delete from tokens where userId = @userId", new { userId = Owner(call) }));

    private static object UpdateUserAttributes(Call call)
    {
        var userId = Owner(call);
        foreach (var attribute in call.Read<Request>().UserAttributes ?? []) SetAttribute(call, userId, attribute.Name, attribute.Value);
        return new { CodeDeliveryDetailsList = Array.Empty<object>() };
    }

    /// <summary>
    /// Deleting is setting to null, so SetAttribute decides for both which names are allowed.
    /// </summary>
    private static object? DeleteUserAttributes(Call call) => Nothing(() =>
    {
        var userId = Owner(call);
        foreach (var name in call.Read<Request>().UserAttributeNames ?? []) SetAttribute(call, userId, name, null);
    });

    private static void SetAttribute(Call call, string userId, string? name, string? value)
    {
        TextLimits.Check(name ?? "", value);
        switch (name)
        {
            // A null name does not match here and falls to the refusal below: an account's name
            // can be changed but not deleted, unlike email and birthday.
            case "preferred_username" when value is not null: Users.Rename(call, userId, value); break;
            case "email": call.Db.Execute("update users set email = @value where userId = @userId", new { value, userId }); break;
            case "custom:birthday": call.Db.Execute("update users set birthday = @value where userId = @userId", new { value, userId }); break;
            default: throw Refusal.Unreadable($"'{name}' cannot be changed");
        }
    }

    /// <summary>
    /// Throws instead of returning a Failure, so callers can rely on having an id. The third
    /// argument is the kind that DescribeError sends as the error's type.
    /// </summary>
    private static string Owner(Call call) => Tokens.Owner(call.Db, call.Read<Request>().AccessToken, Tokens.Access)
        ?? throw new Refusal(400, "Invalid Access Token", "NotAuthorizedException");

    /// <summary>
    /// Gives an empty object, as a null would be sent as the JSON text null.
    /// </summary>
    private static object? Nothing(Action action)
    {
        action();
        return new { };
    }

    /// <summary>
    /// The session text is the sign-in's id, a dot and a new GUID. The id has no dot itself, so
    /// RespondToAuthChallenge gets it back by cutting at the first one.
    /// </summary>
    private static object NextChallenge(string signInId, string phone, string? email)
    {
        var parameters = new Dictionary<string, string> { ["USERNAME"] = phone };
        if (email is not null) parameters["email"] = email;
        return new { ChallengeName = Challenge, ChallengeParameters = parameters, Session = $"{signInId}.{Guid.NewGuid():N}" };
    }

    /// <summary>
    /// Shows the last four characters at most: a phone ending in 1234 gives "+*******1234".
    /// Math.Min keeps shorter texts from failing, and null leaves just the stars.
    /// </summary>
    private static object Delivery(string? phone) =>
        new { AttributeName = "phone_number", DeliveryMedium = "SMS", Destination = $"+*******{phone?[^Math.Min(4, phone.Length)..]}" };

    // The sign-in screens compare these three texts.
    private static Answer TooManyCodes() =>
        Failure("UserLambdaValidationException", "CreateAuthChallenge failed with error Too many OTP requests!.");

    private static Answer TooManyWrongCodes() =>
        Failure("UserLambdaValidationException", "VerifyAuthChallengeResponse failed with error *Too many wrong OTP entries!*.");

    private static Answer MissingAttribute() => Failure(
        "UserLambdaValidationException",
        "VerifyAuthChallengeResponse failed with error Expected params.UserAttributes[0].Value to be a string.");

    private static Answer Failure(string type, string message, int status = 400) =>
        Answer.Json(new Dictionary<string, string> { ["__type"] = type, ["message"] = message }, status);

    /// <summary>
    /// A plus sign, then 7 to 15 digits of which the first is not 0: one digit and 6 to 14 more.
    /// </summary>
    [GeneratedRegex(@"^\+[1-9][0-9]{6,14}$")]
    private static partial Regex PhoneNumber();
}
