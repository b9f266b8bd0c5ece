/*
 * Checks the tags for rating looks and their icons, which are kept as files under the data folder.
 * The signed-in tests have the experiment service and spoil the network or the stored copy on
 * purpose; the last class runs without that service.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Engine.Files;
using Moxaris.Social;
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Social;

public sealed class FeedTagsTests : SignedInTest
{
    [Fact]
    public void Tags_come_from_the_experiment_service_once_it_is_there()
    {
        var tags = new StatsigTagsRepository();
        var first = Run(tags.FetchAllTags());

        Assert.Equal(("dreamy", "Dreamy", 0.6f, "#B9A7FF"), (first[0].Type, first[0].DisplayName, first[0].BlendWidth, first[0].Colors![0]));
        // The same object comes back, so the second call is served from memory.
        Assert.Same(first, Run(tags.FetchAllTags()));
    }

    [Fact]
    public void A_tag_whose_icon_got_lost_has_it_the_next_time()
    {
        using var catalogue = new TagCatalogue(new TagsService(new StatsigTagsRepository(), null!, null!));
        // The inner Run waits for the list, the outer one for the icon. A failed icon must not be
        // kept, or the next Load would repeat the null.
        using (Interference.CutOff(_ => true)) Assert.Null(Run(Run(catalogue.Load())[0].Icon));
        Assert.NotNull(Run(Run(catalogue.Load())[0].Icon));
    }

    [Fact]
    public void A_damaged_copy_of_an_icon_is_fetched_anew()
    {
        var tags = new TagsService(new StatsigTagsRepository(), null!, null!);
        Assert.True(Run(TagIcons.Load(tags, "dreamy")).IsAlive);
        var copy = Assert.Single(Directory.GetFiles(Path.Combine(Folders.Data, "Tags", "Icons")));

        File.WriteAllText(copy, "no picture");
        // The damaged copy costs one failed load, which also clears it away, so the next load
        // fetches the icon again.
        Assert.False(Run(TagIcons.Load(tags, "dreamy")).IsAlive);
        Assert.True(Run(TagIcons.Load(tags, "dreamy")).IsAlive);

        File.Delete(copy);
        // A folder that isn't empty now stands in the file's place; deleting it as a file would
        // fail.
        Directory.CreateDirectory(Path.Combine(copy, "lost"));
        Assert.False(Run(TagIcons.Load(tags, "dreamy")).IsAlive);
        Assert.True(Run(TagIcons.Load(tags, "dreamy")).IsAlive);
    }
}

public sealed class MissingFeedTagsTests : AppTest
{
    [Fact]
    public void Without_the_service_there_are_none_and_it_is_told()
    {
        Assert.Empty(Run(new StatsigTagsRepository().FetchAllTags()));
        Assert.Equal("Error  StatsigTagsRepository failed to fetch data ", Reports[^1]);
    }
}
