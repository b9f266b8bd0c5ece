namespace Moxaris.Stage;

/// <summary>One picture twice: before its background, and clear around the avatar. Who gets it destroys it.</summary>
public sealed record ShareMoxariExport(Texture Export, Texture TransparentExport)
{
    public List<Texture> ToTexture2DList() => [Export, TransparentExport];

    public void Destroy() => ToTexture2DList().ForEach(picture => picture.Destroy());
}

/// <summary>All pictures of somebody that can be shared. Who gets them destroys them.</summary>
public sealed record ProfileExports(Texture Profile, Texture ProfileTransparent, Texture FullBody, Texture FullBodyTransparent)
{
    public List<Texture> ToTexture2DList() => [Profile, ProfileTransparent, FullBody, FullBodyTransparent];

    public void Destroy() => ToTexture2DList().ForEach(picture => picture.Destroy());
}
