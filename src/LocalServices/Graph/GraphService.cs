/*
 * Answers GraphQL-shaped requests for profiles and items without a GraphQL engine. Answer checks
 * the ID token, picks a handler from a table by operation name and wraps its result under the
 * camel-cased name. Handlers get the input as loose JSON; those for profiles read and write the
 * users table, and the item search lives in NftSearch. A GraphError thrown by a handler becomes an
 * errors object in a normal answer, while a Refusal leaves as a refusal. GET on the same path goes
 * to Subscriptions.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Dapper;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.People;

namespace Moxaris.LocalServices.Graph;

/// <summary>Profiles and bought items. The operation's name decides; the query text is not read.</summary>
internal static class GraphService
{
    public const string Path = "/consumer/graphql";

    private sealed record Request(string? OperationName, Variables? Variables);
    private sealed record Variables(JsonObject? Input);
    private sealed record PublicProfileInput(string? Sub, string? PrefUsername);

    /// <summary>A failure that the caller reads in a successful answer.</summary>
    private sealed class GraphError(int status, string message) : Exception(message)
    {
        public int Status { get; } = status;
    }

    /// <summary>
    /// Names are matched with exact case. A handler's null result is sent as a null field and is
    /// not an error.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Call, JsonObject, object?>> Operations = new Dictionary<string, Func<Call, JsonObject, object?>>
    {
        ["GetUserProfile"] = PublicProfile,
        ["GetMyProfile"] = (call, _) => OwnProfile(Users.Find(call.Db, call.Me)),
        ["UpsertUserProfile"] = ChangeProfile,
        ["SearchNFTs"] = NftSearch.Find,
    };

    /// <summary>
    /// Answered with an empty object instead of the error for an unknown operation.
    /// </summary>
    private static readonly string[] UnusedOperations =
    [
        "SearchExperiences", "SearchLocations", "SearchLocationExperiences", "SearchExperienceBuilds",
        "UpsertExperienceBuild", "RegisterLocation", "DeleteLocation",
    ];

    public static Service Service()
    {
        var service = new Service();
        service.Post(Path, Needs.AccessToken, Answer);
        service.Raw("GET", Path, Subscriptions.AnswerAsync);
        return service;
    }

    private static object Answer(Call call)
    {
        // The access token has already set the caller; the ID token must belong to the same user,
        // so a pair from two accounts is refused.
        if (Tokens.Owner(call.Db, call.Http.Request.Headers["x-id-token"], Tokens.Id) != call.Me) throw new Refusal(401, "The ID token is not valid");
        var request = call.Read<Request>();
        var name = request.OperationName ?? "";
        if (name == "") return Error(name, 400, "The operation has no name");
        // The answer's field follows from the operation: GetMyProfile gives getMyProfile, and
        // SearchNFTs gives searchNFTs. It is a dictionary key below because it is known only at
        // run time.
        var field = JsonNamingPolicy.CamelCase.ConvertName(name);
        if (UnusedOperations.Contains(name)) return new { Data = new Dictionary<string, object> { [field] = new { } } };
        if (!Operations.TryGetValue(name, out var operation)) return Error(field, 400, $"Unknown operation '{name}'");
        try
        {
            // Missing variables or a missing input become an empty object, so handlers can index
            // it without a null check.
            return new { Data = new Dictionary<string, object?> { [field] = operation(call, request.Variables?.Input ?? []) } };
        }
        catch (GraphError error)
        {
            return Error(field, error.Status, error.Message);
        }
    }

    /// <summary>
    /// The code is the same for every failure; status_code tells them apart, such as 403 for a
    /// foreign profile and 409 for a taken name.
    /// </summary>
    private static object Error(string field, int status, string message) => new
    {
        Errors = new[]
        {
            new
            {
                Message = message,
                Locations = new[] { new { Line = 1, Column = 1 } },
                Path = new[] { field },
                Extensions = new { Code = "BAD_REQUEST", private_error = message, status_code = status, status_error = "error", status_message = message },
            },
        },
    };

    private static object? PublicProfile(Call call, JsonObject input)
    {
        var wanted = input.Deserialize<PublicProfileInput>(Json.Reading)!;
        // A non-empty sub wins and the name is then ignored. With neither, the search is for an
        // empty name.
        var user = !string.IsNullOrEmpty(wanted.Sub) ? Users.FindOrNull(call.Db, wanted.Sub) : Users.FindByName(call.Db, wanted.PrefUsername ?? "");
        // An unknown user and a block give the same null, so the caller can't tell them apart.
        // Email and phone number appear in the own profile and are left out here.
        return user is null || Reach.IsBlockedBy(call, user.UserId) ? null : new
        {
            Id = user.UserId,
            Sub = user.UserId,
            PrefUsername = user.Name,
            user.FirstName,
            user.LastName,
            user.Bio,
            user.Instagram,
            ProfileImageUrl = user.PictureUrl,
            CreatedAt = Time(user.Created),
            Creator = new { Id = user.UserId, user.Name, owner_id = user.UserId, owner_sub_id = user.UserId, pref_username = user.Name },
        };
    }

    /// <summary>The own profile spells the first and last name in small letters.</summary>
    private static object OwnProfile(User user) => new
    {
        Id = user.UserId,
        MoxarisID = user.UserId,
        Username = user.UserId,
        PrefUsername = user.Name,
        firstname = user.FirstName,
        lastname = user.LastName,
        user.Email,
        user.PhoneNumber,
        user.Bio,
        user.Instagram,
        user.DollName,
        ProfileImageUrl = user.PictureUrl,
        CreatedAt = Time(user.Created),
    };

    private static object ChangeProfile(Call call, JsonObject input)
    {
        // Gives null for a missing member and for one that is no text; in the update below, null
        // mostly means that the old value stays.
        string? Text(string name) => TextOf(input[name]);
        // Both checks that can throw come before the writes, so a refused request leaves the
        // profile as it was. An empty sub counts as not sent.
        if (Text("sub") is { Length: > 0 } sub && sub != call.Me) throw new GraphError(403, "This profile belongs to another user");
        if (Text("prefUsername") is { Length: > 0 } name)
        {
            // Sending one's own present name is no conflict.
            if (Users.FindByName(call.Db, name) is { } other && other.UserId != call.Me) throw new GraphError(409, "This user name is taken");
            // Must come before the update, where setDollName copies the name column as it stands
            // at that moment.
            Users.Rename(call, call.Me, name);
        }
        // A blank bio is not sent: it shows as links without a bio.
        var bio = Text("bio");
        var links = input["socialAccounts"] as JsonObject;
        // When socialAccounts is an object, bio and instagram are both overwritten, even with
        // null: an empty object without a bio clears the two. Without that object a missing bio
        // keeps the old one and instagram is untouched. First and last name can be replaced but
        // not set to null.
        call.Db.Execute(
            """
            update users set firstName = coalesce(@first, firstName), lastName = coalesce(@last, lastName),
              bio = iif(@hasLinks, @bio, coalesce(@bio, bio)), instagram = iif(@hasLinks, @instagram, instagram),
              dollName = iif(@setDollName, name, dollName), lastModified = @Now
            where userId = @Me
            """,
            new
            {
                call.Me,
                call.Now,
                bio,
                first = Text("firstName"),
                last = Text("lastName"),
                hasLinks = links is not null,
                instagram = TextOf(links?["instagram"]),
                setDollName = input["setDollName"]?.GetValueKind() == JsonValueKind.True,
            });
        // Read again, so that the answer shows the stored values, including those that were not
        // sent.
        return OwnProfile(Users.Find(call.Db, call.Me));
    }

    /// <summary>What is no text has no limit either.</summary>
    private static string? TextOf(JsonNode? node) => node is JsonValue value && value.TryGetValue<string>(out var text) ? text : null;

    /// <summary>
    /// The offset of a time made from Unix seconds is zero, which makes the literal Z correct.
    /// </summary>
    private static string Time(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).ToString("yyyy-MM-ddTHH:mm:ssZ");
}
