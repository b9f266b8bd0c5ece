using System.Numerics;
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>Somebody in clothes of their own design. The pictures choose the template; the buttons show its next pieces, colours and print.</summary>
public sealed class DesignScene : GalleryScene
{
    /// <summary>For the regions 1 to 4.</summary>
    private static readonly int[][] palettes =
    [
        [0xFFC94D, 0xFF7A59, 0x3B2A6B, 0xFFF4E0], [0xF4F1FA, 0x6C3BFF, 0xFF4F9A, 0x2A2050], [0x1F3A3D, 0xE8E2D0, 0xD9603B, 0x7FB7A6], [0xF7A8C4, 0xFDF3F6, 0xB3262E, 0x7A1F3D],
    ];

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        AvatarStage.Build(new(0, 0.74f, 4.3f));
        var touch = new Node("Turn", canvas.Node).Add<Image>();
        touch.Color = Color.Clear;
        touch.Rect.Fill();
        var mannequin = new Mannequin("Avatar");
        touch.Node.Add<Turntable>(set => set.Target = mannequin.Node);
        Loading = ShowAsync(canvas, mannequin);
        Loading.Forget();
    }

    private static async Task ShowAsync(Canvas canvas, Mannequin mannequin)
    {
        var assets = await BuiltContent.OpenAsync();
        var addresses = AssetCatalogs.Find("elementcontainer").Select(element => element.PrimaryKey[..element.PrimaryKey.IndexOf('_')] + "_template").Distinct();
        var templates = new List<UgcTemplate>();
        foreach (var address in addresses) templates.AddRange(await assets.LoadAsync<UgcTemplate>(canvas.Node, address));
        Texture?[] prints = [Print(at => 0.45f - at.Length()), Print(at => 0.3f - MathF.Abs(at.Y)), Print(at => at.X * at.Y), null];
        var (template, pieces, palette, print) = (templates[0], 0, 0, 0);
        await mannequin.WearAsync("Hair", "hair-0007-braid_skin0000");
        await mannequin.WearAsync("Shoes", "shoes-0001-sneakers_skin0000");
        await WearAsync();

        var page = Area.Overlay(canvas.Node, Look.Light, 16);
        page.Push();
        var card = page.Card("Designer", 12, 12);
        card.Node.Get<Panel>()!.Color = Look.Light.Background;
        card.PictureCells("Templates", 41, 3, templates.Select(found => (found.Name, found.Icon)), name => Change(() => (template, pieces) = (templates.First(found => found.Name == name), 0)));
        var row = card.Row("Choices", 8, alignment: ChildAlignment.MiddleCenter);
        row.IconButton("Pieces", "ContentCut").Clicked.Add(() => Change(() => pieces++));
        row.IconButton("Colours", "Palette").Clicked.Add(() => Change(() => palette++));
        row.IconButton("Print", "Checkerboard").Clicked.Add(() => Change(() => print++));
        row.IconButton("Build", "HumanMaleFemale").Clicked.Add(() => Change(() => mannequin.Build = mannequin.Build == "male" ? "female" : "male"));

        void Change(Action change)
        {
            change();
            WearAsync().Forget();
        }

        async Task WearAsync()
        {
            var slots = new List<SlotDataAsset>();
            for (var split = 0; split < template.ElementsPerSplit.Count; split++)
            {
                // Each split goes on to its next element after another number of steps, so that all combinations are seen.
                var element = (split == 0 ? pieces : pieces / template.ElementsPerSplit[split - 1]) % template.ElementsPerSplit[split] + 1;
                var id = template.AssetId + (template.IsLockAvailable && split == 0 ? "_lock01" : $"_s{split + 1:00}e{element:00}");
                slots.AddRange((await assets.LoadAsync<ElementContainer>(canvas.Node, id)).Single().SlotDataAssets);
            }
            foreach (var slot in slots) AssetIndex.Add(slot);
            await DressAsync(mannequin, template, slots);
            foreach (var material in mannequin.Materials("_RGBAMask")) Colour(material, palettes[palette % palettes.Length], prints[print % prints.Length]);
        }
    }

    /// <summary>The design, and what goes with it.</summary>
    private static async Task DressAsync(Mannequin mannequin, UgcTemplate template, List<SlotDataAsset> slots)
    {
        var place = template.GetSlot() switch { WardrobeSlot.legs => "Legs", WardrobeSlot.hat => "Hat", _ => "Top" };
        mannequin.Wear("Hat", null);
        if (place != "Top") await mannequin.WearAsync("Top", "underwearTop-0002-tankTop_skin0000");
        if (place != "Legs") await mannequin.WearAsync("Legs", template.GetSlot() == WardrobeSlot.dress ? null : "pants-0001-jeans_skin0000");
        mannequin.Wear(place, new()
        {
            Name = template.Name,
            Slots = [.. slots],
            Recipe = new() { Name = template.Name, WardrobeSlot = template.Slot!, Entries = [.. slots.Select(slot => new RecipeEntry(slot.Name, []))], Hides = [.. template.MeshHideAssets] },
        });
        await mannequin.ShowAsync();
    }

    private static void Colour(Material material, int[] palette, Texture? print)
    {
        material.SetFloat("_CustomColors", 1);
        for (var region = 1; region <= 4; region++) material.SetColor($"_Area{region}Color", Color.FromRgb(palette[region - 1]));
        if (print == null) return;
        material.SetTexture("_Area1PatternTexture", print);
        material.SetFloat("_Area1PatternScale", 14);
        material.SetFloat("_Area1PatternGain", 1);
    }

    /// <summary>A tile that repeats: white where the number for a place, from -1 to 1 each way, is above 0.</summary>
    private static Texture Print(Func<Vector2, float> ink)
    {
        const int Size = 128;
        var pixels = Enumerable.Repeat((byte)255, Size * Size * 4).ToArray();
        for (var i = 0; i < Size * Size; i++) pixels[i * 4 + 3] = (byte)(255 * Math.Clamp(0.5f + ink(new Vector2(i % Size + 0.5f, i / Size + 0.5f) / Size * 2 - Vector2.One) * Size / 2, 0, 1));
        return new(Size, Size, pixels, "Print") { HasMips = true, Filter = FilterMode.Trilinear };
    }
}
