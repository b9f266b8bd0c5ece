using Moxaris.Engine.Input;

namespace Moxaris.UI;

/// <summary>Says which keys press what a template adds. Main buttons and those that lead back have theirs already.</summary>
public static class KeyTemplates
{
    /// <summary>Buttons with these names lead back, on every screen and in every dialog.</summary>
    private static readonly HashSet<string> waysOut = ["Back", "Cancel", "Close", "Exit", "NotNow", "Quit"];

    public static T PressedBy<T>(this T control, params Key[] keys) where T : Component
    {
        control.Node.GetOrAdd<Shortcut>().Keys = keys;
        return control;
    }

    /// <summary>For what is the way out only where there is no other.</summary>
    public static T PressedAtLast<T>(this T control, params Key[] keys) where T : Component
    {
        control.PressedBy(keys).Node.Get<Shortcut>()!.GivesWay = true;
        return control;
    }

    /// <summary>For what catches presses beside a dialog or a menu and closes it: Escape does so, too.</summary>
    public static T PressedBeside<T>(this T catcher) where T : Component => catcher.PressedBy(Key.Escape).PassedOver();

    /// <summary>For what only makes something else easier to hit.</summary>
    public static T PassedOver<T>(this T control) where T : Component
    {
        control.Node.GetOrAdd<Shortcut>().IsStop = false;
        return control;
    }

    internal static T WithUsualKeys<T>(this T button, ButtonTone? tone = null) where T : Button =>
        button.Node.Name switch
        {
            var name when waysOut.Contains(name) => button.PressedBy(Key.Escape),
            "Undo" => button.PressedBy(Key.Z),
            "Redo" => button.PressedBy(Key.Y),
            _ => tone == ButtonTone.Main ? button.PressedBy(Key.Enter) : button,
        };
}
