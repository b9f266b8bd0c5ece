using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.Social;

/// <summary>How a kind of tag is shown.</summary>
[Stored("tag")]
public sealed class TagData
{
    [JsonProperty("tagType")] public string? Type;

    /// <summary>The first two make its gradient.</summary>
    [JsonProperty("colors")] public List<string>? Colors;

    [JsonProperty("blendWidth")] public float BlendWidth;
    [JsonProperty("displayName")] public string? DisplayName;
    [JsonProperty("description")] public string? Description;
    [JsonProperty("url")] public string? Url;
}

public interface ITagsRepository
{
    Task<List<TagData>> FetchAllTags();
}

/// <summary>The tags that the experiment service lists.</summary>
public sealed class StatsigTagsRepository : ITagsRepository
{
    private List<TagData> cachedAllTags = [];

    /// <summary>Empty when they can't be had; the next call asks again.</summary>
    public Task<List<TagData>> FetchAllTags()
    {
        if (cachedAllTags.Count > 0) return Task.FromResult(cachedAllTags);
        cachedAllTags = [];
        try
        {
            cachedAllTags.AddRange(DynamicConfigResolver.GetDynamicConfig<List<TagData>>("feed_tags_list", "tags"));
        }
        catch (Exception)
        {
            CrashReporter.LogError(" StatsigTagsRepository failed to fetch data ");
        }
        return Task.FromResult(cachedAllTags);
    }
}
