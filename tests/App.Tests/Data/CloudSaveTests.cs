/*
 * Checks the cloud repositories against a back end in memory. Cloud notes each request, waits a
 * frame and then answers or refuses, which leaves room for things to happen meanwhile. It doesn't
 * carry writes out, so what is read after one comes from the repositories' own memory. Each call
 * of Repository makes a new object, and the tests rely on these objects sharing their records for
 * the user signed in to the account.
 */
using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Configs;
using Moxaris.Services.Model;
using Moxaris.Social;
using FeatureType = Moxaris.Services.Model.GameFeature.GameFeatureTypeEnum;

namespace Moxaris.App.Tests.Data;

public class CloudSaveTests : AppTest
{
    private readonly Cloud cloud = new();

    private readonly AccountService account =
        new("", "", "", new SocialPathResolver(), BackendEnvironment.Prod, new MoxarisLocalS3Service()) { MoxarisUserId = "ann" };

    /// <summary>A back end that answers in a later frame.</summary>
    private sealed class Cloud() : GameFeatureApi(new Configuration()), IGameFeatureApi
    {
        /// <summary>
        /// Records by user id, set by the tests alone; create, update and delete leave them as they
        /// are.
        /// </summary>
        public Dictionary<string, List<GameFeature>> Stored { get; } = [];

        public List<string> Requests { get; } = [];

        /// <summary>
        /// The beginning of the requests to refuse: "get" stops all reads, "delete 50 from 50" one
        /// page of a long deletion. Null refuses nothing.
        /// </summary>
        public string? Refused { get; set; }

        async Task<List<GameFeature>?> IGameFeatureApi.GetGameFeatureAsync(string? userId)
        {
            // Copied before the wait, so changes made to the records meanwhile aren't in the
            // answer.
            GameFeature[] answer = [.. Stored.GetValueOrDefault(userId!) ?? []];
            await Answer($"get {userId}");
            return [.. answer];
        }

        async Task<decimal?> IGameFeatureApi.CreateGameFeatureAsync(GameFeatureCreate? body, string? userId)
        {
            await Answer($"create {string.Join(',', body!.GameFeatures.Select(feature => feature.GameFeatureId))}");
            return 1;
        }

        async Task<GameFeature?> IGameFeatureApi.UpdateGameFeatureAsync(GameFeatureUpdate? body, string? userId)
        {
            await Answer($"update {body!.GameFeature.GameFeatureId}");
            return body.GameFeature;
        }

        async Task<decimal?> IGameFeatureApi.DeleteGameFeatureAsync(string? userId, string? gameFeatureIds)
        {
            // Notes the number of ids and the first of them, which keeps a page of fifty readable.
            await Answer($"delete {gameFeatureIds!.Split(',').Length} from {gameFeatureIds.Split(',')[0]}");
            return 1;
        }

        private async Task Answer(string request)
        {
            // Noted before the wait and the refusal, so refused requests are listed too.
            Requests.Add(request);
            await Waits.NextFrame();
            if (Refused != null && request.StartsWith(Refused)) throw new ApiException(400, "refused");
        }
    }

    /// <summary>
    /// A record is a list with its id first and its content second, written as "1+one".
    /// </summary>
    private sealed class Json : ICloudSaveJsonSerializer<List<string>>
    {
        public string ToJson(List<string> data) => string.Join('+', data);

        public List<string> FromJson(string json) => [.. json.Split('+')];

        public bool IsValidJson(string json) => json != "broken";
    }

    private static GameFeature Feature(string id, FeatureType type = FeatureType.UgcStyles, string json = "{}") => new(id, type, json);

    private CloudSaveApiDataRepository Repository(FeatureType type = FeatureType.UgcStyles) => new(type, account, cloud);

    [Fact]
    public void One_request_serves_all_repositories()
    {
        cloud.Stored["ann"] = [Feature("style"), Feature("skin", FeatureType.UgcCustomSkin)];

        // All of them ask before the first answer can come, as that takes a frame, so they have to
        // share one request.
        var all = Run(Task.WhenAll(Enum.GetValues<FeatureType>().Select(type => Repository(type).GetIdsAsync())));

        Assert.Equal(["style", "", "", "skin"], all.Select(ids => string.Join(',', ids)));
        Assert.Equal(["get ann"], cloud.Requests);
    }

    [Fact]
    public void Nobody_sees_the_records_of_who_was_signed_in_before()
    {
        cloud.Stored["ann"] = [Feature("hers")];
        cloud.Stored["bob"] = [Feature("his")];
        Assert.Equal(["hers"], Run(Repository().GetIdsAsync()));
        account.MoxarisUserId = "bob";
        Assert.Equal(["his"], Run(Repository().GetIdsAsync()));

        // The change comes while a request is under way.
        account.MoxarisUserId = "ann";
        // The request for ann is sent here and still waits when the account changes.
        var ids = Repository().GetIdsAsync();
        account.MoxarisUserId = "bob";
        var early = Repository().GetIdsAsync();
        Assert.Equal(["his"], Run(early));
        // Even the read begun for ann ends with the records of bob; her late answer isn't handed
        // out.
        Assert.Equal(["his"], Run(ids));
    }

    [Fact]
    public void After_a_failure_the_next_read_asks_again_and_nothing_is_saved_as_new()
    {
        cloud.Stored["ann"] = [Feature("style")];
        cloud.Refused = "get";
        Assert.Empty(Run(Repository().GetAllAsync()));
        // Without the list nobody knows whether "style" exists, so nothing is sent as new and null
        // tells the caller.
        Assert.Null(Run(Repository().CreateAsync(Feature("style"))));
        Assert.Equal(["exception Failed to fetch records", "exception Failed to create record: style"], Reports);
        Assert.True(CloudSaveApiDataRepository.IsOutOfReach);

        cloud.Refused = null;
        cloud.Requests.Clear();
        Assert.NotNull(Run(Repository().CreateAsync(Feature("style"))));
        Assert.False(CloudSaveApiDataRepository.IsOutOfReach);
        // The create reads first, finds the record there and sends an update in its place.
        Assert.Equal(["get ann", "update style"], cloud.Requests);
    }

    [Fact]
    public void What_changes_during_a_read_is_newer_than_its_answer()
    {
        cloud.Stored["ann"] = [Feature("a", json: "old"), Feature("b"), Feature("c")];
        // The answer, with "old" and "b" in it, is fixed now but arrives a frame later.
        var read = Repository().GetAllAsync();
        var update = Repository().UpdateAsync(Feature("a", json: "new"));
        var deletion = Repository().DeleteAsync("b");
        Run(Task.WhenAll(read, update, deletion));

        // The late answer must neither undo the update nor bring "b" back; only "c" is taken from
        // it as it stands.
        Assert.Equal(["a new", "c {}"], Run(Repository().GetAllAsync())
            .Select(feature => $"{feature.GameFeatureId} {feature.GameFeatureDefinitionJson}").Order());
    }

    [Fact]
    public void Known_records_are_updated_and_new_ones_created_together()
    {
        cloud.Stored["ann"] = [Feature("b")];

        Run(Repository().BatchCreateAsync([Feature("a"), Feature("b"), Feature("c")]));

        // The known record is updated by itself, while the new ones share a single request.
        Assert.Equal(["get ann", "update b", "create a,c"], cloud.Requests);
        Assert.Equal(3, Run(Repository().GetCountAsync()));

        // Callers delete their own copies after a success.
        cloud.Refused = "update b";
        // One refused update makes the whole batch null. Otherwise callers would delete copies of
        // a record that wasn't stored.
        Assert.Null(Run(Repository().BatchCreateAsync([Feature("b"), Feature("d")])));
        Assert.Equal(["exception Failed to create records"], Reports);
    }

    [Fact]
    public void Many_records_are_deleted_page_by_page_and_a_failed_page_is_told()
    {
        List<string> ids = [.. Enumerable.Range(0, 120).Select(number => number.ToString())];
        cloud.Stored["ann"] = [.. ids.Select(id => Feature(id))];
        Run(Repository().GetAllAsync());
        // Pages hold 50 ids, so this hits the second one, which the report calls page 1 because it
        // counts from 0.
        cloud.Refused = "delete 50 from 50";

        Assert.False(Run(Repository().BatchDeleteAsync(ids)));

        Assert.Equal(["get ann", "delete 50 from 0", "delete 50 from 50", "delete 20 from 100"], cloud.Requests);
        // The page after the refused one was still sent, so only the ids of the failed page are
        // left.
        Assert.Equal(ids[50..100], Run(Repository().GetIdsAsync()));
        Assert.Equal(["Error Exception on page 1", "exception Failed to batch delete records"], Reports);
    }

    [Fact]
    public void A_record_that_cannot_be_read_is_skipped_and_reported()
    {
        cloud.Stored["ann"] = [Feature("1", json: "1+one"), Feature("2", json: "broken"), Feature("3", json: "3+three")];
        // The two functions write and read the id at the first place of the list.
        var service = new CloudFeatureSaveService<List<string>>(
            FeatureType.UgcStyles, account, new Json(), (record, id) => record[0] = id, record => record[0], cloud);

        Assert.Equal(["one", "three"], Run(service.GetAllAsync()).Select(record => record[1]));
        Assert.Equal(["exception Invalid Json for type: UgcStyles, Data: broken"], Reports);

        List<string> created = ["", "new"];
        var stored = Run(service.CreateAsync(created))!;
        // The caller's list gets the new id too, but what comes back is another object with the
        // same content.
        Assert.NotSame(created, stored);
        // 36 characters is the length of a GUID written with hyphens.
        Assert.Equal(36, created[0].Length);
        Assert.Equal(created, stored);
    }
}
