using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Social;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>A chip for each kind of tag, in rows as wide as the container, with what people said about a post.</summary>
public sealed class TagsContainerWidget : Widget
{
    private const float FadeTime = 0.17f;

    [Authored] public RectTransform _content = null!;

    /// <summary>From chip to chip, and from row to row.</summary>
    [Authored] public Vector2 _spacing = new(8, -StyleSheet.Touch);

    /// <summary>Whether a rating can be taken back here.</summary>
    [Authored] public bool ClickableWhenExpanded;

    /// <summary>Tells what people said also when the user hasn't rated the post.</summary>
    [Authored] public bool AlwaysExpanded;

    private readonly List<Tag> chips = [];

    /// <summary>The user rated the post with this one.</summary>
    public event Action<Tag>? TagClicked;

    /// <summary>Makes the chips before there is a post.</summary>
    public void Prepare(IReadOnlyList<KnownTag> catalogue)
    {
        foreach (var tag in catalogue) tag.ShowIcon(ChipOf(tag.Data)).Forget();
    }

    /// <param name="reset">Shows the chips at once as they are to be, for another post.</param>
    public void RefreshTags(FeedElement post, IReadOnlyList<KnownTag> catalogue, bool reset)
    {
        var total = post.Tags?.Sum(tag => tag.Count ?? 0) ?? 0;
        var isRated = AlwaysExpanded || post.TaggedByUser is { Count: > 0 };
        foreach (var tag in catalogue)
        {
            var (data, chip) = (tag.Data, ChipOf(tag.Data));
            tag.ShowIcon(chip).Forget();
            var count = post.Tags?.Find(tag => tag.TagType == data.Type).Count ?? 0;
            chip.SetPercentage(total == 0 ? 0 : (float)Math.Round(count / total * 100));
            if (reset) chip.Collapse(immediate: true);
            if (isRated) chip.Expand(immediate: reset);
            if (post.TaggedByUser?.Contains(data.Type!) == true) chip.SetSelected(true);
        }
        if (reset) Align();
    }

    public override void OnWidgetInitialized() => _content.SizeChanged += Align;

    public void Show() => CanvasGroup.TweenAlpha(1, FadeTime);

    public void Hide()
    {
        CanvasGroup.KillTweens();
        CanvasGroup.Alpha = 0;
    }

    /// <summary>Lays the chips out in as few rows as they fit into, as full as each other, and stretches them to the edge.</summary>
    public void Align()
    {
        var width = _content.Size.X;
        var rows = Rows(width);
        for (var (row, first) = (0, 0); first < chips.Count; row++)
        {
            var count = (chips.Count - first + rows - row - 1) / (rows - row);
            var line = chips.GetRange(first, count);
            line.ForEach(chip => chip.Offset = 0);
            var spare = (width - line.Sum(chip => chip.TagSize.X) - _spacing.X * (count - 1)) / count;
            var x = 0f;
            foreach (var chip in line)
            {
                chip.Offset = Math.Max(spare, 0);
                chip.SetPosition(x, row * _spacing.Y);
                x += chip.TagSize.X + _spacing.X;
            }
            first += count;
        }
    }

    private int Rows(float width)
    {
        var (rows, x) = (1, 0f);
        foreach (var chip in chips)
        {
            chip.Offset = 0;
            if (x > 0 && x + chip.TagSize.X > width) (rows, x) = (rows + 1, 0);
            x += chip.TagSize.X + _spacing.X;
        }
        return rows;
    }

    private Tag ChipOf(TagData data) => chips.Find(chip => chip.TagType == data.Type) ?? Add(data);

    private Tag Add(TagData data)
    {
        var chip = new Area(_content.Node, StyleSheet.Dark).TagChip(data.Type ?? "", set => set.ClickableWhenExpandedOrTagged = ClickableWhenExpanded);
        var rect = chip.Node.Rect!;
        rect.Pin(Vector2.UnitY);
        chip.TagType = data.Type ?? "";
        chip.SetTitle(data.DisplayName ?? "");
        chip.SetProgressColors(ColorOf(data, 0), ColorOf(data, 1));
        chip.SetBlendWidth(data.BlendWidth);
        chip.TagClicked += isTagged => Clicked(chip, isTagged);
        chips.Add(chip);
        return chip;
    }

    private void Clicked(Tag chip, bool isTagged)
    {
        if (isTagged)
            foreach (var other in chips.Where(other => other != chip)) other.Expand();
        CrashReporter.Guard(() => TagClicked?.Invoke(chip));
    }

    private static Color ColorOf(TagData data, int index) =>
        data.Colors?.Count >= 2 && Color.TryParse(data.Colors[index], out var color) ? color : index == 0 ? new(1, 0, 1, 1) : Color.White;
}
