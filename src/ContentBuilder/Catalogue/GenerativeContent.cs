/*
 * Builds the templates of custom wearables in two passes. The first makes the designs and paints
 * their pictures in parallel. The second runs in order on one thread and hands elements, pictures,
 * templates and rows to the part and the tables. Between them DesignsBelow is built from the whole
 * wardrobe and the slots of all the designs made, which is why the first pass must be finished
 * before any template is put together.
 */
using Moxaris.Characters;
using Moxaris.ContentBuilder.Templates;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>The templates of custom wearables and their elements.</summary>
internal static class GenerativeContent
{
    /// <param name="wardrobe">All that is ready to wear. It learns what it hides of designs.</param>
    public static void AddTo(ContentPart part, ContentRows rows, BodySurface body, CharacterPackage[] wardrobe, string[] only)
    {
        // An empty filter takes all templates; otherwise one is kept if its id contains any of the
        // given texts, with case respected.
        var templates = TemplateContent.All.Where(template => only.Length == 0 || only.Any(template.AssetId.Contains)).ToArray();
        // AsOrdered keeps the results in the order of the templates, so the rows get the same
        // order_ values however the threads run.
        var made = templates.AsParallel().AsOrdered().Select(template =>
        {
            // The icon shows the first element of each split worn together, while the pictures
            // show each element alone. All templates together make up 0.14 of the progress.
            var (splits, hides) = template.Make(body);
            return Progress.After((template, splits, hides,
                Icon: Thumbnails.OfDesign([.. splits.Select(elements => elements[0])], template.Kind, template.AssetId + "_icon"),
                Pictures: splits.SelectMany(elements => elements)
                    .Select(element => Thumbnails.OfDesign([element], template.Kind, element.Name + "_thumbnail"))
                    .ToArray()), 0.14 / templates.Length);
        }).ToArray();
        var below = new DesignsBelow(wardrobe, made.SelectMany(
            one => one.splits.SelectMany(elements => elements).SelectMany(element => element.Slots).Select(slot => (one.template.Garment, slot))));
        // Changes the recipes of the caller's packages in place, so whoever reads Hides earlier
        // gets the lists without this addition.
        foreach (var recipe in wardrobe.Select(package => package.Recipe).OfType<WardrobeRecipe>()) recipe.Hides = below.Add(recipe.Hides);
        foreach (var (template, splits, hides, icon, pictures) in made)
        {
            // Zip pairs by position. It holds because the pictures were made from the same
            // flattening of the splits.
            foreach (var (element, picture) in splits.SelectMany(elements => elements).Zip(pictures))
            {
                part.Add(element, nameof(ElementContainer), "elementcontainer");
                part.AddPicture(picture, element.Name, "thumbnail", "unified");
            }
            var collision = template.Garment.Collision;
            // ElementsPerSplit gives only lengths: splits of three and two elements become 3 and
            // 2. The two modes are parsed from text regardless of case, and an unknown name
            // throws.
            var asset = new UgcTemplate
            {
                Name = UgcTemplate.AddressOf(template.AssetId),
                AssetId = template.AssetId,
                Slot = template.Kind.Slot.ToString(),
                Subcategory = template.Kind.Name.ToString(),
                Icon = icon,
                Tags = [template.Kind.Name.ToString()],
                IsLockAvailable = template.HasLock,
                ElementsPerSplit = [.. splits.Select(elements => elements.Length)],
                MeshHideAssets = [.. below.Add(hides)],
                CollisionData = new()
                {
                    Layer = collision.Layer,
                    Type = collision.IsClosed ? CollisionType.closed : CollisionType.open,
                    Mode = Enum.Parse<CollisionMode>(collision.Mode, ignoreCase: true),
                    HatMode = Enum.Parse<HatHairBehavior>(collision.HatMode, ignoreCase: true),
                },
            };
            part.Add(asset);
            rows.AddTemplate(asset.Name, template.Name, template.Kind.Name.ToString(), asset.IsBasic(), template.Parent);
        }
        part.AddSetups([Shader.Get("Custom/Regions")]);
    }
}
