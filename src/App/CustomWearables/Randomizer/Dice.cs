namespace Moxaris.CustomWearables.Randomizer;

/// <summary>All that is left to chance.</summary>
internal static class Dice
{
    public static Random Random { get; set; } = new();

    public static float Float() => Random.NextSingle();

    public static float Between(float from, float to) => from + (to - from) * Float();

    /// <param name="end">Is never drawn itself.</param>
    public static int Whole(int from, int end) => Random.Next(from, end);

    public static T OneOf<T>(IReadOnlyList<T> items) => items[Whole(0, items.Count)];
}
