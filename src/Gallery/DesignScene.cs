/*
 * Lets somebody design a garment on a living avatar and then wear it. OpenAsync loads the content,
 * brings in the avatar, collects the pictures, shows the card and chooses the first template. From
 * then on the state is design, the garment being edited, and chosen, the region that changes go
 * to. A tap that changes one of them runs through TryAsync and ends in ShowDesignAsync, which
 * renews the preview and the rows. WearAsync copies design to worn and equips it by id, and
 * FetchAsync gives the copy out for that id.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Core;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Randomizer;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Styles;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.UI;
using Moxaris.Utils;
using Pattern = Moxaris.CustomWearables.Model.Pattern;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.Gallery;

/// <summary>
/// Somebody designs clothes on the own avatar: the template, its pieces, and for each region a colour, a surface and a
/// pattern, also out of an own picture. Styles can be kept for other regions, and the finished garment stays on.
/// </summary>
public sealed class DesignScene : GalleryScene
{
    private static readonly int[] colors =
        [0xFFFFFF, 0x22202B, 0xFFC94D, 0xFF7A59, 0xE2455B, 0xFF8FBF, 0x6C3BFF, 0x2E6BD9, 0x8FC5E8, 0x2F8F7F, 0x7C8F5A, 0xB98A5A, 0xEFE6D2];

    private static readonly string[] clothes = ["hair-0007-braid_skin0000",
        "shirt-0001-tee_skin0001", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"];

    public override float PictureAfter => 0.6f;

    public override string Steps => """
        see Templates/List/hoodie-0001
        tap Templates/List/hoodie-0001
        see Regions/List/Region 2
        tap Regions/List/Region 2
        tap Colours/List/FF7A59
        tap Surfaces/List/surface-0004-knit
        tap Patterns/List/pattern-0001-daisies
        tap Keep
        fingers
        tap Regions/List/Region 1
        see Colours/List/Kept 1
        tap Colours/List/Kept 1
        tap Dice
        tap Wear
        see Message Yours to wear.
        """;

    public override void Build(Canvas canvas) => Loading = new Designer(canvas, AvatarStage.Build(canvas, 0.02f, 3.75f)).OpenAsync();

    private sealed class Designer(Canvas canvas, Node place) : IUgcWearableDefinitionService
    {
        private const string OwnDesign = "own design";
        private const int Uncoloured = 0xD5D7FC;

        private readonly IImageImportingService import = new ImageImportingService();
        private readonly ICustomPatternService ownPatterns = new CustomPatternLocalLoaderService(new());
        private readonly DiskStyleDataRepository keptStyles = new(StyleServiceStates.CustomStyle, new MoxarisAppStateManager());
        /// <summary>
        /// Filled by Keep and read by the rows. A surface must have an entry, while a pattern or
        /// piece may lack one and then shows no picture.
        /// </summary>
        private readonly Dictionary<string, Texture?> pictures = [];
        private DesignRow templateRow = null!, pieceRow = null!, regionRow = null!, colorRow = null!, surfaceRow = null!, patternRow = null!;
        private Engine.Text.Text message = null!;
        private UgcTemplateDataService templates = null!;
        private UgcTemplateLoader templateLoader = null!;
        private UgcElementLoader elements = null!;
        private PluroMaterialBuilder cloth = null!;
        private StyleThumbnailRenderer thumbnails = null!;
        private UnifiedMoxariController person = null!;
        /// <summary>
        /// Null until the first ShowDesignAsync and again after WearAsync, which tells that there
        /// is nothing new to wear.
        /// </summary>
        private MoxariPreviewWearableRender? preview;
        private UgcTemplate[] all = [];
        private string[] surfaces = [], patterns = [];
        /// <summary>
        /// design changes in place with the edits. worn is a deep copy, so further editing doesn't
        /// reach the garment that was put on.
        /// </summary>
        private Wearable design = new(), worn = new();
        /// <summary>
        /// Indexes into design.Splits and its Regions, not region numbers: the second region of the
        /// first split is (0, 1).
        /// </summary>
        private (int Split, int Region) chosen;

        /// <summary>
        /// Looks up the region anew at each use, so a change goes to the region chosen at that
        /// moment, not to the one chosen when the row was drawn.
        /// </summary>
        private Style Style => Regions[chosen.Region].Style!;

        private List<Region> Regions => design.Splits![chosen.Split].Regions!;

        public async Task OpenAsync()
        {
            var assets = await BuiltContent.OpenAsync();
            templates = new(assets);
            (templateLoader, elements) = (new(assets, templates), new(assets, templates));
            var (surfaceTextures, patternTextures) = (StyleTextures.Materials(assets), new UgcPatternsProvider(ownPatterns, StyleTextures.Patterns(assets)));
            (cloth, thumbnails) = (new(elements, surfaceTextures, patternTextures, null), new(surfaceTextures, patternTextures));
            // Comes before EnterAsync, so that the avatar enters with this cloth and with this
            // class as the source of own designs.
            DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, pluroMaterialBuilder: cloth, ugcWearableDefinitionService: this);
            person = await AvatarStage.EnterAsync(place, "female", clothes);

            all = await assets.LoadTemplatesAsync(place);
            surfaces = Ids("ugcwmaterial");
            patterns = [.. await ownPatterns.GetAllCustomPatternIdsAsync(), .. Ids("ugcwpattern")];
            // Has to end before the first ShowDesignAsync, since the surface row reads pictures
            // without a fallback.
            await PicturesAsync(assets, surfaceTextures);
            ShowCard();
            // The card must stand already, because this fills its rows. It needs at least one
            // template.
            await ChooseTemplateAsync(all[0]);

            static string[] Ids(string label) => [.. AssetCatalogs.Find(label).Select(location => location.PrimaryKey)];
        }

        public Task<Wearable?> FetchAsync(string wearableId) => Task.FromResult(wearableId == OwnDesign ? worn : null);

        private async Task PicturesAsync(IAssetsService assets, IAssetsProvider<Texture> surfaceTextures)
        {
            var icons = new SurfaceTextureIconRenderer();
            place.Borrow(CreateRef.FromDisposable(icons), CreateRef.FromDisposable(thumbnails));
            foreach (var surface in surfaces)
            {
                using var texture = await surfaceTextures.LoadAssetAsync(surface);
                Keep(surface, await icons.CachedRenderIconAsTexture(surface, texture.Item));
            }
            // Ids without a _thumbnail entry in the catalogues are skipped here. Own patterns get
            // their picture in the next loop.
            foreach (var id in patterns.Concat(AssetCatalogs.Find("elementcontainer").Select(element => element.PrimaryKey))
                .Where(id => AssetCatalogs.Find(id + "_thumbnail").Count > 0))
                Keep(id, await assets.LoadAssetAsync<Texture>(id + "_thumbnail"));
            foreach (var own in await ownPatterns.GetAllCustomPatternIdsAsync()) Keep(own, await ownPatterns.LoadCustomPatternTextureAsync(own));
        }

        private void Keep(string id, Ref<Texture> picture)
        {
            place.Borrow(picture);
            pictures[id] = picture.Item;
        }

        private void ShowCard()
        {
            var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
            page.Push();
            var card = page.Card("Designer", 8, 12);
            card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
            var tools = card.Row("Tools", 0);
            message = tools.Label("Message", "Design it your way", StyleSheet.Strong);
            new Area(message.Node, tools.Colors).Stretched();
            tools.IconButton("Dice", "casino").Clicked.Add(() => TryAsync(ThrowDiceAsync, "That can't be shown now. Try again."));
            tools.IconButton("OwnPicture", "photo_library").Clicked.Add(() => TryAsync(BringPictureAsync, "This picture can't be used. Try another one."));
            tools.IconButton("Keep", "favorite").Clicked.Add(() => TryAsync(KeepStyleAsync, "The style wasn't kept. Try again."));
            tools.IconButton("Wear", "checkroom").Clicked.Add(() => TryAsync(WearAsync, "It can't be worn now. Try again."));
            (templateRow, pieceRow, regionRow) = (new(card, "Templates"), new(card, "Pieces"), new(card, "Regions"));
            (colorRow, surfaceRow, patternRow) = (new(card, "Colours"), new(card, "Surfaces"), new(card, "Patterns"));
        }

        /// <summary>
        /// Runs a tap's work without making the button wait. The action is called inside the try,
        /// so what it throws at once and what fails later both end in the log and in the message.
        /// Changes made to design before the failure stay.
        /// </summary>
        private void TryAsync(Func<Task> action, string failure)
        {
            Run().Forget();

            async Task Run()
            {
                try
                {
                    await action();
                }
                catch (Exception exception)
                {
                    CrashReporter.LogHandledException(exception);
                    message.Content = failure;
                }
            }
        }

        private async Task ChooseTemplateAsync(UgcTemplate template)
        {
            design = (await new DefaultWearableCreator(templateLoader).CreateAsync(template.AssetId))!;
            // UseDefaultColors stays as created, and while it is set the region row shows the
            // raised card colour instead of this one.
            foreach (var region in design.Splits!.SelectMany(split => split.Regions!)) region.Style!.Color = Color.FromRgb(Uncoloured);
            // Back to (0, 0), as the old indexes may lie outside the new template.
            chosen = default;
            await ShowDesignAsync();
        }

        private async Task ChoosePieceAsync(int split, UgcTemplateElementData element)
        {
            // Regions that both have keep their styles.
            var (before, piece) = (design.Splits![split], DefaultWearableCreator.CreateDefaultSplit(new(split, [element]))!);
            foreach (var region in piece.Regions!) region.Style!.Color = Color.FromRgb(Uncoloured);
            // Regions pair by position, and Zip ends with the shorter list. From three regions to
            // two, the third style is dropped. From two to three, the third keeps Uncoloured.
            foreach (var (old, region) in before.Regions!.Zip(piece.Regions!)) region.Style = old.Style;
            piece.UseDefaultColors = before.UseDefaultColors;
            design.Splits[split] = piece;
            chosen = (split, 0);
            await ShowDesignAsync();
        }

        /// <summary>
        /// The flag belongs to the whole split, so after the first change its other regions show
        /// their own colours too, Uncoloured where nothing was picked.
        /// </summary>
        private Task ChangeStyleAsync(Action<Style> change)
        {
            design.Splits![chosen.Split].UseDefaultColors = false;
            change(Style);
            return ShowDesignAsync();
        }

        /// <summary>
        /// Draws everything again from design, chosen, pictures and the kept styles, so a method
        /// that changes any of these has to end here for the card to follow.
        /// </summary>
        private async Task ShowDesignAsync()
        {
            if (preview == null) place.Borrow(CreateRef.FromDisposable(preview = new(person, person.Outfit!, new(templateLoader, elements, cloth))));
            // Starts the render and lets the rows follow at once. The await at the end waits for
            // it, so its failure reaches the caller.
            var showing = preview.ApplyWearableAsync(design);
            var data = (await templates.FetchTemplateDataAsync(design.TemplateId))!;
            // TemplateId holds an address, so the bare AssetId is turned into one before they are
            // compared.
            templateRow.Show(all.Select(template =>
                Choose(template.AssetId!, template.Icon, UgcTemplate.AddressOf(template.AssetId!) == design.TemplateId, () => ChooseTemplateAsync(template))));
            // The pieces of all splits share this row and are marked per split, so a garment of
            // two splits shows two marks.
            pieceRow.Show(data.Splits.SelectMany(split => split.Elements.Select(element =>
                Choose(element.ElementId, pictures.GetValueOrDefault(element.ElementId), design.Splits![split.SplitIndex].ElementId == element.ElementId,
                    () => ChoosePieceAsync(split.SplitIndex, element)))));
            // The first split's regions are named plainly, such as Region 2, and the others with
            // their split, such as Region 2.1 for region 1 of the second. The steps tap these
            // names.
            regionRow.Show(design.Splits!.SelectMany((split, i) => split.Regions!.Select((region, j) => new DesignChoice(
                i == 0 ? $"Region {region.RegionNumber}" : $"Region {i + 1}.{region.RegionNumber}", null,
                split.UseDefaultColors ? StyleSheet.Light.Raised : region.Style!.Color, chosen == (i, j), () =>
                {
                    chosen = (i, j);
                    TryAsync(ShowDesignAsync, "");
                }))));
            // Read again from the repository each time, so a style kept a moment ago is there.
            var kept = await Task.WhenAll((await keptStyles.GetAllAsync()).Select(async style => (style, await thumbnails.RenderStyleThumbnailAsync(style))));
            place.Borrow(kept.Select(entry => (Ref)entry.Item2));
            // A tap on a kept style copies all of it into the region's own, so later changes leave
            // the kept one alone, while a colour changes nothing but Color. X6 writes 0xFF7A59 as
            // FF7A59, the name in the steps.
            colorRow.Show(
                [.. kept.Select((entry, i) => Choose($"Kept {i + 1}", entry.Item2.Item, false, () => ChangeStyleAsync(style => entry.style.DeepCopy(style)))),
                    .. colors.Select(color => new DesignChoice($"{color:X6}", null, Color.FromRgb(color), Style.Color == Color.FromRgb(color),
                        () => TryAsync(() => ChangeStyleAsync(style => style.Color = Color.FromRgb(color)), "")))]);
            surfaceRow.Show(surfaces.Select(
                id => Choose(id, pictures[id], Style.SurfaceTextureId == id, () => ChangeStyleAsync(style => style.SurfaceTextureId = id))));
            // None is marked for a missing pattern and also for one without a texture id.
            patternRow.Show([Choose("None", null, string.IsNullOrEmpty(Style.Pattern?.TextureId),
                () => ChangeStyleAsync(style => style.Pattern = null)) with { Symbol = "block" },
                .. patterns.Select(id => Choose(id, pictures.GetValueOrDefault(id), Style.Pattern?.TextureId == id,
                    () => ChangeStyleAsync(style => style.Pattern = PatternOf(id))))]);
            await showing;

            DesignChoice Choose(string name, Texture? picture, bool isChosen, Func<Task> choose) =>
                new(name, picture, StyleSheet.Light.Raised, isChosen, () => TryAsync(choose, "That can't be shown now. Try again."));
        }

        private Task ThrowDiceAsync()
        {
            WearableRandomizer.RandomizeWearable(design);
            return ShowDesignAsync();
        }

        private async Task BringPictureAsync()
        {
            var status = await import.LoadImageFromGallery(preserveAspect: true, 512, isSquare: false);
            if (status == ImageImportingStatus.EmptyPath) return;
            // The pattern is made after a successful load and not otherwise, as || stops at the
            // first true part. Throwing hands both failures to TryAsync, which shows the message.
            if (status != ImageImportingStatus.Success || await ownPatterns.CreateOrUpdateCustomPatternAsync(import.LastLoadedImage!, null, null) is not { } id)
                throw new InvalidOperationException($"No pattern was made: {status}.");
            Keep(id, await ownPatterns.LoadCustomPatternTextureAsync(id));
            patterns = [id, .. patterns];
            await ChangeStyleAsync(style => style.Pattern = PatternOf(id));
        }

        /// <summary>
        /// An own picture is marked as such by its type and takes the service's default scale.
        /// Other ids leave Type at its default and use 4.
        /// </summary>
        private static Pattern PatternOf(string id) => CustomPatternNameFactory.IsId(id)
            ? new() { Type = PatternType.Picture, TextureId = id, Scale = TemplateService.PatternScaleRange.Default } : new() { TextureId = id, Scale = 4 };

        private async Task KeepStyleAsync()
        {
            // A copy, so that further work on the region doesn't change what was kept.
            await keptStyles.CreateAsync(Style.DeepCopy());
            message.Content = "Kept for other regions.";
            await ShowDesignAsync();
        }

        /// <summary>
        /// Hands the design from the preview to the avatar's outfit. preview is cleared before the
        /// first await, so a second tap in the meantime returns at the top.
        /// </summary>
        private async Task WearAsync()
        {
            // It may be worn already.
            if (preview is not { } shown) return;
            (worn, preview) = (design.DeepCopy(), null);
            await shown.DisposeAsync();
            // The id is the same for each design, so the former one comes off and the avatar is
            // rebuilt before the new one is loaded under it.
            await person.Outfit!.UnequipAssetAsync(OwnDesign);
            await person.RebuildMoxariAsync();
            // The id leads back to FetchAsync, so worn has to be set by now.
            await person.Outfit.LoadAndEquipAssetAsync(OwnDesign);
            await person.RebuildMoxariAsync();
            message.Content = "Yours to wear.";
        }
    }
}
