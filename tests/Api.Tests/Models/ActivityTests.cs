/*
 * Checks how an activity page is read when the class of each item depends on its "type" member.
 * Read puts the JSON on the Wire and calls UserV2Api, so the text takes the client's whole way
 * from reply to objects.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Api.Tests.Models;

public sealed class ActivityTests : IDisposable
{
    private readonly Wire wire = new();

    public void Dispose() => wire.Dispose();

    [Fact]
    public async Task Items_are_read_by_their_type_and_unknown_ones_are_empty()
    {
        var warnings = new List<string>();
        var before = ApiLog.Warning;
        ApiLog.Warning = warnings.Add;
        try
        {
            // The match is case-sensitive, so "tag" is unknown. Unknown and null types leave a
            // null in their place and a warning each, and the rest of the page survives. The 19
            // digits of "created" need a decimal, as a double would round them, and feedId must
            // stay text although it looks like a date.
            var page = await Read("""
                {"activity": [{"created": 1700000000.123456789, "feedId": "2026-01-02T03:04:05Z", "type": "TAG"},
                 {"type": "THRIFTINGFEED", "feedThumbnail": "t"}, {"type": "tag"}, {"type": null}], "nextCursor": "c1"}
                """);
            Assert.Equal(
                [new FeedTagActivityResponse(FeedTagActivityResponse.TypeEnum.TAG, feedId: "2026-01-02T03:04:05Z", created: 1700000000.123456789m),
                 new FeedThriftActivity(FeedThriftActivity.TypeEnum.THRIFTINGFEED, feedThumbnail: "t"), null, null],
                page!.Activity!);
            Assert.Equal(["Invalid Activity Type: tag", "Invalid Activity Type: "], warnings);
        }
        finally
        {
            ApiLog.Warning = before;
        }
    }

    /// <summary>
    /// Unlike an unknown name, a type that is absent or no text, or an item that is no object,
    /// fails the whole page with 500.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("null")]
    [InlineData("3")]
    [InlineData("""{"type": {}}""")]
    public async Task An_item_without_a_type_fails_the_page(string item) =>
        Assert.Equal(500, (await Assert.ThrowsAsync<ApiException>(() => Read($$"""{"activity": [{{item}}]}"""))).ErrorCode);

    private Task<ActivityResponseV2?> Read(string json)
    {
        // The answer ignores the request, so the arguments of the call below don't affect the
        // result.
        wire.Answer = _ => Wire.Reply(200, json);
        return new UserV2Api(wire.Configuration).GetUserActivtyV2Async("u1", 100, 200, 25);
    }
}
