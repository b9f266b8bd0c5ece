/*
 * Tests that undo and redo restore a design exactly, through a long random series of edits to a
 * jacket worn by an avatar. The constructor registers the services, dresses the avatar, starts the
 * preview and opens an empty design on a template. The test then makes, undoes and redoes commands
 * by chance, and after each step compares Now with the state noted for that point. Now needs the
 * running preview, because it looks at both the document and the materials on the avatar.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.App.Tests.CustomWearables;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Randomizer;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Utils.UndoRedo;
using Color = Moxaris.Engine.Maths.Color;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody designs a jacket on an avatar, changes one thing and another, and takes things back.</summary>
public sealed class DesignHistoryTests : ContentTest
{
    /// <summary>
    /// Also the size of the history. With room for all changes none is dropped, and the walk can
    /// end at the very beginning.
    /// </summary>
    private const int Changes = 200;

    /// <summary>
    /// A fixed seed, as for Dice below, makes each run take the same steps, so that a failure can
    /// be repeated.
    /// </summary>
    private readonly Random random = new(26);
    private readonly UndoRedoService<ICommand> history = new(Changes);
    private readonly UnifiedMoxariController person;

    public DesignHistoryTests()
    {
        Dice.Random = new(26);
        var templates = new UgcTemplateDataService(assets);
        var elements = new UgcElementLoader(assets, templates);
        var textures = new SlowTextures();
        var libraries = new TestLibraries();
        libraries.Load(["knit", "denim"], ["dots", "stripes"]);
        // Later lines ask for these services: the wearable service takes the material builder
        // registered just before it, so the order matters.
        ServiceManager.RegisterSelf<IUgcTemplateDataService>(templates);
        ServiceManager.RegisterSelf<IStyleAssetsService>(libraries);
        ServiceManager.RegisterSelf<ITemplateService>(new TemplateService(templates, libraries));
        ServiceManager.RegisterSelf<IAssetLoader<UgcElementAsset>>(elements);
        ServiceManager.RegisterSelf<IAssetLoader<UgcTemplateAsset>>(new UgcTemplateLoader(assets, templates));
        ServiceManager.RegisterSelf<IPluroMaterialBuilder>(new PluroMaterialBuilder(elements, textures, textures, textures));
        ServiceManager.RegisterSelf<ICustomWearableService>(
            ServiceManager.Make<CustomWearableService>(new WearableRenderer(elements, ServiceManager.Need<IPluroMaterialBuilder>()), assets));
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified, Outfits = [["pants-0001-jeans_skin0000"]] };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        person = Make(definition);
        // Must run before Now is first called, which applies the design through this preview.
        Run(CustomizationContext.StartPreviewWearableRender(person, person.Outfit!));
        var template = Run(UgcWearableTemplateFactory.GetWearableTemplateAsync("jacket-0001"))!;
        var design = new Wearable();
        ((ITemplateValidator)ServiceManager.Need<ITemplateService>()).ValidateWearable(design, template, validateSubModels: true);
        Design.Open(design, template, null);
    }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    [Fact]
    public void Each_moment_comes_back_as_it_was()
    {
        // The state at index i is the one after i commands, with the untouched design at 0. "at"
        // is the index where the design stands now.
        List<(int Document, string Worn)> moments = [Now()];
        var (at, changes) = (0, 0);
        // Goes on until all changes are made and all of them are taken back.
        while (changes < Changes || at > 0)
        {
            // After the last one all are undone.
            var draw = changes == Changes ? 0 : random.Next(10);
            // Three draws in ten undo and one redoes. If there is nothing to take back or repeat,
            // the draw falls through and makes a new change.
            if (draw < 3 && history.Undo() is { } undone)
            {
                Run(undone.UndoAsync(default));
                at--;
            }
            else if (draw == 3 && history.Redo() is { } redone)
            {
                Run(redone.ExecuteAsync(default));
                at++;
            }
            else
            {
                // The selection is moved before the command is made, which reads it. Moves aren't
                // put into the history, so an undo may run while another split is selected.
                Move();
                var command = Change();
                // The history only keeps commands and hands them out. Running them, the first time
                // as well as for undo and redo, is done here.
                Run(command.ExecuteAsync(default));
                history.RegisterUndo(command);
                changes++;
                // A new change ends what could be redone, so the states after this point go. At 3
                // with 6 states, those at 4 and 5 are removed and the new one becomes 4.
                moments.RemoveRange(at + 1, moments.Count - at - 1);
                moments.Add(Now());
                at++;
            }
            // Checked after each step, not just at the end, so a failure shows at the command that
            // caused it.
            Assert.Equal(moments[at], Now());
        }
        Assert.Empty(Problems);
    }

    private void Move()
    {
        Design.CurrentSplitIndex = random.Next(Design.Template!.SplitTemplates.Count);
        Design.CurrentRegionIndex = random.Next(3);
    }

    /// <summary>
    /// Draws one of seven numbers. Two of them change the split, which makes that twice as likely
    /// as any other edit.
    /// </summary>
    private ICommand Change() => random.Next(7) switch
    {
        0 or 1 => new UgcEditingSplitCommand(Design, Design.CurrentSplitIndex, random.Next(2)),
        2 => new UgcEditingStyleCommand(Design, new Color(random.NextSingle(), random.NextSingle(), random.NextSingle())),
        3 => new UgcEditingSurfaceTextureCommand(Design, random.Next(2) == 0 ? "knit" : "denim"),
        4 => new UgcEditingStyleCommand(Design, new Pattern { TextureId = random.Next(2) == 0 ? "dots" : "stripes", Scale = random.Next(1, 30) }, null),
        5 => new UgcEditingProjectedTexturesCommand(Design, random.Next(2) == 0 ? null : [new() { ProjectionId = $"picture {random.Next(9)}" }]),
        _ => new UgcEditingRandomizeCommand(Design),
    };

    /// <summary>The document, and what one sees of it on the avatar.</summary>
    private (int Document, string Worn) Now()
    {
        // The avatar shows the design only once it is applied. Without this the materials would
        // still tell the previous state.
        Run(CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(Design.Wearable));
        // Only materials with this property are compared. Sorting them by name keeps a different
        // order after a rebuild from counting as a change.
        var cloth = person.Moxari.Renderer!.SharedMaterials.Where(material => material!.HasProperty("_RGBAMask"))
            .OrderBy(material => material!.Name, StringComparer.Ordinal);
        // The hash finds a document that wasn't restored, the text an avatar that doesn't follow
        // it. Textures are compared by name, and a missing one counts as empty text.
        return (Design.Wearable!.ComputeHash(),
            string.Join('\n', cloth.Select(material => $"{material!.Name} {material.GetTexture("_DecalAlbedoTransparency")?.Name} "
                + string.Join(' ', Enumerable.Range(1, 4).Select(i => $"{material.GetColor($"_Area{i}Color")} "
                    + $"{material.GetTexture($"_Area{i}PatternTexture")?.Name} {material.GetTexture($"_Area{i}Material")?.Name}")))));
    }
}
