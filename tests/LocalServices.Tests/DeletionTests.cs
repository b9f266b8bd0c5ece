/*
 * Checks which stored files and designs disappear, and when: on deleting a look, replacing a
 * picture, saving a design anew, removing an account, or at the next start. Tests sign people in
 * to `maker` and `taker`, upload through the helpers, and compare the words that `AreThere` gives
 * for a list of addresses. Some cleaning waits for a start, so many tests restart the services.
 * Some also stop them, change the database file directly and start them again with
 * `InitializeAsync`.
 */
using System.Diagnostics;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>Files go with the last that names them.</summary>
public sealed class DeletionTests : ServicesTest
{
    /// <summary>
    /// `UploadPattern` and `Save` act for `maker`, so a test must sign that person in before it
    /// calls them. `taker` is set just where a second person is needed.
    /// </summary>
    private Account maker = null!, taker = null!;

    [Fact]
    public async Task WhatIsDeletedCannotBeReadAnyMore()
    {
        maker = await SignIn("+12025550101", "Mira");
        var (picture, video) = (await Upload(maker, "Looks/1/thumbnail/1.png"), await Upload(maker, "Looks/1/video/1.mp4"));
        // No look names this one yet. It lies outside the folder of the look that is deleted, and
        // becomes a thumbnail later on.
        var other = await Upload(maker, "Looks/2.png");
        var looks = new LookApi(maker.Social);
        var look = await looks.CreateLookAsync(new LookCreate("", "", "s", "{}", Plain(picture), Plain(video)));
        // This second look names the same picture but not the video, so deleting the first look
        // may take just the video.
        var same = await looks.CreateLookAsync(new LookCreate("", "", "s", "{}", Plain(picture)));
        await new FeedApi(maker.Social).CreateFeedAsync(new FeedCreate(look!.LookId));
        // One was stored, and the look didn't learn its address. Another is still on its way.
        var lost = await Upload(maker, $"Looks/{look.LookId}/video/1.mp4");
        // Here an upload address is asked for but nothing is sent to it until the look has gone.
        var late = (await Send("POST", $"{Main}/image/{maker.UserId}", new { path = $"Looks/{look.LookId}/video/2.mp4" }, maker.Id)).Json;
        await looks.DeleteLookByIdAsync(look.LookId);
        Assert.Empty((await new FeedApi(maker.Social).GetFeedsAsync("recent", 10))!.Data!);
        // The picture stays for the second look, and the video had no other. The third file was
        // not part of the deleted look. The last was named by none, but its path holds the look's
        // id, so it goes too.
        Assert.Equal("there gone there gone", await AreThere(picture, video, other, lost));
        // An address given out earlier must stop working, or the file would arrive after its look
        // and nothing would remove it.
        Assert.Equal(403, (await Send("PUT", late["presignedUrl"]!.ToString(), Picture())).Status);
        // Replacing the thumbnail takes away the last mention of the first picture, so that file
        // goes without a restart.
        await looks.UpdateLookByIdAsync(new LookUpdate(thumbnail: Plain(other)), same!.LookId);
        Assert.Equal("gone there", await AreThere(picture, other));

        var (used, unused) = (await UploadPattern("a"), await UploadPattern("b"));
        var first = await Save(Design(used));
        // Saving under the same full asset name replaces the design. Nobody had taken the first
        // one, so its icon goes at once.
        var second = await Save(first.WearableDefinition, first.FullAssetName);
        Assert.Equal("gone there", await AreThere("https://" + first.IconUrl, "https://" + second.IconUrl));
        // From here the first pattern is named by the saved design alone, and the second by
        // nothing.
        await new GameFeatureApi(maker.Main).DeleteGameFeatureAsync(maker.UserId, "a,b");
        await Deposit(maker, second.WearableId);
        // Something that is still being designed may have it.
        Assert.Equal("there there", await AreThere(used, unused));
        await Restart();
        // The start removes what is still unnamed: the first pattern is in the deposited design,
        // the second is nowhere.
        Assert.Equal("there gone", await AreThere(used, unused));
    }

    /// <summary>It does after an older one was put back alone, or one was damaged so much that not all of it could be read.</summary>
    [Fact]
    public async Task FilesThatTheDatabaseDoesNotKnowStay()
    {
        maker = await SignIn("+12025550101", "Mira");
        // The services are stopped so that the file is at rest while it is copied.
        await Stop();
        var older = Database.In(Options.DataFolder) + ".older";
        File.Copy(Database.In(Options.DataFolder), older);
        await InitializeAsync();
        // What follows is made after the copy, so the older database knows neither this look nor
        // Noor, though their files stay on disk.
        var look = await new LookApi(maker.Social).CreateLookAsync(new LookCreate("", "", "s", "{}"));
        var picture = await Upload(maker, $"Looks/{look!.LookId}/thumbnail/1.png");
        await new LookApi(maker.Social).UpdateLookByIdAsync(new LookUpdate(thumbnail: Plain(picture)), look.LookId);
        var profile = await Upload(await SignIn("+12025550102", "Noor"), "profile.png");
        await Stop();
        // The older database takes the place of the newer one, while the folder of files is left
        // as it is.
        File.Move(older, Database.In(Options.DataFolder), overwrite: true);
        await InitializeAsync();
        Assert.Equal("there there", await AreThere(picture, profile));
        // Removing an account cleans up as well, so this checks that it doesn't sweep away files
        // of others that the database can't account for.
        var other = await SignIn("+12025550103", "Tamsin");
        await Send("DELETE", $"{Main}/user/{other.UserId}?accessToken={other.Access}", token: other.Id);
        Assert.Equal("there there", await AreThere(picture, profile));
    }

    /// <summary>Of published ones, only the posts went once.</summary>
    [Theory]
    [InlineData("-- as it was last")]
    [InlineData("drop view offered_designs; drop table earlier_designs; drop table names")]
    public async Task OlderDataLosesNoLooksButThoseThatPeopleDeleted(string asBefore)
    {
        maker = await SignIn("+12025550101", "Mira");
        var (looks, posts) = (new LookApi(maker.Social), new FeedApi(maker.Social));
        // The look comes first because the picture's path needs its id. `isDeleted` requires
        // `isPublished`, as there is no post to delete otherwise.
        async Task<string> Make(bool isPublished, bool isDeleted = false)
        {
            var look = await looks.CreateLookAsync(new LookCreate("", "", "s", "{}"));
            var picture = await Upload(maker, $"Looks/{look!.LookId}/thumbnail/1.png");
            await looks.UpdateLookByIdAsync(new LookUpdate(thumbnail: Plain(picture)), look.LookId);
            var post = isPublished ? await posts.CreateFeedAsync(new FeedCreate(look.LookId)) : null;
            if (isDeleted) await posts.DeleteFeedAsync(post!.FeedId);
            return picture;
        }
        var (draft, published, deleted) = (await Make(false), await Make(true), await Make(true, isDeleted: true));
        await Stop();
        // Without the `deletedLooks` row, the next start treats the data as older and looks for
        // published looks whose post is gone. The first case adds just an SQL comment to that, the
        // second also drops later tables and a view. Pooling is off so that the file is let go
        // before the services open it.
        using (var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False"))
            db.Execute("delete from settings where name = 'deletedLooks'; " + asBefore);
        await InitializeAsync();
        // The draft has no post either, but it was never published, so it must not be taken for a
        // deleted one.
        Assert.Equal("there there gone", await AreThere(draft, published, deleted));
        Assert.Equal(2, (await looks.GetLooksByAsync(maker.UserId))!.Looks!.Count);
        // Since then, one without a post is no deleted one.
        var late = await Make(true, isDeleted: true);
        await Restart();
        // `late` is in the same state as `deleted` was, yet it stays, because that start did its
        // search once and this one doesn't repeat it.
        Assert.Equal("there there there", await AreThere(draft, published, late));
    }

    [Fact]
    public async Task WhatOthersTookKeepsItsPictureWhateverItsMakerDoes()
    {
        (maker, taker) = (await SignIn("+12025550101", "Mira"), await SignIn("+12025550102", "Noor"));
        var taken = await Save("{}");
        foreach (var user in new[] { maker, taker }) await Deposit(user, taken.WearableId);
        // The added space makes this a different definition under the same name, so the maker's
        // design moves on while `taker` still holds the earlier one.
        await Save("{ }", taken.FullAssetName);
        await Send("PATCH", $"{Social}/user/{maker.UserId}/closet",
            new { closetUpdates = new[] { new { op = "withdraw", item = new { wearables = new { taken.WearableId } } } } }, maker.Access);
        await Restart();
        // This tries to put another picture under the taken design's name and definition. It must
        // be refused with 409, or what `taker` holds would change its look.
        var anew = new { baseAssetName = "tee", taken.FullAssetName, icon = Picture("other"), wearableDefinition = "{}", createdBy = maker.UserId };
        Assert.Equal(409, (await Send("POST", $"{Main}/wearable", anew, maker.Id)).Status);
        // The stored icon still ends as the one from the first save did, not with "other".
        Assert.EndsWith("picture", (await Send("GET", "https://" + taken.IconUrl)).Text);
    }

    [Fact]
    public async Task WhatOthersTookStaysWhenItsMakerGoes()
    {
        (maker, taker) = (await SignIn("+12025550101", "Mira"), await SignIn("+12025550102", "Noor"));
        var (pattern, print, profile) = (await UploadPattern("a"), await Upload(maker, "ProjectedTextures/1.png"), await Upload(maker, "profile.png"));
        // This design names both the pattern and the print, so keeping it for `taker` means
        // keeping these two files and its icon.
        var taken = await Save(Design(pattern, print));
        var left = await Save("{}");
        // The maker deposits both designs, and `taker` just the first. That is the whole
        // difference between what stays and what goes.
        foreach (var design in new[] { taken, left }) await Deposit(maker, design.WearableId);
        await Deposit(taker, taken.WearableId);
        // The request carries the id token as its credential and the access token in the query;
        // removing an account needs both.
        await Send("DELETE", $"{Main}/user/{maker.UserId}?accessToken={maker.Access}", token: maker.Id);
        await Restart();

        Assert.Equal("there there there gone gone", await AreThere(pattern, print, "https://" + taken.IconUrl, "https://" + left.IconUrl, profile));
        Assert.Equal(taken.WearableId, Assert.Single((await new ClosetApi(taker.Social).GetClosetAsync(taker.UserId))!.Wearables!).WearableId);
        // The lookup by id agrees with the files: the design that nobody else took is gone from
        // the answer.
        Assert.Equal([taken], await new WearableApi(taker.Main).GetWearablesByIdAsync([taken.WearableId!, left.WearableId!]));

        // With the last holder gone, the design and its files go at once, with no restart in
        // between, although their maker left earlier.
        await Send("DELETE", $"{Main}/user/{taker.UserId}?accessToken={taker.Access}", token: taker.Id);
        Assert.Equal("gone gone", await AreThere(pattern, "https://" + taken.IconUrl));
    }

    [Fact]
    public async Task NobodyKeepsWhatAStrangerDeletes()
    {
        (maker, taker) = (await SignIn("+12025550101", "Mira"), await SignIn("+12025550102", "Noor"));
        var (picture, print) = (await Upload(maker, "Looks/1.png"), await Upload(maker, "ProjectedTextures/1.png"));
        var look = await new LookApi(maker.Social).CreateLookAsync(new LookCreate("", "", "s", "{}", Plain(picture)));
        // `taker` names the maker's picture in a look and the print in a style, without having
        // taken a design. Neither may keep the file.
        await new LookApi(taker.Social).CreateLookAsync(new LookCreate("", "", "s", "{}", Plain(picture)));
        await new GameFeatureApi(taker.Main).CreateGameFeatureAsync(
            new([new("a", GameFeature.GameFeatureTypeEnum.UgcStyles, Design(print, print))]), taker.UserId);
        await new LookApi(maker.Social).DeleteLookByIdAsync(look!.LookId);
        // The picture goes although the look of `taker` still names it. The print stays for now,
        // because its owner still has the account.
        Assert.Equal("gone there", await AreThere(picture, print));
        await Send("DELETE", $"{Main}/user/{maker.UserId}?accessToken={maker.Access}", token: maker.Id);
        Assert.Equal("gone", await AreThere(print));
    }

    [Fact]
    public async Task ThousandsOfStylesKeepNobodyWaiting()
    {
        maker = await SignIn("+12025550101", "Mira");
        var address = $"{Main}/gameFeature?userId={maker.UserId}";
        // Ids run from 0 to `count` - 1, so a second call with the same count writes over the same
        // styles. The services answer with the number saved, which is compared as text.
        async Task Save(int count, string pattern)
        {
            var styles = Enumerable.Range(0, count)
                .Select(id => new { gameFeatureId = $"{id}", gameFeatureType = "UgcStyles", gameFeatureDefinitionJson = Design(pattern) });
            Assert.Equal($"{count}", (await Send("POST", address, new { gameFeatures = styles }, maker.Id)).Text);
        }
        // Names that somebody has yet to look after.
        long Left()
        {
            using var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False");
            return db.ExecuteScalar<long>("select count(*) from names where document is null");
        }

        var begun = Stopwatch.GetTimestamp();
        // The second round replaces all 20,000 styles of the first, so both the first save and the
        // replacing fit within the 20 seconds together.
        for (var i = 0; i < 2; i++) await Save(20_000, "custom-pattern-1");
        Assert.InRange(Stopwatch.GetElapsedTime(begun).TotalSeconds, 0, 20);
        Assert.Equal(0, Left());
        // Styles 0 and 1 get the second pattern and are then deleted, while 19,998 others still
        // name the first. One row is left after two styles, and still one after the second round,
        // so rows don't pile up.
        for (var i = 0; i < 2; i++)
        {
            await Save(2, "custom-pattern-2");
            await Send("DELETE", address + "&gameFeatureIds=0,1", token: maker.Id);
            Assert.Equal(1, Left());
        }
        await Restart();
        // The row that was left waiting is dealt with at the start.
        Assert.Equal(0, Left());
    }

    [Theory]
    [InlineData("-- as it is now")]
    [InlineData("drop table names")]
    [InlineData("""
        drop table names;
        create table post_wearables (feedId text, wearableId text);
        create table leftovers (userId text, path text);
        insert into leftovers select userId, 'Looks/1.png' from users;
        """)]
    public async Task ADesignThatNobodyHasGoesAtTheNextStart(string asBefore)
    {
        // Each case brings the database into a different state before the start: unchanged,
        // without `names`, or with two further tables as well. The outcome for designs must be the
        // same in all three.
        maker = await SignIn("+12025550101", "Mira");
        // None of the three designs is deposited, so what counts is where they are worn: the first
        // in a look, the second on an avatar, the third nowhere.
        var (worn, wornAtHome, unused, picture) = (await Save("{}"), await Save("{}"), await Save("{}"), await Upload(maker, "Looks/1.png"));
        await new LookApi(maker.Social).CreateLookAsync(new LookCreate("", "", "s", Wearing(worn.WearableId)));
        // The avatar's definition is JSON that holds another definition in a field, so the
        // wearable's id has to be found one level deeper than in the look.
        await new AvatarApi(maker.Main).CreateAvatarAsync(
            new(maker.UserId, definition: JsonSerializer.Serialize(new { Species = "unified", Definition = Wearing(wornAtHome.WearableId) })));
        await Stop();
        using (var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False")) db.Execute(asBefore);
        await InitializeAsync();
        var all = new[] { worn, wornAtHome, unused }.Select(design => design.WearableId!).ToList();
        Assert.Equal([worn, wornAtHome], await new WearableApi(maker.Main).GetWearablesByIdAsync(all));
        Assert.Equal("there there gone", await AreThere("https://" + worn.IconUrl, "https://" + wornAtHome.IconUrl, "https://" + unused.IconUrl));
        // No look names this picture, and it normally stays. In the third case `leftovers` lists
        // `Looks/1.png` for each user, and the start removes what is listed there.
        Assert.Equal(asBefore.Contains("leftovers") ? "gone" : "there", await AreThere(picture));
    }

    private static string Plain(string address) => address.Replace("https://", "");

    /// <summary>
    /// A pattern is named by its file name alone, a print by its address:
    /// `.../custom-pattern_x_now_a.jpg` becomes `custom-pattern_x_now_a`, and a bare name stays as
    /// it is. The space between the closing braces matters, because two in a row would end an
    /// inserted value in this kind of string.
    /// </summary>
    private static string Design(string pattern, string? print = null) =>
        $$"""
        {"SplitElements":[{"Regions":[{"Style":{"Pattern":{"TextureName":"{{Path.GetFileNameWithoutExtension(pattern)}}"} } }],
        "ProjectedTextures":[{"ProjectionRemoteUrl":"{{Plain(print ?? "")}}"}]}]}
        """;

    /// <summary>
    /// Stores a picture and a feature that names it, as a pattern of the maker's own. `id` ends the
    /// file name and is also the feature's id, so deleting feature "a" removes this mention.
    /// </summary>
    private async Task<string> UploadPattern(string id)
    {
        var address = await Upload(maker, $"Patterns/custom-pattern_{maker.UserId}_now_{id}.jpg");
        await new GameFeatureApi(maker.Main).CreateGameFeatureAsync(
            new([new(id, GameFeature.GameFeatureTypeEnum.UgcCustomPatterns, $$"""{"TextureRemoteUrl":"{{Plain(address)}}"}""")]), maker.UserId);
        return address;
    }

    /// <summary>
    /// Without `fullAssetName` this makes a new design; with that of an earlier one it saves a
    /// further version of it.
    /// </summary>
    private async Task<Wearable> Save(string? definition, string? fullAssetName = null) => (await new WearableApi(maker.Main).CreateWearableAsync(new(
        baseAssetName: "tee", fullAssetName: fullAssetName, icon: Picture(), wearableDefinition: definition, createdBy: maker.UserId, thriftable: true)))!;

    /// <summary>
    /// The requests run side by side, but `Task.WhenAll` keeps their order, so the words match the
    /// addresses. A status other than 200 counts as "gone".
    /// </summary>
    private async Task<string> AreThere(params string[] addresses)
    {
        var answers = await Task.WhenAll(addresses.Select(address => Send("GET", address)));
        return string.Join(' ', answers.Select(answer => answer.Status == 200 ? "there" : "gone"));
    }
}
