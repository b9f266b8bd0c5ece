using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>What steps show over the whole editor: messages, questions, menus and galleries.</summary>
internal static class EditorOverlays
{
    private static readonly Template busy = Over("Busy", screen => screen.BusySpinner());

    public static Template Messages { get; } = Over("EditorMessages", screen => screen.AboveTheBar("Toasts").Toast("Message"));

    /// <summary>A template that fills the place where it is put.</summary>
    public static Template Over(string name, Action<Area> fill) => new(name, root =>
    {
        var screen = new Area(root, StyleSheet.Light);
        screen.Rect.Fill();
        fill(screen);
    });

    /// <summary>A view over the editor, which is made at the first call.</summary>
    public static T Overlay<T>(this CustomizerViewBase view, string id, Template template) where T : Component =>
        view.GetOrCreateViewInLayer<RectTransform>(id, CustomizerViewLayer.PopupsAndOverlays, template)!.Node.GetBelow<T>(includeInactive: true)!;

    public static Spinner BusySpinner(this CustomizerViewBase view) => view.Overlay<Spinner>("busy", busy);

    /// <summary>Asks something, and ends with the answer. Without one, since the editor closes, nobody agreed.</summary>
    /// <param name="answers">The one that agrees comes first.</param>
    public static async Task<bool> AskAsync<T>(this CustomizerViewBase view, string id, Template template, Func<T, (Listeners Yes, Listeners No)> answers)
        where T : PopupWidget
    {
        var (popup, answer) = (view.Overlay<T>(id, template), new Completion<bool>());
        var (yes, no) = answers(popup);
        yes.Add(Agree);
        no.Add(Refuse);
        using var gone = popup.Lifetime.Register(Refuse);
        popup.Show();
        try
        {
            return await answer;
        }
        finally
        {
            yes.Remove(Agree);
            no.Remove(Refuse);
        }

        void Agree() => answer.TrySetResult(true);

        void Refuse() => answer.TrySetResult(false);
    }
}
