using Moxaris.UI.Widgets;

namespace Moxaris.Utils;

/// <summary>What a phone's own system would ask, over everything that the app shows.</summary>
internal static class SystemDialog
{
    private const int Order = 1000;

    /// <summary>Gives the number of the chosen answer, or -1 when the user leaves without one.</summary>
    public static async Task<int> Ask(string name, string title, string text, IReadOnlyList<string> answers, Action<Area>? content = null)
    {
        var canvas = Canvas.Make(name, sortingOrder: Order);
        var chosen = new Completion<int>();
        var dialog = new Area(canvas.Node, StyleSheet.Light).Dialog<PopupWidget>("Dialog", title, text, (panel, _) =>
        {
            content?.Invoke(panel);
            for (var i = 0; i < answers.Count; i++)
            {
                var answer = i;
                panel.OutlineButton($"Answer{i + 1}", answers[i], i == 0 ? ButtonTone.Main : ButtonTone.Second).onClick.Add(() => chosen.TrySetResult(answer));
            }
            panel.CornerClose().onClick.Add(() => chosen.TrySetResult(-1));
        });
        // Another scene takes the dialog with it.
        dialog.Lifetime.Register(() => chosen.TrySetResult(-1));
        using var asked = ServiceManager.TryGet<IScreenService>()?.Visit.Register(() => chosen.TrySetResult(-1));
        dialog.Show();
        var result = await chosen;
        if (!dialog.IsAlive()) return result;
        await dialog.HideAsync();
        canvas.Node.Destroy();
        return result;
    }
}
