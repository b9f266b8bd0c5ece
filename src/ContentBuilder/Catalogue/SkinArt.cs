/*
 * Makes the make-up and the tattoos and adds both to the part and the rows. For make-up,
 * MakeMakeup paints a map for each design and then an icon, for which Wear blends that map into
 * the skin of a face. Tattoos need no face: the same drawing is made once as map and once as icon.
 * Painting runs in parallel with the order kept, and adding happens in the loops of AddTo.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Pictures;
using Moxaris.ContentBuilder.Pictures.Makeup;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>Make-up and tattoos.</summary>
internal static class SkinArt
{
    private const int TattooSize = 512, IconSize = 256;

    /// <summary>Each kind with the part of the face that its icons show, the size of its maps, and its designs.</summary>
    private static readonly (string Area, int Size, Func<MakeupTemplate> Make, (string Id, string Name, Action<SKCanvas> Draw)[] Designs)[] makeup =
    [
        ("cheeks", 2048, () => new StickersTemplate(), Stickers.All),
        ("lips", 1024, () => new LipstickTemplate(), Lipsticks.All),
        ("cheeks", 1024, () => new FrecklesTemplate(), Freckles.All),
        ("temples", 2048, () => new FaceGemsTemplate(), FaceGems.All),
        ("eye", 1024, () => new EyeshadowTemplate(), Eyeshadows.All),
        ("cheeks", 512, () => new BlushTemplate(), Blushes.All),
    ];

    public static void AddTo(ContentPart part, ContentRows rows, BodyMesh body, CharacterPackage species)
    {
        // The query is lazy, so the painting starts with this loop and not with the call.
        foreach (var (template, name) in MakeMakeup(body, species))
        {
            part.Add(template, MakeupKind.Of(template.Category).Name);
            rows.AddMakeup(template.Name, "Makeup", name, template.Category);
        }
        foreach (var tattoo in Tattoos.All.AsParallel().AsOrdered().Select((design, i) => new TattooTemplate
        {
            Name = $"tattoo-{i + 1:0000}-{design.Name}",
            Order = i + 1,
            Map = Drawing.Draw($"tattoo-{i + 1:0000}-{design.Name}_map", TattooSize, design.Draw),
            Icon = Drawing.Draw($"tattoo-{i + 1:0000}-{design.Name}_icon", IconSize, design.Draw),
        }))
        {
            part.Add(tattoo, "tattoo");
            // Takes what follows the last hyphen: "tattoo-0001-paperPlane" gives "Paper plane". A
            // design name with a hyphen of its own would lose its first part.
            rows.AddTattoo(tattoo.Name, ContentRows.ReadableName(tattoo.Name.Split('-')[^1]));
        }
    }

    private static IEnumerable<(MakeupTemplate Template, string Name)> MakeMakeup(BodyMesh body, CharacterPackage species)
    {
        var face = new FacePictures(body);
        // The index is taken within the designs of one kind, so names and Order begin at 1 for
        // each kind.
        return makeup.SelectMany(making => making.Designs.Select((design, i) => (making, design, i))).AsParallel().AsOrdered().Select(item =>
        {
            var (making, design, i) = item;
            var template = making.Make();
            var kind = MakeupKind.Of(template.Category);
            var name = $"{kind.Name}-{i + 1:0000}-{design.Id}";
            // For a kind with colours to choose, the map is a mask: red, green and blue tell how
            // much of the first, second and third colour to use. Without them it holds the final
            // colours.
            var map = face.Paint(name + "_map", making.Size, isMask: kind.Colors > 0, design.Draw);
            (template.Name, template.Order, template.Map) = (name, i + 1, map);
            // Dividing by HeadSize turns a place in the body's unwrap into one on the map, which
            // covers the head's share only.
            template.Icon = Thumbnails.OfFace(species, making.Area, [], name + "_icon", (uv, skin) => Wear(skin, map, uv / Unwrap.HeadSize, kind));
            return (template, design.Name);
        });
    }

    private static Color Wear(Color skin, Texture map, Vector2 place, MakeupKind kind)
    {
        var ink = map.Sample(place.X, place.Y);
        // Bare skin keeps its own alpha; only inked places get the cover worked out below.
        if (ink.A == 0) return skin;
        // Freckles take on the depth of the skin.
        var cover = kind.Category == MakeupPresetCategory.Freckles ? 1 : float.Lerp(1, PictureColors.Makeup, ink.A);
        if (kind.Colors == 0) return Color.Lerp(skin, ink, ink.A).WithAlpha(cover);
        var (first, second, third) = Colors.FirstMakeup(kind.Category);
        // The mean of the three colours, weighted by the channels: red 1, green 1 and blue 0 give
        // half the first and half the second. The lower limit prevents a division by zero where a
        // pixel has alpha but no channel set, and such a pixel turns black.
        var mixed = (first.ToVector4() * ink.R + second.ToVector4() * ink.G + third.ToVector4() * ink.B) / MathF.Max(ink.R + ink.G + ink.B, 0.001f);
        return Color.Lerp(skin, new(mixed.X, mixed.Y, mixed.Z), ink.A).WithAlpha(cover);
    }
}
