/*
 * Builds a patch of a ball with one dented point and one point far from the rest, smooths it four
 * times, and checks that the patch is round again without shrinking and that the far point hasn't
 * moved.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Tests.Body;

public class FairingTests
{
    [Fact]
    public void Takes_a_dent_out_of_a_ball_and_keeps_its_size()
    {
        const float Radius = 0.08f;
        var cage = new Cage();
        // rows get denser to one side, as they do towards the mouth
        for (var row = 0; row < 12; row++)
            for (var column = 0; column < 9; column++)
            {
                // The exponent makes the steps grow: the first row rises by 0.036 radians, the
                // last by 0.173.
                var (rise, turn) = (-0.6f + 1.3f * MathF.Pow(row / 11f, 1.5f), 0.15f * column);
                cage.Add(new Vector3(MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), MathF.Cos(turn) * MathF.Cos(rise)) * Radius, BoneMix.Of("Head"));
            }
        int[] all = [.. Enumerable.Range(0, cage.Points.Count)];
        // Row 6, column 4. The dent is 1.6 mm deep, over three times the tolerance below.
        const int Dent = 6 * 9 + 4;
        cage.Points[Dent] *= 0.98f;
        // little is known around a point that lies apart: it stays
        var apart = cage.Add(new(0, 0.05f, -0.2f), BoneMix.Of("Head"));

        for (var round = 0; round < 4; round++) Fairing.Smooth(cage, [.. all, apart], [.. all, apart], Vector3.Zero, 0.026f);

        Assert.All(all, point => Assert.InRange(cage.Points[point].Length(), Radius - 0.0005f, Radius + 0.0005f));
        Assert.Equal(new(0, 0.05f, -0.2f), cage.Points[apart]);
    }
}
