/*
 * Damages the serialized form of one default avatar definition with a skin feature added, then
 * reads it back and uses the result as a caller would. No step may throw, whatever the damage was.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine;

namespace Moxaris.Fuzzing.Tests;

public class DefinitionTrials
{
    [Fact]
    public Task A_damaged_avatar_definition_gives_one_that_can_be_shown()
    {
        Log.Handler = (_, _) => { };
        var whole = AvatarExtensions.DefaultDefinition();
        // The null tattoo puts an empty entry into the good text, too.
        whole.SetAvatarFeature(new DecoratedSkinDefinition { Tattoos = [null, new() { BodyPartId = "LowerBackTattoos", Name = "rose" }] });
        var good = whole.SerializeDefinition();
        return Trials.Run(damage =>
        {
            var definition = AvatarExtensions.DeserializeDefinition(damage.In(good));
            Assert.All(definition.GetOutfitAsHashSet(), Assert.NotNull);
            Assert.Equal((-1, -1), definition.AnyOutfitContains("unknown"));
            definition.FaceVarBlendShapesFromDna();
            definition.MxSkelValuesFromDna(null);
            if (definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin)) skin!.DeepCopy(new());
            // What was read from damaged text must keep its hash code when written and read once
            // more.
            Assert.Equal(definition.GetHashCode(), AvatarExtensions.DeserializeDefinition(definition.SerializeDefinition()).GetHashCode());
        });
    }
}
