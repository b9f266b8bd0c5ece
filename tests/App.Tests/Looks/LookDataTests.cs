/*
 * Checks what becomes of a look's data on its way out: as stored JSON, as an analytics event and
 * as the models that the services take. Each test builds a LookData by hand, converts it and
 * compares the result. The analytics test hears of the event through EventsTold, which it has to
 * register before the look is logged.
 */
using Moxaris.Components.Avatars;
using Moxaris.Looks;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Looks;

public sealed class LookDataTests : AppTest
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
    public void Analytics_learn_what_is_worn_in_a_published_look()
    {
        var events = new EventsTold();
        AnalyticsReporter.AddReporter(events);
        var skin = new DecoratedSkinDefinition { Makeup = new() { Blush = "b1", BlushColor1 = "#FF0000FF", BlushOpacity = 0.5f } };
        skin.Tattoos![1] = new() { BodyPartId = "LeftArm", Name = "Star" };
        var worn = new AvatarDefinition
        {
            Species = "unified",
            Outfits = [["hat", "shirt"]],
            AvatarFeatures = { [AvatarFeatureType.DecoratedSkin] = skin.SerializeDefinition() },
        };
        var look = new LookData(worn.SerializeDefinition()) { SceneId = "beach", AnimationId = "wave" };
        AnalyticsUtils.LogLookPublishedAnalytics(look, 2);
        // The definition "{" is no complete JSON, so this call must end without an exception and
        // without a second event, which Assert.Single would find.
        AnalyticsUtils.LogLookPublishedAnalytics(look with { AvatarDefinition = "{" }, 2);

        // The value of wearableIds has "; " inside it, the same separator that EventsTold puts
        // between properties, so it reaches up to externalThriftedItems.
        Assert.Equal(
            "LookPublished wearableIds=hat, shirt; LeftArm=Star; blush=Blush: b1, BlushColor1: #FF0000FF, BlushColor2: , BlushColor3: , BlushOpacity: 0.5; "
                + "externalThriftedItems=2; sceneId=beach; poseId=wave", Assert.Single(events.Logged));
    }

    [Fact]
    public void What_it_lacks_is_sent_as_empty_texts_and_its_times_are_not_sent()
    {
        var look = new LookData("{}") { ExportedAt = 3 };
        Assert.Equal("", look.ToLookCreate().AnimationId);
        Assert.DoesNotContain("exportedAt", look.ToLookUpdate().ToJson());
        Assert.ThrowsAny<Exception>(() => default(LookData).ToLookCreate());
        // The JSON names no status, and the look read from it counts as a draft.
        Assert.Equal(Look.StatusEnum.Draft, ((LookData)JsonConvert.DeserializeObject<Look>("{\"lookId\":\"7\"}")!).Status);
    }
}
