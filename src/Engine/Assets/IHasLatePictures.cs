using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Assets;

/// <summary>
/// An asset with large pictures that few of its users need, such as make-up, of which lists show the icon alone. They are decoded when their
/// pixels are first needed, which holds up the frame; so whoever shows them waits for <see cref="DecodeAsync"/> before.
/// </summary>
public interface IHasLatePictures
{
    IEnumerable<Texture?> LatePictures { get; }

    Task DecodeAsync() => Task.WhenAll(LatePictures.OfType<Texture>().Select(picture => picture.DecodeAsync()));
}
