using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe.Accessories;
using Moxaris.ContentBuilder.Wardrobe.Hair;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Everything that avatars wear.</summary>
public static class WardrobeContent
{
    public static Garment[] Garments { get; } = [.. Underwear.All, .. Tops.All, .. Outerwear.All, .. Bottoms.All, .. Skirts.All, .. Shoes.All, .. Hats.All, .. Masks.All];

    public static IEnumerable<CharacterPackage> Build(BodyMesh body)
    {
        var surface = new BodySurface(body);
        return Garments.Select(garment => (Func<CharacterPackage[]>)(() => garment.Make(surface)))
            .Concat(((Accessory[])[.. Trinkets.All, .. Bags.All]).Select(trinket => (Func<CharacterPackage[]>)(() => trinket.Make(surface))))
            .Concat(Hairstyles.All.Select(hair => (Func<CharacterPackage[]>)(() => [hair.Make(surface)])))
            .Concat(FacialHair.All.Select(beard => (Func<CharacterPackage[]>)(() => [beard.Make(body)])))
            .AsParallel().AsOrdered().SelectMany(make => make());
    }
}
