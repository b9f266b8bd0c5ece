namespace Moxaris.Components.Avatars;

/// <summary>The label of all content that is made for the avatars of today.</summary>
public static class RaceLabelResolver
{
    private const string CurrentGen = "gen6";

    public static string GetRaceLabel() => CurrentGen;
}
