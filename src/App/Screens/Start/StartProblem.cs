using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Says why the app can't start, when not even its services can be made. The first scene that is loaded takes its place.</summary>
public static class StartProblem
{
    /// <param name="again">Starts the app, or gives the reason why it still can't.</param>
    public static void Show(string reason, Func<Task<string?>> again)
    {
        var page = Area.Page(Canvas.Make("StartProblem").Node, StyleSheet.Light);
        page.Push();
        page.Brand();
        page.Gap(StyleSheet.GroupGap);
        var text = page.Label("Reason", reason, StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        page.Push();
        var button = page.MainButton("TryAgain", "Try again");
        button.onClick.Add(() => TryAgain().Forget());

        async Task TryAgain()
        {
            button.Interactable = false;
            if (await again() is not { } problem) return;
            (text.Content, button.Interactable) = (problem, true);
        }
    }

    internal static void Brand(this Area page)
    {
        page.Label("Brand", "Moxaris", StyleSheet.Hero, StyleSheet.Light.Accent, HorizontalAlign.Center);
        page.Label("Claim", "Your look. Your way.", StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
    }
}
