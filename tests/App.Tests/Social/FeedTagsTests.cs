using Moxaris.App.Tests.Accounts;
using Moxaris.Social;

namespace Moxaris.App.Tests.Social;

public sealed class FeedTagsTests : SignedInTest
{
    [Fact]
    public void Tags_come_from_the_experiment_service_once_it_is_there()
    {
        var tags = new StatsigTagsRepository();
        var first = Run(tags.FetchAllTags());

        Assert.Equal(("dreamy", "Dreamy", 0.6f, "#B9A7FF"), (first[0].Type, first[0].DisplayName, first[0].BlendWidth, first[0].Colors![0]));
        Assert.Same(first, Run(tags.FetchAllTags()));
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
