using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.UI.Gestures;

namespace Moxaris.Stage;

/// <summary>An avatar on the stage.</summary>
public interface IAvatarController : IDisposable
{
    Node MoxariRootObject { get; }

    UnifiedMoxariController Controller { get; }

    IFocusable Focusable { get; }

    /// <summary>Moves as the avatar's clips say.</summary>
    Camera? AnimatedCamera { get; set; }

    Animator? Animator { get; set; }

    /// <summary>Shows it, too. Null changes nothing.</summary>
    Task SetDefinition(string? definition);

    string GetDefinition();

    /// <summary>Whether the user turns it. It looks ahead again before and after.</summary>
    void ToggleInteraction(bool status)
    {
        if (ServiceManager.TryGet<MoxariInteractionController>() is not { } interaction) return;
        if (status)
        {
            interaction.Controllable = MoxariRootObject;
            interaction.SmoothReset();
            return;
        }
        interaction.Reset();
        interaction.Controllable = null;
    }
}

/// <summary>On the root of the stage's avatar, see <see cref="AvatarControllerFactory"/>.</summary>
public sealed class AvatarController : Component, IAvatarController
{
    private const string RootTransaction = "load_avatar";

    private string? saved;
    private bool isTouched;

    public UnifiedMoxariController Controller { get; private set; } = null!;

    public MoxariAnimationController? AnimationController { get; private set; }

    public IFocusable Focusable { get; private set; } = null!;

    public Camera? AnimatedCamera { get; set; }

    public Animator? Animator { get; set; }

    /// <summary>The avatar is another one than when it was made or saved. What was changed and changed back doesn't count.</summary>
    public bool IsDirty => isTouched && !AvatarExtensions.IsSameAvatar(saved, GetDefinition());

    public bool IsLoaded => Controller != null;

    public bool IsVisible => IsActiveAndEnabled;

    public Node MoxariRootObject => Controller.Moxari.Root;

    public void Initialize(UnifiedMoxariController controller)
    {
        Controller = controller;
        saved = GetDefinition();
        Controller.Updated += () => isTouched = true;
        Controller.Outfit!.GaveWay += ForgetSaved;
        AnimatedCamera = Node.GetBelow<Camera>(includeInactive: true);
        // Clips of the avatar move what is below it.
        AnimatedCamera?.Node.SetParent(MoxariRootObject, keepWorldPlacement: false);
        (AnimationController, Animator) = (Get<MoxariAnimationController>(), controller.Moxari.Animator);
        Focusable = MoxariRootObject.Add<BodyMoxariFocusable>();
    }

    public async Task SetDefinition(string? definition)
    {
        if (definition == null) return;
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.StartTransaction(RootTransaction, "AvatarController.SetDefinition", "");
        try
        {
            await Controller.SetDefinitionAsync(definition);
        }
        finally
        {
            instrumentation.FinishTransaction(RootTransaction);
        }
        await Controller.RebuildMoxariAsync();
    }

    public string GetDefinition() => Controller.GetDefinition();

    /// <param name="definition">What was saved; the avatar may have changed since. Without one, all of it is as saved.</param>
    public void MarkSaved(string? definition = null) => (saved, isTouched) = (definition ?? GetDefinition(), definition != null);

    public void Dispose()
    {
        Controller?.Dispose();
        if (Node.IsAlive()) Node.Destroy();
    }

    private void ForgetSaved(IEnumerable<string> clothes)
    {
        var definition = AvatarExtensions.DeserializeDefinition(saved);
        definition.Outfits = [[.. definition.FirstOutfit().Except(clothes)]];
        saved = definition.SerializeDefinition();
    }
}
