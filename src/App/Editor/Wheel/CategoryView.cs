/*
 * Shows one header's text, sizes the view to fit it and colours it by selection and opacity.
 * Selection changes and writes to Alpha both end in ColorText, which works the colour out anew, so
 * neither loses the other's part. Becoming selected is also reported to analytics.
 */
using Moxaris.Engine.Text;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>A header of the wheel.</summary>
public sealed class CategoryView : ToggleGroupItemView
{
    /// <summary>
    /// Compared with the shown text, so a category whose text is missing here is reported as a
    /// subcategory.
    /// </summary>
    private static readonly string[] categories = ["Accessories", "Shoes", "Bottoms", "Tops", "Avatar"];

    [Authored] public Text Text = null!;
    [Authored] public Color SelectedColor = Color.White;
    [Authored] public Color UnselectedColor = new(163 / 255f, 163 / 255f, 163 / 255f);

    private TextBender? bender;
    private float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            alpha = value;
            ColorText();
        }
    }

    public float TextRadius
    {
        // Without a TextBender, and before OnCreated has looked for one, this reads 0 and writes
        // are dropped.
        get => bender?.Radius ?? 0;
        set
        {
            if (bender != null) bender.Radius = value;
        }
    }

    /// <summary>The view gets as large as the text.</summary>
    public void SetText(string text)
    {
        (Text.Content, Node.Name) = (text, text);
        RectTransform.SetSize(new(Text.PreferredWidth, Text.PreferredHeight));
    }

    public override void OnSelectedStateChanged()
    {
        ColorText();
        if (!Selected) return;
        AnalyticsReporter.LogEvent(
            categories.Contains(Text.Content) ? AnalyticEvents.CategorySelectedEvent : AnalyticEvents.SubcategorySelectedEvent, ("name", Text.Content));
    }

    protected override void OnCreated() => bender = Text.Get<TextBender>();

    private void ColorText() => Text.Color = (Selected ? SelectedColor : UnselectedColor).WithAlpha(alpha);
}
