/*
 * Checks who owns what in the closet and how designs are saved, by running ClosetService,
 * WearableService and the metadata providers over the account that the base class supplies. The
 * constructor points the static catalogues at the content tree and loads two of them; a test then
 * signs in and builds its services. A second WearableService stands for the app after a restart:
 * it shares the account and the stored data with the first, but no fields. Saves that were cut off
 * lie in UnfinishedSaves, and each new instance of it sees what an earlier one kept.
 */
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Closet;
using Moxaris.Content;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.App.Tests.Closet;

/// <summary>What belongs to the people that every new data folder begins with, and what there is to wear.</summary>
public sealed class ClosetTests : SignedInTest
{
    private const string MainUser = "+17715558300";

    public ClosetTests() : base(ContentTree.Folder, "full")
    {
        ContentTypes.Register();
        // Fetch treats an address as a file path, so BaseUrl has to be a folder, and both must be
        // set before the first catalogue is loaded.
        AssetCatalogs.Properties["BaseUrl"] = ContentTree.Folder;
        AssetCatalogs.Fetch = address => File.ReadAllBytesAsync(address);
        foreach (var part in (string[])["static", "generative"]) LoadCatalog(part);
    }

    /// <summary>
    /// Each read builds a new service, so a test that needs one and the same closet has to keep it
    /// in a local variable.
    /// </summary>
    private static ClosetService Closet => new(Account, new ClosetApi(new SocialApiConfiguration(Account)));

    [Fact]
    public void The_wardrobe_has_what_everybody_has_and_what_one_owns()
    {
        Run(SignIn(MainUser));
        var closet = Closet;
        var (clothes, templates) = Providers(closet);
        // All in one frame, and each gets what it asked for.
        var own = clothes.GetAllAvailableAndOwnedAssetsAsync(false);
        var all = clothes.GetAllAvailableAndOwnedAssetsAsync(true);
        var rewards = clothes.GetAllUnlockablesAvailableAsync();
        var ownTemplates = templates.GetAllAvailableUgcwAssetsMetadataAsync(false);
        var allTemplates = templates.GetAllAvailableUgcwAssetsMetadataAsync(true);
        // The five calls were all started before any was awaited, so they overlap. Once WhenAll is
        // through, reading Result below cannot block.
        Run(Task.WhenAll(own, all, rewards, ownTemplates, allTemplates));

        var owned = Run(closet.GetOwnedNftGuids());
        // Both sides are sorted because only the content counts. A piece that is missing, foreign
        // or listed twice makes the sequences differ.
        Assert.Equal(owned.Order(), own.Result.Where(piece => piece.Domain == CmsAssetDomain.NFT).Select(piece => piece.Guid).Order());
        Assert.Single(rewards.Result);
        // Passing true also lists pieces the user does not own, so for this user both longer lists
        // must be strictly longer.
        Assert.True(own.Result.Count < all.Result.Count && ownTemplates.Result.Count < allTemplates.Result.Count);
        // Comparing the list with its own sorted copy checks that the provider hands out pieces in
        // ascending order of subcategory.
        Assert.Equal(own.Result.Select(piece => piece.Subcategory).Order(), own.Result.Select(piece => piece.Subcategory));

        // The same providers are asked again for another user, so anything they remember from the
        // first one must not show up here.
        Run(SignIn("+14155550190"));
        Assert.DoesNotContain(Run(clothes.GetAllAvailableAndOwnedAssetsAsync(false)), piece => piece.Domain == CmsAssetDomain.NFT);
        Assert.Empty(Run(clothes.GetAllUnlockablesAvailableAsync()));
    }

    [Fact]
    public void Who_asks_before_the_sign_in_gets_the_closet_of_who_signs_in()
    {
        var closet = Closet;
        // The task starts while nobody is signed in and is left pending. It must wait for the
        // sign-in below, not fail or settle for an empty closet.
        var early = closet.GetOwnedNftGuids();
        Run(SignIn(MainUser));
        Assert.NotEmpty(Run(early));
        Assert.Equal(early.Result, Run(closet.GetOwnedNftGuids()));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_design_is_in_the_closet_once_as_it_was_saved_last(bool areAnswersLost)
    {
        Run(SignIn("+14155550191"));
        // With true, the predicate picks each request that is not a GET. The backend may then have
        // stored a design whose answer never arrives, and repeating the request must not make a
        // second one.
        using var web = Interference.LoseAnswers(request => areAnswersLost && request.Method != HttpMethod.Get);
        var (closet, document) = (Closet, Design("shirt-0001_template"));
        var wearables = new WearableService(closet, Account);
        // Asking before the first save means that the list has already been read once when the
        // design is added, so a remembered empty list would be noticed below.
        Assert.Empty(Run(wearables.GetAllOwnedWearablesAsync()));

        var id = Run(wearables.CreateWearableAsync(document, LocalBackend.Picture(1), Guid.NewGuid().ToString(), false));
        document.Tags = ["mended"];
        // Saving under an id that exists replaces the design and returns the same id.
        Assert.Equal(id, Run(wearables.CreateWearableAsync(document, LocalBackend.Picture(1), id, false)));
        // The first service has seen both saves itself, while the new one knows only what was
        // stored. Both must report one design with the later tags.
        foreach (var service in (WearableService[])[wearables, new(Closet, Account)])
        {
            var design = Assert.Single(Run(service.GetAllOwnedWearablesAsync()));
            Assert.Equal((id, "shirt"), (design.WearableId, design.Category));
            Assert.Contains("mended", design.WearableDefinition);
        }

        // The removal goes through the closet and not through the WearableService, which must
        // notice it all the same.
        Run(closet.RemoveWearableFromCloset(id, null, null));
        Assert.Empty(Run(wearables.GetAllOwnedWearablesAsync()));
    }

    [Fact]
    public void What_the_end_of_the_program_cut_off_is_saved_unless_something_newer_is()
    {
        Run(SignIn("+14155550192"));
        var document = Design("shirt-0001_template");
        var id = Run(new WearableService(Closet, Account).CreateWearableAsync(document, LocalBackend.Picture(1), null, false));
        document.Tags = ["newer"];
        // In the first pass only the kept save exists, so reading the closet finishes it and "cut
        // off" is found. In the second pass the restarted service saves "newer" under the same id
        // before it reads, so the kept save is outdated and must be dropped.
        foreach (var newest in (string[])["cut off", "newer"])
        {
            new UnfinishedSaves().Keep(new(Run(Account.GetUserId()), document.TemplateId, id, """{"Tags": ["cut off"]}""", LocalBackend.Picture(1), false));
            var restarted = new WearableService(Closet, Account);
            if (newest == "newer") Run(restarted.CreateWearableAsync(document, LocalBackend.Picture(1), id, false));
            Assert.Contains(newest, Assert.Single(Run(restarted.GetAllOwnedWearablesAsync())).WearableDefinition);
            // The entry has to go in both passes, whether it was carried out or overtaken;
            // otherwise it could overwrite a later design.
            Assert.Empty(new UnfinishedSaves().Left);
        }
    }

    [Fact]
    public void A_design_that_is_refused_keeps_no_other_from_being_saved()
    {
        Run(SignIn("+14155550191"));
        // The first four pictures are single bytes and no images, so those saves are refused. The
        // valid one comes last, so it is reached only if a refusal does not end the loop.
        foreach (var (i, picture) in ((byte[][])[[1], [2], [3], [4], LocalBackend.Picture(1)]).Index())
            new UnfinishedSaves().Keep(new(Run(Account.GetUserId()), "shirt-0001_template", null, $"{i}", picture, false));
        Assert.Single(Run(new WearableService(Closet, Account).GetAllOwnedWearablesAsync()));
        // Refused saves stay in the store: five were kept, one went through, four are left.
        Assert.Equal(4, new UnfinishedSaves().Left.Count);
    }

    [Fact]
    public void Of_two_saves_of_a_design_at_the_same_time_the_later_stays()
    {
        Run(SignIn("+14155550190"));
        // The invoker takes the handler that is in place now, before WebAnswers steps in, so
        // forwarded requests reach the backend and do not come back to the callback.
        var (wearables, services) = (new WearableService(Closet, Account), new HttpMessageInvoker(Http.Handler));
        var (document, saves) = (Design("shirt-0001_template"), 0);
        var id = Run(wearables.CreateWearableAsync(document, LocalBackend.Picture(1), null, false));
        using (new WebAnswers(async request =>
        {
            // The counter stands last in the condition, so only posts to the wearable address
            // raise it, and just the first of them is held for half a second.
            var isFirst = request.Method == HttpMethod.Post && request.RequestUri!.AbsolutePath.EndsWith("/wearable", StringComparison.Ordinal) && saves++ == 0;
            if (isFirst) await Task.Delay(500);
            return await services.SendAsync(request, default);
        }))
        {
            // Both saves start without waiting for each other and share one document, whose tags
            // change between the calls. The delayed first request would arrive last and win if the
            // service did not keep the order.
            Run(Task.WhenAll(((string[])["older", "newer"]).Select(tag =>
            {
                document.Tags = [tag];
                return wearables.CreateWearableAsync(document, LocalBackend.Picture(1), id, false);
            }).ToArray()));
        }
        Assert.Contains("newer", Assert.Single(Run(new WearableService(Closet, Account).GetAllOwnedWearablesAsync())).WearableDefinition);
    }

    [Fact]
    public void What_another_user_cut_off_is_saved_when_its_own_is_back()
    {
        Run(SignIn("+14155550193"));
        var (wearables, services, answer) = (new WearableService(Closet, Account), new HttpMessageInvoker(Http.Handler), new TaskCompletionSource());
        using var slow = new WebAnswers(async request =>
        {
            // The request is forwarded before the wait, so the backend has already stored the
            // design while the app is still without an answer.
            var answered = await services.SendAsync(request, default);
            if (request.Method == HttpMethod.Post && request.RequestUri!.AbsolutePath.EndsWith("/wearable", StringComparison.Ordinal)) await answer.Task;
            return answered;
        });
        var saving = wearables.CreateWearableAsync(Design("shirt-0001_template"), LocalBackend.Picture(1), null, false);
        // The user may change only after the save was sent; switching earlier would test a
        // different case.
        Until(() => slow.Requests.Exists(request => request.Contains("/wearable ")));
        Run(SignIn("+14155550194"));
        answer.SetResult();
        // The answer comes when somebody else is signed in, so the caller gets null, and the
        // design must not turn up in that person's closet.
        Assert.Null(Run(saving));
        Assert.Empty(Run(wearables.GetAllOwnedWearablesAsync()));
        Run(SignIn("+14155550193"));
        // Exactly one design is expected on return: the save is neither lost nor carried out a
        // second time as a new design.
        Assert.Single(Run(wearables.GetAllOwnedWearablesAsync()));
        Assert.Empty(new UnfinishedSaves().Left);
    }

    [Fact]
    public void What_the_catalogues_lack_comes_as_soon_as_they_have_it_and_a_failure_is_no_empty_list()
    {
        Run(SignIn(MainUser));
        var service = new CmsApiService(new CmsMoxarisApiDataSource());
        var faces = new AvatarDnaAssetMetadataFromApi(service, [new CmsRecordsFilterByAddressables<AvatarDnaAssetMetadata>(record => record.AssetAddress)]);
        // A server error has to surface as an exception, since an empty list would look like a
        // true answer.
        using (new WebAnswers(_ => WebAnswers.Refusal(System.Net.HttpStatusCode.InternalServerError)))
            Assert.ThrowsAny<Exception>(() => Run(faces.GetDnaAssetsForTypeAsync(AvatarDnaAssetType.FacePreset)));
        AssetCatalogs.Clear();
        // Without catalogues the filter finds no asset for any record, so the list is empty. It
        // must not be remembered, because the same provider is asked again after loading.
        Assert.Empty(Run(faces.GetDnaAssetsForTypeAsync(AvatarDnaAssetType.FacePreset)));
        foreach (var part in (string[])["static", "generative", "looks", "library"]) LoadCatalog(part);
        Assert.NotEmpty(Run(faces.GetDnaAssetsForTypeAsync(AvatarDnaAssetType.FacePreset)));
        // Assert.Same compares references: once there is something to list, the second call
        // returns the very same object.
        Assert.Same(Run(faces.GetDnaAssetsForTypeAsync(AvatarDnaAssetType.EyeColor)), Run(faces.GetDnaAssetsForTypeAsync(AvatarDnaAssetType.EyeColor)));
    }

    private static (IAvatarPresetWearableMetadataProvider, IAvatarUgcWearableTemplateMetadataProvider) Providers(IClosetService closet)
    {
        var service = new CmsApiService(new CmsMoxarisApiDataSource());
        // Only the wearables are filtered by what the catalogues hold; the templates get no
        // filter. Both providers share one service and one closet.
        return (new AvatarPresetWearableMetadataFromApi(service, closet,
            [new CmsRecordsFilterByAddressables<AvatarPresetWearableMetadata>(record => record.AssetAddress)]),
            new AvatarUgcWearableTemplateMetadataFromApi(service, closet, []));
    }

    private static Wearable Design(string template) => new() { TemplateId = template, Splits = [] };

    private static void LoadCatalog(string part) =>
        Run(AssetCatalogs.LoadAsync(Path.Combine(ContentTree.Assets, part, "catalog_moxaris.json"), part));
}
