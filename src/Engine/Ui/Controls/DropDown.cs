using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Shows one of several texts. A press opens the list of them, over everything else; a press beside it closes it.</summary>
public sealed class DropDown : Control, IPointerClick
{
    [Authored] private List<string> options = [];
    [Authored] private int value;

    /// <summary>Shows the option that is chosen.</summary>
    [Authored] public Text.Text Label { get; set; } = null!;

    /// <summary>Inactive while closed. It holds what catches presses beside the list, and the list.</summary>
    [Authored] public Node Opened { get; set; } = null!;

    /// <summary>Hangs at the lower edge of the control, or stands on the upper one where there is more room.</summary>
    [Authored] public RectTransform List { get; set; } = null!;

    /// <summary>An inactive row of the list with a text in it, copied for each option; on where it is the chosen one.</summary>
    [Authored] public Toggle Row { get; set; } = null!;

    /// <summary>Fires only when another option is chosen.</summary>
    [Authored] public Listeners<int> Changed { get; private set; } = new();

    public IReadOnlyList<string> Options => options;

    public bool IsOpen => Opened.IsActive;

    public int Value
    {
        get => value;
        set
        {
            var before = this.value;
            SetSilently(value);
            if (this.value != before) Changed.Invoke(this.value);
        }
    }

    public void SetSilently(int newValue)
    {
        value = Math.Clamp(newValue, 0, Math.Max(options.Count - 1, 0));
        Show();
    }

    public void AddOptions(params IEnumerable<string> texts)
    {
        options.AddRange(texts);
        Show();
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable && !e.IsDragging) Open();
    }

    public void Open()
    {
        if (IsOpen || options.Count == 0) return;
        for (var i = 0; i < options.Count; i++)
        {
            var (row, choice) = (Row.Node.Copy(Row.Node.Parent, name: options[i]).Get<Toggle>()!, i);
            row.Node.GetBelow<Text.Text>(includeInactive: true)!.Content = options[i];
            row.SetSilently(i == value);
            row.Changed.Add(_ => Choose(choice));
            row.Node.IsActive = true;
        }
        Opened.IsActive = true;
        Layout.Rebuild(List);
        HangOn(isBelow: true);
        if (!HasRoom()) HangOn(isBelow: false);
        if (!HasRoom()) HangOn(isBelow: true);
    }

    public void Close()
    {
        if (!IsOpen) return;
        Opened.IsActive = false;
        foreach (var row in Row.Node.Parent!.Children.Where(row => row != Row.Node && row.Get<Toggle>() != null)) row.Destroy();
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    private void Choose(int choice)
    {
        Close();
        Value = choice;
    }

    private void HangOn(bool isBelow)
    {
        var side = isBelow ? 0 : 1;
        (List.AnchorMin, List.AnchorMax, List.Pivot) = (new(0, side), new(1, side), new(0.5f, 1 - side));
        List.AnchoredPosition = new(0, isBelow ? -MathF.Abs(List.AnchoredPosition.Y) : MathF.Abs(List.AnchoredPosition.Y));
    }

    private bool HasRoom()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        List.GetWorldCorners(corners);
        var screen = Node.GetAbove<Canvas>()!.Root.Node;
        var (low, high) = (screen.ToLocalPoint(corners[0]).Xy(), screen.ToLocalPoint(corners[2]).Xy());
        return low.Y >= screen.Rect!.Rect.Min.Y && high.Y <= screen.Rect.Rect.Max.Y;
    }

    private void Show()
    {
        if (Label != null) Label.Content = options.Count > 0 ? options[value] : "";
    }
}
