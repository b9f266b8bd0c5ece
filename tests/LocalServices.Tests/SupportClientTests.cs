/*
 * Drives the app's own client classes for the helpdesk, looks, the developer kit and GraphQL
 * subscriptions against the local services, then checks the outcome from the other side. What the
 * helpdesk has stored is read back over its ticket endpoint, and what remains after an account is
 * deleted is searched for as plain text in the files of the data folder. Some clients report
 * through static state, such as the log delegate and the web socket, so a test that changes it has
 * to put it back.
 */
using System.Text;
using System.Text.Json.Nodes;
using Moxaris.Api.Graph;
using Moxaris.Api.Helpdesk;
using Moxaris.LocalServices.Storage;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>The app's clients of the helpdesk and of subscriptions against the services.</summary>
public sealed class SupportClientTests : ServicesTest
{
    /// <summary>
    /// Without a token the services' own helpdesk token is used, so requests are accepted; passing
    /// another one gives a client that gets refused.
    /// </summary>
    private HubspotConfig Config(string? token = null) => new()
    {
        AccessToken = token ?? Options.HelpdeskToken,
        Address = "https://help.moxaris.test",
        Pipelines = new Dictionary<HubspotConfig.HubspotConfigType, (string, string)>
        {
            [HubspotConfig.HubspotConfigType.Report] = ("reports", "new"),
            [HubspotConfig.HubspotConfigType.LookFlag] = ("looks", "new"),
        },
    };

    [Fact]
    public async Task A_report_arrives_whole_or_fails()
    {
        // Quotes, a backslash, line breaks, an ampersand and an emoji joined from several code
        // points would each show a mistake in escaping or encoding, since the text is compared
        // whole further down.
        const string Text = "She said \"no\" \\ and left.\n\nURL: https://a.test/?b=1&c 👩🏽‍🎤";
        // The log delegate is static, so the old one is kept here and restored in the finally
        // block, even when an assertion fails.
        var (info, log) = (ApiLog.Info, new List<string>());
        ApiLog.Info = log.Add;
        var picture = Path.GetTempFileName();
        await File.WriteAllBytesAsync(picture, [1, 2, 3]);
        try
        {
            var helpdesk = new HubspotService(Config());
            var contact = await helpdesk.CreateUserAsync("Mira", "Lee", "m@a.test");
            // Asking twice with the same address must give the same contact, and the id 101 is
            // checked again in the ticket's association.
            Assert.Equal(("101", contact), (contact, await helpdesk.CreateUserAsync("Mira", "Lee", "m@a.test")));
            await helpdesk.CreateTicketAsync(contact, "Report against user @ben", Text, picture, "u1");
            await helpdesk.CreateTicketAsync("", "Without a contact", "", null, "");
            await helpdesk.CreateFeedFlagTicketAsync("l1", "v.mp4", "u1", "mira", "", null);

            // A 404 here is logged and not thrown. The assertion reads the last log line, so no
            // other logging call may come between the two.
            await helpdesk.GetPipelineStages();
            Assert.Contains("Get Pipeline Stages Response | Code: 404", log[^1]);

            var tickets = (await Send("GET", $"{Hooks}/tickets")).Json["tickets"]!.AsArray();
            // Tickets come back newest first: index 0 is the look report, 1 the one without a
            // contact, 2 the first one sent.
            Assert.Equal(
                ["Look report against @(empty username)", "Without a contact", "Report against user @ben"],
                tickets.Select(ticket => ticket!["properties"]!["subject"]!.ToString()));
            Assert.Equal(
                "Reporter:\n@mira\n(uuid: u1) \n\nCreator:\n@(empty username) \n(uuid: (empty userId)) \n\nLook Id: l1 \nVideo URL: v.mp4",
                tickets[0]!["properties"]!["content"]!.ToString());
            Assert.Equal((Text, "301"), (tickets[2]!["properties"]!["content"]!.ToString(), tickets[2]!["properties"]!["hs_file_upload"]!.ToString()));
            Assert.Equal("101", tickets[2]!["associations"]![0]!["to"]!["id"]!.ToString());
            // The cast gives null when the property is missing, and Assert.Empty throws on null,
            // so an empty contact id must yield an array that is there and empty.
            Assert.Empty((tickets[1]!["associations"] as JsonArray)!);

            // With a refused token the ticket calls throw, while creating a user swallows the
            // failure and returns an empty id. The count of 3 at the end shows that nothing was
            // stored on the way.
            var stranger = new HubspotService(Config("secret-token"));
            await Assert.ThrowsAsync<HttpRequestException>(() => stranger.CreateTicketAsync(contact, "a", "b", null, ""));
            await Assert.ThrowsAsync<HttpRequestException>(() => stranger.CreateReportUserTicketAsync("u1", "mira", "u2", "ben"));
            Assert.Equal("", await stranger.CreateUserAsync("A", "B", "c@a.test"));
            Assert.DoesNotContain(log, line => line.Contains("secret-token") || line.Contains(Options.HelpdeskToken));
            Assert.Equal(3, (await Send("GET", $"{Hooks}/tickets")).Json["tickets"]!.AsArray().Count);
        }
        finally
        {
            File.Delete(picture);
            ApiLog.Info = info;
        }
    }

    /// <summary>Also from what the database has in its file and nobody asks for any more.</summary>
    [Fact]
    public async Task Nothing_stays_of_whoever_deletes_their_account()
    {
        var helpdesk = new HubspotService(Config());
        // The name goes into the contact, the ticket's text and the picture's bytes, so a search
        // for it finds whichever of them is left behind.
        async Task Report(Account user, string name)
        {
            var picture = Path.GetTempFileName();
            await File.WriteAllTextAsync(picture, "a picture of " + name);
            var contact = await helpdesk.CreateUserAsync(name, "Lee", name + "@a.test");
            await helpdesk.CreateTicketAsync(contact, "About ben", "by " + name, picture, user.UserId);
            File.Delete(picture);
        }
        async Task<Account> Live(string phone, string name)
        {
            var user = await SignIn(phone, name);
            await Report(user, name);
            var looks = new LookApi(user.Social);
            // Each look is larger than the last, from 0 to 9500 dots of padding, and those with an
            // even number are deleted at once. That leaves 10 of 20, and rows of many sizes given
            // up in the database before the account goes.
            for (var i = 0; i < 20; i++)
            {
                var look = await looks.CreateLookAsync(new LookCreate("", "", "s", $"{{\"By\":\"{name}{new string('.', 500 * i)}\"}}"));
                await looks.UpdateLookByIdAsync(new LookUpdate(thumbnail: await Upload(user, $"Looks/{i}.png", Picture(name))), look!.LookId);
                if (i % 2 == 0) await looks.DeleteLookByIdAsync(look.LookId);
            }
            await Send("POST", "https://config.moxaris.test/v1/events?key=k", new { user.UserId, name = "user_set" });
            return user;
        }
        var (miranda, noor) = (await Live("+12025550101", "Miranda"), await Live("+12025550102", "Noor"));
        await helpdesk.CreateFeedFlagTicketAsync("l1", "v.mp4", miranda.UserId, "Miranda", "u2", "ben");
        // Somebody who thought better of it.
        await helpdesk.CreateUserAsync("Miranda", "Lee", "miranda.lee@a.test");
        // Proves that the search does find her while her data exists; without it the empty results
        // below could mean nothing.
        Assert.NotEmpty(FilesWith("Miranda"));

        await Send("DELETE", $"{Main}/user/{miranda.UserId}?accessToken={miranda.Access}", token: miranda.Id);
        // Checked before any restart, so the deletion itself must clear the files. The phone
        // number is searched without its +1 prefix, to match either way of writing it.
        foreach (var trace in (string[])["Miranda", miranda.UserId, "2025550101"]) Assert.Empty(FilesWith(trace));
        // One that was on its way.
        await Report(miranda, "Miranda");
        // The late report creates a contact, a ticket and a picture for an account that is already
        // gone; they have to be cleared by the time the services are up again.
        await Restart();
        Assert.Empty(FilesWith("Miranda"));

        // Noor's ticket, picture and ten looks must survive, which shows that the deletion is
        // limited to one user.
        Assert.Equal("by Noor", Assert.Single((await Send("GET", $"{Hooks}/tickets")).Json["tickets"]!.AsArray())!["properties"]!["content"]!.ToString());
        Assert.Equal("a picture of Noor", File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(MediaFolder.In(Options.DataFolder), "helpdesk")))));
        var left = (await new LookApi(noor.Social).GetLooksByAsync(noor.UserId))!.Looks!;
        Assert.Equal(10, left.Count);
        foreach (var look in left) Assert.EndsWith("Noor", (await Send("GET", look.Thumbnail!)).Text);
    }

    [Fact]
    public async Task The_developer_kit_is_answered()
    {
        var user = await SignIn("+12025550117");
        var kit = new SDKServices.Client.Configuration { BasePath = "https://kit.moxaris.test", AccessToken = user.Access };
        var (stores, traits) = (new SDKServices.Api.StoreApi(kit), new SDKServices.Api.TraitsApi(kit));
        // The lists must be present though empty, as Assert.Empty also fails on null; likewise the
        // store id is an empty string, not null.
        Assert.Empty((await stores.GetListStoresAsync())!.StoreIds!);
        Assert.Equal("", (await stores.RegisterStoreAsync())!.StoreId);
        Assert.Empty((await stores.GiftStoreItemsAsync(new(), user.UserId))!.Items!);
        Assert.Empty((await traits.GetUserTraitsAsync(user.UserId))!.Traits!);
    }

    [Theory]
    [InlineData(HttpUtils.NewerProtocol)]
    [InlineData(HttpUtils.OlderProtocol)]
    public async Task Subscriptions_bring_data(string protocol)
    {
        HttpUtils.PreInit();
        var client = new GraphQLClient(new(new ConsumerApiPathResolver().GetApiBaseUrl(default)), new());
        var data = new TaskCompletionSource<string>();
        // The listener is registered before subscribing so that an early message isn't missed.
        // SetResult throws if called again, so the listener is good for one message only.
        client.RegisterListener("7", data.SetResult);
        Assert.True(await client.Subscribe("7", new() { Query = "subscription Changes { it }" }, protocol: protocol));
        Assert.Contains("\"data\"", await data.Task.WaitAsync(TimeSpan.FromSeconds(20)));
        await client.Unsubscribe("7");
        // Dropping the only subscription must also close the socket, which is static state that
        // the run with the other protocol would otherwise find open.
        Assert.False(HttpUtils.IsWebSocketReady());
    }

    /// <summary>
    /// Latin-1 turns each byte into one character, so binary files such as the database can be
    /// searched too. This finds ASCII text in any case, but not text that is stored compressed or
    /// in UTF-16.
    /// </summary>
    private string[] FilesWith(string text) =>
    [
        .. Directory.GetFiles(Options.DataFolder, "*", SearchOption.AllDirectories)
            // The services hold it, and nothing is in it.
            .Where(path => Path.GetFileName(path) != "running" && File.ReadAllText(path, Encoding.Latin1).Contains(text, StringComparison.OrdinalIgnoreCase)),
    ];
}
