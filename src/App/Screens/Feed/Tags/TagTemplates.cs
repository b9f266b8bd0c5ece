/*
 * Builds a chip as layers inside an animated button: back, gradient, frame, icon and texts. The
 * button's callback leaves each part in a local, and the Tag component added afterwards is handed
 * them all. Tag then moves, fades and colours these parts, so their first sizes and colours are
 * what it reckons with.
 */
using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.SocialFeeds;

/// <summary>Adds chips of tags to templates.</summary>
public static class TagTemplates
{
    private const float IconSize = 20;

    /// <summary>How much of a chip's colours shows, so that white words read on the lightest of them.</summary>
    private const float ColorStrength = 0.55f;

    public static Tag TagChip(this Area area, string name, Action<Tag>? setUp = null)
    {
        var colors = area.Colors;
        Panel frame = null!;
        RawImage gradient = null!;
        Image icon = null!;
        Text title = null!, percentage = null!;
        CanvasGroup gradientGroup = null!, iconGroup = null!, percentageGroup = null!;
        var button = area.AnimatedButton(name, 100, StyleSheet.Touch, group =>
        {
            var chip = group.Free("Chip");
            // Half of what the button is higher than the chip, left free above and below, so that
            // the chip sits in the middle of the touch area.
            const float Inset = (StyleSheet.Touch - Tag.Height) / 2;
            chip.Rect.Fill(0, Inset, 0, Inset);
            var back = chip.Box("Back", colors.Background.WithAlpha(0.5f), Tag.Height / 2);
            back.Rect.Fill();
            gradient = chip.Free("Gradient").Node.Add<RawImage>(set => (set.CornerRadius, set.Color) = (Tag.Height / 2, Color.White.WithAlpha(ColorStrength)));
            gradient.Rect.Fill();
            gradientGroup = gradient.Node.Add<CanvasGroup>();
            // Tag takes this border colour as the one of a chip that isn't selected.
            frame = chip.Box("Frame", Color.Clear, Tag.Height / 2);
            (frame.BorderWidth, frame.BorderColor) = (1.5f, Color.White.WithAlpha(0.35f));
            frame.Rect.Fill();
            icon = chip.Free("Icon", IconSize, IconSize).Node.Add<Image>(set => set.Enabled = false);
            iconGroup = icon.Node.Add<CanvasGroup>();
            title = chip.Label("Title", "", StyleSheet.Small with { Weight = 600 });
            // Holds the longest text it can get, since percentages end at 100. Its width is
            // measured from that below and then stays, and shorter numbers keep to the right edge.
            percentage = chip.Label("Percentage", "100%", StyleSheet.Small, align: HorizontalAlign.Right);
            (percentage.IsTabular, title.MaxLines) = (true, 1);
            percentageGroup = percentage.Node.Add<CanvasGroup>();
            foreach (var part in (Graphic[])[back, gradient, frame, icon]) part.IsHitTarget = false;
        });
        return button.Node.Add<Tag>(set =>
        {
            (set._button, set._frame, set._selectedColor) = (button, frame, Color.White);
            (set._gradient, set._gradientGroup, set._icon, set._iconGroup) = (gradient, gradientGroup, icon, iconGroup);
            (set._title, set._percentageText, set._percentageGroup) = (title, percentage, percentageGroup);
            Place(icon.Rect, 0, new(IconSize), set._spacerSize);
            Place(title.Rect, 0, new(100, 20), set._spacerSize);
            Place(percentage.Rect, 1, new(MathF.Ceiling(percentage.PreferredWidth), 20), -set._spacerSize);
            // Runs last, so it can replace the settings above; a new _spacerSize comes too late
            // for the places just given.
            setUp?.Invoke(set);
        });
    }

    /// <summary>
    /// Anchors and pivot share one point, so size is the part's real size and x the distance from
    /// that edge: side 1 with -9.2 ends the part 9.2 before the chip's right edge.
    /// </summary>
    private static void Place(RectTransform part, float side, Vector2 size, float x)
    {
        part.AnchorMin = new(side, 0.5f);
        part.AnchorMax = new(side, 0.5f);
        part.Pivot = new(side, 0.5f);
        part.SizeDelta = size;
        part.AnchoredPosition = new(x, 0);
    }
}
