using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Shows one child of its content at a time and snaps from one to the next. Panel 0 lies lowest, so a swipe up goes to
/// the panel before. Panel k is in view when the content is k viewport heights below its start.
/// </summary>
public class SnapPager : ScrollView
{
    private const float SnapTime = 0.09f;
    private const float SwipeSpeed = 250;

    private float speed;
    private bool isSnapping;

    /// <summary>The panel that <see cref="SetUp"/> brings into view.</summary>
    [Authored] public virtual int StartingPanel { get; set; }

    /// <summary>Whether the pager places its panels itself.</summary>
    [Authored] public bool ArrangesPanels { get; set; } = true;

    /// <summary>A panel was chosen by a swipe or a call, be it the one in view.</summary>
    public Listeners<int> PanelSelected { get; } = new();

    /// <summary>Another panel than before came to rest in view.</summary>
    public Listeners<(int Centred, int Selected)> PanelCentred { get; } = new();

    /// <summary>From the lowest to the highest.</summary>
    public List<RectTransform> Panels { get; } = [];

    public int SelectedPanel { get; private set; }

    public int CentredPanel { get; private set; }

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

    public void AddToFront(Node panel) => Add(panel, 0);

    public void AddToBack(Node panel) => Add(panel, Panels.Count);

    /// <summary>Takes the node itself as a panel; what is in view stays there.</summary>
    public virtual void Add(Node panel, int index)
    {
        if (Content == null) return;
        panel.SetParent(Content.Node, keepWorldPlacement: false);
        panel.SiblingIndex = index;
        StartingPanel = index <= CentredPanel && Panels.Count > 0 ? CentredPanel + 1 : CentredPanel;
        SetUp();
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        base.OnBeginDrag(e);
        isSnapping = false;
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (!IsDragging) return;
        speed = Velocity.Y;
        base.OnEndDrag(e);
        StopMovement();
        GoToPanel(ChoosePanel());
    }

    protected internal override void OnStart()
    {
        if (Panels.Count == 0) SetUp();
    }

    /// <summary>A notch goes one panel on; what arrives during the movement is part of the same turn.</summary>
    public override void OnScroll(PointerEvent e)
    {
        if (!isSnapping && !IsDragging && e.ScrollDelta.Y != 0) GoToPanel(SelectedPanel + Math.Sign(e.ScrollDelta.Y));
    }

    protected internal override void OnEnabled() => View.SizeChanged += Arrange;

    protected internal override void OnDisabled()
    {
        View.SizeChanged -= Arrange;
        base.OnDisabled();
    }

    protected override void MoveOn(float dt)
    {
        if (!isSnapping || dt <= 0) return;
        var target = -SelectedPanel * PanelHeight;
        var y = VectorMath.SmoothDamp(Content!.AnchoredPosition.Y, target, ref speed, SnapTime, dt);
        isSnapping = MathF.Abs(y - target) > 0.25f;
        Content.AnchoredPosition = new(Content.AnchoredPosition.X, isSnapping ? y : target);
        if (isSnapping || CentredPanel == SelectedPanel) return;
        CentredPanel = SelectedPanel;
        PanelCentred.Invoke((CentredPanel, SelectedPanel));
    }

    // A quick swipe goes one panel on from where it began; a slow drag ends at the nearest.
    private int ChoosePanel()
    {
        var position = -Content!.AnchoredPosition.Y / PanelHeight;
        var nearest = (int)MathF.Round(position);
        if (MathF.Abs(speed) > SwipeSpeed) nearest = speed > 0 ? (int)MathF.Floor(position) : (int)MathF.Ceiling(position);
        return Math.Clamp(nearest, CentredPanel - 1, CentredPanel + 1);
    }

    private void Arrange()
    {
        if (Content == null) return;
        var (height, before) = (PanelHeight, Content.AnchoredPosition);
        if (ArrangesPanels)
        {
            (Content.AnchorMin, Content.AnchorMax, Content.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
            Content.SizeDelta = new(0, height * Panels.Count);
            for (var i = 0; i < Panels.Count; i++)
            {
                (Panels[i].AnchorMin, Panels[i].AnchorMax, Panels[i].Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
                (Panels[i].SizeDelta, Panels[i].AnchoredPosition) = (new(0, height), new(0, i * height));
            }
        }
        Content.AnchoredPosition = new(0, -SelectedPanel * height);
        ContentStart += Content.AnchoredPosition - before;
    }
}
