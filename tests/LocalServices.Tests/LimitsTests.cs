/*
 * Checks the upper limits on what a user may send, name or ask for, so that other users' apps can
 * cope with it. The limits come from the constants in Most, and most tests try a value at the
 * limit and one just above it. The last test stays within the limits for single documents and
 * checks what the services leave out when several come together.
 */
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.Limits;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Tests;

public sealed class LimitsTests : ServicesTest
{
    /// <summary>Others' apps have to show it.</summary>
    [Fact]
    public async Task NobodySendsMoreThanAnAppCanShow()
    {
        var me = await SignIn("+12025550101", "Mira");
        // One row for a field with a limit: the limit, the request, and a function that builds a
        // body around a text of any length.
        var routes = new (int Most, string Method, string Address, string Token, Func<string, object> Body)[]
        {
            (Most.Document, "POST", $"{Main}/avatar", me.Id, text => new { userId = me.UserId, definition = text }),
            (Most.Document, "POST", $"{Main}/gameFeature?userId={me.UserId}", me.Id,
                text => new { gameFeatures = new[] { new { gameFeatureId = "a", gameFeatureType = "UgcStyles", gameFeatureDefinitionJson = text } } }),
            (Most.Document, "POST", $"{Main}/wearable", me.Id, text => new { baseAssetName = "tee", wearableDefinition = text, createdBy = me.UserId }),
            (Most.DesignName, "POST", $"{Main}/wearable", me.Id,
                text => new { baseAssetName = "tee", wearableDefinition = "", createdBy = me.UserId, tags = new[] { "a", text } }),
            (Most.Document, "POST", $"{Social}/look", me.Access, text => new { animationId = "", sceneId = "", avatarDefinition = text }),
            (Most.Address, "POST", $"{Social}/look", me.Access, text => new { animationId = "", sceneId = "", avatarDefinition = "", thumbnail = text }),
        };
        foreach (var (most, method, address, token, body) in routes)
        {
            // Exactly the limit must pass and one character more must fail. As 'ä' takes two bytes
            // in UTF-8, a limit counted in bytes would refuse the longest text too.
            var (longest, tooLong) = (await Send(method, address, body(new('ä', most)), token), await Send(method, address, body(new('ä', most + 1)), token));
            // The address is part of the comparison only so that a failure shows which route it
            // was.
            Assert.Equal((address, 200, 400), (address, longest.Status, tooLong.Status));
        }
        // Written as they are, or by their numbers.
        async Task<int> Say(string name, string text) => (await Send("POST", $"{Main}/log", $$"""{"{{name}}":{{text}}}""", me.Id)).Status;
        // The first call puts the character itself between the quotes, the second lets the
        // serializer write it as an escape. Both must be refused, so a check of the raw body alone
        // wouldn't do.
        foreach (var text in new[] { "one\rtwo", "one\u0085two", "\u202Ebio" })
            Assert.Equal((text, 400, 400), (text, await Say("bio", $"\"{text}\""), await Say("bio", JsonSerializer.Serialize(text))));
        // A heart with its variation selector: the second character can't be seen, yet the text is
        // fine.
        Assert.Equal(200, await Say("bio", "\"\u2764\uFE0F\""));
        // A line break is allowed in a bio but not in a first name.
        Assert.Equal((200, 400), (await Say("bio", "\"one\\ntwo\""), await Say("firstName", "\"one\\ntwo\"")));
        foreach (var (name, most) in new[] { ("firstName", Most.Name), ("bio", Most.Bio) })
        {
            // Through the graph a text that is too long shows up as an exception from the helper,
            // not as a status.
            Assert.NotNull((await Graph(me, "UpsertUserProfile", new Dictionary<string, string> { [name] = new('a', most) }))["data"]);
            await Assert.ThrowsAnyAsync<Exception>(() => Graph(me, "UpsertUserProfile", new Dictionary<string, string> { [name] = new('a', most + 1) }));
        }
    }

    [Fact]
    public async Task NobodysNameLooksLikeAnothers()
    {
        var me = await SignIn("+12025550101", "Mira");
        async Task<int> Rename(string name) =>
            (await Send("PATCH", $"{Main}/user/{me.UserId}/user?accessToken={me.Access}", new { preferredUsername = name }, me.Id)).Status;
        // A name with exactly Most.Username characters still passes.
        foreach (var name in new[] { "Noor", "noor_2", new('n', Most.Username) }) Assert.Equal((name, 200), (name, await Rename(name)));
        // Three letters fail where the four of "Noor" passed. The last three look like "Mira" but
        // hold a Cyrillic letter or a character that isn't seen; U+1D173 takes two chars in
        // UTF-16, so looking at single chars would miss what it is.
        string[] others = ["", "Ida", new('n', Most.Username + 1), "Mira ", "Mira\n", "Mi-ra", "M\u0456ra", "Mira\u2065", "Mira\U0001D173"];
        foreach (var name in others) Assert.Equal((name, 400), (name, await Rename(name)));

        // From before there was this rule.
        using (var db = new SqliteConnection($"Data Source={Database.In(Options.DataFolder)};Pooling=False"))
            db.Execute("update users set name = 'Zoë', nameKey = 'zoë'");
        // The name was written straight into the database. Its owner can send it again unchanged,
        // and the lower-case spelling still finds the account.
        Assert.Equal(200, await Rename("Zoë"));
        Assert.Equal("Zoë", (await Graph(me, "GetUserProfile", new { prefUsername = "zoë" }))["data"]!["getUserProfile"]!["prefUsername"]!.ToString());
    }

    [Fact]
    public async Task NobodyGetsTheSameThousandsOfTimes()
    {
        var me = await SignIn("+12025550101", "Mira");
        var design = new { baseAssetName = "tee", wearableDefinition = "{}", createdBy = me.UserId };
        var id = (await Send("POST", $"{Main}/wearable", design, me.Id)).Json["wearableId"]!.ToString();
        // An id repeated 200 times gives one design, not 200 copies.
        Assert.Single((await Send("GET", $"{Main}/wearable/{string.Join(',', Enumerable.Repeat(id, 200))}", token: me.Id)).Json.AsArray());
        // The ids 0 to 199 differ, so here their number itself is refused, for designs and looks
        // alike.
        foreach (var (address, token) in new[] { ($"{Main}/wearable/", me.Id), ($"{Social}/look/", me.Access) })
            Assert.Equal(400, (await Send("GET", address + string.Join(',', Enumerable.Range(0, 200)), token: token)).Status);
    }

    /// <summary>Each document is within the limits, and a thousand of them aren't.</summary>
    [Fact]
    public async Task NobodySendsMoreTogetherThanAnAppCanShow()
    {
        var (me, other) = (await SignIn("+12025550101", "Mira"), await SignIn("+12025550102", "Noor"));
        // A design takes half of what one document may hold, so two fill the limit and a third
        // goes over it.
        object Design(string[]? tags = null) => new
        {
            baseAssetName = "tee",
            wearableDefinition = new string('a', Most.Document / 2),
            createdBy = me.UserId,
            thriftable = true,
            tags,
        };
        Assert.Equal(400, (await Send("POST", $"{Main}/wearable", Design(tags: [.. Enumerable.Repeat("a", Most.DesignTags + 1)]), me.Id)).Status);
        var designs = new List<string>();
        for (var i = 0; i < 5; i++) designs.Add((await Send("POST", $"{Main}/wearable", Design(), me.Id)).Json["wearableId"]!.ToString());
        foreach (var design in designs) await Deposit(me, design);

        // The look wears all five designs, two and a half times the limit together, though its own
        // definition only names them.
        var look = new { animationId = "", sceneId = "", avatarDefinition = Wearing(designs), videoClip = "v.mp4" };
        var lookId = (await Send("POST", $"{Social}/look", look, me.Access)).Json["lookId"]!.ToString();
        await Send("POST", $"{Social}/feed", new { lookId }, me.Access);
        var post = (await Send("GET", $"{Social}/feed?type=recent", token: other.Access)).Json["data"]![0]!;
        // Another user gets just the first two designs, in the order in which they were worn.
        Assert.Equal(designs.Take(2), post["thriftables"]!.AsArray().Select(design => design!["wearableId"]!.ToString()));

        // The name alone has Most.Bio characters and the JSON around it adds more. Other users
        // then get no link at all, not a shortened one.
        var links = new { instagram = new { name = new string('a', Most.Bio) } };
        await Graph(me, "UpsertUserProfile", new { socialAccounts = links });
        Assert.Null((await Graph(other, "GetUserProfile", new { sub = me.UserId }))["data"]!["getUserProfile"]!["instagram"]);
    }
}
