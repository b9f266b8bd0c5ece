/*
 * Lets someone choose a birthday on three wheels and shows by colour whether the date meets the
 * minimum age. Each BirthdayWidgetScrollGroup owns its labels and its selected index, follows the
 * finger while it drags or coasts, then glides to the selected row and raises OnUpdateSelection on
 * a change. BirthdayPickerWidget fills the wheels, places them on the default age and only then
 * subscribes. After that, each change fits the number of days to the month and colours the
 * selected labels again.
 */
using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A wheel of texts that comes to rest on one of them.</summary>
public sealed class BirthdayWidgetScrollGroup : Component, IPointerDown, IPointerUp, IPointerClick, IScroll
{
    /// <summary>
    /// Below this scroll speed a released wheel stops coasting and glides to the selected row.
    /// </summary>
    private const float SlowEnough = 20;

    /// <summary>The list begins and ends with as many empty rows, so that every text can come to the middle.</summary>
    public const int EmptyRows = 2;

    [Authored] public Text textLabelToInstantiate = null!;
    [Authored] public ColumnLayout labelLayoutGroup = null!;
    [Authored] public float smoothTime = 0.15f;
    [Authored] public Color selectedColor = Color.White, unselectedColor = new(1, 1, 1, 0.6f);

    private readonly List<Text> textLabels = [];
    private ScrollView scroll = null!;
    private RectTransform content = null!;
    private bool isPointerDown, isMovedByHand;
    /// <summary>
    /// Carries the wheel's speed from the finger's scroll into SmoothDamp, so that the glide goes
    /// on from it without a jerk.
    /// </summary>
    private float velocity;

    public event Action? OnUpdateSelection;

    public bool InputEnabled { get; set; } = true;

    public int SelectedIndex { get; private set; }

    public Text? SelectedLabel => textLabels.ElementAtOrDefault(SelectedIndex);

    public int Count => textLabels.Count;

    /// <summary>
    /// The distance from one row to the next: labels 32 high with a gap of 8 give 40. Positions and
    /// indexes are converted with it, so all rows need the template's height.
    /// </summary>
    private float Spacing => textLabelToInstantiate.Rect.SizeDelta.Y + labelLayoutGroup.Spacing;

    public void ConfigureScrollGroup(IReadOnlyList<int> values)
    {
        // An equal count is taken for equal values. That holds for days, which run up from 1, and
        // for years, which run down to a fixed first year.
        if (Count == values.Count) return;
        ConfigureScrollGroup([.. values.Select(value => value.ToString(CultureInfo.InvariantCulture))]);
        // The list may now be shorter than the selected index, which is clamped here: from 31 days
        // to 28, index 30 becomes 27 and listeners are told.
        SetSelectedIndex(SelectedIndex);
    }

    public void ConfigureScrollGroup(IReadOnlyList<string> values)
    {
        // Labels are reused: missing ones are copied from the hidden template, surplus ones
        // destroyed, and then each text is written anew. The selection is left alone.
        while (Count < values.Count)
        {
            var label = textLabelToInstantiate.Node.Copy(textLabelToInstantiate.Node.Parent).Get<Text>()!;
            label.Node.IsActive = true;
            textLabels.Add(label);
            Show(label, isSelected: false);
        }
        foreach (var label in textLabels.Skip(values.Count)) label.Node.Destroy();
        textLabels.RemoveRange(values.Count, Count - values.Count);
        for (var i = 0; i < Count; i++) textLabels[i].Content = values[i];
    }

    public void SetColors(Color selected, Color unselected)
    {
        (selectedColor, unselectedColor) = (selected, unselected);
        foreach (var label in textLabels) Show(label, label == SelectedLabel);
    }

    public void SetSelectedIndex(int index)
    {
        // Needs at least one label, as Clamp throws when its upper bound is below the lower one.
        index = Math.Clamp(index, 0, Count - 1);
        if (index == SelectedIndex) return;
        if (SelectedLabel is { } before) Show(before, isSelected: false);
        SelectedIndex = index;
        Show(SelectedLabel!, isSelected: true);
        // Raised after the label has its selected look, so that a listener can still change the
        // colour.
        OnUpdateSelection?.Invoke();
    }

    public void SetSelectedIndexImmediate(int index)
    {
        velocity = 0;
        SetSelectedIndex(index);
        // SetSelectedIndex returns early when the index is already selected, as 0 is on a fresh
        // wheel, and would leave its label looking unselected.
        Show(SelectedLabel!, isSelected: true);
        // A list that is not laid out yet would be pulled back to where it seems to end.
        Layout.Rebuild(content);
        content.AnchoredPosition = new(0, Place(SelectedIndex));
    }

    public void OnPointerDown(PointerEvent e) => isPointerDown = true;

    public void OnPointerUp(PointerEvent e) => isPointerDown = false;

    public void OnPointerClick(PointerEvent e)
    {
        if (!InputEnabled || e.IsDragging || scroll.Viewport!.ToLocal(e.Position) is not { } point) return;
        var fromTop = scroll.Viewport.Rect.Max.Y - point.Y;
        // With rows of 40, a list moved by 80 and a tap 100 below the top edge, 180 / 40 is 4.5,
        // so row 4, and less the 2 empty rows index 2: the text in the middle.
        SetSelectedIndex((int)MathF.Floor((content.AnchoredPosition.Y + fromTop) / Spacing) - EmptyRows);
    }

    /// <summary>One notch of the mouse's wheel is one text.</summary>
    public void OnScroll(PointerEvent e)
    {
        if (InputEnabled) SetSelectedIndex(SelectedIndex - Math.Sign(e.ScrollDelta.Y));
    }

    protected override void OnCreated()
    {
        scroll = Get<ScrollView>()!;
        content = labelLayoutGroup.Node.Rect!;
        textLabelToInstantiate.Node.IsActive = false;
    }

    protected override void OnUpdate()
    {
        if (Count == 0) return;
        if (!InputEnabled) scroll.Velocity = Vector2.Zero;
        // Only what a finger sets going chooses; the list also moves while it is laid out.
        isMovedByHand = isPointerDown || isMovedByHand && scroll.Velocity.Length() > SlowEnough;
        if (isMovedByHand)
        {
            // The nearest row is selected while the list moves: 95 with rows of 40 gives 2.375, so
            // index 2.
            SetSelectedIndex((int)MathF.Round(content.AnchoredPosition.Y / Spacing));
            velocity = scroll.Velocity.Y;
            return;
        }
        // Only one of them moves the list.
        scroll.StopMovement();
        content.AnchoredPosition = new(0, VectorMath.SmoothDamp(content.AnchoredPosition.Y, Place(SelectedIndex), ref velocity, smoothTime, Clock.Delta));
    }

    private float Place(int index) => Spacing * index;

    private void Show(Text label, bool isSelected) => (label.Color, label.Weight) = isSelected ? (selectedColor, 700) : (unselectedColor, 400);
}

/// <summary>Three wheels for a date of birth. Its colour tells whether its owner is old enough.</summary>
public sealed class BirthdayPickerWidget : Component
{
    private const int FirstYear = 1900;

    /// <summary>
    /// MonthNames has thirteen entries, for calendars with a thirteenth month; the wheel needs
    /// twelve.
    /// </summary>
    private static readonly string[] monthLabels = CultureInfo.InvariantCulture.DateTimeFormat.MonthNames[..12];

    [Authored] public Color _selectedItemColor = Color.White, _unselectedItemColor = new(1, 1, 1, 0.6f), InvalidDateColor = new(1, 0, 0);
    [Authored] public int MinimumAge = 13, DefaultAge = 18;
    [Authored] public BirthdayWidgetScrollGroup MonthScrollGroup = null!, DayScrollGroup = null!, YearScrollGroup = null!;

    private int[] years = [];
    private DateTime mostRecentDate;

    /// <summary>What today is.</summary>
    public static Func<DateTime> Today { get; set; } = () => DateTime.Today;

    /// <summary>
    /// The month can change before the day wheel is shortened. Day 31 with a month of 28 days is
    /// read as 28 here, where the constructor would throw.
    /// </summary>
    public DateTime Birthday => new(SelectedYear, SelectedMonth, Math.Min(SelectedDay, DateTime.DaysInMonth(SelectedYear, SelectedMonth)));

    public int SelectedYear => years[YearScrollGroup.SelectedIndex];

    public int SelectedMonth => MonthScrollGroup.SelectedIndex + 1;

    public int SelectedDay => DayScrollGroup.SelectedIndex + 1;

    /// <summary>
    /// Someone who reaches the minimum age today is old enough, as the limit itself counts.
    /// </summary>
    public bool IsBirthdayValid => Birthday <= mostRecentDate;

    public bool InputEnabled
    {
        get => Wheels.All(wheel => wheel.InputEnabled);
        set
        {
            foreach (var wheel in Wheels) wheel.InputEnabled = value;
        }
    }

    public Color SelectedItemColor
    {
        set
        {
            _selectedItemColor = value;
            ShowColors();
        }
    }

    public Color UnselectedItemColor
    {
        set
        {
            _unselectedItemColor = value;
            ShowColors();
        }
    }

    private BirthdayWidgetScrollGroup[] Wheels => [MonthScrollGroup, DayScrollGroup, YearScrollGroup];

    public void InitializeScrollGroupsForMinimumAndDefaultAge(int minimumAge, int defaultAge)
    {
        var today = Today();
        mostRecentDate = today.AddYears(-minimumAge);
        var first = today.AddYears(-defaultAge);
        // The newest year comes first, so index 0 is the current year and an age of 18 lies at
        // index 18.
        years = [.. Enumerable.Range(FirstYear, today.Year - FirstYear + 1).Reverse()];
        MonthScrollGroup.ConfigureScrollGroup(monthLabels);
        // The day wheel gets the length of the default month before its day is selected, so the
        // index fits.
        DayScrollGroup.ConfigureScrollGroup([.. Enumerable.Range(1, DateTime.DaysInMonth(first.Year, first.Month))]);
        YearScrollGroup.ConfigureScrollGroup(years);
        MonthScrollGroup.SetSelectedIndexImmediate(first.Month - 1);
        DayScrollGroup.SetSelectedIndexImmediate(first.Day - 1);
        YearScrollGroup.SetSelectedIndexImmediate(Array.IndexOf(years, first.Year));
    }

    protected override void OnStart()
    {
        InitializeScrollGroupsForMinimumAndDefaultAge(MinimumAge, DefaultAge);
        ShowColors();
        // Subscribed last: OnSelectionChanged reads all three wheels, which must be filled and
        // placed by then.
        foreach (var wheel in Wheels) wheel.OnUpdateSelection += OnSelectionChanged;
    }

    /// <summary>
    /// Shortening the day wheel can move its selection and call this again from within. The inner
    /// call finds the day count already right, so it ends there.
    /// </summary>
    private void OnSelectionChanged()
    {
        // A shorter month takes the day along.
        DayScrollGroup.ConfigureScrollGroup([.. Enumerable.Range(1, DateTime.DaysInMonth(SelectedYear, SelectedMonth))]);
        ShowAge();
    }

    private void ShowColors()
    {
        // The start shows them, once there is something on the wheels.
        if (years.Length == 0) return;
        foreach (var wheel in Wheels) wheel.SetColors(_selectedItemColor, _unselectedItemColor);
        ShowAge();
    }

    private void ShowAge()
    {
        // Runs after SetColors or a new selection, both of which give the selected label its
        // normal colour and would hide the sign of an invalid date.
        foreach (var wheel in Wheels) wheel.SelectedLabel!.Color = IsBirthdayValid ? _selectedItemColor : InvalidDateColor;
    }
}
