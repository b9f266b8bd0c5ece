/*
 * Runs LooksService against the local server and looks at what is stored after creating, changing,
 * reading and deleting, also when requests fail. The constructor signs a user in first, because
 * the service is made with that account. Tests often change looks through one service and read
 * them through another from NewService, which doesn't share the first one's fields. TroubledWeb
 * puts itself in front of the shared Http.Handler and spoils one request, so it has to be disposed
 * before the next undisturbed step.
 */
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Assets;
using Moxaris.Looks;
using Moxaris.Services.Model;

namespace Moxaris.App.Tests.Looks;

public sealed class LooksServiceTests : SignedInTest
{
    private static readonly byte[] First = LocalBackend.Picture(1), Second = LocalBackend.Picture(2);

    private readonly LooksService looks;

    public LooksServiceTests()
    {
        Run(SignIn("+14155550170"));
        looks = NewService();
    }

    /// <summary>What can happen to one of many requests.</summary>
    public enum Trouble { Refused, NoAnswer, AnswerLost }

    /// <summary>
    /// Three troubles times six request numbers, 0 to 5, make 18 cases. A number beyond the last
    /// request of a save spoils nothing, and the case still has to hold.
    /// </summary>
    public static TheoryData<Trouble, int> Troubles() =>
        [.. from trouble in Enum.GetValues<Trouble>() from request in Enumerable.Range(0, 6) select new TheoryDataRow<Trouble, int>(trouble, request)];

    [Fact]
    public void A_look_is_there_again_after_a_restart_with_its_media()
    {
        var created = Run(looks.CreateLookAsync(new("{}"), First, Second));
        Assert.Contains($"Looks/{created.Id}/thumbnail/{created.Id}.png", created.ThumbnailUrl);
        // The two media change places, so that the download below can tell the new thumbnail from
        // the old one.
        var changed = Run(looks.UpdateLookAsync(created with { SceneId = "beach" }, Second, First));
        var read = Run(NewService().GetAllLooksAsync(Look.StatusEnum.Draft)).Single();
        Assert.Equal(changed, read);
        Assert.Equal("beach", read.SceneId);
        Assert.Equal(Second, Run(Http.Client.GetByteArrayAsync("https://" + read.ThumbnailUrl)));

        Assert.True(Run(looks.DeleteLookAsync(read.Id!)));
        Assert.Empty(Run(NewService().GetAllLooksAsync()));
    }

    [Fact]
    public void Looks_that_are_asked_for_too_early_are_those_of_who_signs_in_then()
    {
        var created = Run(looks.CreateLookAsync(new("{}"), First, null));
        Account.SignOut();
        // This starts while nobody is signed in and isn't awaited yet, since it can end only after
        // the sign-in below.
        var asked = NewService().GetAllLooksAsync();
        Run(SignIn("+14155550170"));
        Assert.Equal(created.Id, Assert.Single(Run(asked)).Id);
    }

    [Fact]
    public void The_newest_drafts_are_there_before_all_are_read()
    {
        Run(Task.WhenAll(Enumerable.Range(0, 30).Select(_ => looks.CreateLookAsync(new("{}"), First, null))));
        var service = NewService();
        // The second page stays on its way until then.
        var isShown = new TaskCompletionSource();
        using var slow = new Interference(async (request, send) =>
        {
            if (request.RequestUri!.Query.Contains("nextCursor=")) await isShown.Task;
            return await send();
        });
        // If this waited for the second page it would never end, since that page is released only
        // afterwards.
        var newest = Run(service.GetNewestLooksAsync(Look.StatusEnum.Draft));
        isShown.SetResult();
        var all = Run(service.GetAllLooksAsync(Look.StatusEnum.Draft));
        Assert.Equal(30, all.Count);
        Assert.InRange(newest.Count, 1, 29);
        Assert.Equal(all.Take(newest.Count), newest);
        Assert.Equal(all, Run(service.GetNewestLooksAsync(Look.StatusEnum.Draft)));
    }

    [Theory, MemberData(nameof(Troubles))]
    public void Whatever_request_fails_there_is_one_look_after_the_next_try_and_its_caller_knows(Trouble trouble, int request)
    {
        var look = new StoredLook(looks);
        Task Save() => look.InTurn(async () =>
        {
            await look.CreateNewLookDefinition(new("{}"));
            await look.UpdateLookWithMedia(First, Second);
            return true;
        });
        using (new TroubledWeb(trouble, request)) Run(CrashReporter.GuardAsync(Save));
        // Without an id the caller can't know of a look and saves again, now with nothing spoiled.
        // The same StoredLook is used, and Single fails if both tries together left two looks.
        if (look.Data.Id == null) Run(Save());
        var (stored, created) = (Run(NewService().GetAllLooksAsync()).Single(), look.Data);
        // An empty address says that the medium isn't stored.
        Assert.True(stored.ThumbnailUrl == created.ThumbnailUrl || created.ThumbnailUrl == "");
        Assert.True(stored.VideoUrl == created.VideoUrl || created.VideoUrl == "");
    }

    [Fact]
    public void A_video_that_cannot_be_replaced_stays()
    {
        var created = Run(looks.CreateLookAsync(new("{}"), First, Second));
        LookData changed;
        using (new TroubledWeb(Trouble.Refused, 0, "video")) changed = Run(looks.UpdateLookAsync(created, Second, First));
        // The empty address tells the caller that the new video isn't stored, while the server
        // still has the address of the old one.
        Assert.Equal("", changed.VideoUrl);
        Assert.Equal(created.VideoUrl, Run(NewService().GetLookForIdAsync(created.Id!)).VideoUrl);

        // Nor can anybody say which it was: the picture's two requests come first, and the video's.
        using (new TroubledWeb(Trouble.Refused, 0, "video"))
        using (new TroubledWeb(Trouble.Refused, 3)) changed = Run(NewService().UpdateLookAsync(created, Second, First));
        // The refused fourth request leaves the caller with data that has no id.
        Assert.Null(changed.Id);
        Assert.Equal(created.VideoUrl, Run(NewService().GetLookForIdAsync(created.Id!)).VideoUrl);
    }

    [Theory]
    [InlineData(Trouble.NoAnswer)]
    [InlineData(Trouble.AnswerLost)]
    public void A_look_can_be_deleted_after_a_try_without_an_answer(Trouble trouble)
    {
        var created = Run(looks.CreateLookAsync(new("{}"), First, null));
        // Only the first request is spoiled. With NoAnswer the look is still there and the result
        // is false; with AnswerLost it is gone and the result is true. The second deletion has to
        // succeed either way, also when nothing is left to delete.
        using (new TroubledWeb(trouble, 0)) Assert.Equal(trouble == Trouble.AnswerLost, Run(looks.DeleteLookAsync(created.Id!)));
        Assert.True(Run(looks.DeleteLookAsync(created.Id!)));
        Assert.Empty(Run(looks.GetAllLooksAsync()));
    }

    [Fact]
    public void Without_an_account_looks_stay_on_this_device()
    {
        var local = new LooksService(null, null, isLocal: true);
        var created = Run(local.CreateLookAsync(new("{}"), First, null));
        Assert.Equal(36, created.Id!.Length);
        // Another service finds the look, so it isn't kept in the first one's fields. ThumbnailUrl
        // is a file path here and no web address.
        Assert.Equal(created, Run(new LooksService(null, null, isLocal: true).GetLastCreatedLook()));
        Assert.True(File.Exists(created.ThumbnailUrl));
        Assert.True(Run(local.DeleteLookAsync(created.Id!)));
        Assert.False(File.Exists(created.ThumbnailUrl));
    }

    private static LooksService NewService() => new(Account, ServiceManager.Get<IMoxarisS3Service>(), isLocal: false);

    /// <summary>Leads requests on, and fails one of them.</summary>
    private sealed class TroubledWeb : DelegatingHandler
    {
        private readonly Trouble trouble;
        private readonly string path;
        private int left;

        /// <summary>
        /// Makes the present Http.Handler its inner one and takes its place. The one made last sees
        /// each request first, and nested ones must be disposed in reverse order.
        /// </summary>
        public TroubledWeb(Trouble trouble, int request, string path = "") : base(Http.Handler)
        {
            (this.trouble, left, this.path) = (trouble, request, path);
            Http.Handler = this;
        }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // The path is looked for in the request's body, not in its address. When it is set,
            // requests without a body are neither counted nor spoiled.
            var isMeant = path == "" || (request.Content is { } body && (await body.ReadAsStringAsync(stop)).Contains(path));
            // Each request that is meant lowers the count, atomically because requests can run
            // side by side. From 1 it goes to 0, -1, -2: the second request meets -1 and is
            // spoiled, and the later ones pass again.
            if (!isMeant || Interlocked.Decrement(ref left) != -1) return await base.SendAsync(request, stop);
            if (trouble == Trouble.Refused) return new(System.Net.HttpStatusCode.InternalServerError) { RequestMessage = request };
            // The server carries the request out before the caller sees the connection fail.
            if (trouble == Trouble.AnswerLost) (await base.SendAsync(request, stop)).Dispose();
            throw new HttpRequestException("The connection ended.");
        }

        /// <summary>
        /// The base method isn't called because it would dispose the inner handler too, which is in
        /// use again from here on.
        /// </summary>
        protected override void Dispose(bool disposing) => Http.Handler = InnerHandler!;
    }
}
