/*
 * Steps characters through time and reads from the Animator which state or clip is playing. One
 * test records the changes between idle and its variations, the other checks that a person's idle
 * clip follows from the definition and is kept by a baked copy.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.App.Tests.Avatar;

public class IdleTests : ContentTest
{
    [Fact]
    public void Who_stands_long_enough_does_something_else_each_time_and_comes_back_to_idle()
    {
        var moxari = Make(People.All[0]).Moxari;
        var animator = moxari.Animator!;
        var seen = new List<string>();
        // The countdown ends the wait after 2000 steps of 0.2, which is 400 seconds, if twelve
        // changes don't come.
        for (var left = 2000; seen.Count < 12 && left > 0; left--)
        {
            FrameLoop.Step(0.2f);
            // Who was long in the making may already be at something else.
            if (animator.GetState()!.Value.Name is var state && state != seen.LastOrDefault() && (IsIdle(state) || seen.Count > 0)) seen.Add(state);
        }
        Assert.Equal(12, seen.Count);
        Assert.All(seen.Where((_, i) => i % 2 == 0), state => Assert.True(IsIdle(state)));
        // Recording starts at an idle state, so idles have the even places and variations the odd
        // ones. Neighbours among the variations must differ, though one may come back later.
        var variations = seen.Where((_, i) => i % 2 == 1).ToArray();
        Assert.All(variations, state => Assert.StartsWith("unified-idle-alt-", state));
        Assert.DoesNotContain(variations.Zip(variations.Skip(1)), pair => pair.First == pair.Second);
        moxari.Dispose();

        static bool IsIdle(string state) => !state.Contains("-alt-");
    }

    [Fact]
    public void People_stand_in_their_own_manner_whatever_they_wear_and_so_do_their_copies()
    {
        var person = Make(People.All[2]);
        Step(2);
        Assert.Equal("idle-hip", person.Moxari.Animator!.GetClip()!.Name);
        var baked = Run(person.Moxari.BakeAsync(new Node("place")))!;
        Step(2);
        Assert.Equal("idle-hip", baked.Animator!.GetClip()!.Name);
        baked.Dispose();

        // Somebody else takes the place.
        Run(person.SetDefinitionAsync(People.All[3].SerializeDefinition()));
        Step(30);
        Assert.Equal("idle-folded", person.Moxari.Animator.GetClip()!.Name);
        // Same DNA with another hair material: the manner must come out the same.
        Assert.Equal(People.All[3].MannerFromDna(), new AvatarDefinition { DNA = People.All[3].DNA, HairMaterial = "Other" }.MannerFromDna());
        person.Dispose();
    }
}
