/*
 * Lets people pick one of the built-in figures, listed under three kinds of body, and turns the
 * pick into commands on the avatar. Figures sorts the names into categories by their prefix, and
 * currentFilter decides which category is shown. Starting works out the first filter and wires the
 * radio buttons; a click changes the filter and refreshes the picker. Stopping hides the buttons
 * but leaves the filter for the next start.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Resources;
using Moxaris.Looks.Customization.Commands;
using Moxaris.MetadataProviders.Base;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Base;
using Moxaris.UI.Widgets;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// Whole figures, of one kind of body at a time: first that of the figure which the avatar has, later what was looked at last.
/// </summary>
public sealed class BodyPresetCustomizationController() : PickerStep<BodyPresetCustomizationController.BodyPresetData>(new Figures(),
    new("BodyTypeCustomization", BodyTypeCustomizationStarted, BodyTypeCustomizationStopped), camera: null)
{
    // In the order of the buttons.
    private static readonly MxSkelPresetGender[] filters = [MxSkelPresetGender.Female, MxSkelPresetGender.Androgynous, MxSkelPresetGender.Male];

    /// <summary>
    /// None means that no start has worked out a filter yet. Afterwards it holds one of the values
    /// in filters, which MarkFilterAsync relies on to find its button.
    /// </summary>
    private MxSkelPresetGender currentFilter;
    private MultiRadio? genderFilterRadio;

    /// <summary>
    /// Has to equal a key that Figures produces; both come from ToString of the filter.
    /// </summary>
    protected override string Category => currentFilter.ToString();

    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override ItemPickerLayoutConfig Layout => StepLayouts.Figures;

    protected override ItemPickerCellView Cell => StepTemplates.CellOf(StepTemplates.FigureCell);

    public override void StartCustomization()
    {
        if (currentFilter == MxSkelPresetGender.None)
        {
            // One whose measures were changed is none of them, but has the body of some.
            var body = Avatar.BodyVariation?.GetCurrentBodyAsPreset().StartingBodyVariation;
            // A figure that looks the same wins; failing that, the first one built on the same
            // body variation.
            var figure = BodyPresets.Names.FirstOrDefault(IsWorn) ?? BodyPresets.Names.FirstOrDefault(name => PresetOf(name).StartingBodyVariation == body);
            // Female is the fallback when no figure was found or its name has none of the
            // prefixes. The filter is set before the base starts, so that Category already names a
            // real list.
            currentFilter = filters.FirstOrDefault(filter => figure != null && IsOf(figure, filter), MxSkelPresetGender.Female);
        }
        base.StartCustomization();
        // The view may be one that an earlier stop has hidden, so inactive nodes are searched too
        // and the parent is switched on again.
        genderFilterRadio = Editor.View.GetOrCreateViewInLayer<RectTransform>("Gender-Filter", CustomizerViewLayer.DrawerTopRight,
            StepTemplates.FigureFilter)!.Node.GetBelow<MultiRadio>(includeInactive: true)!;
        genderFilterRadio.Node.Parent!.IsActive = true;
        for (var i = 0; i < filters.Length; i++)
        {
            // Each listener needs its own copy. The loop variable is shared by the lambdas and
            // would be 3 by the time of a click, beyond the last index.
            var filter = filters[i];
            genderFilterRadio.AddListener(i, () => FilterByGender(filter));
        }
        MarkFilterAsync(genderFilterRadio).Forget();
    }

    public override void StopCustomization()
    {
        base.StopCustomization();
        // The buttons may have gone with their view already. Clearing the field also tells a
        // MarkFilterAsync that is still waiting to give up.
        if (genderFilterRadio.IsAlive()) genderFilterRadio.Node.Parent!.IsActive = false;
        genderFilterRadio = null;
    }

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    /// <summary>
    /// Compares by looks and not by name, so an avatar with changed measures may match no figure at
    /// all.
    /// </summary>
    protected override bool IsWorn(string id) => Avatar.BodyVariation?.GetCurrentBodyAsPreset().EqualsVisually(PresetOf(id)) == true;

    /// <summary>Another body brings its head, as long as people have chosen nothing of the one that the avatar has.</summary>
    protected override ValueTask<ICommand> PutOn(BodyPresetData item)
    {
        // The figure goes on alone when the body variation stays the same or people have changed
        // the head. Otherwise hair, face and body go into one group, so that they form a single
        // command.
        var figure = PresetOf(item.AssetId);
        var change = new ModifyUnifiedBodyTypeCommand(figure, Avatar);
        // The commands are only being built here, so HasFirstHead still sees the body that the
        // avatar has now.
        if (figure.StartingBodyVariation == Avatar.BodyVariation!.CurrentVariation || !HasFirstHead()) return new(change);
        var (hair, face) = UnifiedDefaults.Heads[figure.StartingBodyVariation!];
        return new(new CommandGroup(new EquipAvatarOutfitAssetCommand(hair, Avatar), new EquipAvatarFacePresetCommand(face, Avatar), change));
    }

    protected override bool? PickAgain(BodyPresetData item) => true;

    protected override void Fill(ItemPickerCellView view, BodyPresetData item)
    {
        // The cast depends on Cell supplying the figure template; change the two together.
        var picture = ((BodyTypeItemPickerCellView)view).thumbnail;
        (picture.Sprite, picture.Material) = (item.Thumbnail, Tint);
    }

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(UserGenderChangedEvent, ("currentBodyType", name));

    /// <summary>
    /// True while the avatar wears the hair that belongs to its current body and each wanted shape
    /// ends with the name of that body's face. With no wanted shapes the second condition holds,
    /// and the hair alone decides.
    /// </summary>
    private static bool HasFirstHead()
    {
        var (hair, face) = UnifiedDefaults.Heads[Avatar.BodyVariation!.CurrentVariation!];
        return Avatar.Outfit!.WantedAssetIds.Contains(hair)
            && Avatar.BlendShapes!.WantedAssetIds.All(shape => shape.EndsWith(face, StringComparison.Ordinal));
    }

    /// <summary>
    /// Only the start of the name counts, so a name that begins with "Female" is not taken for
    /// Male.
    /// </summary>
    private static bool IsOf(string figure, MxSkelPresetGender filter) => figure.StartsWith(filter.ToString(), StringComparison.Ordinal);

    private static MxSkelModifierPreset PresetOf(string id) => BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(id))!;

    private void FilterByGender(MxSkelPresetGender filter)
    {
        // This also lets MarkFilterAsync click the current button without causing a refresh.
        if (filter == currentFilter) return;
        currentFilter = filter;
        Picker.RefreshData().Forget();
    }

    // The buttons have their places from the next frame on.
    private async Task MarkFilterAsync(MultiRadio radio)
    {
        await Waits.NextFrame();
        // During the wait the step may have stopped or started again with another radio, so only
        // the current one is marked. The click is simulated to make the button show as chosen.
        if (radio == genderFilterRadio && radio.IsAlive()) radio._buttons[Array.IndexOf(filters, currentFilter)].onClick.Invoke();
    }

    public sealed class BodyPresetData(string name) : AssetUiBaseData(name, name, isNftAsset: false, isEditable: false)
    {
        /// <summary>
        /// Stays null when the figure has no icon; the item can still be listed and picked.
        /// </summary>
        public Sprite? Thumbnail { get; } = BuiltInResources.Load<MxSkelModifierPresetIcon>(BodyPresets.IconPathOf(name))?.Icon;

        protected override void OnDispose() { }
    }

    /// <summary>They come with the app.</summary>
    private sealed class Figures : AssetUiDataProviderBase<BodyPresetData>
    {
        protected override Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync()
        {
            var byFilter = new OrderedDictionary<string, List<string>>();
            // The categories follow the order of the buttons. A figure whose name has none of the
            // prefixes is not listed.
            foreach (var filter in filters)
                byFilter[filter.ToString()] = [.. BodyPresets.Names.Where(name => IsOf(name, filter))];
            return Task.FromResult(byFilter);
        }

        protected override async Task<BodyPresetData?> LoadDataAsync(string id)
        {
            var figure = new BodyPresetData(id);
            // Waits for the picture to be decoded before the item is handed over, so that it is
            // ready when a cell shows it.
            if (figure.Thumbnail?.Texture is { } picture) await picture.DecodeAsync();
            return figure;
        }
    }
}
