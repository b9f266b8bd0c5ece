/*
 * Checks through real requests how the main service keeps avatars, game features and wearable
 * designs for signed-in users. Each test signs in its own accounts, writes with their id tokens,
 * and then reads back to see what was stored, changed or refused. The steps within a test build on
 * each other, as later ones expect exactly what earlier ones left behind.
 */
namespace Moxaris.LocalServices.Tests;

public sealed class AccountDataTests : ServicesTest
{
    [Fact]
    public async Task KeepsAvatarsAsTheyWereSent()
    {
        var mira = await SignIn("+12025550101");
        var other = await SignIn("+12025550102");
        // The odd blanks, the 1.0, the escaped letter and the emoji would not all survive if the
        // text were parsed and written again, so equality shows that it is kept as it came.
        const string definition = "{\"a\" : 1.0,\n \"name\":\"Zoë \\u0041 👗 <b>\"}";
        var first = (await Send("POST", $"{Main}/avatar", new { userId = mira.UserId, status = "visible", gender = "female", definition }, mira.Id)).Json;
        await Send("POST", $"{Main}/avatar", new { userId = mira.UserId, definition = "second" }, mira.Id);

        var address = $"{Main}/avatar/{first["avatarId"]}";
        Assert.Equal("1", (await Send("PATCH", address, new { userId = mira.UserId, gender = "male", definition = definition + " " }, mira.Id)).Text);
        // Sends no definition; the read below shows that the one from the first change is still
        // there.
        await Send("PATCH", address, new { userId = mira.UserId, status = "hidden" }, mira.Id);
        Assert.Equal(400, (await Send("PATCH", address, new { userId = mira.UserId, gender = "robot" }, mira.Id)).Status);

        var read = (await Send("GET", $"{Main}/avatar?userId={mira.UserId}", token: mira.Id)).Json.AsArray();
        // The refused change left no trace, and the changed avatar still comes before the younger
        // one.
        Assert.Equal([definition + " ", "second"], read.Select(avatar => avatar!["definition"]!.ToString()));
        Assert.Equal(first["created"]!.ToString(), read[0]!["created"]!.ToString());
        Assert.Equal("""{"message":"ok"}""", (await Send("DELETE", address, token: mira.Id)).Text);
        // Asking for another user's avatars gives an empty list and no error, unlike game features
        // below, which answer 403.
        Assert.Equal("[]", (await Send("GET", $"{Main}/avatar?userId={other.UserId}", token: mira.Id)).Text);
    }

    [Fact]
    public async Task KeepsGameFeaturesPerUser()
    {
        var mira = await SignIn("+12025550101");
        var other = await SignIn("+12025550102");
        var address = $"{Main}/gameFeature?userId={mira.UserId}";
        object Feature(string id, string type, string json) => new { gameFeatureId = id, gameFeatureType = type, gameFeatureDefinitionJson = json };

        // The answer to a POST is the number of features stored, here two.
        var two = new { gameFeatures = new[] { Feature("a", "UgcStyles", "{}"), Feature("b", "UgcCustomHair", "1") } };
        Assert.Equal("2", (await Send("POST", address, two, mira.Id)).Text);
        await Send("PATCH", address, new { gameFeature = Feature("b", "UgcCustomHair", "2") }, mira.Id);
        // A PATCH with an id that is not there yet adds the feature, while the one before replaced
        // "b".
        await Send("PATCH", address, new { gameFeature = Feature("c", "UgcCustomSkin", "3") }, mira.Id);
        Assert.Equal(400, (await Send("POST", address, new { gameFeatures = new[] { Feature("d", "Other", "") } }, mira.Id)).Status);
        Assert.Equal(403, (await Send("GET", address, token: other.Id)).Status);

        // Only what was really removed is counted: "a" is one, and the unknown id adds nothing and
        // causes no error.
        Assert.Equal("1", (await Send("DELETE", address + "&gameFeatureIds=a,unknown", token: mira.Id)).Text);
        var left = (await Send("GET", address, token: mira.Id)).Json.AsArray();
        // "d" is missing because its type was refused, and "b" holds the value of the PATCH.
        Assert.Equal([("b", "2"), ("c", "3")], left.Select(f => (f!["gameFeatureId"]!.ToString(), f["gameFeatureDefinitionJson"]!.ToString())));
    }

    [Fact]
    public async Task SavesADesignTwiceUnderOneId()
    {
        var mira = await SignIn("+12025550101");
        var other = await SignIn("+12025550102");
        // Without a full asset name the service picks the id; with one, the part after the
        // underscore may decide it.
        object Design(Account by, string definition, string? fullAssetName = null) =>
            new
            {
                baseAssetName = "basic_tee_template",
                wearableDefinition = definition,
                createdBy = by.UserId,
                icon = Picture(),
                fullAssetName,
                thriftable = true,
            };

        var first = (await Send("POST", $"{Main}/wearable", Design(mira, "{ }"), mira.Id)).Json;
        var id = first["wearableId"]!.ToString();
        // The name is built from the base asset with hyphens for underscores, then an underscore
        // and the id.
        Assert.Equal($"basic-tee-template_{id}", first["fullAssetName"]!.ToString());
        await Send("PATCH", $"{Main}/wearable", new { wearables = new[] { new { wearableId = id, displayName = "Moss", description = "Warm" } } }, mira.Id);
        // Sending the full name again saves over the same design: the definition changes, while
        // the name and description set in between stay.
        var second = (await Send("POST", $"{Main}/wearable", Design(mira, "{  }", $"basic-tee-template_{id}"), mira.Id)).Json;
        Assert.Equal((id, "{  }"), (second["wearableId"]!.ToString(), second["wearableDefinition"]!.ToString()));
        Assert.Equal(("Moss", "Warm"), (second["displayName"]!.ToString(), second["description"]!.ToString()));
        // The same picture gets a new address with each save. The address comes without a scheme,
        // and the picture can be read without a token.
        Assert.NotEqual(first["iconUrl"]!.ToString(), second["iconUrl"]!.ToString());
        Assert.Equal(200, (await Send("GET", "https://" + second["iconUrl"])).Status);

        // "Outfits" is no id, so the service makes one, and the "x" gives way to the name of the
        // base asset.
        var anew = (await Send("POST", $"{Main}/wearable", Design(other, "{}", "x_Outfits"), other.Id)).Json;
        var newer = anew["wearableId"]!.ToString();
        Assert.True(Guid.TryParse(newer, out _), $"{newer} is no id of the services.");
        Assert.Equal($"basic-tee-template_{newer}", anew["fullAssetName"]!.ToString());
        // Whoever sends something new may decide on its id.
        var own = Guid.NewGuid().ToString();
        Assert.Equal(own, (await Send("POST", $"{Main}/wearable", Design(other, "{}", $"x_{own}"), other.Id)).Json["wearableId"]!.ToString());
        // Not on one of a design that is gone, as others' avatars may still wear that.
        var gone = Guid.NewGuid().ToString();
        // The avatar wears an id that no design has, which is enough for the service to refuse
        // that id with 409.
        await Send("POST", $"{Main}/avatar", new { userId = mira.UserId, definition = Wearing(gone) }, mira.Id);
        Assert.Equal(409, (await Send("POST", $"{Main}/wearable", Design(other, "{}", $"x_{gone}"), other.Id)).Status);
        // The ids are parted by encoded commas. The answer follows the order asked for, not that
        // of creation, and leaves the unknown one out.
        var read = (await Send("GET", $"{Main}/wearable/{newer}%2Cunknown%2C{id}", token: other.Id)).Json.AsArray();
        Assert.Equal([newer, id], read.Select(wearable => wearable!["wearableId"]!.ToString()));
        Assert.Equal("[]", (await Send("GET", $"{Main}/wearable/", token: other.Id)).Text);
    }
}
