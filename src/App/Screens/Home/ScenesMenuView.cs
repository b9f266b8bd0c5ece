/*
 * The sheet from which the user chooses a scene for the home, as a carousel of cells with a
 * thumbnail, the avatar over it and a name. Make builds it hidden; BuildSceneItems has to run
 * before Select, since it creates the selection group. Taps, Apply and Cancel only raise events,
 * and the owner decides what happens on the stage. Each cell loads its pictures when it is bound
 * and drops them when it is unbound; the overlays of the avatar are shared through
 * AvatarOverlaysController and forgotten whenever the list is cleared.
 */
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.Stage;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The scenes for the home, each with the avatar in it. A tap shows one on the stage, a second one goes back to the default.</summary>
public sealed class ScenesMenuView : Component
{
    /// <summary>
    /// The home reserves this much, too, when it places the avatar above the menu.
    /// </summary>
    public const float Height = 292;

    [Authored] public SceneTemplateView sceneItemTemplate = null!;
    [Authored] public CollectionView carouselCollection = null!;
    [Authored] public OutlineButton applySceneButton = null!;
    [Authored] public MoxarisButton cancelButton = null!;
    [Authored] public VerticalShowHideAnimation sliding = null!;

    /// <summary>
    /// Null until BuildSceneItems and again after ClearItems. Reading the selection then gives the
    /// default scene, but setting it needs the group.
    /// </summary>
    private SingleSelectionGroupViewFromTemplate<SceneTemplate>? group;

    /// <summary>
    /// The first carries the scene that is selected now, which isn't always the one tapped: a
    /// second tap on a scene reports the default.
    /// </summary>
    public event Action<SceneTemplate>? SceneClicked, ApplyClicked;

    public event Action? CancelClicked;

    /// <summary>Setting it only marks it, see <see cref="Select"/>.</summary>
    public SceneTemplate SelectedSceneTemplate
    {
        get => group?.SelectedItem ?? SceneTemplateRepository.Default;
        set => group!.SelectedItem = value;
    }

    public static ScenesMenuView Make(Area screen, string name)
    {
        var panel = screen.Column(name, 12, new(StyleSheet.Margin, StyleSheet.Margin, 16, StyleSheet.BottomInset));
        panel.Rect.StandOnBottom(0, Height);
        panel.SheetBack(screen.Colors.Shadow);
        // Cells are copies of one that isn't shown itself.
        var cell = SceneTemplateView.Make(screen);
        // A step of the carousel is the cell and its gap: 112 + 12 = 124.
        var carousel = panel.Collection<CarouselLayout>("Scenes", SceneTemplateView.Width + 12,
            set => (set.LoopsBack, set.Spacing, set.LoadedBufferOffset) = (true, 12, 2));
        var buttons = panel.Row("Buttons", 12).Sized(-1, StyleSheet.MainButtonHeight);
        var cancel = buttons.TextButton("Cancel", "Cancel", screen.Colors.SecondText);
        new Area(cancel.Node, screen.Colors).Stretched();
        var apply = buttons.MainButton("Apply", "Apply");
        new Area(apply.Node, screen.Colors).Stretched(2);
        // Stays inactive until Show, which activates it before it slides in.
        panel.Node.IsActive = false;
        var sliding = panel.Node.Add<VerticalShowHideAnimation>(set => set.AnimationDuration = StyleSheet.Quick);
        return panel.Node.Add<ScenesMenuView>(set =>
        {
            set.sceneItemTemplate = cell;
            set.carouselCollection = carousel;
            set.applySceneButton = apply;
            set.cancelButton = cancel;
            set.sliding = sliding;
        });
    }

    public void BuildSceneItems(List<SceneTemplate> scenes)
    {
        // Drops the former group and the overlays, so pictures of the avatar are taken anew for
        // the new list.
        ClearItems();
        group = new(carouselCollection, sceneItemTemplate);
        group.ItemClicked += OnSceneItemClicked;
        group.ViewableCollection.AddRange(scenes);
    }

    /// <summary>Shows it on the stage, too.</summary>
    public void Select(SceneTemplate scene)
    {
        // Marked before the event is raised, so that a handler that reads SelectedSceneTemplate
        // finds the new scene.
        SelectedSceneTemplate = scene;
        group!.FocusSelectedItem();
        SceneClicked?.Invoke(scene);
    }

    public void Show()
    {
        Node.IsActive = true;
        sliding.Show();
    }

    public void Hide() => sliding.Hide();

    protected override void OnCreated()
    {
        // The selection is read at the press, not when the handler is added.
        applySceneButton.onClick.Add(() => ApplyClicked?.Invoke(SelectedSceneTemplate));
        cancelButton.onClick.Add(() => CancelClicked?.Invoke());
    }

    protected override void OnReleased() => ClearItems();

    private void ClearItems()
    {
        // The group goes before the overlays, because Forget disposes of textures that its cells
        // may be showing. With no group there is nothing to dispose, yet the overlays are still
        // forgotten.
        group?.Dispose();
        group = null;
        MoxarisSceneContext.Context.AvatarOverlaysController.Forget();
    }

    private void OnSceneItemClicked(SceneTemplate clicked)
    {
        // Compared before Select changes the selection. Tapping scene A selects it, tapping A
        // again selects the default, and tapping the default while it is selected does nothing.
        var isAgain = clicked == SelectedSceneTemplate;
        if (!isAgain) Select(clicked);
        else if (!clicked.IsDefault) Select(SceneTemplateRepository.Default);
    }
}

/// <summary>A scene as it would look with the avatar in it.</summary>
public sealed class SceneTemplateView : SelectableItemView<SceneTemplate>
{
    public const float Width = 112;

    /// <summary>
    /// Together they give the height of a cell: 132 + 24 = 156.
    /// </summary>
    private const float PictureHeight = 132, LabelHeight = 24;

    [Authored] private Image backgroundIcon = null!;
    [Authored] private RawImage avatarOverlay = null!;
    [Authored] private Panel selectedBackground = null!;
    [Authored] private Node loadingIcon = null!;
    [Authored] private Text displayLabel = null!;

    /// <summary>
    /// Owned by this cell and disposed in Unbind. The avatar's texture isn't: it belongs to
    /// AvatarOverlaysController, so Unbind only lets go of it.
    /// </summary>
    private Ref<Sprite> thumbnail;

    public static SceneTemplateView Make(Area area)
    {
        var cell = area.Free("Scene", Width, PictureHeight + LabelHeight);
        cell.Node.IsActive = false;
        var picture = cell.Free("Picture");
        picture.Rect.Fill(0, 0, 0, LabelHeight);
        picture.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.SmallCorner));
        var background = picture.Free("Background").Node
            .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
        var avatar = picture.Free("Avatar").Node
            .Add<RawImage>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
        var frame = picture.Box("Frame", Color.Clear, StyleSheet.SmallCorner);
        (frame.BorderWidth, frame.BorderColor, frame.IsHitTarget) = (3, area.Colors.Accent, false);
        // Each fills the picture and starts disabled: the two images until they are loaded, the
        // frame until the scene is selected.
        foreach (var part in (Graphic[])[background, avatar, frame])
        {
            part.Rect.Fill();
            part.Enabled = false;
        }
        var spinner = picture.Spinner("Loading", 20);
        var label = cell.Label("Name", "", StyleSheet.Caption, align: HorizontalAlign.Center);
        label.Rect.StandOnBottom(0, LabelHeight - 4);
        label.MaxLines = 1;
        var view = cell.Node.Add<SceneTemplateView>(set =>
        {
            set.backgroundIcon = background;
            set.avatarOverlay = avatar;
            set.selectedBackground = frame;
            set.loadingIcon = spinner.Node;
            set.displayLabel = label;
        });
        cell.Node.Add<Button>(button => button.Clicked.Bind(view, pressed => pressed.OnClicked()));
        return view;
    }

    public override void Bind(SceneTemplate item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        displayLabel.Content = item.SceneName;
        loadingIcon.IsActive = true;
        // The token belongs to this binding, so a load for the former scene can't write into a
        // cell that shows another one by now.
        Load(item, GetBindingCancellationToken()).Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        (backgroundIcon.Sprite, backgroundIcon.Enabled, avatarOverlay.Texture, avatarOverlay.Enabled) = (null, false, null, false);
        // Only after the image has let go of the sprite. The reset below keeps a second Unbind
        // from disposing the same picture again.
        thumbnail.Dispose();
        thumbnail = default;
    }

    /// <summary>
    /// Without the check for null, a cell without a scene would be framed when nothing is selected,
    /// as null equals null.
    /// </summary>
    public override void NotifyItemSelected(SceneTemplate? selectedItem) => selectedBackground.Enabled = Item != null && Item == selectedItem;

    private async Task Load(SceneTemplate scene, CancellationToken unbound)
    {
        await AskAgain.UntilDone(async () =>
        {
            var picture = await scene.GetThumbnailBackgroundSprite();
            // Unbind has run already and won't see this picture, so it is disposed here instead of
            // being stored.
            if (unbound.IsCancellationRequested) picture.Dispose();
            else thumbnail = picture;
            // Tells AskAgain whether it is done: a picture that isn't alive is asked for again,
            // until the cell is unbound.
            return picture.IsAlive;
        }, unbound);
        if (unbound.IsCancellationRequested) return;
        (backgroundIcon.Sprite, backgroundIcon.Enabled) = (thumbnail.Item, true);
        if (!scene.IsDefault)
        {
            // Without it the scene is shown alone.
            var avatar = await MoxarisSceneContext.Context.AvatarOverlaysController.RenderThumbnailOverlayAsync(scene);
            if (unbound.IsCancellationRequested) return;
            (avatarOverlay.Texture, avatarOverlay.Enabled) = (avatar, avatar != null);
        }
        // Only after the avatar's overlay has been awaited, which the default scene skips. The
        // early returns leave the spinner alone, because the next Bind sets it anyway.
        loadingIcon.IsActive = false;
    }
}
