/*
 * Tries outfits on both builds through the chosen clips and prints where a lower layer or a hole
 * shows, worst first. Run sorts the names into clips and styles, Outfits combines the styles and
 * Decent adds underwear. Outfit.At finds the faults of each still, which Run groups by build, kind
 * and bone. The exit code is 2 when no outfit matches and otherwise 0, whatever faults are found.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.ContentBuilder.Wardrobe.Accessories;
using Moxaris.ContentBuilder.Wardrobe.Hair;

namespace Moxaris.ContentBuilder.Fitting;

/// <summary>Looks at clothes on both builds in every clip, and lists where something comes through them.</summary>
internal static class FitCommand
{
    /// <summary>Smaller spots are not worth a line, in square metres.</summary>
    private const float Spot = 0.3e-4f;

    /// <summary>
    /// Outfit makes shape names of these, such as refitting.male, so the spelling counts.
    /// </summary>
    private static readonly string[] builds = ["female", "male"];

    /// <param name="names">Outfits, as parts of styles joined by "+", and clips, as parts of their names. None stands for all.</param>
    public static int Run(string[] names)
    {
        var watch = Stopwatch.StartNew();
        var clips = Clips.All()
            .Concat(Manner.All.Select(manner => manner.ToClip()))
            .Concat(Idles.Variations.SelectMany(variations => variations).Concat(AnimationContent.Movements).Select(movement => movement.ToClip()))
            .ToArray();
        // A name found in any clip's name is taken for a clip and not looked up as a style, as
        // outfits come from the names left over.
        string[] wanted = [.. names.Where(name => clips.Any(clip => clip.Name.Contains(name, StringComparison.Ordinal)))];
        Still[] stills = [.. clips.Where(clip => wanted.Length == 0 || wanted.Any(name => Means(name, clip.Name))).SelectMany(clip => Still.Of(clip))];
        string[][] outfits = [.. names.Except(wanted).DefaultIfEmpty("").SelectMany(Outfits)];
        // A misspelt clip can end here too: it is looked up as a style and matches none. So the
        // message lists the clips.
        if (outfits.Length == 0)
        {
            Console.Error.WriteLine("Nothing is called so. The clips are: " + string.Join(" ", clips.Select(clip => clip.Name)));
            return 2;
        }
        var body = BodyMesh.Build();
        var surface = new BodySurface(body);
        foreach (var styles in outfits)
        {
            // At gives at most one fault per still for each thing and bone. Share and Mean divide
            // by the count of all stills: 5 of 20 with 2 cm² each give 25 % and a mean of 0.5 cm².
            // One outfit is used by several threads at once, so At must not change what they
            // share. AsOrdered lets the earliest still win among equal areas.
            var seen = (from build in builds
                        let outfit = new Outfit(body, surface, build, styles)
                        from entry in stills.AsParallel().AsOrdered().SelectMany(still => outfit.At(still).Select(fault => (still, fault)))
                        group entry by (build, entry.fault.What, entry.fault.Bone) into spot
                        let worst = spot.MaxBy(entry => entry.fault.Area)
                        where worst.fault.Area > Spot
                        orderby worst.fault.Area descending
                        select (spot.Key, worst, Share: spot.Count(entry => entry.fault.Area > Spot) / (float)stills.Length,
                            Mean: spot.Sum(entry => entry.fault.Area) / stills.Length))
                            .ToArray();
            // The means of both builds are added up, without spots whose worst moment stays within
            // the limit.
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{string.Join(" + ", styles)}: {seen.Sum(spot => spot.Mean) * 1e4f:F2} cm² in a moment"));
            foreach (var ((build, what, bone), (still, fault), share, _) in seen)
            {
                var size = string.Create(CultureInfo.InvariantCulture, $"{fault.Area * 1e4f,6:F1} cm² {fault.Depth * 1e3f,4:F0} mm");
                var moment = string.Create(CultureInfo.InvariantCulture, $"{still.Clip} {still.Time:F1} s from {fault.From}°, {share:P0} of the time");
                Console.WriteLine($"  {size}  {build,-6}  {what}, {bone}, {moment}");
            }
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"({stills.Length} moments, {watch.Elapsed.TotalSeconds:F0} s)"));
        return 0;

        // A whole name means that clip alone, though others begin with it.
        bool Means(string name, string clip) => clips.Any(known => known.Name == name) ? clip == name : clip.Contains(name, StringComparison.Ordinal);
    }

    /// <summary>Adds the underwear that the app gives to those who wear nothing else there, or only an open jacket.</summary>
    private static string[] Decent(string[] styles)
    {
        return [
            .. styles,
            .. Missing("underwearBottom-0001-boxers", "underwearBottom", "pants", "shorts", "skirt", "dress"),
            .. Missing("underwearTop-0002-tankTop", "underwearTop", "shirt", "hoodie", "jacket", "dress"),
        ];

        // Only a closed garment replaces underwear, so an open jacket alone still gets the tank
        // top. The beginning of the name is tested first, because Single throws for bags and hair,
        // which are no garments.
        string[] Missing(string underwear, params string[] instead) =>
            styles.Any(style => instead.Any(style.StartsWith) && WardrobeContent.Garments.Single(garment => garment.Style == style).Collision.IsClosed)
                ? []
                : [underwear];
    }

    /// <summary>Every garment with such a name, each with all others that are named beside it.</summary>
    private static IEnumerable<string[]> Outfits(string name)
    {
        string[] all =
        [
            .. WardrobeContent.Garments.Select(garment => garment.Style),
            .. Bags.All.Concat(Trinkets.All).Select(accessory => accessory.Style),
            .. Hairstyles.All.Select(hair => hair.Style),
        ];
        // Starts from one empty outfit and extends it by each match of each part: 2 shirts and 3
        // trousers make 6 outfits. A part that matches nothing leaves none.
        return name.Split('+').Select(part => all.Where(style => style.Contains(part, StringComparison.Ordinal)).ToArray())
            .Aggregate((IEnumerable<string[]>)[[]], (outfits, styles) => outfits.SelectMany(outfit => styles.Select(style => (string[])[.. outfit, style])))
            .Select(Decent);
    }
}
