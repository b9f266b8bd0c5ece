/*
 * Extension methods that build ready-wired widgets inside an Area: they make the nodes, set their
 * looks and hand the parts to the component that drives them. Most of the indicators are left
 * inactive, and whoever uses them activates them. BusySpinner builds on LoadingSpinner, and
 * NoneOrNewButtons on CollapsibleButton by way of the two config helpers. Where parts are made in
 * a callback, locals carry them to the code that wires them up, so the order of these steps
 * matters.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds buttons with a life of their own, and indicators, to templates.</summary>
public static class WidgetTemplates
{
    /// <summary>
    /// One clip, made once and given to each spinner's player, so a change to it would reach all of
    /// them.
    /// </summary>
    private static readonly AnimationClip turn = MakeTurn();

    /// <summary>Full while it is selected, fainter and with an outlined icon while another one is.</summary>
    public static T FadesWhenDeselected<T>(this T button, float alpha = 0.6f) where T : MoxarisButton
    {
        // With the default alpha, selecting runs from 0.6 to 1 and deselecting from 1 to 0.6. The
        // scale range of just 1 keeps the size unchanged.
        foreach (var (animation, from, to) in new[] { (button.OnSelectionAnimation, alpha, 1f), (button.OnDeselectionAnimation, 1f, alpha) })
        {
            (animation.IsOn, animation.time) = (true, StyleSheet.Quick);
            (animation.scaleRange, animation.AlphaRange) = (new(1), new(from, to));
        }
        // Looked up by the node name "Icon", so the button must have been filled before this call;
        // without such a node it stays null.
        button.SelectionIcon = button.Node.Find("Icon")?.Get<Icon>();
        // Starts out as a deselected button; the one that is selected at first has to be selected
        // by the caller.
        if (button.canvasGroup != null) button.canvasGroup.Alpha = alpha;
        return button;
    }

    /// <summary>Hidden until it is shown.</summary>
    public static Spinner LoadingSpinner(this Area area, string name, float size = 32)
    {
        var spinner = area.Free(name, size, size);
        // The rotation track in MakeTurn goes by the same name, "Progress", so the two have to be
        // renamed together.
        var (ring, piece) = spinner.TurningRing("Progress", size);
        var player = spinner.Node.Add<ClipPlayer>(set => set.Add(turn));
        spinner.Node.IsActive = false;
        return spinner.Node.Add<Spinner>(set => (set.ProgressForeground, set.ProgressBackground, set.RotationAnimation) = (piece, ring, player));
    }

    /// <summary>Turns over the middle of the screen while something is asked of the network.</summary>
    public static Spinner BusySpinner(this Area page)
    {
        var spinner = page.LoadingSpinner("Spinner");
        // Taken out of the page's layout, so that it needs no room and does not move its
        // neighbours when it appears.
        spinner.Node.GetOrAdd<LayoutElement>().IsIgnored = true;
        return spinner;
    }

    /// <summary>Turns over the middle of something that people chose, until they have it. Hidden at first.</summary>
    public static Node BusyBadge(this Area choice)
    {
        const float Size = 28;
        var badge = choice.Free("Processing");
        // A radius of half the size makes the box a circle. The spinner of 20 leaves a rim of 4
        // around it.
        badge.Box("Disc", choice.Colors.Floating, Size / 2, choice.Colors.Shadow).Rect.SizeDelta = new(Size);
        badge.Spinner("Spinner", 20);
        badge.Node.IsActive = false;
        return badge.Node;
    }

    /// <summary>How far a loading is, told by <see cref="Widgets.LoadingBar.SetLoadingBarProgress(int, int)"/>.</summary>
    public static LoadingBar LoadingBar(this Area area, string name)
    {
        // A slider serves as the bar. Input, the handle and hit testing are switched off below, so
        // that only code moves it.
        var bar = area.Slider(name);
        new Area(bar.Node, area.Colors).Sized(-1, StyleSheet.IconSize);
        (bar.Interactable, bar.Handle!.Node.IsActive, bar.Node.Get<Image>()!.IsHitTarget) = (false, false, false);
        return bar.Node.Add<LoadingBar>(set => set.slider = bar);
    }

    /// <summary>Hidden until it is shown.</summary>
    public static FadingLoadingStar FadingStar(this Area area, string name, float size = 40)
    {
        var star = area.Free(name, size, size);
        var icon = star.Icon("Star", "kid_star-fill", area.Colors.Pink, size);
        star.Node.IsActive = false;
        return star.Node.Add<FadingLoadingStar>(set => (set.StarImage, set.FadeDuration) = (icon, StyleSheet.Slow));
    }

    /// <summary>A heart and how many gave theirs.</summary>
    public static LikeButton LikeButton(this Area area, string name)
    {
        const float Size = 48;
        var colors = area.Colors;
        // Filled by the first callback and read by the second. The wiring relies on AnimatedButton
        // running them in that order, or the button would be given nulls.
        Graphic circle = null!, heart = null!, selected = null!;
        Text count = null!;
        CanvasGroup inner = null!;
        return area.AnimatedButton<LikeButton>(name, 72, 72, group =>
        {
            circle = group.Box("Circle", colors.Raised, Size / 2);
            (circle.Rect.SizeDelta, circle.Rect.AnchoredPosition) = (new(Size), new(0, 10));
            heart = group.Icon("Heart", "favorite");
            selected = group.Icon("Liked", "favorite-fill", colors.Pink);
            // The filled heart lies over the outlined one at the same place and is off until there
            // is a like to show.
            selected.Node.IsActive = false;
            // Sits on the outlined heart alone, so fading it leaves the filled heart and the count
            // as they are.
            inner = heart.Node.Add<CanvasGroup>();
            // Counted from the middle of the 72 high button, the circle reaches from -14 to 34 and
            // this line from -35 to -17, so they do not touch.
            count = group.Label("Count", "0", StyleSheet.Caption, align: HorizontalAlign.Center);
            count.IsTabular = true;
            (heart.Rect.AnchoredPosition, selected.Rect.AnchoredPosition) = (new(0, 10), new(0, 10));
            (count.Rect.SizeDelta, count.Rect.AnchoredPosition) = (new(72, 18), new(0, -26));
        }, button =>
        {
            button._background = circle;
            button._icon = heart;
            button._selector = selected;
            button._innerIconCG = inner;
            button._likesCountText = count;
            (button.BackgroundColor, button.IconColor, button.TextColor) = (colors.Raised, colors.Text, colors.Text);
            button.OnClickAnimation.IsOn = button.RushAnimateClickEvent = true;
            (button.OnClickAnimation.time, button.OnClickAnimation.scaleRange) = (StyleSheet.Slow, new(1, 1.2f));
            // Up and back again: with the range above, the scale is 1.2 after 40 percent of the
            // time and 1 at the end.
            button.OnClickAnimation.ScaleCurve = new(new CurveKey(0, 0), new CurveKey(0.4f, 1), new CurveKey(1, 0));
        });
    }

    /// <summary>An icon and its title, as wide as both or as the icon alone.</summary>
    public static CollapsibleMoxarisButton CollapsibleButton(this Area area, string name, string label, string symbol, float size = 48)
    {
        const float IconMiddle = 26, BeforeTitle = 48, AfterTitle = 20;
        Icon icon = null!;
        Text title = null!;
        var button = area.Free(name);
        var style = ButtonStyle.Of(area.Colors, ButtonTone.Second);
        button.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (style.Face, style.Corner));
        icon = button.Icon("Icon", symbol);
        title = button.Label("Title", label, StyleSheet.Strong);
        // A title 80 wide gives 48 + 80 + 20 = 148. The title has to exist by now, since its
        // measured width decides that of the button.
        var width = BeforeTitle + title.PreferredWidth + AfterTitle;
        button.Rect.SizeDelta = new(width, size);
        // Positions count from the middle, so the offset turns a distance from the left edge into
        // one: at a width of 148 it is 26 - 74 = -48.
        icon.Rect.AnchoredPosition = new(IconMiddle - width / 2, 0);
        // It keeps its width while the button shrinks.
        (title.Rect.AnchorMin, title.Rect.AnchorMax, title.Rect.Pivot) = (Vector2.Zero, Vector2.UnitY, new(0, 0.5f));
        (title.Rect.SizeDelta, title.Rect.AnchoredPosition, title.MaxLines) = (new(title.PreferredWidth + 1, 0), new(BeforeTitle, 0), 1);
        // Cuts off the title, which keeps its full width and would stick out of a collapsed
        // button.
        button.Node.Add<RectMask>();
        return button.Node.Add<CollapsibleMoxarisButton>(set => (set._icon, set._title, set._collapsedSize) = (icon, title, size));
    }

    /// <summary>"None" and "Create new" above or before the items of a picker, as a pair or one of them.</summary>
    /// <param name="isStacked">Puts the pair one above the other.</param>
    public static NoneOrNewCTAController NoneOrNewButtons(this Area area, string name, bool isStacked = false)
    {
        // The height is fixed only side by side; stacked buttons need room for two.
        var buttons = area.Row(name, 0).Sized(-1, isStacked ? -1 : 48);
        var pair = isStacked ? buttons.Column("Both", StyleSheet.Gap, alignment: ChildAlignment.UpperLeft) : buttons.Row("Both", 12);
        var layout = pair.Node.Get<LinearLayout>()!;
        // Otherwise the group could stretch the buttons across its direction, against the sizes
        // they were given.
        layout.StretchesAcross = false;
        var size = isStacked ? StyleSheet.Touch : 48;
        var both = new NoneOrNewCTAButtonConfig
        {
            NoneButton = pair.NoneConfig(size), CreateNewButton = pair.CreateNewConfig(size),
            LayoutGroup = layout, IsVerticallyStacked = isStacked,
        };
        // Separate buttons for the cases with only one choice, next to the pair and not taken from
        // it. They keep the default size of 48 even when the pair is stacked.
        var (none, createNew) = (buttons.NoneConfig(), buttons.CreateNewConfig());
        return buttons.Node.Add<NoneOrNewCTAController>(set =>
            (set._NoneOrNewCTAConfig, set._singleNoneCTAConfig, set._singleCreateNewCTAConfig) = (both, none, createNew));
    }

    private static CTAButtonConfig CreateNewConfig(this Area area, float size = 48)
    {
        var button = area.CollapsibleButton("CreateNew", "Create new", "add", size);
        // SelectedView is left unset here; only NoneConfig provides one.
        return new() { ButtonObject = button.Node, CTAButton = button, IsCollapsible = true };
    }

    private static CTAButtonConfig NoneConfig(this Area area, float size = 48)
    {
        var button = area.CollapsibleButton("None", "None", "block", size);
        // A child of the button with a clear face, so only its border shows. The corner radius
        // comes from the panel that CollapsibleButton added, which keeps both outlines alike.
        var ring = new Area(button.Node, area.Colors).Box("Selected", Color.Clear, button.Node.Get<Panel>()!.CornerRadius);
        ring.Rect.Fill();
        (ring.BorderWidth, ring.BorderColor, ring.IsHitTarget, ring.Node.IsActive) = (2, area.Colors.Accent, false, false);
        return new() { ButtonObject = button.Node, CTAButton = button, IsCollapsible = true, SelectedView = ring.Node };
    }

    /// <summary>Three stars of which one turns, until they open the next screen.</summary>
    public static BasicLoadingTweenController LoadingStars(this Area area, string name, float size = 48)
    {
        var stars = area.Free(name, size, size);
        Icon[] icons = [.. new[] { area.Colors.Accent, area.Colors.Pink, area.Colors.Background }
            .Select((color, i) => stars.Icon("Star" + i, "kid_star-fill", color, size))];
        // The first star stays active because it carries the controller, which gets the nodes of
        // all three in this order.
        foreach (var icon in icons.Skip(1)) icon.Node.IsActive = false;
        return icons[0].Node.Add<BasicLoadingTweenController>(set => set.starIconTweenEffects.icons = [.. icons.Select(icon => icon.Node)]);
    }

    private static AnimationClip MakeTurn()
    {
        var clip = new AnimationClip { Name = Spinner.ProgressAnimation, Length = 0.9f };
        // Five keys, at 0, 0.225, 0.45, 0.675 and 0.9 seconds, go from 0 to -360 degrees. The
        // first and the last are the same attitude, so without the quarters between them there
        // would be no turn to follow; their match also lets the clip repeat without a jump.
        clip.Tracks.Add(ClipTrack.Rotation("Progress", Enumerable.Range(0, 5).Select(quarter =>
            (clip.Length * quarter / 4, Rotation.FromEuler(new(0, 0, -90 * quarter))))));
        return clip;
    }
}
