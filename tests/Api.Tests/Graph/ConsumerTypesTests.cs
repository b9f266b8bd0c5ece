/*
 * Checks how the types in ConsumerTypes are written as request variables, listed by GetInputObject
 * and read from JSON. No client or network takes part: the tests build or parse the objects
 * directly and compare text or members.
 */
using Moxaris.Api.Graph;
using Newtonsoft.Json;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Api.Tests.Graph;

public class ConsumerTypesTests
{
    [Fact]
    public void Inputs_are_written_without_what_is_missing()
    {
        // Members left unset vanish from the JSON, but an empty text stays, and so does a null
        // inside a list. Enums are written by name.
        var input = new SearchNfTsInput
        {
            @base = new() { pagination = new() { cursor = "", direction = CursorDirection.RIGHT, limit = 3 } },
            filters = new() { byFlowID = [12, null], byNFTStatus = NftStatus.ALL },
        };
        Assert.Equal(
            """{"variables":{"base":{"pagination":{"cursor":"","direction":"RIGHT","limit":3}},"filters":{"byFlowID":[12,null],"byNFTStatus":"ALL"}}}""",
            new Request { Variables = input }.ToJson());
    }

    /// <summary>
    /// A new object lists only the members that are required, even when they are null, as with
    /// "base=", or hold a default such as LEFT or 0. NftFilters requires none, so its list is
    /// empty.
    /// </summary>
    [Theory]
    [InlineData(typeof(NftFilters), "")]
    [InlineData(typeof(PaginationInput), "cursor=, direction=LEFT, limit=0")]
    [InlineData(typeof(CoordinatesInput), "latitude=0, longitude=0")]
    [InlineData(typeof(SearchNfTsInput), "base=")]
    public void Input_objects_hold_what_is_needed(Type type, string members) =>
        Assert.Equal(members, string.Join(", ", Activator.CreateInstance(type)!.GetInputObject().Select(member => $"{member.Key}={member.Value}")));

    [Fact]
    public void Answers_are_read_by_their_exact_names()
    {
        // The url member takes any JSON and must give it back unchanged; the unknown member "more"
        // is ignored.
        var video = Read("""{"type":"EDITION_VIDEO_TYPE_UNBOXING","url":{"at":"2026-01-02T03:04:05Z"},"videoLength":null,"more":1}""");
        Assert.Equal((EditionVideoType.EDITION_VIDEO_TYPE_UNBOXING, null), (video.type, video.videoLength));
        Assert.Equal("""{"at":"2026-01-02T03:04:05Z"}""", JsonConvert.SerializeObject(video.url));
        // Json.NET throws subclasses of JsonException, which Assert.Throws would reject. The type
        // must be a known name, so null fails here although it is fine for videoLength.
        Assert.ThrowsAny<JsonException>(() => Read("""{"type":"OTHER"}"""));
        Assert.ThrowsAny<JsonException>(() => Read("""{"type":null}"""));

        static EditionVideo Read(string json) => JsonConvert.DeserializeObject<EditionVideo>(json)!;
    }
}
