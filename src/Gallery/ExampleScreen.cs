using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>What a screen consists of: its parts, how they are laid out, and the behaviour that works with them.</summary>
public sealed class ExampleScreen : TavrelScreen, IScreenLayout<ExampleScreen>
{
    [Authored] public Text greeting = null!;
    [Authored] public OutlineButton greetButton = null!;

    public static void Build(ExampleScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light);
        page.Label("Title", "An example", StyleSheet.Headline);
        page.Push();
        screen.greeting = page.Label("Greeting", "", StyleSheet.Title, align: HorizontalAlign.Center);
        page.Push();
        screen.greetButton = page.OutlineButton("Greet", "Say hello");
    }

    protected override void CreateScreenBehaviour() => Behaviour = new ExampleBehaviour(this);
}

public sealed class ExampleBehaviour(ExampleScreen screen) : BehaviourBase(screen)
{
    private int greetings;

    public override void OnScreenReady() => screen.greetButton.onClick.Add(Greet);

    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.greeting.Content = "Nobody said hello yet.";

    private void Greet() => screen.greeting.Content = ++greetings == 1 ? "Hello!" : $"Hello, {greetings} times!";
}

public sealed class ExampleScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var screens = new ScreenService(new(new() { Configs = [AppScreens.Add<ExampleScreen>()] }, canvas, null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        screens.TransitionTo(nameof(ExampleScreen)).Forget();
    }
}
