/*
 * Fills the library that designs are made from: surfaces, patterns, and flat pictures for prints,
 * tattoos and patches. Each of the three steps paints its textures in parallel but adds them to
 * the part and the rows in a plain ordered loop. Surfaces and patterns are also grouped into
 * shelves by category, and a shelf is created when the first item of its category turns up. Names
 * contain the item's place in its source list, so inserting an item in the middle renames those
 * after it, and with the names change the addresses and guids derived from them.
 */
using Moxaris.Assets;
using Moxaris.ContentBuilder.Pictures;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>What people design clothes with: surfaces, patterns, prints, patches and pictures of tattoos.</summary>
internal static class LibraryContent
{
    /// <summary>
    /// Prints, tattoo pictures and patches are drawn at Size. Patterns keep the width and height of
    /// their own drawing, but their thumbnails have ThumbnailSize too.
    /// </summary>
    private const int Size = 512, ThumbnailSize = Size / 2;

    public static void AddTo(ContentPart part, ContentRows rows)
    {
        AddSurfaces(part, rows);
        AddPatterns(part, rows);
        AddPictures(part, rows);
    }

    private static void AddSurfaces(ContentPart part, ContentRows rows)
    {
        var library = new AddressableGroupMetadata { Name = "UgcwMaterialLibrary", displayName = "Materials" };
        // The index is that of the source list even in parallel, so the first surface is always
        // "surface-0001-" and its name in small letters.
        foreach (var (surface, texture) in SurfaceTextures.All.AsParallel().AsOrdered()
            .Select((surface, i) => (surface, SurfaceTextures.Paint($"surface-{i + 1:0000}-{surface.Name.ToLowerInvariant()}", surface.Relief, surface.At))))
        {
            part.AddTexture(texture, "ugcwmaterial");
            rows.AddSurface(texture.Name, surface.Name, surface.Category);
            // The first surface of a category opens the shelf and lends it its thumbnail. Shelves
            // thus stand in the order in which their categories first appear.
            if (library.children.Find(shelf => shelf.displayName == surface.Category) is not { } shelf)
                library.children.Add(shelf = new() { displayName = surface.Category, thumbnail = ContentPart.Reference(texture.Name) });
            shelf.assets.Add(new()
            {
                displayName = surface.Name,
                thumbnail = ContentPart.Reference(texture.Name),
                asset = ContentPart.Reference(texture.Name),
            });
        }
        // Added once, after the loop, when all shelves are filled.
        part.Add(library);
    }

    private static void AddPatterns(ContentPart part, ContentRows rows)
    {
        var shelves = new List<AddressableGroupMetadata>();
        foreach (var (pattern, texture, thumbnail) in Patterns.All.AsParallel().AsOrdered().Select((pattern, i) =>
        {
            // The drawing is laid over its ground colour: alpha 0 gives the ground, alpha 1 the
            // drawn colour, 0.5 the middle of both, and the result is opaque. Adding 0.5 samples
            // the centre of a pixel. The "is var" test always holds and only gives the sample a
            // name inside the expression.
            var (drawn, ground) = (pattern.Make($"pattern-{i + 1:0000}-{pattern.Name}"), Color.FromRgb(pattern.Ground));
            // The cloth looks as the small picture does, whatever colour it had.
            var texture = TexturePainter.Paint(drawn.Name, drawn.Width, drawn.Height, (x, y) =>
                drawn.Sample((x + 0.5f) / drawn.Width, (y + 0.5f) / drawn.Height) is var color ? Color.Lerp(ground, color, color.A).WithAlpha(1) : default);
            return (pattern, texture, Thumbnail(texture.Name, texture));
        }))
        {
            part.AddTexture(texture, "ugcwpattern");
            part.AddPicture(thumbnail);
            rows.AddPicture(texture.Name, ImageLibraryAssetType.pattern, pattern.Category, pattern.Creator);
            // Shelves are searched by this readable name, so it has to be the same text that is
            // stored as displayName below.
            var name = ContentRows.ReadableName(pattern.Category.ToString());
            if (shelves.Find(shelf => shelf.displayName == name) is not { } shelf)
                shelves.Add(shelf = new()
                {
                    Name = $"patterns-{shelves.Count + 1:0000}-{pattern.Category}",
                    displayName = name,
                    thumbnail = ContentPart.Reference(thumbnail.Name),
                });
            // Shelves are matched with the rows by address, not by a name to show.
            shelf.assets.Add(new()
            {
                displayName = texture.Name,
                thumbnail = ContentPart.Reference(thumbnail.Name),
                asset = ContentPart.Reference(texture.Name),
            });
        }
        // Here each shelf is an asset of its own, unlike the surfaces, whose shelves are children
        // of one library.
        foreach (var shelf in shelves) part.Add(shelf, "pattern");
    }

    /// <summary>Half the size.</summary>
    private static Texture Thumbnail(string name, Texture picture) =>
        // The place where four pixels meet.
        TexturePainter.Paint(name + "_thumbnail", ThumbnailSize, ThumbnailSize, (x, y) =>
            picture.Sample((x + 0.25f) / ThumbnailSize, (y + 0.25f) / ThumbnailSize));

    private static void AddPictures(ContentPart part, ContentRows rows)
    {
        // Prints are flat, a little glossy, and of one region.
        Texture flat = Plain("print_normal", 128, 128, 255, 255), gloss = Plain("print_gloss", 0, 0, 0, 90), mask = Plain("print_mask", 255, 0, 0, 0);
        // A list of functions, not of pictures: nothing is drawn until the loop below calls them,
        // which spreads the drawing over the threads. The three textures above are made once and
        // shared. Numbers in the names begin again at 1 for each of the three groups.
        var pictures = Decals.All
            .Select((design, i) => Printed<DecalTemplate>($"decal-{i + 1:0000}-{design.Name}",
                ImageLibraryAssetType.decal, ImageLibraryCategory.gnrldecal, design.Draw))
            .Concat(Tattoos.All.Select((design, i) => Printed<LibraryAssetTemplate>($"tattooPicture-{i + 1:0000}-{design.Name}",
                ImageLibraryAssetType.tattoo, ImageLibraryCategory.gnrltat, design.Draw)))
            .Concat(Patches.All.Select((patch, i) => (Func<LibraryAssetTemplate>)(() =>
            {
                // A patch gets a normal map of its own, made from the sewn picture, so the sewing
                // has to come first.
                var name = $"patch-{i + 1:0000}-{patch.Name}";
                var sewn = Patches.Sew(name + "_albedo", Size, patch);
                return Make<PatchTemplate>(name, ImageLibraryAssetType.patch, ImageLibraryCategory.gnrldecal, sewn, Patches.Relief(name + "_normal", sewn));
            })));
        // AsEnumerable leaves the parallel query before Index counts, so numbering and adding go
        // on in list order on one thread.
        foreach (var (i, picture) in pictures.AsParallel().AsOrdered().Select(make => make()).AsEnumerable().Index())
        {
            // Order runs on across the groups: with three decals and two tattoos, the first patch
            // is named "patch-0001-" and so on but has the order 6.
            picture.Order = i + 1;
            part.Add(picture);
            part.AddPicture(Thumbnail(picture.Name, picture.AlbedoTransparency!));
            // Make stored type and category as text from these same enums, so parsing them back
            // cannot meet an unknown name.
            rows.AddPicture(picture.Name, Enum.Parse<ImageLibraryAssetType>(picture.AssetType!), Enum.Parse<ImageLibraryCategory>(picture.Category!));
        }

        // Returns a function that draws when called. Only the albedo is drawn for each picture;
        // the normal map is the shared flat one.
        Func<LibraryAssetTemplate> Printed<T>(string name, ImageLibraryAssetType type,
            ImageLibraryCategory category, Action<SKCanvas> draw) where T : LibraryAssetTemplate, new() =>
            () => Make<T>(name, type, category, Drawing.Draw(name + "_albedo", Size, draw), flat);

        // Sets the four maps that all three kinds of picture have. The caller brings albedo and
        // normal map, while gloss and mask come from the enclosing method.
        T Make<T>(string name, ImageLibraryAssetType type, ImageLibraryCategory category,
            Texture albedo, Texture normal) where T : LibraryAssetTemplate, new() => new()
            {
                Name = name, AssetId = name, AssetType = type.ToString(), Category = category.ToString(),
                Maps =
            [
                new() { Type = TextureMapType.AlbedoTransparency, Texture = albedo }, new() { Type = TextureMapType.Normal, Texture = normal },
                new() { Type = TextureMapType.MetallicSmoothness, Texture = gloss }, new() { Type = TextureMapType.RgbaMask, Texture = mask },
            ],
            };
    }

    /// <summary>
    /// One value everywhere needs no more than 4 by 4 pixels. The texture is linear because its
    /// bytes are measures, not colours to be converted.
    /// </summary>
    private static Texture Plain(string name, byte red, byte green, byte blue, byte alpha) =>
        TexturePainter.Paint(name, 4, 4, (_, _) => Color.FromBytes(red, green, blue, alpha), isLinear: true);
}
