using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Shows one child of its content at a time and snaps from one to the next. Panel 0 lies lowest, so a swipe up goes to
/// the panel before. Panel k is in view when the content is k viewport heights below its start.
/// </summary>
public class SnapPager : ScrollView
{
    private const float SnapTime = 0.08f;
    private const float SwipeSpeed = 250;

    /// <summary>So near its place, what is on a panel is where the finger expects it.</summary>
    private const float NearEnough = 10;

    /// <summary>The part of a panel that a slow drag has to bring into view.</summary>
    private const float EnoughToGoOn = 0.3f;

    /// <summary>How far beyond an end the finger has to pull.</summary>
    private const float PullDistance = 50;

    /// <summary>A touchpad tells nothing for so long only after a swipe.</summary>
    private const float PauseBetweenSwipes = 0.15f;

    private float speed;
    private float lastPartOfNotch = float.NegativeInfinity;
    private bool isSnapping, isTakenOver;
    private CanvasGroup? group;

    /// <summary>The panel that the running drag counts from: the one that the turn before it was going to.</summary>
    private int dragFrom;

    /// <summary>The panel that <see cref="SetUp"/> brings into view.</summary>
    [Authored] public virtual int StartingPanel { get; set; }

    /// <summary>Whether the pager places its panels itself.</summary>
    [Authored] public bool ArrangesPanels { get; set; } = true;

    /// <summary>A panel was chosen by a swipe or a call, be it the one in view.</summary>
    public Listeners<int> PanelSelected { get; } = new();

    /// <summary>Another panel than before came to rest in view.</summary>
    public Listeners<(int Centred, int Selected)> PanelCentred { get; } = new();

    /// <summary>The finger pulled the content beyond an end and let go: 1 beyond the last panel, -1 beyond panel 0.</summary>
    public Listeners<int> Pulled { get; } = new();

    /// <summary>From the lowest to the highest.</summary>
    public List<RectTransform> Panels { get; } = [];

    public int SelectedPanel { get; private set; }

    /// <summary>The one that came to rest last. It lies beyond the panels once it was carried away.</summary>
    public int CentredPanel { get; private set; }

    /// <summary>The panel in view; a fraction while two are.</summary>
    public float Position => Content == null || PanelHeight <= 0 ? 0 : -Content.AnchoredPosition.Y / PanelHeight;

    /// <summary>No finger holds it, and it isn't on its way to a panel.</summary>
    public bool IsAtRest => !IsDragging && !isSnapping;

    private float PanelHeight => View.Size.Y;

    /// <summary>Takes the active children of the content as panels and shows the starting one at once.</summary>
    public virtual void SetUp()
    {
        if (Content == null) return;
        Panels.Clear();
        foreach (var child in Content.Node.Children)
            if (child is { IsActive: true, IsDestroyed: false, Rect: { } panel }) Panels.Add(panel);
        SelectedPanel = CentredPanel = Math.Clamp(StartingPanel, 0, Math.Max(Panels.Count - 1, 0));
        (isSnapping, speed) = (false, 0);
        Arrange();
    }

    public void GoToPanel(int index)
    {
        if (Panels.Count == 0) return;
        SelectedPanel = Math.Clamp(index, 0, Panels.Count - 1);
        isSnapping = true;
        PanelSelected.Invoke(SelectedPanel);
    }

    public void GoToNextPanel() => GoToPanel(SelectedPanel + 1);

    public void GoToPreviousPanel() => GoToPanel(SelectedPanel - 1);

    /// <summary>Takes the node itself as a panel. What is in view stays there, and a running drag or turn goes on.</summary>
    public virtual void Add(Node panel, int index)
    {
        if (Content == null) return;
        panel.SetParent(Content.Node, keepWorldPlacement: false);
        Insert(panel.Rect!, index, shift: Panels.Count > 0 && index <= Position ? 1 : 0);
    }

    /// <summary>Takes the last panel to the front, or the first to the back, and gives it.</summary>
    /// <inheritdoc cref="Add"/>
    public RectTransform Carry(bool toFront)
    {
        var (from, to, shift) = toFront ? (Panels.Count - 1, 0, 1) : (0, Panels.Count - 1, -1);
        var panel = Panels[from];
        Panels.RemoveAt(from);
        Insert(panel, to, shift);
        return panel;
    }

    /// <summary>A drag belongs to the direction in which it began.</summary>
    public override void OnBeginDrag(PointerEvent e)
    {
        var way = e.Position - e.PressPosition;
        if (MathF.Abs(way.X) > MathF.Abs(way.Y)) return;
        base.OnBeginDrag(e);
        // Two fingers turn it by one panel, whichever comes down first.
        if (!isSnapping || !isTakenOver) dragFrom = SelectedPanel;
        isSnapping = false;
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (!IsDragging) return;
        base.OnEndDrag(e);
        isTakenOver = Touches.OnScreen.Any(finger => finger.Id == e.PointerId && !finger.IsOver);
        speed = Velocity.Y;
        StopMovement();
        var beyond = Position < 0 ? Position : Math.Max(Position - Panels.Count + 1, 0);
        GoToPanel(ChoosePanel());
        if (MathF.Abs(beyond) * PanelHeight > PullDistance) Pulled.Invoke(Math.Sign(beyond));
    }

    /// <summary>It goes from panel to panel; what lies on the one in view is in sight.</summary>
    public override void Reveal(Node part) { }

    protected internal override void OnStart()
    {
        if (Panels.Count == 0) SetUp();
    }

    /// <summary>
    /// A notch of the wheel goes one panel on, and so does a whole swipe on a touchpad, which comes in parts of notches. What arrives during
    /// the movement is part of the same turn.
    /// </summary>
    public override void OnScroll(PointerEvent e)
    {
        var goesOn = Clock.RealTime - lastPartOfNotch < PauseBetweenSwipes;
        if (goesOn || e.ScrollDelta.Y % 1 != 0) lastPartOfNotch = Clock.RealTime;
        if (!goesOn && !isSnapping && !IsDragging && e.ScrollDelta.Y != 0) GoToPanel(SelectedPanel + Math.Sign(e.ScrollDelta.Y));
    }

    protected internal override void OnEnabled() => View.SizeChanged += Arrange;

    protected internal override void OnDisabled()
    {
        View.SizeChanged -= Arrange;
        base.OnDisabled();
    }

    protected override void MoveOn(float dt)
    {
        var target = -SelectedPanel * PanelHeight;
        // Pressed while they pass, it would be the panel that leaves, or what is elsewhere a moment later.
        (group ??= Content!.Node.GetOrAdd<CanvasGroup>()).BlocksHits = !isSnapping || MathF.Abs(Content!.AnchoredPosition.Y - target) < NearEnough;
        if (!isSnapping || dt <= 0) return;
        var y = VectorMath.SmoothDamp(Content!.AnchoredPosition.Y, target, ref speed, SnapTime, dt);
        isSnapping = MathF.Abs(y - target) > 0.5f;
        Content.AnchoredPosition = new(Content.AnchoredPosition.X, isSnapping ? y : target);
        if (isSnapping || CentredPanel == SelectedPanel) return;
        CentredPanel = SelectedPanel;
        PanelCentred.Invoke((CentredPanel, SelectedPanel));
    }

    // A quick swipe goes one panel on from where it began, or back there when it turned round.
    private int ChoosePanel()
    {
        var way = -MathF.Sign(Content!.AnchoredPosition.Y - ContentStart.Y);
        if (MathF.Abs(speed) <= SwipeSpeed)
            return Math.Clamp((int)MathF.Round(Position + way * (0.5f - EnoughToGoOn)), dragFrom - 1, dragFrom + 1);
        return MathF.Sign(speed) == -way ? dragFrom + way : dragFrom;
    }

    private void Arrange()
    {
        if (Content == null) return;
        var (height, before) = (PanelHeight, Content.AnchoredPosition);
        if (ArrangesPanels) Place();
        Content.AnchoredPosition = new(0, -SelectedPanel * height);
        ContentStart += Content.AnchoredPosition - before;
    }

    /// <param name="shift">By how much the panels in view get other indices.</param>
    private void Insert(RectTransform panel, int index, int shift)
    {
        Panels.Insert(index, panel);
        panel.Node.SiblingIndex = index;
        Place();
        (SelectedPanel, CentredPanel, dragFrom) = (SelectedPanel + shift, CentredPanel + shift, dragFrom + shift);
        var way = new Vector2(0, -shift * PanelHeight);
        Content!.AnchoredPosition += way;
        ContentStart += way;
    }

    private void Place()
    {
        var height = PanelHeight;
        (Content!.AnchorMin, Content.AnchorMax, Content.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        Content.SizeDelta = new(0, height * Panels.Count);
        for (var i = 0; i < Panels.Count; i++)
        {
            (Panels[i].AnchorMin, Panels[i].AnchorMax, Panels[i].Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
            (Panels[i].SizeDelta, Panels[i].AnchoredPosition) = (new(0, height), new(0, i * height));
        }
    }
}
