using Moxaris.Social;
using Tag = Moxaris.UI.Tag;

namespace Moxaris.SocialFeeds;

/// <param name="Icon">Null when it can't be had now.</param>
public sealed record KnownTag(TagData Data, Task<Sprite?> Icon)
{
    /// <summary>The chip may be there before its icon.</summary>
    public async Task ShowIcon(Tag chip)
    {
        if (await Icon is { } icon && chip.IsAlive()) chip.SetIconTexture(icon);
    }
}

/// <summary>All kinds of tags, loaded once for all cards and lists.</summary>
public sealed class TagCatalogue(ITagsService service) : IDisposable
{
    private readonly KeptPictures<Sprite> icons = new(most: 100);

    /// <summary>Empty when they can't be had. The next call asks again for them, and for each icon that is missing.</summary>
    public async Task<IReadOnlyList<KnownTag>> Load() =>
        [.. (await service.FetchAllTags()).Select(tag => new KnownTag(tag, icons.Get(tag.Type!, () => TagIcons.Load(service, tag.Type))))];

    public void Dispose() => icons.Dispose();
}
