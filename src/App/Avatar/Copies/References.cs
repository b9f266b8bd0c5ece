/*
 * Lets code that has only a node get at the avatar or controller tied to it. The static Create of
 * each sealed class passes its own type to the shared generic one, which fills in the new
 * component while adding it. On destruction the base class lets go of the object, and disposes it
 * only if that was asked for at creation.
 */
namespace Moxaris.Components.Avatars;

/// <summary>Ties something to a node: whoever finds the node finds it, and it can go when the node goes.</summary>
public abstract class NodeReference<T> : Component where T : class, IDisposable
{
    /// <summary>
    /// False suits things that already follow their node, as MoxariBake and MoxariClone do; true
    /// lets the node's end dispose them.
    /// </summary>
    private bool disposeOnDestroy;

    private protected T? Referenced { get; private set; }

    /// <summary>Null when either of them is missing.</summary>
    private protected static TReference? Create<TReference>(T? thing, Node? target, bool disposeOnDestroy) where TReference : NodeReference<T>, new() =>
        thing == null || !target.IsAlive() ? null : target.Add<TReference>(set => (set.Referenced, set.disposeOnDestroy) = (thing, disposeOnDestroy));

    protected override void OnDestroyed()
    {
        var thing = Referenced;
        // Cleared before disposing, so whoever asks the reference meanwhile no longer gets the
        // object.
        Referenced = null;
        if (disposeOnDestroy) thing?.Dispose();
    }
}

public sealed class MoxariReference : NodeReference<IMoxari>
{
    public IMoxari? Moxari => Referenced;

    public static MoxariReference? Create(IMoxari? moxari, Node? target, bool disposeOnDestroy) => Create<MoxariReference>(moxari, target, disposeOnDestroy);
}

public sealed class EditableMoxariReference : NodeReference<IEditableMoxari>
{
    public IEditableMoxari? Moxari => Referenced;

    public static EditableMoxariReference? Create(IEditableMoxari? moxari, Node? target, bool disposeOnDestroy) =>
        Create<EditableMoxariReference>(moxari, target, disposeOnDestroy);
}

public sealed class SpeciesMoxariControllerReference : NodeReference<ISpeciesMoxariController>
{
    public ISpeciesMoxariController? Controller => Referenced;

    public static SpeciesMoxariControllerReference? Create(ISpeciesMoxariController? controller, Node? target, bool disposeOnDestroy) =>
        Create<SpeciesMoxariControllerReference>(controller, target, disposeOnDestroy);
}
