/*
 * Puts a small pair of buttons over a look, and turns clipboard text into an avatar for it and for
 * the developer menu. Make builds the nodes and the component; OnEnabled then decides whether the
 * buttons show, and a press on Load reads the clipboard and hands the avatar to the look.
 */
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Looks;
using Moxaris.UI.Widgets;
using Newtonsoft.Json;

namespace Moxaris.Developer;

/// <summary>Takes avatars from one look to another over the clipboard. Only seen while the developer menu says so.</summary>
public sealed class LookDevButtons : Component
{
    [Authored] public Node Buttons = null!;
    [Authored] public OutlineButton CopyButton = null!;
    [Authored] public OutlineButton LoadButton = null!;

    /// <param name="canLoad">The look can be changed.</param>
    public static LookDevButtons Make(Area screen, bool canLoad)
    {
        // Anchors and pivot lie in the upper right corner, so the offsets below are negative to
        // lead inwards. The height holds two buttons and one gap.
        const float Width = 72, Below = StyleSheet.TopInset + 2 * StyleSheet.Touch;
        var place = screen.Free("LookDevTools");
        var buttons = place.Column("Buttons");
        (buttons.Rect.AnchorMin, buttons.Rect.AnchorMax, buttons.Rect.Pivot) = (new(1), new(1), new(1));
        place.Rect.Fill();
        (buttons.Rect.SizeDelta, buttons.Rect.AnchoredPosition) = (new(Width, 2 * StyleSheet.Touch + StyleSheet.Gap), new(-StyleSheet.Margin, -Below));
        var (copy, load) = (buttons.SecondButton("CopyAvatar", "Copy"), buttons.SecondButton("LoadAvatar", "Load"));
        foreach (var button in (OutlineButton[])[copy, load])
        {
            new Area(button.Node, screen.Colors).Sized(Width, StyleSheet.Touch);
            button.ButtonText.Rect.Fill();
        }
        load.Node.IsActive = canLoad;
        return place.Node.Add<LookDevButtons>(set => (set.Buttons, set.CopyButton, set.LoadButton) = (buttons.Node, copy, load));
    }

    /// <exception cref="MenuException">There is none.</exception>
    public static AvatarDefinition ReadClipboard()
    {
        try
        {
            var definition = JsonConvert.DeserializeObject<AvatarDefinition>(ClipboardService.GetText());
            // JSON can be valid and still hold no avatar: the text null gives a null definition.
            // That and a missing species end in the exception below, like unreadable text.
            if (!string.IsNullOrEmpty(definition?.Species)) return definition;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        CrashReporter.LogError("Cannot load, invalid avatar definition.");
        throw new MenuException("There is no avatar on the clipboard.");
    }

    protected override void OnCreated() => LoadButton.onClick.Add(() => Load().Forget());

    /// <summary>
    /// Switches the child, not its own node: switched off itself, it would not be enabled again to
    /// look anew. Without a loaded menu the buttons stay hidden.
    /// </summary>
    protected override void OnEnabled() => Buttons.IsActive = MoxarisSceneContext.Context.DevToolsStateService.Menu?.EnableLooksDevtools == true;

    /// <summary>
    /// This doesn't run through the menu's Operate, so it must show the MenuException itself.
    /// </summary>
    private static async Task Load()
    {
        try
        {
            await SingleRealtimeLook.SetAvatarDefinition(ReadClipboard().SerializeDefinition());
        }
        catch (MenuException exception)
        {
            PassingNotice.ShowError(exception.Message);
        }
    }
}
