/*
 * Adds the body with all that belongs to it, then the ready-made wearables, and returns both for
 * later steps. The species is built first, because the icons of faces, make-up and hair are
 * pictures of it. AddFaces turns the shapes of the face into one asset each and then groups them
 * into presets. The names of these shapes carry meaning: the text before the underscore is the
 * part of the face, and the rest is the preset.
 */
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Species;
using Moxaris.ContentBuilder.Species.Dolls;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>The body, its faces and colours, and everything that it wears.</summary>
internal static class StaticContent
{
    /// <returns>The body, and all that it can wear.</returns>
    public static CharacterPackage[] AddTo(ContentPart part, ContentRows rows, BodyMesh body, BodySurface surface, string[] only)
    {
        var species = UnifiedSpecies.Build(body);
        part.Add(species, nameof(BodyTypeContainer), "unified", "race", "gen6");
        foreach (var vector in body.Refitting) part.Add(Points(vector), "utilityvector", "gen6");
        AddFaces(species, part, rows);
        Colors.AddTo(part, rows);
        SkinArt.AddTo(part, rows, body, species);
        DollSpecies.AddTo(part);

        // ToArray builds the wearables once; they are gone through several times below.
        var wearables = WardrobeContent.Build(body, surface, only).ToArray();
        // The pictures keep the order of the wearables, which the Zip below relies on. Together
        // they make up 0.12 of the progress.
        var pictures = wearables.AsParallel().AsOrdered()
            .Select(wearable => Progress.After(PictureOf(wearable, species, wearable.Name + "_thumbnail"), 0.12 / wearables.Length)).ToArray();
        foreach (var (wearable, picture) in wearables.Zip(pictures))
        {
            part.Add(wearable, nameof(AssetContainer), "unified");
            part.AddPicture(picture, wearable.Name, "thumbnail", "unified");
            // A wearable needs an entry in Names and a "subcategory" among its facts.
            rows.AddWearable(wearable.Name, WardrobeContent.Names[wearable.Name], wearable.Facts["subcategory"]);
        }
        part.AddSetups(wearables.SelectMany(wearable => wearable.Materials).Select(material => material.Template.Shader));
        // The body comes first, followed by the wearables in the order they were built.
        return [species, .. wearables];
    }

    /// <summary>
    /// Hair and facial hair are pictured with the species, other wearables without it.
    /// </summary>
    private static Texture PictureOf(CharacterPackage wearable, CharacterPackage species, string name) =>
        WearableKind.Of(wearable.Name).Slot is WardrobeSlot.hair or WardrobeSlot.facialHair
            ? Thumbnails.OfHair(wearable, species, name)
            : Thumbnails.OfWearable(wearable, name);

    private static void AddFaces(CharacterPackage species, ContentPart part, ContentRows rows)
    {
        var names = Faces.Shapes.Select(shape => shape.Name).ToArray();
        // For an id such as "nose_Quill" the icon looks at the "nose" and applies this one shape.
        // Pictures are made in parallel, and Order counts from 1 over all parts of the face
        // together.
        var shapes = names.AsParallel()
            .AsOrdered()
            .Select((id, i) => (Id: id, Type: TypeOf(id), Icon: Thumbnails.OfFace(species, id.Split('_')[0], [id], "FaceShapeIcon_" + id), Order: i + 1))
            .ToArray();
        foreach (var (id, type, icon, order) in shapes)
        {
            // The asset applies its shape at full strength. The tag depends only on whether the id
            // contains "Quill", with case respected.
            var data = new BlendShapeDataContainer
            {
                Name = "BlendShapeContainer_" + id, Order = order, Type = type, UnifiedIcon = icon, BlendShapeIdentifier = id,
                Tag = id.Contains("Quill", StringComparison.Ordinal) ? BlendShapeTag.Quill : BlendShapeTag.Gen4, DNA = [new() { Name = id, Value = 1 }],
            };
            part.Add(data, "faceshape", "gen6");
            rows.AddFeature(data.Name, "FaceBlendShape", Faces.NameOf(id), type.ToString(), isForThisBody: true);
        }
        // A preset is what follows the part of the face, underscore included: "nose_Quill" and
        // "eyes_Quill" both give "_Quill", which Distinct leaves once. An id without an underscore
        // throws.
        foreach (var (face, i) in names.Select(id => id[id.IndexOf('_')..]).Distinct().Select((face, i) => (face, i)))
        {
            // Applies all shapes with this ending at once, so the icon shows the whole face. The
            // ending brings its own underscore, as in "FacePresetIcon_Quill".
            var icon = Thumbnails.OfFace(species, "face", [.. names.Where(id => id.EndsWith(face, StringComparison.Ordinal))], "FacePresetIcon" + face);
            part.Add(new BlendshapeDataFacePresetContainer
            {
                Name = "FacePreset" + face,
                Order = i + 1,
                UnifiedIcon = icon,
                FacePresetIdentifier = face,
            }, "facepreset", "gen6");
            // No subcategory is given, so the row says "None": a preset belongs to no single part
            // of the face.
            rows.AddFeature("FacePreset" + face, "FacePreset", Faces.NameOf("face" + face), isForThisBody: true);
        }
    }

    /// <summary>
    /// "nose_Quill" is parsed as "nose", regardless of case. A part that BlendShapeType does not
    /// know throws, so a new one has to be added there first.
    /// </summary>
    private static BlendShapeType TypeOf(string id) => Enum.Parse<BlendShapeType>(id[..id.IndexOf('_')], ignoreCase: true);

    /// <summary>
    /// Each mesh gets a single region, wholeTarget, which holds all its points. Its name must be
    /// one of UtilMeshName, or parsing throws.
    /// </summary>
    private static UtilityVectorContainer Points(RefittingPoints points) => new()
    {
        Name = $"gen6Unified_{points.Vector}_UtilityVectorContainer",
        VectorName = points.Vector,
        Version = RefittingPoints.Version,
        UtilMeshes = [.. points.Meshes.Select(mesh => new UtilMesh
        {
            UtilityMesh = Enum.Parse<UtilMeshName>(mesh.Mesh),
            UMeshRegions = [new() { Region = Region.wholeTarget, UniquePoints = mesh.Points }],
        })],
    };
}
