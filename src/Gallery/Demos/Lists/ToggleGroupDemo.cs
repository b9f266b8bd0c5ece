/*
 * Supplies a toggle group with its item count, template and texts, and logs what is selected. The
 * group calls back with a view to bind or unbind, and the view's Index picks its text.
 */
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI.WheelPanelComponents;
using ToggleGroup = Moxaris.UI.WheelPanelComponents.ToggleGroup;

namespace Moxaris.UI.ToggleGroupDemo;

/// <summary>A toggle for each text. The log tells which one is selected.</summary>
public sealed class ToggleGroupDemo : Component, IToggleGroupHandler<TextToggleView>
{
    public TextToggleView Template { get; set; } = null!;

    public ToggleGroup ToggleGroup { get; set; } = null!;

    public List<string> Texts { get; set; } = [];

    public TextToggleView ItemTemplate => Template;

    public void OnBoundItemView(TextToggleView itemView) => itemView.SetText(Texts[itemView.Index]);

    public void OnUnbindingItemView(TextToggleView itemView) => itemView.SetText("");

    /// <summary>
    /// Null means that nothing is selected; index 0 is a selection like others.
    /// </summary>
    public void OnSelectionChanged(int? selectedItem) =>
        Engine.Log.Info(selectedItem is { } index ? "selected " + Texts[index] : "selected nothing");

    /// <summary>
    /// Reads the count once, so ToggleGroup, Template and Texts must be set before creation.
    /// </summary>
    protected override void OnCreated() => ToggleGroup.SetConfig(Texts.Count, this, null);
}

public sealed class TextToggleView : ToggleGroupItemView
{
    [Authored] public Text _text = null!;
    [Authored] public Graphic _selectedBackground = null!;

    public void SetText(string text) => _text.Content = text;

    public override void OnSelectedStateChanged()
    {
        base.OnSelectedStateChanged();
        _selectedBackground.Node.IsActive = Selected;
    }
}
