namespace Moxaris.UI;

/// <summary>The colours of one kind of screen.</summary>
public sealed record Palette
{
    public required Color Background { get; init; }

    /// <summary>Areas that group things, and whatever lies a step above the background.</summary>
    public required Color Raised { get; init; }

    /// <summary>Lists and dialogs that lie over the screen.</summary>
    public required Color Floating { get; init; }

    public required Color Text { get; init; }

    public required Color SecondText { get; init; }

    public required Color Disabled { get; init; }

    public required Color Line { get; init; }

    public required Color Tint { get; init; }

    /// <summary>The accent for words and icons, as one can read it on the background.</summary>
    public required Color AccentText { get; init; }

    /// <summary>What is raised on something that is raised already.</summary>
    public required Color RaisedTwice { get; init; }

    /// <summary>Under things that float. On dark screens only a deep one is seen.</summary>
    public required PanelShadow Shadow { get; init; }

    public Color Accent { get; } = Color.FromRgb(0x6C3BFF);

    public Color AccentPressed { get; } = Color.FromRgb(0x5527E0);

    public Color Pink { get; } = Color.FromRgb(0xFF4F9A);

    public Color Good { get; } = Color.FromRgb(0x12B886);

    public Color Bad { get; } = Color.FromRgb(0xE5484D);

    public Color Warning { get; } = Color.FromRgb(0xF59F00);

    /// <summary>Text and icons on the accent colours.</summary>
    public Color OnAccent { get; } = Color.White;

    /// <summary>The colours of what lies on a surface of that colour, so that its own raised parts stand out from it.</summary>
    public Palette On(Color surface) => surface == Raised ? this with { Raised = RaisedTwice } : this;
}

/// <summary>Size and weight of a kind of text.</summary>
public readonly record struct TypeStyle(float Size, int Weight);

/// <summary>The values that every screen is drawn with. Nothing else names a colour or a size of its own.</summary>
public static class StyleSheet
{
    /// <summary>Under things that float.</summary>
    public static readonly PanelShadow Shadow = new(8, 24, Color.FromRgb(0x17141F, 0.12f));

    public static readonly Palette Light = new()
    {
        Background = Color.FromRgb(0xFFFFFF),
        Raised = Color.FromRgb(0xF5F3FA),
        Floating = Color.FromRgb(0xFFFFFF),
        Text = Color.FromRgb(0x17141F),
        SecondText = Color.FromRgb(0x6F6983),
        Disabled = Color.FromRgb(0xB6B1C4),
        Line = Color.FromRgb(0xE6E1F0),
        Tint = Color.FromRgb(0xEEE8FF),
        AccentText = Color.FromRgb(0x6C3BFF),
        RaisedTwice = Color.FromRgb(0xFFFFFF),
        Shadow = Shadow,
    };

    /// <summary>For the feed, the look viewer and whatever lies over the stage.</summary>
    public static readonly Palette Dark = new()
    {
        Background = Color.FromRgb(0x0F0D15),
        Raised = Color.FromRgb(0x1B1824),
        Floating = Color.FromRgb(0x1B1824),
        Text = Color.FromRgb(0xFFFFFF),
        SecondText = Color.FromRgb(0xB9B4C9),
        Disabled = Color.FromRgb(0x6A6579),
        Line = Color.FromRgb(0x2C2838),
        Tint = Color.FromRgb(0x2A2050),
        AccentText = Color.FromRgb(0xAB8FFF),
        RaisedTwice = Color.FromRgb(0x2C2838),
        Shadow = Shadow with { Color = Color.Black.WithAlpha(0.6f) },
    };

    public static readonly TypeStyle Caption = new(12, 400);
    public static readonly TypeStyle Small = new(14, 400);
    public static readonly TypeStyle Body = new(16, 400);
    public static readonly TypeStyle Strong = new(16, 600);
    public static readonly TypeStyle Title = new(20, 600);
    public static readonly TypeStyle Headline = new(28, 800);
    public static readonly TypeStyle Hero = new(36, 800);

    /// <summary>From the edge of the screen to what stands on it.</summary>
    public const int Margin = 20;

    /// <summary>Between related things.</summary>
    public const int Gap = 8;

    /// <summary>Between groups.</summary>
    public const int GroupGap = 24;

    public const float SmallCorner = 12;
    public const float CardCorner = 20;

    /// <summary>The line around the field that is being written in.</summary>
    public const float FocusWidth = 2;

    /// <summary>Between the edge of a field and what is written in it.</summary>
    public const float FieldPadding = 16;

    /// <summary>Nothing smaller than this takes a touch.</summary>
    public const float Touch = 44;

    public const float MainButtonHeight = 56;
    public const float IconSize = 24;

    /// <summary>The space that the phone's own status line and home bar take.</summary>
    public const int TopInset = 48;
    public const int BottomInset = 28;

    /// <summary>Over the screen while a dialog or a drawer lies on it.</summary>
    public static readonly Color Shade = Color.FromRgb(0x17141F, 0.5f);

    public const float Quick = 0.2f;
    public const float Slow = 0.35f;
}
