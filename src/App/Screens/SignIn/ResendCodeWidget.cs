/*
 * Swaps a button for a countdown after each press and back again when the cooldown is over. The
 * press raises ResendButtonClick and starts the stopwatch, which OnUpdate reads until it can raise
 * TimeElapsed.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>A button that rests for a while after each press, and says how long.</summary>
public sealed class ResendCodeWidget : Widget
{
    private readonly Stopwatch stopwatch = new();

    [Authored] public MoxarisButton _actionButton = null!;
    [Authored] public Text _countdown = null!;
    [Authored] public string _countdownText = "";

    private int prevSecondsLeft;

    public int CooldownInterval { get; set; } = 10;

    public event Action? ResendButtonClick;

    public event Action? TimeElapsed;

    public override void OnWidgetInitialized() => _actionButton.onClick.Add(() =>
    {
        ResendButtonClick?.Invoke();
        stopwatch.Restart();
        (_actionButton.Node.IsActive, _countdown.Node.IsActive) = (false, true);
    });

    protected override void OnUpdate()
    {
        if (!stopwatch.IsRunning) return;
        // Elapsed seconds are cut to whole ones: with an interval of 10, the text runs from 10s to
        // 01s, and at ten full seconds left is 0 and the button returns.
        var left = CooldownInterval - (int)stopwatch.Elapsed.TotalSeconds;
        if (left < 1)
        {
            stopwatch.Reset();
            (_actionButton.Node.IsActive, _countdown.Node.IsActive) = (true, false);
            TimeElapsed?.Invoke();
        }
        else if (left != prevSecondsLeft)
        {
            // Written when the second changes, not at each update.
            _countdown.Content = string.Create(CultureInfo.InvariantCulture, $"{_countdownText} ({left:00}s)");
            prevSecondsLeft = left;
        }
    }
}
