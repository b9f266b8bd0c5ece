using System.Collections.Concurrent;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe.Accessories;
using Moxaris.ContentBuilder.Wardrobe.Hair;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Everything that avatars wear.</summary>
public static class WardrobeContent
{
    public static Garment[] Garments { get; } =
    [
        .. Underwear.All, .. Tops.All, .. Outerwear.All, .. Bottoms.All, .. Skirts.All, .. Shoes.All, .. Hats.All, .. Masks.All,
    ];

    /// <param name="only">Parts of the names of what is asked for; none for everything.</param>
    public static IEnumerable<CharacterPackage> Build(BodyMesh body, BodySurface surface, params string[] only)
    {
        var all = ((string Style, Func<CharacterPackage[]> Make)[])
        [
            .. Garments.Select(garment => (garment.Style, (Func<CharacterPackage[]>)(() => garment.Make(surface)))),
            .. ((Accessory[])[.. Trinkets.All, .. Bags.All]).Select(accessory => (accessory.Style, (Func<CharacterPackage[]>)(() => accessory.Make(surface)))),
            .. Hairstyles.All.Select(hair => (hair.Style, (Func<CharacterPackage[]>)(() => [hair.Make(surface)]))),
            .. FacialHair.All.Select(beard => (beard.Style, (Func<CharacterPackage[]>)(() => [beard.Make(body)]))),
            .. Eyelashes.All.Select(lashes => (lashes.Style, (Func<CharacterPackage[]>)(() => [lashes.Make()]))),
        ];
        var tasks = all.Where(one => only.Length == 0 || only.Any(one.Style.Contains)).Select(one => one.Make).ToArray();
        // They take different times, so each thread takes one after the other.
        return Partitioner.Create(tasks, loadBalance: true).AsParallel().AsOrdered().SelectMany(make => make());
    }
}
