using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>What a screen consists of: its parts, how they are laid out, what its buttons do, and the behaviour that does it.</summary>
public sealed class ExampleScreen : TavrelScreen<ExampleBehaviour>, IScreenLayout<ExampleScreen>
{
    [Authored] public Text greeting = null!;
    [Authored] public OutlineButton greetButton = null!;

    /// <summary>Who is greeted. Whoever opens the screen says so.</summary>
    public string Person { get; set; } = "";

    public static void Build(ExampleScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light);
        page.Label("Title", "An example", StyleSheet.Headline);
        page.Push();
        screen.greeting = page.Label("Greeting", "", StyleSheet.Title, align: HorizontalAlign.Center);
        page.Push();
        screen.greetButton = page.MainButton("Greet", "Say hello");
    }

    protected override void OnScreenInitialized() => greetButton.onClick.Add(() => Logic.Greet());
}

/// <summary>Services that it needs become parameters beside the screen.</summary>
public sealed class ExampleBehaviour(ExampleScreen screen) : BehaviourBase(screen)
{
    private int greetings;

    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.greeting.Content = $"Nobody said hello to {screen.Person} yet.";

    public void Greet() => screen.greeting.Content = ++greetings == 1 ? $"Hello, {screen.Person}!" : $"Hello, {screen.Person}, {greetings} times!";
}
