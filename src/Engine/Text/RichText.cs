using System.Globalization;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Text;

/// <summary>How a piece of text differs from the rest. Null members are as the whole text says.</summary>
internal sealed record TextSpan(string Text, bool IsBold = false, float? Size = null, Color? Color = null, string? Link = null, Sprite? Sprite = null);

/// <summary>
/// Reads marked text: &lt;b&gt;, &lt;size=20&gt;, &lt;color=#6C3BFF&gt;, &lt;link=id&gt; with their ends, and &lt;sprite=name&gt;.
/// What is no such mark stays text.
/// </summary>
internal static class RichText
{
    /// <summary>Stands in the text where a sprite is shown.</summary>
    public const char SpritePlace = '\uFFFC';

    public static List<TextSpan> Read(string text, SpriteAtlas? sprites)
    {
        var spans = new List<TextSpan>();
        var styles = new Stack<(string Tag, TextSpan Before)>();
        var style = new TextSpan("");
        var start = 0;
        for (var at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at + 1))
        {
            var end = text.IndexOf('>', at);
            if (end < 0) break;
            var (tag, value) = text[(at + 1)..end].Split('=', 2) is [var name, var given] ? (name, given.Trim('"')) : (text[(at + 1)..end], "");
            TextSpan? next = null;
            if (tag.StartsWith('/') && styles.Count > 0 && styles.Peek().Tag == tag[1..]) next = styles.Pop().Before;
            else if (tag == "sprite" && sprites?.Find(value) is { } sprite)
            {
                Add(at);
                spans.Add(style with { Text = SpritePlace.ToString(), Sprite = sprite });
                start = end + 1;
                continue;
            }
            else
            {
                next = tag switch
                {
                    "b" => style with { IsBold = true },
                    "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size) => style with { Size = size },
                    "color" when Maths.Color.TryParse(value, out var color) => style with { Color = color },
                    "link" => style with { Link = value },
                    _ => null,
                };
                if (next != null) styles.Push((tag, style));
            }
            if (next == null) continue;
            Add(at);
            (style, start) = (next, end + 1);
        }
        Add(text.Length);
        return spans;

        void Add(int until)
        {
            if (until > start) spans.Add(style with { Text = text[start..until] });
        }
    }
}
