using Moxaris.Desktop.Drive;
using Moxaris.Engine.Files;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Gallery;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Desktop;

/// <summary>Opens a scene and does its steps while somebody watches: the next one whenever its name at the upper edge is pressed.</summary>
internal sealed class GallerySteps : IDisposable
{
    private readonly Driver driver = new();
    private readonly Queue<string> left;
    private readonly MoxarisButton? button;
    private bool isPressed;

    public GallerySteps(GalleryScene scene)
    {
        left = new(scene.Steps.Split('\n', StringSplitOptions.RemoveEmptyEntries));
        // What one makes there is there again next time, and never in the app.
        if (scene.NeedsServices) driver.Do("data " + Path.Combine(Folders.Data, "gallery"), Console.Out);
        driver.Do("gallery " + scene.Name, Console.Out);
        if (left.Count == 0) return;
        var edge = new Area(Canvas.Make("Steps", sortingOrder: 10_000).Node, StyleSheet.Light);
        button = edge.TextButton("NextStep", "");
        (button.Node.Rect!.AnchorMin, button.Node.Rect.AnchorMax, button.Node.Rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
        button.Node.Rect.SizeDelta = new(0, StyleSheet.Touch);
        button.onClick.Add(() => isPressed = true);
        ShowNext();
    }

    /// <summary>Between two frames, since a step takes frames of its own.</summary>
    public void DoPressed()
    {
        if (!isPressed || !left.TryDequeue(out var step)) return;
        isPressed = false;
        try
        {
            driver.Do("within 3 " + step, Console.Out);
        }
        catch (DriveException exception)
        {
            Console.Error.WriteLine($"{step}: {exception.Message}");
        }
        ShowNext();
    }

    public void Dispose() => driver.Dispose();

    private void ShowNext()
    {
        if (button is null || !button.IsAlive()) return;
        button.Node.Find("Label")!.Get<Engine.Text.Text>()!.Content = left.TryPeek(out var step) ? step : "That was all";
    }
}
