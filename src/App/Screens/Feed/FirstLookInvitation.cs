using Moxaris.Engine.Motion;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>Whoever has just made their avatar sees it alive in a scene here, with the way to a first look. The feed comes after it.</summary>
public sealed class FirstLookInvitation : Component
{
    private const string Scene = "LivingRoom";
    private const float Top = 60, SheetHeight = 260;

    /// <summary>Seconds that people wait for the scene before they see themselves without it.</summary>
    private const float ScenePatience = 1;

    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public OkCancelOutlinePopupWidget Question = null!;

    /// <summary>Lies over the stage until the scene is whole, or takes long.</summary>
    [Authored] public CanvasGroup Cover = null!;

    public static FirstLookInvitation Make(Node screen, string name)
    {
        var place = new Area(screen, StyleSheet.Light).Free(name);
        place.Rect.Fill();
        var cover = place.Box("Cover", place.Colors.Raised);
        cover.IsHitTarget = false;
        cover.Rect.Fill();
        var avatar = OwnAvatarView.Make(place.Node, Top, SheetHeight);
        var question = place.SheetQuestion("Question", "There you are!", "Dress up, strike a pose, and save your first look.",
            "Make a look", "See what others wear");
        return place.Node.Add<FirstLookInvitation>(set => (set.Avatar, set.Question, set.Cover) = (avatar, question, cover.Node.Add<CanvasGroup>()));
    }

    public async Task Show(CancellationToken left)
    {
        Question.Show();
        Avatar.Show(() => ServiceManager.Need<SceneTemplateController>().BringScene(new SceneTemplateRepository().GetSceneById(Scene)!)
            .EndsWithin(ScenePatience));
        await Avatar.Scene;
        if (left.IsCancellationRequested) return;
        // The bar will show its face. Taking that holds up the picture for a moment, which disturbs nobody yet.
        ServiceManager.Need<IAvatarIconSource>().RenderAvatarIcon().Forget();
        _ = Cover.TweenAlpha(0, StyleSheet.Quick);
    }

    public void Hide()
    {
        Avatar.Hide();
        Node.IsActive = false;
    }
}
