using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe.Hair;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Everything that avatars wear.</summary>
public static class WardrobeContent
{
    public static IEnumerable<CharacterPackage> Build(BodyMesh body)
    {
        var surface = new BodySurface(body);
        return ((Func<CharacterPackage[]>[])
        [
            .. ((Garment[])[.. Underwear.All, .. Tops.All, .. Bottoms.All, .. Shoes.All, .. Skirts.All]).Select(garment => (Func<CharacterPackage[]>)(() => garment.Make(surface))),
            .. Hairstyles.All.Select(hair => (Func<CharacterPackage[]>)(() => [hair.Make(surface)])),
        ]).AsParallel().AsOrdered().SelectMany(make => make());
    }
}
