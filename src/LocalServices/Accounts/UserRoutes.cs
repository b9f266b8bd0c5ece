/*
 * Lets signed-in users read, rename and delete their own account. The {me} in the routes is not
 * read: the work is done on call.Me. Rename and delete call RequireAccessToken before they touch
 * anything, and Record shapes the answers.
 */
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;

namespace Moxaris.LocalServices.Accounts;

internal static class UserRoutes
{
    private sealed record Update(string? PreferredUsername);

    public static void AddTo(Service main)
    {
        main.Get("/user", Needs.IdToken, call => Record(Users.Find(call.Db, call.Me)));
        main.Patch("/user/{me}/user", Needs.IdToken, call =>
        {
            RequireAccessToken(call);
            // A missing name becomes "", which fails Usernames.IsValid because its length 0 is
            // below Shortest.
            Users.Rename(call, call.Me, call.Read<Update>().PreferredUsername ?? "");
            // Read anew, so that the answer has the new name and time of change.
            return Record(Users.Find(call.Db, call.Me));
        });
        main.Delete("/user/{me}", Needs.IdToken, call =>
        {
            RequireAccessToken(call);
            Users.Delete(call, call.Me);
            return Answer.Empty();
        });
        main.Unused("PATCH", "/user/{me}", Needs.IdToken, Answer.Text("ok"));
    }

    /// <summary>Changes of the account itself are asked for with both tokens.</summary>
    private static void RequireAccessToken(Call call)
    {
        var owner = Tokens.Owner(call.Db, call.Query("accessToken"), Tokens.Access) ?? throw new Refusal(401, "The access token is not valid");
        call.Own(owner);
    }

    /// <summary>
    /// Username holds the id, while the name that a user chooses is PreferredUsername. An email
    /// counts as verified as soon as there is one.
    /// </summary>
    private static object Record(User user) => new
    {
        user.UserId,
        Username = user.UserId,
        PreferredUsername = user.Name,
        user.Email,
        EmailVerified = user.Email is not null,
        user.PhoneNumber,
        PhoneNumberVerified = true,
        Groups = Array.Empty<string>(),
        AccountStatus = "CONFIRMED",
        user.Created,
        user.LastModified,
    };
}
