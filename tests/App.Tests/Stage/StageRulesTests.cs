/*
 * Checks the order of montage clips, the smoothing of a spot light and the sharing of equal record
 * queries. The light tests build their scene with Lamp, run one frame with Step and then read the
 * light's node or intensity. The query test drives Numbers over Source, whose answers it completes
 * by hand, so it decides when a fetch fails or succeeds.
 */
using Moxaris.Components.Animations.Model;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class StageRulesTests : AppTest
{
    /// <summary>
    /// The results are those of inserting each address at its number in turn: with 0 and 0, B goes
    /// in before A, and with 1 and 0, A finds no place 1 in an empty list, hence the exception. The
    /// blank after a comma stays part of the address.
    /// </summary>
    [Theory]
    [InlineData("A,B", new[] { 0, 1 }, "A B")]
    [InlineData("A,B", new[] { 0, 0 }, "B A")]
    [InlineData("A, B", new[] { 0, 1 }, "A  B")]
    [InlineData("A,B", new[] { 1, 0 }, null)]
    public void Clips_of_a_movement_play_in_the_order_of_their_numbers(string addresses, int[] places, string? expected)
    {
        var record = new AnimationCollectionMetadata("", null, [AnimationType.Moxari, AnimationType.Moxari],
            null, addresses, places, null, null, null, null, null, 0, null);
        string Order() => string.Join(' ', MontageUtils.GetOrderedAssetAddresses(AnimationType.Moxari, MontageUtils.GetAssetAddressesByType(record)));
        if (expected == null) Assert.Throws<ArgumentOutOfRangeException>(Order);
        else Assert.Equal(expected, Order());
    }

    [Theory]
    // Where somebody stands before a lamp that shines along z, and where the lamp goes for the limits 1 and 5.
    [InlineData(8, 3), InlineData(3, 0), InlineData(0.5f, -0.5f)]
    public void A_spot_light_keeps_its_distance(float bone, float expected)
    {
        // The lamp starts at 0, so from 8 it moves up to 8 - 5 = 3, from 0.5 it backs off to 0.5 -
        // 1 = -0.5, and 3 is within the limits.
        var light = Lamp(bone, new() { UsePositionalSmoothing = true, MinDistance = 1, MaxDistance = 5 });
        Step();
        Assert.Equal(expected, light.Node.Position.Z, 0.001f);
    }

    [Theory]
    // Farther away than it reaches, it stays as it is.
    [InlineData(5, 1), InlineData(12, 2)]
    public void A_spot_light_keeps_its_brightness(float bone, float expected)
    {
        // Half of the range of 10 leaves half of the intensity of 2.
        var light = Lamp(bone, new() { UseIntensitySmoothing = true });
        Step();
        Assert.Equal(expected, light.Intensity, 0.001f);
    }

    [Fact]
    public void Equal_queries_are_asked_once()
    {
        var source = new Source();
        var records = new Numbers(new(source));
        var (first, second) = (records.Get(), records.Get());
        // One answer must fail both tasks; with a fetch of its own, the second would still be
        // waiting.
        source.Answers[0].SetException(new HttpRequestException("no network"));
        Step();
        Assert.True(first.IsFaulted && second.IsFaulted);

        (first, second) = (records.Get(), records.Get());
        // The failure wasn't kept: the new pair has asked again, and shares this second fetch.
        source.Answers[1].SetResult([1, 2]);
        Assert.Equal(Run(first), Run(second));
        // What one caller does to its list must not reach later callers.
        Run(first).Clear();
        Assert.Equal([1, 2], Run(records.Get()));
        Assert.Equal(2, source.Answers.Count);
    }

    private static Light Lamp(float bone, SceneSpotLightSmoothing smoothing)
    {
        var body = new Node("Body").Add<Animator>();
        new Node("Chest", body.Node) { Position = new(0, 0, bone) };
        body.Rig = new(new HumanDescription([new(HumanBone.Chest, "Chest")]));
        var light = new Node("Lamp", new Node("Rig")).Add<Light>();
        (light.Kind, light.Intensity, light.Range, light.OuterAngle) = (LightKind.Spot, 2, 10, 40);
        var controller = new Node("Controller").Add<SceneSpotLightController>();
        (controller.AvatarAnimator, controller.SmoothingSetting) = (body, smoothing);
        controller.UpdateDefaultLightValues(light);
        return light;
    }

    private sealed class Source : ICmsDataSource
    {
        public List<TaskCompletionSource<List<int>>> Answers { get; } = [];

        public async Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams)
        {
            Answers.Add(new());
            // The detour over object compiles for any T but succeeds only where T is int.
            return (List<T>)(object)await Answers[^1].Task;
        }
    }

    private sealed class Numbers(CmsApiService service) : CmsMetadataProviderBase<int>(service)
    {
        /// <summary>
        /// The parameters are new at each call, so the sharing must rest on equal content and not
        /// on the same object.
        /// </summary>
        public Task<List<int>> Get() => FetchRecordsAsync(new CmsMoxarisApiFetchRequestParameters("select numbers"));
    }
}
