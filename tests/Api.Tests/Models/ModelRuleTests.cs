/*
 * Checks the rules that the models share on a few hand-picked examples: the text of ToString, the
 * layout of ToJson, equality with its hash codes, and members that may not be missing. The models
 * are built straight through their constructors, so no table, client or network takes part.
 * Expected texts are spelled out whole, so a change in member order or indentation fails here.
 */
using Moxaris.Services.Model;

namespace Moxaris.Api.Tests.Models;

public class ModelRuleTests
{
    [Fact]
    public void Texts_list_the_members_in_order()
    {
        Assert.Equal("class Error {\n  Message: m\n}\n", new Error("m").ToString());
        Assert.Equal(
            "class FeedLook {\n  LookId: a\n  AnimationId: \n  DollDefinition: \n  SceneId: \n  AvatarDefinition: \n  Thumbnail: \n  VideoClip: \n  "
                + "Status: Draft\n}\n",
            new FeedLook("a").ToString());
        // The derived model prints its base as a nested block with two more spaces on each line.
        // The base's closing line break is indented too, which leaves the line of two spaces. 1.50
        // keeps its last zero because a decimal remembers its scale.
        Assert.Equal(
            "class AllOfActivityResponseFollowingActivityItems {\n  class FollowActivityResponse {\n    FolloweeId: a\n    FollowerId: \n"
                + "    Created: 1.50\n    FollowerUsername: \n  }\n  \n}\n",
            new AllOfActivityResponseFollowingActivityItems("a", created: 1.50m).ToString());
        Assert.Equal("{\n  \"status\": \"pending\",\n  \"inviteId\": \"i\"\n}",
            new InviteUserResponse("i", status: InviteUserResponse.StatusEnum.Pending).ToJson().ReplaceLineEndings("\n"));
    }

    [Fact]
    public void Equality_is_by_value_and_order()
    {
        // With no member set the hash is this fixed number, so unset members may not change it.
        Assert.Equal(41, new LookUpdate().GetHashCode());
        Same(new FeedTag("FIRE", 2), new FeedTag("FIRE", 2.0m));
        Same(new UserStatsResponse([new("a"), new("b")]), new UserStatsResponse([new("a"), new("b")]));
        Assert.NotEqual(new UserStatsResponse([new("a"), new("b")]), new UserStatsResponse([new("b"), new("a")]));
        // Unset differs from zero, and in the next line an empty list differs from no list.
        Assert.NotEqual(new FeedTag("FIRE"), new FeedTag("FIRE", 0));
        Assert.NotEqual(new ClosetItemResponse([]), new ClosetItemResponse());
        Assert.False(new LookUpdate().Equals(new LookCreate("", sceneId: "", avatarDefinition: "")));

        // A derived model is a contact, but a contact is no derived model.
        Assert.True(new UserContact("u").Equals(new AllOfUserContactResponseContactsItems("u")));
        Assert.False(new AllOfUserContactResponseContactsItems("u").Equals(new UserContact("u")));
        // Even two empty ones differ, so this type must not be compared by value.
        Assert.False(new LogList().Equals(new LogList()));

        static void Same<T>(T one, T other)
        {
            Assert.True(one!.Equals(other));
            Assert.Equal(one.GetHashCode(), other!.GetHashCode());
        }
    }

    [Fact]
    public void What_cannot_be_absent_is_left_out_while_unset()
    {
        // The default of the enumeration is 0, which none of its texts stands for, so it counts as
        // unset.
        Assert.DoesNotContain("gameFeatureType", new GameFeature("", default, "").ToJson());
        Assert.Equal(
            "gameFeatureId is a required property for GameFeature and cannot be null",
            Assert.Throws<InvalidDataException>(() => new GameFeature()).Message);
    }
}
