using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Themes;

namespace Moxaris.Gallery;

/// <summary>Buttons that take their looks from settings: links with an arrow, and frames of three grades. The smallest goes aside when it is pressed.</summary>
public sealed class ThemedButtonsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Dressed buttons", StyleSheet.Headline);
        foreach (var theme in Enum.GetValues<MobileButton.ButtonTheme>()) Framed(theme.ToString(), theme, MobileButton.ButtonSize.XL, 56);
        Framed("Not now", MobileButton.ButtonTheme.Primary, MobileButton.ButtonSize.XL, 56).Interactable = false;
        Framed("Large", MobileButton.ButtonTheme.Primary, MobileButton.ButtonSize.Large, 52);
        var aside = Framed("Medium", MobileButton.ButtonTheme.Secondary, MobileButton.ButtonSize.Medium, 44);
        aside.Node.Add<ButtonAnimator>(set => set.buttonRectTransform = aside.Node.Rect!);
        foreach (var size in Enum.GetValues<LinkButton.ButtonSize>()) Place(page, 48).LinkButton("Link" + size, "See more", size);

        MobileButton Framed(string label, MobileButton.ButtonTheme theme, MobileButton.ButtonSize size, float height)
        {
            var button = Place(page, height).MobileButton(label, label, theme, size);
            button.UpdateButton();
            return button;
        }
    }

    /// <summary>These buttons have their own sizes.</summary>
    private static Area Place(Area page, float height) => page.Free("Place").Sized(-1, height);
}
