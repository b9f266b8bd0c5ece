/*
 * Makes baked copies and snapshots from a definition text and checks that they stand alone under
 * the node they were given. Snapshots are frozen in the pose of their clip, while a baked copy
 * keeps bones and an animator. Disposing the copies has to empty the node again.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.App.Tests.Avatar;

public class CopiesTests : ContentTest
{
    [Theory, InlineData(MoxariSpecies.Unified), InlineData(MoxariSpecies.Dolls)]
    public void A_definition_leads_to_copies_that_need_no_live_avatar(string species)
    {
        var text = species == MoxariSpecies.Unified ? People.All[2].SerializeDefinition() : JsonOf(new DollDefinition());
        var place = new Node("place");
        var baked = Run(AvatarsFactory.CreateBakedMoxariAsync(text, place))!;
        IMoxariSnapshot[] snapshots = [.. ((string[])["pose_standing", "pose_arms_up"]).Select(pose =>
            Run(AvatarsFactory.CreateMoxariSnapshotAsync(text, AnimatorController.Of(Load<AnimationClip>(pose)), place))!)];
        Step();
        // The live avatar that a copy is taken from must be gone a frame later.
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name == "Moxari");
        Assert.Equal([$"Moxari Bake ({species})", .. Enumerable.Repeat($"Moxari Snapshot ({species}, LOD: mid)", 2)], place.Children.Select(copy => copy.Name));

        var shown = place.GetAllBelow<MeshRenderer>().Select(snapshot => snapshot.Bounds).ToArray();
        // The width has to differ by more than 0.05, which shows that each snapshot took its own
        // pose.
        Assert.NotEqual(shown[0].Size.X, shown[1].Size.X, 0.05f);
        Assert.All(place.GetAllBelow<Renderer>(), renderer => Assert.True(renderer.Enabled && renderer.SharedMaterials.All(material => material.IsAlive())));

        var hand = baked.Root.Find("LeftHand")!;
        baked.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("pose_standing"));
        Step(2);
        var hanging = hand.Position.Y;
        baked.Animator.Controller = AnimatorController.Of(Load<AnimationClip>("pose_arms_up"));
        Step(2);
        // The same bone is measured under both clips, so a copy that ignores its animator would
        // leave the hand at its first height.
        Assert.InRange(hand.Position.Y, hanging + 0.05f, 3);

        baked.Dispose();
        foreach (var snapshot in snapshots) snapshot.Dispose();
        Step(2);
        Assert.Empty(place.Children);
        Assert.Empty(Problems);
    }

    /// <summary>
    /// The cases cover empty text, broken JSON, an array in place of an object, an empty species
    /// and a species that is no string. Each ends in null and exactly one report, not in an
    /// exception.
    /// </summary>
    [Theory, InlineData(""), InlineData("{"), InlineData("[]"), InlineData("""{"Species":""}"""), InlineData("""{"Species":{}}""")]
    public void A_text_that_names_no_species_leads_to_nothing(string text)
    {
        Assert.Null(Run(AvatarsFactory.CreateBakedMoxariAsync(text)));
        Assert.Equal("Error [AvatarsFactory] couldn't infer the species from the given definition", Assert.Single(Reports));
    }

    private static string JsonOf(object document) => Newtonsoft.Json.JsonConvert.SerializeObject(document);
}
