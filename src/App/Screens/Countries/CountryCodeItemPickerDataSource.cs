/*
 * Feeds the picker inside the country popup with rows. The popup hands over a list, and the picker
 * then asks for its count, has a cell filled for an index and reports presses. A pressed country
 * is remembered here for the selection and passed on to the popup, which keeps the choice for its
 * caller.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Countries to choose from: all of them, or those that a search found.</summary>
public sealed class CountryCodeItemPickerDataSource : Component, IItemPickerDataSource
{
    private static readonly ItemPickerLayoutConfig layoutConfig = new() { horizontalOrVerticalLayoutConfig = new() { spacing = 0, padding = default } };

    [Authored] public CountryCodePopup countryCodePopup = null!;

    /// <summary>
    /// The indexes that the picker passes in are places in this list, not in the list of all
    /// countries.
    /// </summary>
    private IReadOnlyList<CountryCodeInfo> countries = [];
    /// <summary>
    /// Kept as a country and not as an index, since a search changes the places.
    /// </summary>
    private CountryCodeInfo? chosen;

    /// <summary>
    /// Only swaps the list. A picker that is already showing has to be refreshed afterwards, or its
    /// indexes still belong to the old one.
    /// </summary>
    public void SetDataSource(IReadOnlyList<CountryCodeInfo> countryCodeInfos) => countries = countryCodeInfos;

    public ItemPickerCtaConfig? GetCtaConfig() => null;

    public ItemPickerLayoutConfig? GetLayoutConfig() => layoutConfig;

    /// <summary>
    /// The place is looked up anew in the present list: a country that is fortieth among all gives
    /// 39, and 0 once a search puts it first.
    /// </summary>
    public int GetCurrentSelectedIndex() => chosen == null ? ItemIndex.None : countries.IndexOf(chosen);

    public Task<int> InitializeAndGetCountAsync() => Task.FromResult(countries.Count);

    public ItemPickerCellView GetCellTemplate(int index) => CountryCodeCell.Template.Root.Get<CountryCodeCell>()!;

    /// <summary>
    /// All cells are as high as the template's root, 52; its width of 0 is the one set there.
    /// </summary>
    public Vector2 GetCellSize(int index) => CountryCodeCell.Template.Root.Rect!.SizeDelta;

    public Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        chosen = countries[index];
        countryCodePopup.SetCountryCode(chosen);
        return Task.FromResult(true);
    }

    /// <summary>
    /// A cancelled call returns false before it touches the cell. Otherwise the index must lie
    /// within the present list.
    /// </summary>
    public Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        if (cancellationToken.IsCancellationRequested) return Task.FromResult(false);
        view.Index = index;
        ((CountryCodeCell)view).SetText(countries[index].Country, countries[index].CountryCodeWithoutDashes);
        return Task.FromResult(true);
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();
}

/// <summary>A country in a picker.</summary>
public sealed class CountryCodeCell : ItemPickerCellView
{
    public const int Inset = 12;

    [Authored] public Text countryName = null!;
    [Authored] public Text countryCode = null!;

    /// <summary>
    /// Static, so all pickers share this one template.
    /// </summary>
    public static Template Template { get; } = new("Country", root =>
    {
        var cell = new Area(root, StyleSheet.Light);
        cell.Rect.SizeDelta = new(0, 52);
        root.Add<Image>(set => set.Color = Color.Clear);
        var button = root.Add<MoxarisButton>(set => set.PressedScale = 1);
        var mark = cell.Box("Selected", cell.Colors.Tint, StyleSheet.SmallCorner);
        var row = cell.Row("Content", padding: new(Inset, Inset, 0, 0));
        var name = row.Label("Country", "", StyleSheet.Body);
        var code = row.Push().Label("Code", "", StyleSheet.Body, cell.Colors.SecondText);
        code.IsTabular = true;
        // Empty nodes, made only to fill the fields that the cell inherits for these two states.
        var (placeholder, processing) = (cell.Free("Placeholder"), cell.Free("Processing"));
        foreach (var part in (RectTransform[])[mark.Rect, row.Rect]) part.Fill();
        (mark.IsHitTarget, mark.Node.IsActive, processing.Node.IsActive) = (false, false, false);
        root.Add<CountryCodeCell>(set =>
        {
            (set._button, set._selectedView, set._initializedView) = (button, mark.Node, row.Node);
            (set._placeHolder, set._processingBadge, set.countryName, set.countryCode) = (placeholder.Node, processing.Node, name, code);
        });
    });

    /// <summary>
    /// The code comes without a plus and, from the data source, without dashes: "1-242" in the list
    /// arrives as "1242" and is shown as "+1242".
    /// </summary>
    public void SetText(string name, string code) => (countryName.Content, countryCode.Content) = (name, "+" + code);
}
