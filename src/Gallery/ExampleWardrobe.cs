/*
 * Collects what the example editor offers and wraps each kind as a Choice, which can list things,
 * tell which one is worn, put one on and remember the way back. LoadAsync fills the lists of
 * clothes and make-up under their keys, and Clothes and Makeup look them up there; Skin makes its
 * own list from fixed colours. What is worn is read from the avatar each time and not stored here,
 * so it stays right after an undo. Every way of putting something on ends by rebuilding the
 * avatar. ExampleCell draws one Thing.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Something to pick: a picture, or a colour without one.</summary>
public sealed record Thing(string Id, Texture? Picture, Color Color);

/// <summary>Things of which the avatar wears one.</summary>
/// <param name="Remember">Gives what brings the avatar back to how it is now.</param>
public sealed record Choice(List<Thing> Things, Func<string?> Worn, Func<string, Task> Wear, Func<Func<Task>> Remember);

/// <summary>What the example editor offers.</summary>
public sealed class ExampleWardrobe
{
    /// <summary>
    /// Red, green and blue with two hex digits each. The same six digits become the id, so 0xE6B594
    /// is picked as "E6B594".
    /// </summary>
    private static readonly int[] skins = [0xF6DCCB, 0xE6B594, 0xC78B63, 0x98603A, 0x643A24, 0x382016, 0x9AD8C0, 0xB9A2FF];

    /// <summary>
    /// Clothes are filed under their subcategory, make-up under its slot. Asking for any other key
    /// throws.
    /// </summary>
    private readonly Dictionary<string, List<Thing>> things = [];

    private ExampleWardrobe(UnifiedMoxariController avatar) => Avatar = avatar;

    public UnifiedMoxariController Avatar { get; }

    public static async Task<ExampleWardrobe> LoadAsync(IAssetsService assets, UnifiedMoxariController avatar, Node user)
    {
        var wardrobe = new ExampleWardrobe(avatar);
        foreach (var kind in (string[])["shirt", "pants", "shoes"])
        {
            string[] ids = [.. BuiltContent.Rows("avatar_static_wearables_cms")
                .Where(row => $"{row["subcategory"]}" == kind).Select(row => $"{row["asset_address"]}")];
            // The thumbnails load side by side, yet WhenAll returns them in the order of the ids.
            wardrobe.things[kind] = [.. await Task.WhenAll(ids.Select(async id => new Thing(id, await Thumbnail(id), Color.White)))];
        }
        foreach (var kind in MakeupKind.All)
            wardrobe.things[kind.Slot] = [.. (await assets.LoadAsync<MakeupTemplate>(user, kind.Name))
                .Select(design => new Thing(design.Name, design.Icon, Color.White))];
        return wardrobe;

        async Task<Texture?> Thumbnail(string id)
        {
            // Intersection asks for a location that matches all three keys. Where there is none,
            // the thing is still offered, only without a picture.
            var found = await assets.LoadResourceLocationsAsync<Sprite>([id, "thumbnail", "unified"], MergingMode.Intersection);
            if (found.Count == 0) return null;
            var picture = await assets.LoadAssetAsync<Sprite>(found[0]);
            user.Borrow(picture);
            return picture.Item?.Texture;
        }
    }

    public Choice Clothes(string kind)
    {
        var outfit = Avatar.Outfit!;
        return new(things[kind], Worn, async id =>
        {
            // Asked at the moment of the change, so it takes off what is worn then and not what
            // was worn when the Choice was made.
            await outfit.UnequipAssetAsync(Worn());
            await outfit.LoadAndEquipAssetAsync(id);
            await Avatar.RebuildMoxariAsync();
        }, () =>
        {
            // A copy of the whole outfit and not just of this kind, so that going back also
            // restores whatever else the new piece displaced.
            string[] worn = [.. outfit.EquippedAssetIds];
            return async () =>
            {
                await outfit.LoadAndSetEquippedAssetsAsync(worn);
                await Avatar.RebuildMoxariAsync();
            };
        });

        // The hyphen ends the kind: "shirt-0001-tee_skin0001" is a shirt, while an id that merely
        // begins with the same letters is not.
        string? Worn() => outfit.EquippedAssetIds.FirstOrDefault(id => id.StartsWith(kind + "-", StringComparison.Ordinal));
    }

    public Choice Makeup(string slot)
    {
        return new(things[slot], Worn, Wear, () =>
        {
            // May be null when the slot is empty; Wear then clears the slot, so undoing the first
            // lipstick leaves none.
            var worn = Worn();
            return () => Wear(worn);
        });

        string? Worn() => Avatar.Makeup!.TryGetEquippedAssetId(slot, out var id) ? id : null;

        async Task Wear(string? id)
        {
            await (id == null ? Avatar.Makeup!.ClearSlotAsync(slot) : Avatar.Makeup!.LoadAndEquipAssetAsync(id, slot));
            await Avatar.RebuildMoxariAsync();
        }
    }

    /// <summary>
    /// The current colour is read once and goes first in the list, which is why it must be set
    /// already. Keeping it there lets undo find the original colour by its id.
    /// </summary>
    public Choice Skin()
    {
        // Whatever the avatar came with is among them.
        ColorAsset[] colors = [Avatar.Skin!.CurrentColor!, .. skins.Select(skin => new ColorAsset($"{skin:X6}", Color.FromRgb(skin)))];
        return new([.. colors.Select(color => new Thing(color.Id!, null, color.Color))], Worn, Wear, () =>
        {
            var worn = Worn()!;
            return () => Wear(worn);
        });

        string? Worn() => Avatar.Skin!.CurrentColor?.Id;

        Task Wear(string id)
        {
            // The ids offered come from this same array, so the search finds its colour.
            Avatar.Skin!.SetSkinColor(Array.Find(colors, color => color.Id == id));
            return Avatar.RebuildMoxariAsync();
        }
    }
}

/// <summary>A cell with what every cell has, and a picture.</summary>
public sealed class ExampleCell : ItemPickerCellView
{
    [Authored] public RawImage picture = null!;

    public static Template Template { get; } = new("ExampleCell", root => new Area(root, StyleSheet.Light).ItemCell<ExampleCell>((content, cell) =>
    {
        // Neither the panel nor the picture is a hit target, so that a press reaches the cell
        // itself.
        content.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (content.Colors.Raised, StyleSheet.SmallCorner, false));
        cell.picture = content.Free("Picture").Node
            .Add<RawImage>(set => (set.Fit, set.IsHitTarget, set.CornerRadius) = (PictureFit.Cover, false, StyleSheet.SmallCorner));
        cell.picture.Rect.Fill(4, 4, 4, 4);
    }));

    /// <summary>
    /// A skin has no picture and shows as its plain colour; things with a picture bring white. Both
    /// are set each time, so nothing stays from an earlier thing.
    /// </summary>
    public void Show(Thing thing) => (picture.Texture, picture.Color) = (thing.Picture, thing.Color);
}
