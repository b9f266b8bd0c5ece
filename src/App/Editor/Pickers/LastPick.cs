namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Whoever saves, leaves or goes on to another place waits for what was picked last, but not for long.</summary>
public static class LastPick
{
    private const float Patience = 5;

    /// <summary>False when it has taken too long.</summary>
    public static Task<bool> ComesInTime(this Task pick) => pick.EndsWithin(Patience);
}
