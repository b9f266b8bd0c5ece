using Moxaris.Looks;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Looks;

public sealed class LookDataTests
{
    [Fact]
    public void It_is_stored_as_it_is()
    {
        var look = new LookData("{}") { Id = "1", CreatedAt = 1700000000.5m };
        var text = JsonConvert.SerializeObject(look);
        Assert.Contains("\"Status\":\"draft\"", text);
        Assert.Equal(look, JsonConvert.DeserializeObject<LookData>(text));
        Assert.Equal(default, JsonConvert.DeserializeObject<LookData>("{}"));
    }

    [Fact]
    public void What_it_lacks_is_sent_as_empty_texts_and_its_times_are_not_sent()
    {
        var look = new LookData("{}") { ExportedAt = 3 };
        Assert.Equal("", look.ToLookCreate().AnimationId);
        Assert.DoesNotContain("exportedAt", look.ToLookUpdate().ToJson());
        Assert.ThrowsAny<Exception>(() => default(LookData).ToLookCreate());
        Assert.Equal(Look.StatusEnum.Draft, ((LookData)JsonConvert.DeserializeObject<Look>("{\"lookId\":\"7\"}")!).Status);
    }
}
