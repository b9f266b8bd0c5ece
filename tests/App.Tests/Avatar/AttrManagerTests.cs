/*
 * Checks two parts of the avatar code on loaded content: an AttrManager component that drives
 * blend shapes from an animator parameter, and MoxarisBodyIndexer, which makes the parts of a
 * container known to AssetIndex. The first test follows the component from being added through a
 * rebuild to its removal, the second adds a container and takes it away again.
 */
using Moxaris.Characters;
using Moxaris.Characters.Attributes;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Avatar;

public class AttrManagerTests : ContentTest
{
    [Fact]
    public void A_parameter_moves_the_face_through_builds_until_the_component_goes()
    {
        var avatar = Make(People.All[0]);
        var moxari = avatar.Moxari;
        moxari.Animator!.Controller = new() { Parameters = { new("smile", ParameterKind.Float) } };
        var config = new AttrManagerChannelConfig
        {
            Name = "mouth",
            channels = [new()
            {
                // Each target gives a shape name such as headOnly_geo_blendShape.mouthSmile. The
                // mesh has none for "hat", which gives the one missing shape reported below.
                inputChannelName = "smile",
                drivenAttributes = [new() { outputChannelName = "mouthSmile", targetSubmeshes = ["headOnly_geo", "hat"] }],
            }],
        };
        var asset = new AttrManagerAsset { Name = "face", channelConfig = config, verbose = true };
        var smile = asset.CreateComponent();
        Assert.True(moxari.Components!.Add(smile, notify: true));
        // The copy has the same channel config, so it is refused and reported.
        Assert.False(moxari.Components.Add(smile.Copy(), notify: true));
        Assert.Contains(Reports, report => report.Contains("already contains an AttrManager component with the same channel config: mouth"));
        Assert.Contains(Reports,
            report => report.EndsWith("there are 1 missing blend shapes in the current mesh:\nhat_blendShape.mouthSmile", StringComparison.Ordinal));

        // Set before the rebuild, so the value has to survive it. 0.7 in the animator becomes a
        // weight of 70.
        moxari.Animator.SetFloat("smile", 0.7f);
        Run(avatar.BodyVariation!.SetBodyVariationAsync(UnifiedBodyVariation.Male));
        Run(avatar.RebuildMoxariAsync());
        FrameLoop.Step();
        Assert.Equal(70, Smile(), 3);
        moxari.Components.Remove(smile, notify: true);
        FrameLoop.Step();
        // Removing the component also takes back the weight it had set.
        Assert.Equal(0, Smile());
        avatar.Dispose();

        // Looks up the mesh and the shape on every call, since a rebuild may change both.
        float Smile() => moxari.Renderer!.GetWeight(moxari.Renderer.SharedMesh!.FindBlendShape("headOnly_geo_blendShape.mouthSmile"));
    }

    [Fact]
    public void Parts_of_a_container_are_found_by_name_until_it_is_removed()
    {
        using var head = Run(assets.LoadAssetAsync<AssetContainer>("defaultBear_head_BodyWardrobeRecipe_Container"));
        var indexer = new MoxarisBodyIndexer();
        // Taken before the null goes in at the front, or Slots[0] would be that null.
        var (recipe, slot) = (head.Item!.Recipe!, head.Item.Slots[0]);
        head.Item.Slots.Insert(0, null!);
        indexer.AddAssetContainer(head.Item);
        Assert.Equal((recipe, slot), (AssetIndex.Find<WardrobeRecipe>(recipe.Name), AssetIndex.Find<SlotDataAsset>(slot.Name)));
        Assert.Contains("exception Attempting to remove null slot", Reports);
        indexer.RemoveAssetContainer(head.Item);
        // Removal makes the recipe unknown, while the slot can still be found.
        Assert.Equal((null, slot), (AssetIndex.Find<WardrobeRecipe>(recipe.Name), AssetIndex.Find<SlotDataAsset>(slot.Name)));
    }
}
