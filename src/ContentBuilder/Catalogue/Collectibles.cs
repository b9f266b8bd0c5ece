/*
 * Holds two fixed lists of wearables by id: those that are sold, and those that are earned, each
 * of the latter with the text that describes it.
 */
namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>Wearables that only those have who bought or earned them.</summary>
internal static class Collectibles
{
    /// <summary>
    /// Ids alone, while the earned ones carry a text; no id stands in both lists.
    /// </summary>
    public static string[] Sold { get; } = ["jacket-0001-biker_skin0002", "hat-0001-cap_skin0002"];

    /// <summary>For rating looks, the first ones soonest.</summary>
    public static (string Id, string Description)[] Earned { get; } =
    [
        ("glasses-0002-shades_skin0002", "The world looks better through pink glass."),
        ("shoes-0001-sneakers_skin0003", "Gold from toe to heel, for those with an eye for looks."),
        ("bag-0001-backpack_skin0003", "Soft lilac and golden buckles. It fits all that you love."),
        ("dress-0001-summer_skin0003", "Flowers that only open at night."),
        ("mask-0002-party_skin0002", "Black and gold, as worn by champions."),
        ("jacket-0003-puffer_skin0003", "As bright as the moon and as warm as a bed."),
    ];
}
