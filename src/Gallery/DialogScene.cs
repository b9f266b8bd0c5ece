using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The call to action in all its looks, and a question that it asks.</summary>
public sealed class DialogScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, Look.Light, 16);
        page.Label("Title", "Ask before you delete", Look.Headline);
        page.Label("Intro", "The button answers only when it has sprung back.", Look.Body, Look.Light.SecondText);
        page.Gap(8);
        page.OutlineButton("Share", "Share your look");
        page.OutlineButton("Save", "Save for later", ButtonTone.Second);
        var delete = page.OutlineButton("Delete", "Delete look", ButtonTone.Bad);
        page.OutlineButton("Off", "Not yet").SetButtonEnabledImmediate(false);
        var answer = page.Label("Answer", "", Look.Body, Look.Light.SecondText);

        var question = page.Question("Question", "Delete this look?", "It goes from your profile and from the feed. Its likes go with it.", "Delete", "Keep it", ButtonTone.Bad);
        delete.onClick.Add(() => Ask().Forget());
        Ask().Forget();

        async Task Ask() => answer.Content = $"You answered: {await question.ShowAndWaitInputAsync()}";
    }
}
