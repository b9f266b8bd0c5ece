using Moxaris.Engine.Input;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>The popups of the <see cref="PopupSystem"/> and what the ready ones say.</summary>
public static class PopupTemplates
{
    public static IReadOnlyList<ScriptablePopupConfig> PersistentConfigs { get; } =
    [
        new(PopupType.SaveAndExit, new(PopupLayout.DualButton, "Save before you go?",
            "Your changes are not saved yet.", null, ["Save and exit", "Exit without saving"], true)),
        new(PopupType.Notification, new(PopupLayout.SingleButton, "Good to know", "", null, ["Got it"], false)),
        new(PopupType.ConnectionLost,
            new(PopupLayout.SingleButton, "You are offline", "Check your connection. We go on as soon as it is back.", null, ["Try again"], false)),
    ];

    public static void Register()
    {
        Add(PopupLayout.SingleButton, ButtonTone.Main);
        Add(PopupLayout.DualButton, ButtonTone.Main, ButtonTone.Second);
        Add(PopupLayout.Custom, ButtonTone.Main, ButtonTone.Second, ButtonTone.Second);
    }

    private static void Add(PopupLayout layout, params ButtonTone[] buttons)
    {
        var name = PopupBuilder.PopupsPrefix + layout;
        BuiltInResources.Add(PopupBuilder.PopupsPath + name, new Template(name, root => Build(root, StyleSheet.Light, layout, buttons)));
        BuiltInResources.Add(PopupBuilder.PopupsPath + name + PopupBuilder.DarkSuffix,
            new Template(name, root => Build(root, StyleSheet.Dark, layout, buttons)));
    }

    private static void Build(Node root, Palette colors, PopupLayout layout, ButtonTone[] tones)
    {
        var popup = new Area(root, colors);
        popup.Rect.Fill();
        root.Add<Canvas>(canvas => canvas.OverridesSorting = true);
        root.Add<CanvasRaycaster>();
        var blocker = popup.Box("Blocker", StyleSheet.Shade);
        blocker.Rect.Fill();

        var panel = popup.DialogCard();
        panel.Node.Add<Entrance>();
        var picture = panel.Free("Picture").Sized(-1, 96).Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        var header = panel.Label("Header", "", StyleSheet.Title, align: HorizontalAlign.Center);
        var content = panel.Label("Content", "", StyleSheet.Body, colors.SecondText, HorizontalAlign.Center);
        panel.Gap(StyleSheet.Gap);
        var buttons = tones.Select((tone, i) => panel.OutlineButton("Action" + (i + 1), "", tone)).ToList();
        if (buttons is [var only]) only.PressedBy(Key.Enter, Key.Escape);
        var close = panel.CornerClose();
        root.Add<PopupConfigMapper>(set =>
        {
            (set._popupLayout, set._header, set._content, set._topImage) = (layout, header, content, picture);
            (set._backgroundBlocker, set._closeButton, set._actionButtons) = (blocker, close, buttons);
        });
    }
}
