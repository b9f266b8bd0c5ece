/*
 * Checks how AirtableBase splits and sends rows and how a single record is read, with WebAnswers
 * in place of the network.
 */
using Moxaris.Api.Web;
using Moxaris.Content.Airtable;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Content;

public sealed class AirtableTests : AppTest
{
    private static readonly AirtableBase tables = new("key", "base", useToken: true);

    /// <summary>
    /// Being a record, it compares by value, so rows read back from JSON can equal those that were
    /// sent.
    /// </summary>
    private sealed record Row(string Name);

    [Fact]
    public void Rows_are_written_ten_at_a_time()
    {
        // The answer repeats the request body, so the records that come back are those that were
        // sent.
        using var answers = new WebAnswers(async request => await WebAnswers.Text(await request.Content!.ReadAsStringAsync()));
        Row[] rows = [.. Enumerable.Range(0, 23).Select(number => new Row($"{number}"))];
        Assert.Equal(rows, Run(tables.CreateRecords("scenes", [.. rows])).Select(record => record.fields));
        // The body starts at the first brace of the logged request. 23 rows make batches of 10, 10
        // and 3.
        Assert.Equal([10, 10, 3], answers.Requests.Select(request => JObject.Parse(request[request.IndexOf('{')..])["records"]!.Count()));

        var changed = new BaseRecord<Row>("r1", null, new("beach"));
        foreach (var (shouldPatch, method) in new[] { (true, "PATCH"), (false, "PUT") })
        {
            // The flag picks the method: true sends PATCH, false PUT.
            Assert.Equal(changed, Assert.Single(Run(tables.UpdateRecords("scenes", [changed], shouldPatch, null))));
            Assert.StartsWith(method, answers.Requests[^1]);
        }
    }

    [Fact]
    public void A_single_row_can_be_read()
    {
        using var answers = new WebAnswers(_ => WebAnswers.Text("""{"id":"r1","fields":{"Name":"beach"}}"""));
        var request = new WebRequest("https://tables.moxaris.test/v0/base/scenes/r1");
        Run(request.Send());
        Assert.Equal(new("r1", null, new("beach")), Response.Of(request, "").GetAirtableRecord<Row>());
    }
}
