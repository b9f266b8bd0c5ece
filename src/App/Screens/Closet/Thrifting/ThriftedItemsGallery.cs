/*
 * Adds to each cell of a grid of designs a foot with the name and face of the maker. MakeCell
 * builds the foot, and OnShown fills it when the cell gets an item. The name comes from the item
 * and may arrive later through RefreshCreator, while the face is loaded here by the maker's id.
 */
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.Social;

namespace Moxaris.Thrifting;

/// <summary>The designs that somebody wears, each with who made it.</summary>
public sealed class ThriftedItemsGallery : UserProfileDesignsGridLayout
{
    private const float FaceSize = 24;

    private ProfilePictureThumbService? faces;

    public event Action<ThriftedItemData>? CreatorClick;

    protected override float FootHeight => StyleSheet.Touch;

    /// <summary>Shows what is known by now of who made it.</summary>
    public void RefreshCreator(ThriftedItemData item)
    {
        // When no cell shows the item, nothing happens here; its name is then read from the item
        // once a cell shows it.
        foreach (var cell in Node.GetAllBelow<UserProfileDesignGridObject>().Where(cell => cell.Item == item)) ShowCreator(item, cell);
    }

    public void Clear()
    {
        Show([]);
        faces?.Dispose();
    }

    protected override void MakeCell(Area cell)
    {
        base.MakeCell(cell);
        var maker = cell.Row("Maker", StyleSheet.Gap, new(4, 4, 0, 0));
        maker.Rect.StandOnBottom(0, FootHeight);
        var portrait = maker.Free("Portrait", FaceSize, FaceSize);
        portrait.Icon("Nobody", "account_circle", cell.Colors.Disabled, FaceSize);
        var face = portrait.Free("Face").Node.Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, FaceSize / 2, false));
        face.Rect.Fill();
        var name = maker.Label("Name", "", StyleSheet.Small, StyleSheet.Dark.SecondText);
        name.MaxLines = 1;
        new Area(name.Node, cell.Colors).Stretched();
        maker.Node.Add<Image>(set => set.Color = Color.Clear);
        var shown = cell.Node.Get<UserProfileDesignGridObject>()!;
        (shown._creator, shown._creatorName, shown._creatorIcon) = (maker.Node, name, face);
        // The item is read at the click, so a cell that has got another one meanwhile reports the
        // right maker.
        maker.Node.Add<Button>().Clicked.Add(() => CreatorClick?.Invoke(shown.Item!));
    }

    protected override void OnShown(ThriftedItemData item, UserProfileDesignGridObject cell)
    {
        base.OnShown(item, cell);
        ShowCreator(item, cell);
        ShowFace(item, cell).Forget();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        faces?.Dispose();
    }

    /// <summary>
    /// Without a name the text would be a bare "@", so the whole row is hidden, and can't be
    /// clicked either.
    /// </summary>
    private static void ShowCreator(ThriftedItemData item, UserProfileDesignGridObject cell)
    {
        cell._creator!.IsActive = !string.IsNullOrEmpty(item.CreatorName);
        cell._creatorName!.Content = "@" + item.CreatorName;
    }

    /// <summary>
    /// The old face goes first, so it is never seen beside a new item. After the wait the cell may
    /// be gone or show something else, and then the loaded face is dropped.
    /// </summary>
    private async Task ShowFace(ThriftedItemData item, UserProfileDesignGridObject cell)
    {
        (cell._creatorIcon!.Sprite, cell._creatorIcon.Enabled) = (null, false);
        var face = await (faces ??= new(ServiceManager.Need<ImageLoader>())).GetOrCreateProfileThumbnail(Thrifts.WithoutPrefix(item.CreatorId));
        if (cell.IsAlive() && cell.Item == item) (cell._creatorIcon.Sprite, cell._creatorIcon.Enabled) = (face, face != null);
    }
}
