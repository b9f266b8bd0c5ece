/*
 * Drives the breadcrumb, birthday, colour, filter and stage window widgets and reads back what
 * they then select, show or rest on. Widgets are built in one Area of a canvas made for the test;
 * where layout matters, a few steps pass before the test acts through indices, pointer scripts or
 * handlers. BirthdayPickerWidget.Today is static, so a test that fixes the date sets it back at
 * its end.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public class PickerTests : AppTest
{
    private readonly Area screen;

    public PickerTests() => screen = new(Canvas.Make("Canvas").Node, StyleSheet.Light);

    /// <summary>
    /// The gap takes up one of the visible places: 8 crumbs in 5 places give two, the gap and two.
    /// An odd place goes to the end, so 6 places show 0 1 and 5 6 7, and 4 places show 0 and 6 7.
    /// Arrange returns the gap as null.
    /// </summary>
    [Theory]
    [InlineData(1, 5, "0", "")]
    [InlineData(3, 5, "0 1 2", "")]
    [InlineData(6, 5, "0 1 ... 4 5", "2 3")]
    [InlineData(8, 5, "0 1 ... 6 7", "2 3 4 5")]
    [InlineData(8, 6, "0 1 ... 5 6 7", "2 3 4")]
    [InlineData(8, 4, "0 ... 6 7", "1 2 3 4 5")]
    public void A_long_trail_hides_its_middle(int length, int visible, string shown, string hidden)
    {
        IBreadcrumb[] trail = [.. Enumerable.Range(0, length).Select(number => new SimpleBreadcrumb($"{number}"))];
        var places = Breadcrumbs.Arrange(trail, visible, out var behind);
        Assert.Equal((shown, hidden), (string.Join(' ', places.Select(place => place?.Title ?? "...")), string.Join(' ', behind.Select(place => place.Title))));
    }

    [Fact]
    public void A_shorter_month_takes_the_day_along_and_the_age_counts_to_the_day()
    {
        BirthdayPickerWidget.Today = () => new(2026, 6, 10);
        var picker = screen.BirthdayPicker("Birthday");
        Step(2);
        Assert.Equal(new(2008, 6, 10), picker.Birthday);
        // Indices begin at zero, so this chooses January 31st and then February. In 2008 that
        // month has 29 days, and the day falls back to the 29th instead of running into March.
        picker.MonthScrollGroup.SetSelectedIndex(0);
        picker.DayScrollGroup.SetSelectedIndex(30);
        picker.MonthScrollGroup.SetSelectedIndex(1);
        Assert.Equal(new(2008, 2, 29), picker.Birthday);

        // The year stays the same for both checks, so the day alone decides: with today fixed at
        // June 10th, a birthday on the 10th is just old enough and one on the 11th is a day too
        // young.
        picker.YearScrollGroup.SetSelectedIndex(13);
        picker.MonthScrollGroup.SetSelectedIndex(5);
        picker.DayScrollGroup.SetSelectedIndex(9);
        Assert.True(picker.IsBirthdayValid);
        picker.DayScrollGroup.SetSelectedIndex(10);
        Assert.False(picker.IsBirthdayValid);

        // Later colours count at once, but for those of somebody who is too young.
        (picker.SelectedItemColor, picker.UnselectedItemColor) = (Color.Black, Color.White);
        // The 11th is still chosen, so the selected label keeps InvalidDateColor; the new colour
        // shows on it only once the 10th is back.
        Assert.Equal((picker.InvalidDateColor, Color.White), Shown());
        picker.DayScrollGroup.SetSelectedIndex(9);
        Assert.Equal((Color.Black, Color.White), Shown());
        BirthdayPickerWidget.Today = () => DateTime.Today;

        (Color, Color) Shown() => (picker.DayScrollGroup.SelectedLabel!.Color, picker.DayScrollGroup.labelLayoutGroup.Node.Children[^1].Get<Text>()!.Color);
    }

    [Fact]
    public void Wheels_rest_on_what_is_selected_and_turn_by_the_mouse_wheel()
    {
        BirthdayPickerWidget.Today = () => new(2026, 12, 22);
        var picker = screen.BirthdayPicker("Birthday");
        picker.Node.Rect!.SizeDelta = new(374, 200);
        Step(3);
        AssertAtRest();
        Run(PointerScript.Scroll(picker.MonthScrollGroup.Node.Position.Xy(), 1));
        Run(Waits.Seconds(1));
        Assert.Equal(11, picker.SelectedMonth);
        AssertAtRest();
        BirthdayPickerWidget.Today = () => DateTime.Today;

        // At rest the middle of each chosen label is level with the middle of the picker, within
        // one unit. World coordinates make rectangles under different parents comparable.
        void AssertAtRest() => Assert.All([picker.MonthScrollGroup, picker.DayScrollGroup, picker.YearScrollGroup],
            wheel => Assert.Equal(Middle(picker.Node.Rect!), Middle(wheel.SelectedLabel!.Rect), 1f));

        static float Middle(RectTransform rect) => rect.Node.ToWorldPoint(rect.Rect.Center.WithZ()).Y;
    }

    [Fact]
    public void Colours_go_in_and_out_of_the_pickers_and_greys_keep_the_hue()
    {
        var told = new List<Color>();
        var spectrum = screen.SpectrumPicker("Spectrum", Color.White);
        var sliders = screen.SliderPicker("Sliders");
        Step(2);
        foreach (var picker in (IColorPicker[])[spectrum, sliders])
        {
            picker.ColorUpdated += told.Add;
            picker.SetColorWithoutNotify(Color.FromRgb(0x2F80ED));
            Assert.Empty(told);
            Assert.Equal(Color.FromRgb(0x2F80ED).ToHex(), picker.Color.ToHex());
            picker.Color = Color.White;
            Assert.Equal("#FFFFFFFF", Assert.Single(told).ToHex());
            told.Clear();
        }
        sliders.SetColorWithoutNotify(Color.FromRgb(0x2F80ED));
        // Black has no hue of its own, so the hue slider must stay where the blue left it while
        // the brightness falls to 0.
        var hue = sliders.hueSlider.Value;
        sliders.SetColorWithoutNotify(Color.Black);
        Assert.Equal((hue, 0f), (sliders.hueSlider.Value, sliders.brightnessSlider.Value));
    }

    [Fact]
    public void Keys_and_small_movements_go_on_from_the_shown_colour()
    {
        var spectrum = screen.Free("Room", 300, 300).SpectrumPicker("Spectrum", Color.White);
        spectrum.Node.Rect!.SizeDelta = new(300);
        Step(2);
        spectrum.SetColorWithoutNotify(Color.FromHsv(0.5f, 0.5f, 0.5f));
        var area = spectrum.svPicker;
        area.pointerHandler2D.OnArrow(Vector2.UnitX);
        Assert.Equal((0.52f, 0.5f), (MathF.Round(area.Saturation, 3), MathF.Round(area.Brightness, 3)));

        var place = area.panelRect.Node.ToWorldPoint(area.panelRect.Rect.Center.WithZ()).Xy();
        Run(PointerScript.Drag(place, place + new Vector2(6, 0), 0.1f));
        // Pressing the centre means 0.5, not the 0.52 that the key left, and the 6 units of the
        // drag count half. A panel 300 wide would give 0.5 + 6 / 600 = 0.51.
        Assert.Equal(0.5f + 6 / (area.panelRect.Rect.Width * 2), area.Saturation, 0.002f);
    }

    [Fact]
    public void Filters_that_were_taken_away_while_open_come_back_closed()
    {
        var filters = screen.Filters("Filters");
        filters.Initialize(isMultipleSelectable: true, [new("All", "All"), new("Tops", "tops")]);
        filters._openFilterButton.onClick.Invoke();
        Assert.True(filters._filterPopupOverlay.Node.IsActive);
        filters.Node.IsActive = false;
        filters.Node.IsActive = true;
        Assert.False(filters._filterPopupOverlay.Node.IsActive);
    }

    /// <summary>
    /// The screen reaches 207 and 448 from its centre; less half the window (50 and 75) and another
    /// 25, that puts the corners at 132 and 348. With peekaboo the window can rest with its centre
    /// on the side edge, at 207. Exactly (0, 0) leads to (132, -348), while (-10, 0) leads to y
    /// 348.
    /// </summary>
    [Theory]
    [InlineData(-80, -200, false, -132, -348)]
    [InlineData(0, 0, false, 132, -348)]
    [InlineData(-10, 0, false, -132, 348)]
    [InlineData(-190, -300, true, -207, -348)]
    [InlineData(200, 300, true, 207, 348)]
    [InlineData(-180, -300, false, -132, -348)]
    public void The_stage_window_rests_in_corners_or_beside_them(float x, float y, bool allowPeekaboo, float restX, float restY)
    {
        var window = screen.Free("Screen", 414, 896).StageWindow("Window", 100, 150);
        Step(2);
        Assert.Equal(new Vector2(restX, restY), window.FindPlace(new(x, y), new(100, 150), allowPeekaboo));
    }
}
