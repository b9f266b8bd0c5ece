using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Sizes and weights, wrapping, links, scripts of the world, emoji.</summary>
public sealed class TextScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = new Node("Page", canvas.Node).Add<Image>();
        page.Rect.Fill();
        var top = 48f;
        Line("Hello, Moxari", 36, 800);
        Line("Make it yours", 28, 800);
        Line("Pick a look for today", 20, 600);
        Line("Body text is calm and easy to read, also when it runs over more than one line of the screen.", 16, 400);
        Line("Small text explains. Numbers: 0123456789", 14, 400, 0x6F6983);
        Line("A caption under a picture", 12, 400, 0x6F6983);
        Line("Read the <link=terms><color=#6C3BFF><b>Terms of use</b></color></link> and the <link=privacy><color=#6C3BFF><b>Privacy notes</b></color></link>.", 16, 400);
        Line("مرحبا بك في موكساريس", 20, 600);
        Line("你好，欢迎来到这里", 20, 600);
        Line("Привет · Γειά σου · שלום · สวัสดี", 16, 400);
        Line("Party time 🎉 👗 👟 😀 💜 👩🏽‍🎤", 20, 400);

        void Line(string content, float size, int weight, int color = 0x17141F)
        {
            var text = new Node("Text", page.Node).Add<Text>(set =>
            {
                (set.Content, set.Size, set.Weight, set.IsRich) = (content, size, weight, true);
                (set.Color, set.VerticalAlign) = (Color.FromRgb(color), VerticalAlign.Top);
            });
            var height = text.HeightAt(374);
            (text.Rect.AnchorMin, text.Rect.AnchorMax, text.Rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
            (text.Rect.SizeDelta, text.Rect.AnchoredPosition) = (new(-40, height), new(0, -top));
            top += height + 16;
        }
    }
}
