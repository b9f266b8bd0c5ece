/*
 * Builds buttons as small trees of nodes, along two paths. OutlineButton lays a text over two
 * coloured panels and hands its component a set of colours for each state. AnimatedButton lets a
 * callback fill a group, which the component gets together with its CanvasGroup; the text, icon,
 * disc and floating buttons go through it. Both paths put a clear image on the outer node and end
 * with WithUsualKeys, which picks a shortcut from the button's name and, for outline buttons, the
 * tone.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>Adds buttons to templates.</summary>
public static class ButtonTemplates
{
    /// <summary>The one thing to do on a screen: full width, at the bottom.</summary>
    public static OutlineButton MainButton(this Area area, string name, string label) => area.OutlineButton(name, label, ButtonTone.Main);

    /// <summary>Something else that one can do.</summary>
    public static OutlineButton SecondButton(this Area area, string name, string label) => area.OutlineButton(name, label, ButtonTone.Second);

    /// <summary>
    /// The name counts for more than lookup: WithUsualKeys checks it before the tone, so a main
    /// button named "Close" answers to Escape, not Enter.
    /// </summary>
    public static OutlineButton OutlineButton(this Area area, string name, string label, ButtonTone tone)
    {
        // Throws on an unknown tone before any node is added.
        var style = ButtonStyle.Of(area.Colors, tone);
        var button = area.Free(name).Sized(-1, style.Height);
        // Outline, fill and label are not hit targets, which leaves this invisible image to take
        // the press.
        button.Node.Add<Image>(set => set.Color = Color.Clear);
        var outline = button.Box("Outline", style.Face, style.Corner);
        var face = button.Box("Fill", style.Face, style.Corner);
        var text = button.Label("Label", label, StyleSheet.Strong, style.Ink, HorizontalAlign.Center);
        outline.Rect.Fill();
        face.Rect.Fill();
        text.Rect.Fill(StyleSheet.Margin, 0, StyleSheet.Margin, 0);
        (outline.IsHitTarget, face.IsHitTarget) = (false, false);
        return button.Node.Add<OutlineButton>(set =>
        {
            (set.RectTransform, set.ButtonText) = (button.Rect, text);
            (set.OutlineImage, set.OutlineRectTransform) = (outline, outline.Rect);
            (set.ButtonImage, set.ButtonRectTransform) = (face, face.Rect);
            (set.startEnabled, set.AnimationTime) = (true, StyleSheet.Quick);
            // Outline and fill share one colour in each of the three states, so the two panels
            // read as one solid shape.
            set.DefaultState = new() { ButtonColor = style.Face, OutlineColor = style.Face, TextColor = style.Ink };
            set.PressedState = new()
            {
                ButtonColor = style.PressedFace,
                OutlineColor = style.PressedFace,
                TextColor = style.Ink,
                scaleFactor = style.PressedScale,
            };
            set.DisabledState = new() { ButtonColor = style.OffFace, OutlineColor = style.OffFace, TextColor = style.OffInk };
        }).WithUsualKeys(tone);
    }

    /// <summary>A button that is only its words.</summary>
    public static MoxarisButton TextButton(this Area area, string name, string label, Color? color = null)
    {
        var style = ButtonStyle.Plain(area.Colors, color ?? area.Colors.AccentText);
        Text words = null!;
        // The callback runs before AnimatedButton returns, so words is set by the time it is used
        // below. Width -1 leaves that axis to the layout.
        var button = area.AnimatedButton(name, -1, style.Height,
            group => words = group.Label("Label", label, StyleSheet.Strong, style.Ink, HorizontalAlign.Center));
        words.Rect.Fill();
        // AnimatedButton knows nothing of the style, so the text gets its disabled colour through
        // this binding.
        button.InteractableChanged.Bind(words, (text, isOn) => text.Color = isOn ? style.Ink : style.OffInk);
        return button;
    }

    public static MoxarisButton IconButton(this Area area, string name, string symbol, Color? color = null) =>
        area.AnimatedButton(name, StyleSheet.Touch, StyleSheet.Touch, group => group.Icon("Icon", symbol, color));

    /// <summary>An icon on a ground of its own, for where a picture lies behind it.</summary>
    public static MoxarisButton DiscButton(this Area area, string name, string symbol) =>
        area.AnimatedButton(name, StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            // Half of the side of 44 as the corner, 22, rounds the square to a circle.
            group.Box("Circle", group.Colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
            group.Icon("Icon", symbol);
        });

    /// <summary>The same, standing out from a picture as pale as itself.</summary>
    public static MoxarisButton FloatingButton(this Area area, string name, string symbol, out Graphic ground)
    {
        // A lambda cannot assign an out parameter, so the disc passes through this local.
        Graphic disc = null!;
        var button = area.AnimatedButton(name, StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            disc = group.Box("Ground", group.Colors.Floating, StyleSheet.Touch / 2, group.Colors.Shadow);
            disc.Rect.Fill();
            group.Icon("Icon", symbol);
        });
        ground = disc;
        return button;
    }

    /// <summary>A button around whatever is put into it.</summary>
    public static MoxarisButton AnimatedButton(this Area area, string name, float width, float height, Action<Area> content) =>
        area.AnimatedButton<MoxarisButton>(name, width, height, content);

    /// <inheritdoc cref="AnimatedButton(Area, string, float, float, Action{Area})"/>
    public static T AnimatedButton<T>(this Area area, string name, float width, float height, Action<Area> content, Action<T>? setUp = null)
        where T : MoxarisButton, new()
    {
        var button = area.Free(name, width, height);
        button.Node.Add<Image>(set => set.Color = Color.Clear);
        var group = button.Free("Group");
        group.Rect.Fill();
        var faded = group.Node.Add<CanvasGroup>();
        // Runs before the button component is added, so the callback cannot find it on the node;
        // setUp is where to reach it.
        content(group);
        return button.Node.Add<T>(set =>
        {
            (set.canvasGroup, set.buttonGroupRT) = (faded, group.Rect);
            setUp?.Invoke(set);
        }).WithUsualKeys();
    }
}
