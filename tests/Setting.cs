using System.Globalization;

namespace Moxaris.Tests;

/// <summary>What tests are told from outside, such as how long one by chance goes on: ROUNDS=2000 ./test FeedAtRandom.</summary>
internal static class Setting
{
    public static int Read(string name, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(name), CultureInfo.InvariantCulture, out var value) ? value : otherwise;
}
