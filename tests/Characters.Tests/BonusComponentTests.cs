/*
 * Checks that a list of bonus components can be attached to the same avatar repeatedly. The nested
 * Wag records which of its two callbacks ran, so the test can tell a first attachment from a later
 * update.
 */
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests;

namespace Moxaris.Characters.Tests;

public class BonusComponentTests : EngineTest
{
    [Fact]
    public void Each_build_attaches_a_list_and_each_component_makes_its_holder_once()
    {
        var data = new Node("avatar").Add<CharacterData>();
        // Two nodes are called "tail". The one that is less deep and was made first must get the
        // component, the other must stay empty.
        var (tail, other) = (new Node("tail", new("hips", data.Node)), new Node("tail", new("c", new("b", data.Node))));
        var wag = new Wag { parentName = "tail", generatedChildName = "wag" };
        // The list mixes one usable entry with three that fail: null is passed over without a
        // message, an unknown parent warns, and a fallback with nothing in it logs an error. None
        // of them may stop the rest.
        BonusComponentManager list = new()
        {
            bonusComponents = [null, new Wag { parentName = "horn" }, new FallbackBonusComponent { LegacyBonusComponent = wag }, new FallbackBonusComponent()],
        };
        list.BodyAttachComponents(data);
        list.BodyAttachComponents(data);
        Assert.NotNull(Assert.Single(tail.Children).Get<Wagging>());
        Assert.Empty(other.Children);
        Assert.Equal(["attached", "updated"], wag.Calls);
        Assert.Equal(["Warning: [BONUS COMPONENT] Transform 'horn' not found.", "Error: Failure to attach fallback bonus component."], Log.Distinct());

        // With the avatar destroyed, attaching must do nothing, so the count of calls stays at
        // two.
        data.Node.DestroyImmediate();
        list.BodyAttachComponents(data);
        Assert.Equal(2, wag.Calls.Count);
    }

    private sealed class Wagging : Component;

    private sealed class Wag : BonusComponentWithBehavior<Wagging>
    {
        public List<string> Calls { get; } = [];

        protected override void OnBehaviorAttached(Wagging behaviour, Node avatarTransform) => Calls.Add("attached");

        protected override void OnBehaviorUpdated(Wagging? behaviour, Node avatarTransform) => Calls.Add("updated");
    }
}
