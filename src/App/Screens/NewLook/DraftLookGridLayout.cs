/*
 * Feeds an item picker with a two-column grid of drafts, and puts the picked one, or a new look,
 * on the stage through SingleRealtimeLook. The picker's indexes point straight into draftLooks, so
 * that list only grows at its end. Binding a cell starts Populate without waiting for it, so the
 * picture comes later. By then the cell may have been filled anew or disposed, which a counter in
 * the cell detects.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;

namespace Moxaris.Screens;

/// <summary>The user's drafts, the newest first, to go on with one of them or to begin anew.</summary>
public sealed class DraftLookGridLayout(IEnumerable<LookData> drafts, string avatarDefinition, Action hidePanel) : IItemPickerDataSource
{
    private const float CellWidth = 182, CellHeight = 282;

    private static readonly Template cell = new("DraftLook", root =>
    {
        new Area(root, StyleSheet.Light).ItemCell<DraftLooksGridObject>((content, cell) =>
        {
            content.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (content.Colors.Raised, StyleSheet.SmallCorner, false));
            // Shows while cellImage is inactive, as during loading or for a draft without a
            // ThumbnailUrl.
            content.Icon("NoPicture", "photo_camera", content.Colors.SecondText);
            cell.cellImage = content.Free("Picture").Node
                .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
            cell.cellImage.Rect.Fill();
        });
        root.Rect!.SizeDelta = new(CellWidth, CellHeight);
    });

    private readonly List<LookData> draftLooks = [.. NewestFirst(drafts)];

    // None is marked before one was picked.
    private int selectedIndex = ItemIndex.None;

    /// <summary>A fresh draft on the plain stage.</summary>
    public static LookData NewLook(string avatarDefinition) => new(avatarDefinition) { SceneId = SceneController.DefaultSceneId };

    /// <summary>Those that aren't here yet follow the others.</summary>
    public void Add(IEnumerable<LookData> drafts)
    {
        var known = draftLooks.Select(look => look.Id).ToHashSet();
        // Only the added ones are sorted among themselves, so indexes already given out,
        // selectedIndex too, stay right. With drafts of days 5 and 3 here, adding 4 and 6 gives 5,
        // 3, 6, 4.
        draftLooks.AddRange(NewestFirst(drafts.Where(look => !known.Contains(look.Id))));
    }

    public ItemPickerCtaConfig GetCtaConfig() => new(CTAButtonType.SingleCreateNewCTA, null, () => OnCreateNew().Forget());

    public ItemPickerLayoutConfig GetLayoutConfig() => new()
    {
        gridLayoutConfig = new()
        {
            columnCount = 2,
            cellSize = new(CellWidth, CellHeight),
            padding = new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Gap, 150),
            spacing = new(10),
        },
    };

    public int GetCurrentSelectedIndex() => selectedIndex;

    public Task<int> InitializeAndGetCountAsync() => Task.FromResult(draftLooks.Count);

    public ItemPickerCellView GetCellTemplate(int index) => cell.Root.Get<ItemPickerCellView>()!;

    public Vector2 GetCellSize(int index) => new(CellWidth, CellHeight);

    /// <summary>
    /// The panel is hidden before the look is loaded. When loading throws, the view still tells
    /// what is missing, and the exception goes on to the caller instead of a result.
    /// </summary>
    public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        selectedIndex = index;
        hidePanel();
        try
        {
            await SingleRealtimeLook.SetDefinition(draftLooks[index]);
        }
        finally
        {
            SingleRealtimeLook.RealtimeLookView?.TellWhatIsMissing();
        }
        return true;
    }

    public Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        view.Index = index;
        ((DraftLooksGridObject)view).Populate(draftLooks[index]).Forget();
        return Task.FromResult(true);
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    /// <summary>
    /// A draft without a creation time counts as the oldest and comes last. Equal times keep their
    /// order.
    /// </summary>
    private static IEnumerable<LookData> NewestFirst(IEnumerable<LookData> looks) => looks.OrderByDescending(look => look.CreatedAt ?? decimal.MinValue);

    private async Task OnCreateNew()
    {
        hidePanel();
        await SingleRealtimeLook.SetDefinition(NewLook(avatarDefinition));
    }
}

/// <summary>The picture of one draft.</summary>
public sealed class DraftLooksGridObject : ItemPickerCellView
{
    [Authored] public Image cellImage = null!;

    private Ref<Sprite> icon;
    private int fillings;

    public async Task Populate(LookData draft)
    {
        Clear();
        // Clear has just raised the counter. If this call holds 1 and another Populate or
        // OnDispose makes it 2, this one sees the difference after its wait and gives up.
        var mine = fillings;
        if (string.IsNullOrEmpty(draft.ThumbnailUrl)) return;
        var (images, picture) = (ServiceManager.Need<ImageLoader>(this), default(Ref<Sprite>));
        // True ends the asking: either the cell has moved on, or the picture was loaded without an
        // exception.
        await AskAgain.UntilDone(async () =>
            mine != fillings || await CrashReporter.GuardAsync(async () => picture = await images.LoadItemPictureAsync(draft.ThumbnailUrl)), Lifetime);
        // The cell shows another draft by now.
        if (mine != fillings || !this.IsAlive())
        {
            // The field never gets this picture, so Clear couldn't release it later.
            picture.Dispose();
            return;
        }
        // From here on the cell owns the picture, until the next Clear.
        icon = picture;
        (cellImage.Sprite, cellImage.Node.IsActive) = (picture.Item, picture.Item != null);
    }

    public override void OnDispose() => Clear();

    private void Clear()
    {
        fillings++;
        (cellImage.Sprite, cellImage.Node.IsActive) = (null, false);
        // The image has let go of the sprite before its reference is released. The reset keeps a
        // second Clear from releasing it again.
        icon.Dispose();
        icon = default;
    }
}
