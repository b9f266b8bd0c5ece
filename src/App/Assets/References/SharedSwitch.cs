namespace Moxaris.Refs;

/// <summary>Something that is on as long as anybody needs it.</summary>
/// <param name="turn">Gets whether it is on from now on.</param>
public sealed class SharedSwitch(Action<bool> turn)
{
    private Handle held;

    public bool IsOn => held.IsAlive;

    /// <summary>On until the last one has disposed what they got here.</summary>
    public Ref Hold()
    {
        if (IsOn) return held.NewReference();
        Ref first = CreateRef.FromAny(this, _ =>
        {
            held = default;
            turn(false);
        });
        held = first.Handle;
        turn(true);
        return first;
    }
}
