/*
 * Tests the way of a scene from its metadata to the stage: a provider turns rows into runtime
 * data, a loader brings the background, and SceneController applies both together with the lights.
 * The constructor wires these up with Rows and Backgrounds, which the tests fill and release by
 * hand. Show runs one load to its end, and Shown reads back the scene, its light and its
 * background. One test initializes the controller again with local data.
 */
using System.Numerics;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Resources;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class ScenesTests : AppTest
{
    private readonly SceneLightingController lighting;
    private readonly Backgrounds backgrounds = new();
    private readonly Rows rows = new();
    private readonly SceneRuntimeDataProviderFromCms provider;
    private readonly SceneController scenes;

    public ScenesTests()
    {
        provider = new(rows);
        lighting = SceneLightingController.Make(null, new Node("Camera"));
        var stage = new Node("Scene");
        scenes = SceneController.AddTo(stage);
        scenes.Initialize(provider, backgrounds, lighting, new Node("Effects").Add<ScenePostProcessingController>());
    }

    /// <summary>
    /// A result of nothing isn't kept: the first two calls find no usable scene, so the provider
    /// asks again. The third finds some, and the fourth is answered from what was kept, which makes
    /// three questions for four calls.
    /// </summary>
    [Fact]
    public void Scenes_are_asked_for_until_there_are_some()
    {
        Assert.Null(Run(provider.GetAllAvailableSceneRuntimeDataAsync()));
        rows.Add("broken", "{\"SceneLights\":");
        Assert.Null(Run(provider.GetSceneRuntimeDataByIdAsync("broken")));
        rows.Add("beach", Lights(1));
        // The id is taken already, so this row is passed over and the intensity stays 1.
        rows.Add("beach", Lights(2));
        rows.Add("attic", "{}");
        // The broken row is left out without spoiling the others.
        Assert.Equal(["beach", "attic"], Run(provider.GetAllAvailableSceneRuntimeDataAsync())!.Select(scene => scene.SceneId));
        Assert.Equal(1, Run(provider.GetSceneRuntimeDataByIdAsync("beach"))!.SceneLighting!.SceneLights[0].Intensity);
        Assert.Equal(3, rows.Asked);
    }

    [Fact]
    public void A_scene_replaces_the_one_before_as_soon_as_its_background_is_there()
    {
        rows.Add("beach", Lights(1));
        rows.Add("attic", Lights(2));
        // From then on, only backgrounds are waited for.
        Run(provider.GetAllAvailableSceneRuntimeDataAsync());
        Show("beach");
        // Without a background nothing of the new scene may show: the name, the light and the
        // background all stay those of the beach.
        Show("attic", isMissing: true);
        Assert.Equal(("beach", 1, "beach"), Shown());
        Show("attic");
        Assert.Equal(("attic", 2, "attic"), Shown());
        Assert.Equal(["beach"], backgrounds.Released);

        // The stage goes while the next one is on its way.
        var load = scenes.LoadScene("beach");
        Step();
        // Destroying the stage releases the attic that was on it, and the beach that arrives too
        // late is released in turn. Its light isn't applied, so the intensity remains 2.
        scenes.Node.DestroyImmediate();
        backgrounds.Arrive();
        Run(load);
        Assert.Equal(["beach", "attic", "beach"], backgrounds.Released);
        Assert.Equal(2, lighting.Lights[0].Intensity);
    }

    [Fact]
    public void A_scene_lights_what_it_says_and_leaves_the_lights_that_it_lacks()
    {
        // Turns all five lights on with a full mask first, so that the next call shows which ones
        // it touches.
        lighting.ApplySceneLighting(
            new() { SceneLights = [.. Enumerable.Repeat(Lamp(SceneLight.LightLocality.World, SceneLight.LightCullingMask.Everything), 5)] });
        lighting.ApplySceneLighting(new()
        {
            SceneLights = [Lamp(SceneLight.LightLocality.Camera, SceneLight.LightCullingMask.Avatar),
                Lamp(SceneLight.LightLocality.Avatar, SceneLight.LightCullingMask.Background), Lamp((SceneLight.LightLocality)9, 0), new()],
        });
        // Four lights are given. The fifth keeps its mask, parent and state from the call before.
        // The unknown locality 9 ends up under Lighting, as World does, and the plain new() is
        // off.
        Assert.Equal([1 << Layers.Avatar, ~(1 << Layers.Avatar), 0, -1, -1], lighting.Lights.Select(light => light.Mask));
        Assert.Equal(["Camera", "Avatar", "Lighting", "Lighting", "Lighting"], lighting.Lights.Select(light => light.Node.Parent!.Name));
        Assert.Equal([true, true, true, false, true], lighting.Lights.Select(light => light.Enabled));

        var body = new Node("Body").Add<Animator>();
        new Node("Hips", body.Node) { Position = new(3, 1, 2) };
        body.Rig = new(new HumanDescription([new(HumanBone.Hips, "Hips")]));
        lighting.InitializeAnimatorTargetBoneTransform(body);
        Step();
        // The light for the avatar takes x and z from the hips but stays at height 0, though the
        // hips are at 1.
        Assert.Equal(new Vector3(3, 0, 2), lighting.Lights[1].Node.Position);
    }

    [Fact]
    public void Scenes_that_the_program_brings_along_need_no_services()
    {
        // Background and post-processing are found by these names, while the lighting comes as
        // text within the metadata itself.
        BuiltInResources.Add("Sets/cave", () => new Template("cave", _ => { }));
        BuiltInResources.Add("cave", () => new TextAsset { Text = "{}" });
        var front = """{"SceneLights":[{"IsEnabled":true,"Intensity":3,"Locality":0}]}""";
        var local = new LocalSceneCollections
        {
            CollectionMetadata = [new()
            {
                SceneAddress = "cave",
                SceneBackgroundAddress = "Sets/cave",
                sceneLightingJsonFile = new() { Text = front },
                ScenePostProcessingJsonFilePath = "cave",
            }],
        };
        lighting.FixedFrontLight = (new(1, 2, 3), new(0, 90, 0));
        // Replaces the provider and the loader that the constructor gave, so neither rows nor the
        // test's backgrounds take part.
        scenes.Initialize(new SceneRuntimeDataProviderFromLocal(local), new ResourcesSceneBackgroundLoader(), lighting, scenes.PostProcessing);
        Run(scenes.LoadScene("cave"));
        Assert.Equal(("cave", 3, "cave"), Shown());
        // It doesn't go along with the camera.
        Assert.Equal((lighting.Node, new Vector3(1, 2, 3)), (lighting.Lights[0].Node.Parent!, lighting.Lights[0].Node.Position));
    }

    private static string Lights(int intensity) => $$"""{"SceneLights":[{"IsEnabled":true,"Intensity":{{intensity}}}]}""";

    private static SceneLight Lamp(SceneLight.LightLocality locality, SceneLight.LightCullingMask mask) =>
        new() { IsEnabled = true, Locality = locality, CullingMask = mask };

    private void Show(string scene, bool isMissing = false)
    {
        var load = scenes.LoadScene(scene);
        // Completes the request that is open at this moment. LoadScene must have asked for its
        // template by then, or the wrong source would be completed and the load would wait
        // forever; hence the test fetches the metadata beforehand.
        backgrounds.Arrive(isMissing);
        Run(load);
    }

    /// <summary>
    /// Single also makes sure that just one background is active, so a replaced one that still
    /// showed would fail here.
    /// </summary>
    private (string?, float, string) Shown() =>
        (scenes.CurrentScene, lighting.Lights[0].Intensity, Assert.Single(scenes.Node.Children, child => child.IsActive).Name);

    private sealed class Rows : List<SceneCmsMetaData>, ISceneMetaDataProvider
    {
        public int Asked { get; private set; }

        public void Add(string address, string lighting) => Add(new(null, null, address, lighting, "{}"));

        public Task<List<SceneCmsMetaData>> GetAllSceneMetadata()
        {
            Asked++;
            // Hands out a copy, so rows added later are seen only by asking again.
            return Task.FromResult<List<SceneCmsMetaData>>([.. this]);
        }
    }

    /// <summary>Backgrounds with nothing in them, which come when the test says so.</summary>
    private sealed class Backgrounds : ISceneBackgroundLoader
    {
        /// <summary>
        /// Belongs to the latest request; an earlier one that hasn't arrived can't be completed any
        /// more.
        /// </summary>
        private TaskCompletionSource<Ref<Template>> wanted = new();
        private string address = "";

        /// <summary>
        /// Names in the order of release, and one name may occur more than once.
        /// </summary>
        public List<string> Released { get; } = [];

        public void Arrive(bool isMissing = false) =>
            wanted.SetResult(isMissing ? default : CreateRef.FromAny(new Template(address, _ => { }), template => Released.Add(template.Name)));

        public Task<Ref<Template>> LoadTemplate(string address)
        {
            (this.address, wanted) = (address, new());
            return wanted.Task;
        }

        public Task<Ref<List<Template?>>> LoadTemplates(IReadOnlyList<string> addresses) => throw new NotSupportedException();
    }
}
