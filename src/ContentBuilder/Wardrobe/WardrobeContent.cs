using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Everything that avatars wear.</summary>
public static class WardrobeContent
{
    public static IEnumerable<CharacterPackage> Build(BodyMesh body)
    {
        var surface = new BodySurface(body);
        return ((Garment[])[.. Underwear.All, .. Tops.All, .. Bottoms.All, .. Shoes.All]).AsParallel().AsOrdered().SelectMany(garment => garment.Make(surface));
    }
}
