/*
 * Gathers garments, accessories, hair, beards and lashes into one list of designs, from which both
 * the readable names and the packages come. Garments has to be set before the list, and the list
 * before Names. The list holds just functions, so nothing is made until the result of Build is
 * enumerated. Several threads then share the same body and surface, which Make must leave
 * unchanged.
 */
using System.Collections.Concurrent;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Catalogue;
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

    private static readonly Design[] all =
    [
        .. Garments.Select(garment => new Design(garment.Style, garment.Name,
            [.. garment.Colors.Select(color => color.Name)], (_, body) => garment.Make(body))),
        .. ((Accessory[])[.. Trinkets.All, .. Bags.All])
            .Select(thing => new Design(thing.Style, thing.Name, [.. thing.Colors.Select(color => color.Name)], (_, body) => thing.Make(body))),
        .. Hairstyles.All.Select(hair => new Design(hair.Style, hair.Name, [], (_, body) => [hair.Make(body)])),
        .. FacialHair.All.Select(beard => new Design(beard.Style, beard.Name, [], (body, _) => [beard.Make(body)])),
        .. Eyelashes.All.Select(lashes => new Design(lashes.Style, lashes.Name, [], (_, _) => [lashes.Make()])),
    ];

    /// <summary>What people read, such as "Zip hoodie, slate", by id.</summary>
    public static IReadOnlyDictionary<string, string> Names { get; } =
        all.SelectMany(design => design.Names).ToDictionary(thing => thing.Id, thing => thing.Name);

    /// <param name="only">Parts of the names of what is asked for; none for everything.</param>
    public static IEnumerable<CharacterPackage> Build(BodyMesh body, BodySurface surface, params string[] only)
    {
        // Matches parts of Style, not of the displayed name, and minds upper and lower case.
        // AsOrdered returns packages in the order of the list, whichever is done first. The shares
        // of progress add up to 0.6.
        var designs = all.Where(design => only.Length == 0 || only.Any(design.Style.Contains)).ToArray();
        // They take different times, so each thread takes one after the other.
        return Partitioner.Create(designs, loadBalance: true).AsParallel().AsOrdered().SelectMany(
            design => Progress.After(design.Make(body, surface), 0.6 / designs.Length));
    }

    private sealed record Design(string Style, string Name, string[] Colors, Func<BodyMesh, BodySurface, CharacterPackage[]> Make)
    {
        /// <summary>
        /// The T-shirt's first colour gives "shirt-0001-tee_skin0000" and "T-shirt, oat". Numbers
        /// are positions in Colors, so a colour inserted in between shifts the ids after it. Equal
        /// ids would make ToDictionary throw.
        /// </summary>
        public IEnumerable<(string Id, string Name)> Names => Colors is []
            ? [($"{Style}_{Wearable.Variant(0)}", Name)]
            : Colors.Select((color, i) => ($"{Style}_{Wearable.Variant(i)}", $"{Name}, {color}"));
    }
}
