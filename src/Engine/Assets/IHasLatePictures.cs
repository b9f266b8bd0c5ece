using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Assets;

/// <summary>An asset with large pictures that few of its users need, such as make-up, of which lists show the icon alone.</summary>
public interface IHasLatePictures
{
    /// <summary>All others wait for <see cref="Texture.DecodeAsync"/>.</summary>
    IEnumerable<Texture?> PicturesToShow { get; }
}
