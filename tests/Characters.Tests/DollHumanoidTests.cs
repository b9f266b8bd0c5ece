/*
 * Checks how a doll's own limits and foot spacing are blended into a human description, at three
 * values of its DNA. The expected numbers fit a share that is 0 at 0.2, a half at 0.75 and 1 at 1.
 */
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Tests;

namespace Moxaris.Characters.Tests;

public class DollHumanoidTests : EngineTest
{
    [Fact]
    public void The_smaller_a_doll_the_more_its_own_limits_count()
    {
        var description = new HumanDescription([new(HumanBone.Spine, "back"), new(HumanBone.LeftLowerArm, "arm")]) { FeetSpacing = 0.1f, LegStretch = 0.05f };
        CustomHumanBoneLimit[] limits = [new("LeftLowerArm", new(-10), new(20)), new("Tail", default, default)];
        // At 0.75 the values lie halfway: the spacing from 0.1 to 0.3 gives 0.2, the lower limit
        // from -90 to -10 gives -50 and the upper from 90 to 20 gives 55.
        foreach (var (dna, spacing, min, max) in new[] { (0.2f, 0.1f, -90f, 90f), (0.75f, 0.2f, -50f, 55f), (1f, 0.3f, -10f, 20f) })
        {
            var adjusted = DollHumanoidUpdaterBehavior.CreateAdjustedHumanDescription(description, true, 0.3f, 0.05f, limits, dna);
            Assert.Equal(spacing, adjusted.FeetSpacing, 5);
            Assert.True(adjusted.HasTranslation);
            // The spine has no custom limit and must stay without one.
            Assert.Null(adjusted.Bones[0].Limit);
            // Elbows don't turn around their second axis.
            Assert.Equal((min, 0f, max, 0f), (adjusted.Bones[1].Limit!.Value.Min.X, adjusted.Bones[1].Limit!.Value.Min.Y,
                adjusted.Bones[1].Limit!.Value.Max.X, adjusted.Bones[1].Limit!.Value.Max.Y));
        }
        Assert.Equal("Warning: [DOLL HUMANOID UPDATER] Human bone Tail not found. Skipping limit update.", Log.Distinct().Single());
    }
}
