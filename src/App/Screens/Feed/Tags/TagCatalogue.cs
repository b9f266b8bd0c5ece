using Moxaris.Social;

namespace Moxaris.SocialFeeds;

/// <summary>A kind of tag with its icon.</summary>
public sealed record KnownTag(TagData Data, Sprite? Icon);

/// <summary>All kinds of tags, loaded once for all cards and lists.</summary>
public sealed class TagCatalogue(ITagsService service) : IDisposable
{
    private readonly List<Ref<Sprite>> icons = [];
    private Task<IReadOnlyList<KnownTag>>? loading;

    /// <summary>Empty when they can't be had; the next call asks again.</summary>
    public Task<IReadOnlyList<KnownTag>> Load() =>
        loading is { IsFaulted: false } and not { IsCompletedSuccessfully: true, Result.Count: 0 } ? loading : loading = LoadAll();

    public void Dispose() => icons.ForEach(icon => icon.Dispose());

    private async Task<IReadOnlyList<KnownTag>> LoadAll()
    {
        var all = await service.FetchAllTags();
        var loaded = await Task.WhenAll(all.Select(tag => TagIcons.Load(service, tag.Type)));
        icons.AddRange(loaded);
        return [.. all.Zip(loaded, (tag, icon) => new KnownTag(tag, icon.Item))];
    }
}
