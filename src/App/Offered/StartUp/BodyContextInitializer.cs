namespace Moxaris.Components.Avatars;

/// <summary>Puts what bodies are assembled with into the scene, unless it is there.</summary>
public sealed class BodyContextInitializer : Initializer
{
    private static Node? context;

    [Authored] public Template? bodyContextTemplate;

    protected override Task InitializeAsync()
    {
        if (context.IsAlive()) return Task.CompletedTask;
        if (!bodyContextTemplate.IsAlive()) throw new InvalidOperationException($"[{nameof(BodyContextInitializer)}] no context template was provided");
        context = bodyContextTemplate.Make();
        return Task.CompletedTask;
    }
}
