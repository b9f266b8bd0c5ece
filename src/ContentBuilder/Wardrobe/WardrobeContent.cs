using System.Collections.Concurrent;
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
        Func<CharacterPackage[]>[] tasks =
        [
            .. Garments.Select(garment => (Func<CharacterPackage[]>)(() => garment.Make(surface))),
            .. ((Accessory[])[.. Trinkets.All, .. Bags.All]).Select(accessory => (Func<CharacterPackage[]>)(() => accessory.Make(surface))),
            .. Hairstyles.All.Select(hair => (Func<CharacterPackage[]>)(() => [hair.Make(surface)])),
            .. FacialHair.All.Select(beard => (Func<CharacterPackage[]>)(() => [beard.Make(body)])),
            .. Eyelashes.All.Select(lashes => (Func<CharacterPackage[]>)(() => [lashes.Make()])),
        ];
        // They take different times, so each thread takes one after the other.
        return Partitioner.Create(tasks, loadBalance: true).AsParallel().AsOrdered().SelectMany(make => make());
    }
}
