/*
 * Shows a tag as a row with an icon and a name, and reports a press on it. Make builds the row,
 * SetTagData fills it, and a press marks it as selected and raises OnTagSelected with its TagData.
 * Later presses do nothing until SetSelected(false).
 */
using Moxaris.Engine.Text;
using Moxaris.Social;

namespace Moxaris.Screens;

/// <summary>A kind of tag to choose. It tells once that it was chosen, until that is taken back.</summary>
public sealed class TagItemView : Component
{
    [Authored] public Image _image = null!;
    [Authored] public Text _tagNameText = null!;
    [Authored] public Button _button = null!;

    private bool selected;

    public event Action<TagData?>? OnTagSelected;

    public TagData? TagData { get; set; }

    public static TagItemView Make(Area list, string name)
    {
        var row = list.Row(name).Sized(-1, StyleSheet.Touch);
        // Stays disabled until SetTagIcon brings a sprite.
        var picture = row.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node.Add<Image>(set => set.Enabled = false);
        var label = row.Label("Name", "", StyleSheet.Strong);
        // The words alone take no touches.
        row.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = row.Node.Add<Button>();
        return row.Node.Add<TagItemView>(set => (set._image, set._tagNameText, set._button) = (picture, label, press));
    }

    public void SetTagData(TagData data)
    {
        TagData = data;
        SetTagName(data.DisplayName ?? "");
    }

    public void SetTagName(string text) => _tagNameText.Content = text.ToUpperInvariant();

    public void SetTagIcon(Sprite sprite) => (_image.Sprite, _image.Enabled) = (sprite, true);

    public void SetSelected(bool flag) => selected = flag;

    protected override void OnCreated() => _button.Clicked.Add(() =>
    {
        if (selected) return;
        // Set before the event, so a handler that calls SetSelected(false) has the last word and
        // the row can be pressed again.
        selected = true;
        OnTagSelected?.Invoke(TagData);
    });
}
