using Moxaris.Limits;

namespace Moxaris.LocalServices.Tests;

public sealed class LimitsTests : ServicesTest
{
    /// <summary>Others' apps have to show it.</summary>
    [Fact]
    public async Task NobodySendsMoreThanAnAppCanShow()
    {
        var me = await SignIn("+12025550101", "Mira");
        var routes = new (int Most, string Method, string Address, string Token, Func<string, object> Body)[]
        {
            (Most.Username, "PATCH", $"{Main}/user/{me.UserId}/user?accessToken={me.Access}", me.Id, text => new { preferredUsername = text }),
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
            var (longest, tooLong) = (await Send(method, address, body(new('ä', most)), token), await Send(method, address, body(new('ä', most + 1)), token));
            Assert.Equal((address, 200, 400), (address, longest.Status, tooLong.Status));
        }
        Assert.Equal(400, (await Send("PATCH", $"{Main}/user/{me.UserId}/user?accessToken={me.Access}", new { preferredUsername = "Mi\nra" }, me.Id)).Status);
        foreach (var (name, most) in new[] { ("prefUsername", Most.Username), ("firstName", Most.Name), ("bio", Most.Bio) })
        {
            Assert.NotNull((await Graph(me, "UpsertUserProfile", new Dictionary<string, string> { [name] = new('a', most) }))["data"]);
            await Assert.ThrowsAnyAsync<Exception>(() => Graph(me, "UpsertUserProfile", new Dictionary<string, string> { [name] = new('a', most + 1) }));
        }
    }
}
