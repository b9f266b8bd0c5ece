using Moxaris.UI.Widgets;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.UgcColors;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// People mix a colour of their own, and the avatar in the small window follows at once. Unless it is saved, the colour goes with the page.
/// </summary>
/// <param name="viewId">Under which the editor keeps the page.</param>
public abstract class CustomColorStep<TItem>(IAssetUiDataProvider<TItem> provider, string viewId)
    : CustomizationControllerBase where TItem : class, IAssetUiData
{
    private Customizer editor = null!;
    private IReadOnlyList<Color> first = [];
    private bool isSaved;
    private Task<bool> saving = Task.FromResult(false);

    protected UnifiedMoxariController Avatar { get; private set; } = null!;

    protected CustomizeColorView Page { get; private set; } = null!;

    protected IReadOnlyList<Color> Colors => [.. Page.ColorRegionsView.ColorRegionButtons.Select(region => region.Color)];

    protected abstract string? WornId { get; }

    protected static bool IsNew => CustomizationContext.CurrentCustomColorViewState == CustomColorViewState.CreateNew;

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        // What is noted and what is shown from now on is what the avatar keeps.
        await CustomizationContext.Picks.SettleAsync();
        if (CustomizationContext.CurrentCustomizableAvatar is not { } avatar) return false;
        (Avatar, isSaved) = (avatar, false);
        Page = customizer.View.GetOrCreateViewInLayer<CustomizeColorView>(viewId,
            CustomizerViewLayer.CustomizationEditorFullScreen, StepTemplates.CustomizeColor)!;
        return true;
    }

    public override void StartCustomization()
    {
        PictureInPictureUtils.EnableAvatarPreview(LookEditor.ColorRoom).Forget();
        Page.Initialize(Begin());
        (first, editor.GivesUp) = (Colors, GivesUpAsync);
        Page.OnColorSelected.Add(_ => Show());
        Show();
    }

    public override void StopCustomization()
    {
        // What fades is its picture.
        Page.Node.IsActive = false;
        editor.GivesUp = null;
        if (!isSaved && !Avatar.Moxari.IsDisposed) Restore();
        PictureInPictureUtils.DisableAvatarPreview();
        CustomizationContext.CurrentCustomColorViewState = CustomColorViewState.Normal;
    }

    public override void Dispose() => Page.Dispose();

    public override bool HasSaveAction() => true;

    public override bool HasDiscardAction() => true;

    /// <summary>After a failure the page stays, with the colour.</summary>
    public override Task<bool> OnSaveAsync() => saving = SaveAsync();

    /// <summary>Notes what the avatar has, and gives the colours to start from.</summary>
    protected abstract Color[] Begin();

    /// <summary>Gives the avatar the colours of the page.</summary>
    protected abstract void Show();

    /// <summary>Gives it back what it had.</summary>
    protected abstract void Restore();

    /// <returns>The id of the stored colour, or null.</returns>
    protected abstract Task<string?> StoreAsync();

    protected abstract ICommand ChangeTo(string id);

    private async Task<bool> SaveAsync()
    {
        if (CustomizationContext.CurrentCustomizableAvatar == null)
        {
            CrashReporter.LogError($"{GetType().Name}'s OnSaveAsync no assigned CurrentCustomizableAvatar. Returning false.");
            return false;
        }
        if (CustomizationContext.CurrentCustomColorViewState == CustomColorViewState.Normal) return true;
        (Page.title.Content, Page.hsvColorSpectrumPicker.Interactable) = ("Saving...", false);
        var id = await PassingNotice.UnlessDone("Your color could not be saved. Please try again.", StoreAsync, () => Page.IsAlive());
        if (!Page.IsAlive()) return false;
        (Page.title.Content, Page.hsvColorSpectrumPicker.Interactable) = (CustomizeColorView.Title, true);
        if (id == null) return false;
        await WearAsync(id);
        // So that it is there when the list comes back.
        await CrashReporter.GuardAsync(provider.ListAnewAsync);
        return true;
    }

    /// <summary>Gives the avatar the stored colour. What undoing a new one brings back is what there was before this page.</summary>
    private async Task WearAsync(string id)
    {
        Restore();
        var (change, isNew) = (new WearColor(ChangeTo(id), id, WornId), IsNew);
        Show();
        await change.ExecuteAsync(CancellationToken.None);
        isSaved = true;
        if (isNew) CustomizationContext.Picks.Keep(editor, change);
    }

    /// <summary>For those who are led away, or end the program. The page's own cross means to discard, and doesn't ask.</summary>
    private async Task<bool> GivesUpAsync()
    {
        await saving.Settled();
        if (isSaved) return true;
        if (!Colors.SequenceEqual(first) && !await editor.View.Overlay<OkCancelPopupWidget>("discard-color", StepTemplates.DiscardColorQuestion).AskAsync())
            return false;
        // At once: the look is kept as it is now, before this page closes.
        Page.SetColors(first);
        Restore();
        return true;
    }
}

/// <summary>A colour of hair has four parts: the hair as a whole, and three kinds of strands.</summary>
public sealed class CustomHairColorCustomizationController(IAssetUiDataProvider<HairColorUiData> provider, HairColorService service)
    : CustomColorStep<HairColorUiData>(provider, "custom-hair-color-view")
{
    private readonly HairColorStarts starts = new(provider);
    private Color[] before = [];

    protected override string? WornId => Avatar.Materials!.TryGetEquippedAssetId(UnifiedMaterialSlot.Hair, out var id) ? id : null;

    public override async Task<bool> TryToInitialize(Customizer customizer) =>
        await starts.TryToInitialize(customizer) && await base.TryToInitialize(customizer);

    public override void StartCustomization()
    {
        base.StartCustomization();
        Avatar.Moxari.Rebuilt += Show;
        CustomizationContext.LookFrom(MoxarisVirtualCameraCatalog.HeadFrontFocusCamera);
        starts.Chosen = color => Page.SetColors([.. ColorsOf(color)]);
        starts.StartCustomization();
    }

    public override void StopCustomization()
    {
        starts.StopCustomization();
        Avatar.Moxari.Rebuilt -= Show;
        base.StopCustomization();
        CustomizationContext.SetCustomHairData(null);
    }

    public override void Dispose()
    {
        base.Dispose();
        starts.Dispose();
    }

    protected override Color[] Begin()
    {
        CustomizationContext.SetCustomHairData(new() { Id = IsNew ? "" : WornId });
        return before = Avatar.TryGetSharedMaterial(UnifiedMaterialSlot.Hair, out var hair) ? ColorsOf(hair!) : new Color[Swatch.HairColors.Length];
    }

    // The material is the avatar's own: nobody else wears it.
    protected override void Show() => Paint(Colors);

    protected override void Restore() => Paint(before);

    protected override async Task<string?> StoreAsync()
    {
        // It gets its id with the first try, which may have worked without an answer.
        var (record, colors) = (CustomizationContext.CurrentCustomizableHairColor!, Colors);
        (record.ColorBase, record.ColorR, record.ColorG, record.ColorB) = (colors[0], colors[1], colors[2], colors[3]);
        return (await service.CreateOrUpdateCustomHair(record))?.Id;
    }

    protected override ICommand ChangeTo(string id) => new ModifyAvatarMaterialCommand(id, UnifiedMaterialSlot.Hair, Avatar);

    private static Color[] ColorsOf(Material hair) => [.. Swatch.HairColors.Select(property => hair.GetColor(property))];

    private void Paint(IReadOnlyList<Color> colors)
    {
        if (!Avatar.TryGetSharedMaterial(UnifiedMaterialSlot.Hair, out var hair)) return;
        foreach (var (i, property) in Swatch.HairColors.Index()) hair!.SetColor(property, colors[i]);
    }
}

/// <summary>The colours that are there already, to start a new one from.</summary>
internal sealed class HairColorStarts(IAssetUiDataProvider<HairColorUiData> provider) : PickerStep<HairColorUiData>(provider,
    new("HairColorItemPicker", ColorPresetCustomizationStarted, ColorPresetCustomizationStopped), camera: null)
{
    public Action<Material>? Chosen { get; set; }

    protected override ScrollingItemPicker Picker => Editor.View.SecondaryItemPicker;

    protected override string Subject => UnifiedOutfitSubcategory.Hair;

    protected override ItemPickerLayoutConfig Layout => StepLayouts.SecondColors;

    protected override ItemPickerCellView Cell => StepTemplates.CellOf(StepTemplates.ColorCell);

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    public override Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (ItemAt(index)?.HairMaterial is { } hair) Chosen?.Invoke(hair);
        return Task.FromResult(false);
    }

    protected override bool IsWorn(string id) => false;

    protected override ValueTask<ICommand> PutOn(HairColorUiData item) => throw new NotSupportedException("Nothing is put on here.");

    protected override void Fill(ItemPickerCellView view, HairColorUiData item) =>
        ((GenericItemPickerCellView)view).thumbnail.Material = item.GetIconMaterial();

    protected override void OnPicked(string id, string name) { }
}

/// <summary>Skin has one colour.</summary>
public sealed class CustomSkinColorCustomizationController(IAssetUiDataProvider<SkinColorUiData> provider, SkinColorService service)
    : CustomColorStep<SkinColorUiData>(provider, "custom-skin-color-view")
{
    private ColorAsset? before;
    private string? wantedBefore;
    private Color first;
    private SkinColorData record = new();

    protected override string? WornId => Avatar.Skin!.CurrentColor?.Id;

    /// <summary>A new colour starts from the one that all avatars begin with.</summary>
    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        if (!await base.TryToInitialize(customizer)) return false;
        (before, wantedBefore) = (Avatar.Skin!.CurrentColor, Avatar.Skin.WantedColorId);
        first = before!.Color;
        if (!IsNew) return true;
        using var start = await service.GetSkinColorForIdAsync(UnifiedDefaults.DefaultSkinColor);
        first = start.Item?.BaseColor ?? first;
        return true;
    }

    protected override Color[] Begin()
    {
        record = new() { Id = IsNew ? "" : before!.Id };
        return [first];
    }

    protected override void Show() => SkinColorCustomizationController.UpdateAvatarSkinColor(Colors[0]).Forget();

    protected override void Restore()
    {
        Avatar.Skin!.SetSkinColor(before, wantedBefore);
        Avatar.RebuildMoxariAsync().Forget();
    }

    protected override async Task<string?> StoreAsync()
    {
        record.BaseColor = Colors[0];
        return (await service.CreateOrUpdateCustomSkin(record))?.Id;
    }

    protected override ICommand ChangeTo(string id) => new ModifyAvatarSkinColorCommand(id, Avatar);
}
