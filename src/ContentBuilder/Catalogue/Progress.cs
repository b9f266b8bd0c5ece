namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>Tells whoever waits for the content how far it is.</summary>
public static class Progress
{
    private static readonly Lock gate = new();
    private static double done;
    private static int told;

    /// <summary>Gets each percent.</summary>
    public static Action<int>? Told { get; set; }

    /// <summary>Something is made that takes this share of the whole time.</summary>
    public static T After<T>(T made, double share)
    {
        lock (gate)
        {
            done += share;
            for (; told < Math.Min((int)(done * 100), 99); Told?.Invoke(told)) told++;
        }
        return made;
    }
}
