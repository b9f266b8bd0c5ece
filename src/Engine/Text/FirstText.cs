using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Text;

/// <summary>
/// The first text and the first icon load libraries and tables, which takes a tenth of a second. Another thread does
/// that while the window opens.
/// </summary>
internal static class FirstText
{
    private static Task? loading;

    public static void Prepare() => loading ??= Task.Run(() =>
    {
        Fonts.Use();
        foreach (var weight in (int[])[400, 600, 800]) _ = new Paragraph([new("Aa 1")], new(16, weight, 0, HorizontalAlign.Left, false), 100).Width;
        // Digits of one width, and centred lines.
        _ = new Paragraph([new("A few words and 1")], new(16, 400, 0, HorizontalAlign.Center, true), 60).Width;
        Icon.LoadNames();
    });

    /// <summary>Texts are set by one thread at a time. What went wrong there shows again in the text that needs it.</summary>
    public static void Await()
    {
        Prepare();
        Task.WaitAny(loading!);
    }
}
