/*
 * Checks that saving a look again and again, with lost answers, a lost network or a killed program
 * in between, leaves one look in the store and not several. StoredLook saves the definition first
 * and the media after it; what is missing then follows through Complete or CompleteLater.
 * UnsavedLook notes the look that is being edited, and a new instance of it stands for the next
 * start of the program, where KeepLeftOneAsync turns what was left into a draft. NoAnswers breaks
 * every connection for as long as it is in place.
 */
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Assets;
using Moxaris.Limits;
using Moxaris.Looks;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Social;

namespace Moxaris.App.Tests.Looks;

public sealed class StoredLookTests : SignedInTest
{
    private static readonly byte[] Picture = LocalBackend.Picture(1), Video = LocalBackend.Picture(2);

    private readonly LooksService looks;

    public StoredLookTests()
    {
        Run(SignIn("+14155550171"));
        looks = NewService();
    }

    [Fact]
    public void Saved_again_it_is_the_same_look()
    {
        var stored = new StoredLook(looks);
        // The result is true when a look was made, and false when one that is already stored was
        // changed.
        Assert.True(Run(stored.CreateNewLookDefinition(new("{}"))));
        // The live look doesn't know its id yet.
        Assert.False(Run(stored.CreateNewLookDefinition(new("""{"a":1}"""))));
        Run(stored.UpdateLookWithMedia(Picture, Video));
        Assert.True(StoredLook.ValidateLookData(stored.Data));
        Assert.Equal("""{"a":1}""", Run(NewService().GetAllLooksAsync()).Single().AvatarDefinition);
    }

    [Fact]
    public void Saved_again_before_the_answer_it_is_the_same_look()
    {
        var stored = new StoredLook(looks);
        // Both saves start before either is awaited. In its turn the second one meets the look
        // that the first has made, so it returns false.
        var (first, second) = (Save("{}"), Save("""{"a":1}"""));
        Assert.Equal((true, false), (Run(first), Run(second)));
        Assert.Single(Run(NewService().GetAllLooksAsync()));
        Task<bool> Save(string avatar) => stored.InTurn(() => stored.CreateNewLookDefinition(new(avatar)));
    }

    [Fact]
    public void A_picture_that_was_lost_with_the_network_follows_unless_the_look_has_changed()
    {
        foreach (var changed in (string[])["", """{"a":1}"""])
        {
            var stored = new StoredLook(looks);
            Run(stored.CreateNewLookDefinition(new("{}")));
            // No exception comes out of this: the definition is stored already, and the empty
            // address marks the picture as missing.
            using (new NoAnswers()) Run(stored.UpdateLookWithMedia(Picture, null));
            Assert.Equal("", stored.Data.ThumbnailUrl);
            // The change goes past the StoredLook, straight through the service. The waiting
            // picture shows the avatar from before, so it must not be added any more.
            if (changed != "") Run(looks.UpdateLookAsync(stored.Data with { AvatarDefinition = changed }, (byte[]?)null, null));
            Run(stored.CompleteLater(CancellationToken.None));
            Assert.Equal(changed == "", !string.IsNullOrEmpty(Run(looks.GetLookForIdAsync(stored.Data.Id!)).ThumbnailUrl));
        }
    }

    [Fact]
    public void Without_an_answer_nothing_is_made_and_the_next_try_changes_what_is_there()
    {
        var draft = Run(looks.CreateLookAsync(new("{}"), Picture, Video));
        var stored = new StoredLook(looks);
        using (new NoAnswers())
        {
            Assert.ThrowsAny<Exception>(() => Run(stored.CreateNewLookDefinition(draft)));
            // The same holds for a look without an id: the caller gets the exception, and no
            // second look may come of it.
            Assert.ThrowsAny<Exception>(() => Run(stored.CreateNewLookDefinition(new("{}"))));
        }
        Assert.False(Run(stored.CreateNewLookDefinition(draft)));
        // This draft has both media from the start, and here the failure reaches the caller as an
        // exception.
        using (new NoAnswers()) Assert.Throws<LookServiceException>(() => Run(stored.UpdateLookWithMedia(Picture, Video)));
        Assert.Single(Run(NewService().GetAllLooksAsync()));
    }

    [Fact]
    public void Media_that_could_not_be_stored_are_with_the_next_try()
    {
        var stored = new StoredLook(looks);
        Run(stored.CreateNewLookDefinition(new("{}")));
        using (new NoAnswers())
        {
            Run(stored.UpdateLookWithMedia(Picture, Video));
            // Complete says with its result whether the media are stored, so a try without a
            // network gives false and throws nothing.
            Assert.False(Run(stored.Complete()));
        }
        Assert.True(Run(stored.Complete()));
        Assert.True(StoredLook.ValidateLookData(Run(NewService().GetAllLooksAsync()).Single()));
    }

    [Fact]
    public void What_was_done_counts_as_done_also_when_the_answer_gets_lost()
    {
        // Changes to looks are carried out and their answers are lost, but GET requests get
        // through. So it can still be read from the server what has been done.
        using (Interference.LoseAnswers(request =>
            request.Method != HttpMethod.Get && request.RequestUri!.AbsolutePath.Contains("/look", StringComparison.Ordinal)))
        {
            var stored = new StoredLook(looks);
            Run(stored.CreateNewLookDefinition(new("{}")));
            Run(stored.UpdateLookWithMedia(Picture, Video));
            var changed = stored.Data with { AvatarDefinition = """{"a":1}""" };
            // The id is known in spite of the lost answers, so this changes the look that is
            // there.
            Assert.False(Run(stored.CreateNewLookDefinition(changed)));
            Run(stored.UpdateLookWithMedia(Picture, Video));
            // The data kept here must equal what the server has, member by member, although no
            // change was ever confirmed.
            Assert.Equal(stored.Data, Run(NewService().GetAllLooksAsync()).Single());
            Assert.Equal(changed.AvatarDefinition, stored.Data.AvatarDefinition);
            Assert.True(Run(looks.DeleteLookAsync(stored.Data.Id!)));
        }
        Assert.Empty(Run(NewService().GetAllLooksAsync()));
    }

    [Fact]
    public void A_changed_draft_is_stored_without_its_video_which_follows()
    {
        var draft = Run(looks.CreateLookAsync(new("{}"), Picture, null));
        var stored = new StoredLook(looks);
        // The draft was made with a picture only, and the new avatar makes that picture outdated,
        // so the next call sends one again.
        Run(stored.CreateNewLookDefinition(draft with { AvatarDefinition = """{"a":1}""" }));
        Run(stored.UpdateLookWithMedia(Picture, null));
        // Only the video is new in this call. It is lost with the connection and stays due, until
        // CompleteLater brings it.
        using (new NoAnswers()) Run(stored.UpdateLookWithMedia(Picture, Video));
        Assert.False(StoredLook.ValidateLookData(stored.Data));
        Run(stored.CompleteLater(CancellationToken.None));
        Assert.True(StoredLook.ValidateLookData(Run(NewService().GetAllLooksAsync()).Single()));
    }

    /// <summary>The program was killed while it published the look, or right after.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_next_start_tells_of_a_look_unless_it_is_published(bool isPublished)
    {
        var look = Run(looks.CreateLookAsync(new("{}"), Picture, Video));
        new UnsavedLook(ServiceManager.Need<MoxarisAppStateManager>(), looks).Note(look);
        // Publishing makes a feed with the look's id. That is how the next start can tell that
        // nothing was left behind.
        if (isPublished) Run(new FeedApi(new SocialApiConfiguration(Account)).CreateFeedAsync(new(look.Id, "", "", "", "{}")));
        // Another state manager and another service share no fields with those above, so the note
        // has to be found where a new program would find it.
        Assert.Equal(!isPublished, Run(new UnsavedLook(new MoxarisAppStateManager(), NewService()).KeepLeftOneAsync()));
        Assert.True(StoredLook.ValidateLookData(Run(NewService().GetAllLooksAsync()).Single()));
    }

    [Fact]
    public void What_is_refused_says_why()
    {
        // One character more than Most.Document is enough for a refusal. ReasonIn has to get the
        // readable reason out of the exception.
        var refused = Assert.Throws<LookServiceException>(() => Run(new StoredLook(looks).CreateNewLookDefinition(new(new string('a', Most.Document + 1)))));
        Assert.Equal("It has more details than there is room for", ApiException.ReasonIn(refused));
    }

    [Fact]
    public void Made_without_anybody_saying_so_it_is_found_by_the_next_try()
    {
        var stored = new StoredLook(looks);
        // The server makes the look, but every answer is lost, also those to questions about it.
        // So the call has to fail without knowing an id.
        using (new NoAnswers(isHeard: true)) Assert.ThrowsAny<Exception>(() => Run(stored.CreateNewLookDefinition(new("{}"))));
        // This try carries no id either. It has to find the look from before, or Single below
        // would meet two.
        Run(stored.CreateNewLookDefinition(new("""{"a":1}""")));
        Run(stored.UpdateLookWithMedia(Picture, Video));
        Assert.Equal("""{"a":1}""", Run(NewService().GetAllLooksAsync()).Single().AvatarDefinition);
    }

    [Fact]
    public void What_a_killed_program_leaves_becomes_one_draft_once_the_services_answer()
    {
        var killed = new UnsavedLook(new(), looks);
        killed.Note(new("{}"));
        killed.NotePicture(Picture);
        // What this instance has noted itself is still being edited and isn't left over from a
        // former program.
        Assert.False(Run(killed.KeepLeftOneAsync()));

        var next = new UnsavedLook(new(), looks);
        // The requests reach the server but nobody hears so. The leftover has to be kept for
        // another try, which must not make a second draft.
        using (new NoAnswers(isHeard: true)) Assert.False(Run(next.KeepLeftOneAsync()));
        // Forgetting a look without an id must not drop what the former program left, as the next
        // try shows.
        next.Forget("");
        Assert.True(Run(next.KeepLeftOneAsync()));
        // Once the draft is made the note is gone, so a third start finds nothing to keep.
        Assert.False(Run(new UnsavedLook(new(), looks).KeepLeftOneAsync()));
        var draft = Run(NewService().GetAllLooksAsync()).Single();
        Assert.Equal(("{}", true), (draft.AvatarDefinition, !string.IsNullOrEmpty(draft.ThumbnailUrl)));
    }

    [Fact]
    public void A_program_that_ended_before_it_heard_of_its_draft_leaves_one()
    {
        new UnsavedLook(new(), looks).Note(new("{}"));
        // The look is made after the note, and the note never learns its id. The next start has to
        // see that both are the same look.
        Run(looks.CreateLookAsync(new("{}"), (byte[]?)null, null));
        Assert.True(Run(new UnsavedLook(new(), NewService()).KeepLeftOneAsync()));
        Assert.Single(Run(NewService().GetAllLooksAsync()));
    }

    [Theory]
    [InlineData("{}", true)]
    [InlineData("""{"a":1}""", false)]
    public void A_draft_that_was_open_then_keeps_its_media_unless_it_was_changed(string avatar, bool hasMedia)
    {
        // With "{}" the note equals the stored look, and its media stay. With the changed avatar
        // the draft gets the new definition and loses its media, which show the old one.
        new UnsavedLook(new(), looks).Note(Run(looks.CreateLookAsync(new("{}"), Picture, Video)) with { AvatarDefinition = avatar });
        Assert.True(Run(new UnsavedLook(new(), looks).KeepLeftOneAsync()));
        var draft = Run(NewService().GetAllLooksAsync()).Single();
        Assert.Equal((avatar, hasMedia), (draft.AvatarDefinition, StoredLook.ValidateLookData(draft)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_comes_back_to_a_look_and_undoes_a_change_has_unsaved_what_could_not_be_kept(bool isKept)
    {
        var (unsaved, left) = (new UnsavedLook(new(), looks), new LookData("{}"));
        unsaved.Note(left);
        unsaved.Interrupted = left;
        // This makes the look the state without changes, so going back to it would count as saved.
        // Because it was interrupted, it still counts as unsaved until it is forgotten.
        SingleRealtimeLook.MarkUnchanged(left);
        if (isKept) unsaved.Forget(left.Id);
        Assert.True(unsaved.Follow(left with { SceneId = "other" }));
        Assert.Equal(!isKept, unsaved.Follow(left));
    }

    [Theory]
    [InlineData("")]
    [InlineData("copied")]
    public void Whoever_undoes_all_of_a_look_that_was_kept_has_nothing_unsaved(string copiedId)
    {
        var (unsaved, begun) = (new UnsavedLook(new(), looks), new LookData("{}") { Id = copiedId });
        unsaved.Begin(copiedId);
        SingleRealtimeLook.MarkUnchanged(begun);
        var changed = begun with { SceneId = "other" };
        Run(unsaved.Stored.CreateNewLookDefinition(changed));
        // The kept state becomes the new one without changes. The state from the beginning must
        // count as saved as well, so only the third scene is something to save.
        SingleRealtimeLook.MarkUnchanged(unsaved.Stored.AsStored(changed));
        Assert.Equal((false, false, true), (unsaved.Follow(begun), unsaved.Follow(changed), unsaved.Follow(begun with { SceneId = "third" })));
    }

    [Fact]
    public void A_copy_and_a_look_that_was_deleted_elsewhere_are_made_once()
    {
        var original = Run(looks.CreateLookAsync(new("{}"), Picture, Video));
        // The id given here is that of the look to copy. The first save therefore makes a new look
        // although the data carry an id, and the second one changes the copy.
        var copy = new StoredLook(looks, original.Id);
        Assert.True(Run(copy.CreateNewLookDefinition(original)));
        Assert.False(Run(copy.CreateNewLookDefinition(original)));
        Assert.NotEqual(original.Id, copy.Data.Id);

        // Another service deletes it, so the first one isn't told. A save with the old id then has
        // to make the look anew, once.
        Run(NewService().DeleteLookAsync(original.Id!));
        var lost = new StoredLook(looks);
        Assert.True(Run(lost.CreateNewLookDefinition(original)));
        Assert.False(Run(lost.CreateNewLookDefinition(original)));
        // These are the copy and the look that was made anew; the original is gone.
        Assert.Equal(2, Run(NewService().GetAllLooksAsync()).Count);
    }

    private static LooksService NewService() => new(Account, ServiceManager.Get<IMoxarisS3Service>(), isLocal: false);

    /// <summary>The connections break before anybody is asked, or before the answers.</summary>
    private sealed class NoAnswers : DelegatingHandler
    {
        private readonly bool isHeard;

        /// <summary>
        /// Stands in front of the present handler, which it keeps as its inner one until it is
        /// disposed.
        /// </summary>
        public NoAnswers(bool isHeard = false) : base(Http.Handler) => (this.isHeard, Http.Handler) = (isHeard, this);

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // If it is heard, the server does what it is asked and the answer is thrown away;
            // otherwise the server learns nothing. The caller sees the same exception in both
            // cases.
            if (isHeard) (await base.SendAsync(request, stop)).Dispose();
            throw new HttpRequestException("The connection ended.");
        }

        /// <summary>
        /// Calling the base method would dispose the inner handler, which takes over again here.
        /// </summary>
        protected override void Dispose(bool disposing) => Http.Handler = InnerHandler!;
    }
}
