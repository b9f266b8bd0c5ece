/*
 * Passes text to and from the engine's Clipboard, keeping none itself.
 */
using Moxaris.Engine.Device;

namespace Moxaris.Utils;

public static class ClipboardService
{
    public static void SetText(string text) => Clipboard.Text = text;

    public static string GetText() => Clipboard.Text;
}
