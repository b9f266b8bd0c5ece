/*
 * Tries ConsumerGQLService against the local back end, and against canned answers where the
 * request itself or a failure matters. Each test makes its own service over the shared Account,
 * whose sign-in decides when a question can be answered. A failed call gives null and leaves a
 * report, so the tests look at the result and at Problems together.
 */
using System.Net;
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Accounts;

public sealed class GraphQLServiceTests : SignedInTest
{
    private static ConsumerGQLService NewService() => new(OperationFileImporter.FromAssembly(), Account);

    [Fact]
    public void A_question_before_the_sign_in_is_answered_after_it()
    {
        var service = NewService();
        var early = service.GetMyProfile();
        // Gives the call time to end; without a sign-in it must still be waiting.
        Step(3);
        Assert.False(early.IsCompleted);
        Run(SignIn("+14155550150"));
        Assert.Equal("+14155550150", Run(early)!.phoneNumber);

        // The bio goes in with a space at either end and comes back without them.
        var changed = Run(service.UpsertUserProfile("mira", "Mira", "Lee", " likes hats ", new() { instagram = "mira.l" }))!;
        Assert.Equal(("mira", "Mira", "Lee", "likes hats", "mira.l"),
            (changed.prefUsername, changed.firstname, changed.lastname, changed.bio, changed.instagram));
        var seen = Run(service.GetUserProfile("mira", ""))!;
        Assert.Equal((Run(Account.GetUserId()), "Mira", "likes hats"), (seen.sub, seen.firstName, seen.bio));
        // An unknown name is an ordinary answer: null, and no report, as the check of Problems
        // below shows.
        Assert.Null(Run(service.GetUserProfile("nobody", "")));
        Assert.Empty(Run(service.SearchNFTs(new() { cursor = "", limit = 3 }, null))!.nfts!);
        Assert.Empty(Problems);

        // Another one has this name.
        Run(SignIn("+14155550151"));
        Assert.Null(Run(service.UpsertUserProfile("mira", null, null, null, null)));
        Assert.Equal(["Error This user name is taken"], Problems);
    }

    [Fact]
    public void Each_change_of_a_profile_has_a_key_and_leaves_out_what_is_blank()
    {
        Run(SignIn("+14155550150"));
        // Asked for while the local back end still answers. The requests collected below are read
        // by position: 0 and 1 are the changes, 2 is the search.
        Run(Account.GetUserId());
        using var web = new WebAnswers(_ => WebAnswers.Text("""{"data":{}}"""));
        var service = NewService();
        Run(service.UpsertUserProfile("mira", null, null, "  ", null));
        // The same arguments again, so a difference between the two keys can't come from the
        // input.
        Run(service.UpsertUserProfile("mira", null, null, "  ", null));
        Run(service.SearchNFTs(new(), null));
        // A stored request is text with its JSON body in it, so the body is cut out from the first
        // brace on.
        var inputs = web.Requests.Select(request => JObject.Parse(request[request.IndexOf('{')..])["variables"]!["input"]!).ToArray();
        // A JSON null would still be a token here, so this shows that the property is absent.
        Assert.Null(inputs[0]["bio"]);
        Assert.NotEqual((string?)inputs[0]["idempotencyKey"], (string?)inputs[1]["idempotencyKey"]);
        Assert.Equal("UPDATED_AT_DESC", inputs[2]["sortBy"]);
    }

    [Fact]
    public void A_failure_is_reported_and_the_next_call_works_again()
    {
        Run(SignIn("+14155550150"));
        var service = NewService();
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.BadGateway))) Assert.Null(Run(service.GetMyProfile()));
        // One failure leaves two reports: the HTTP status first, then the operation that got no
        // answer.
        Assert.Equal(["exception HTTP 502 Bad Gateway", "exception [ConsumerGQLService] No answer to GetMyProfile."], Problems);
        Assert.NotNull(Run(service.GetMyProfile()));
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.BadGateway))) Assert.Null(Run(service.UpsertUserProfile("mira", null, null, null, null)));

        // This importer has no operations, so the query isn't found by its name.
        Assert.Null(Run(new ConsumerGQLService(new(), Account).GetMyProfile()));
        Assert.Equal("exception [ConsumerGQLService] Cannot find Query: GetMyProfile.", Problems[^1]);
        Assert.Throws<ConsumerGraphQLServiceException>(() => new ConsumerGQLService(new(), null));
    }
}
