/*
 * Puts an actor on a stage with changeable sets and wires buttons and a slider to scene, movement,
 * camera and smile. Build prepares the stage and hands ShowAsync to Loading; that registers the
 * sets, loads the first one, brings in the actor and then adds the camera parts and controls.
 * FilmCamera moves a second, disabled camera, whose view the main camera can follow, and Copy
 * shows the last finished picture in a small image. The handlers keep using the locals of
 * ShowAsync after it has ended.
 */
using System.Numerics;
using Moxaris.Characters.Attributes;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>
/// A stage with scenes that the program brings along. The slider makes the actor smile, the buttons show the next scene, movement and
/// place of the camera, and "Film" has it go around. The small picture is a copy of the finished one.
/// </summary>
public sealed class TheatreScene : GalleryScene
{
    /// <summary>
    /// Links two places: the slider sets the animator's value of this name, and Mouth reads it as
    /// its input channel. Both must use the same name.
    /// </summary>
    private const string Smile = "smile";

    /// <summary>
    /// Wall and Floor are colours as 0xRRGGBB. The name serves as the scene's address, as part of
    /// its background's address and as the option of the button.
    /// </summary>
    private static readonly (string Name, int Wall, int Floor)[] sets = [("Opera", 0x8C2F4B, 0x5A3A2A), ("Garden", 0x7FB8E6, 0x5E9E5A)];

    private static readonly string[] movements = ["anim-0001-wave", "anim-0004-clap", "anim-0006-groove"];

    public override float PictureAfter => 1;

    /// <summary>
    /// The taps find the buttons by the names given to them in ShowAsync, so the two must change
    /// together. "Film" is tapped twice, which starts the following camera and ends it again.
    /// </summary>
    public override string Steps => """
        step 1
        tap Scene
        tap Movement
        step 1
        tap Camera
        step 0.5
        drag 60,775 350,775 0.3
        tap Film
        step 1
        tap Film
        step 0.5
        """;

    public override void Build(Canvas canvas)
    {
        var place = PlainStage.Make(0.9f, 2.4f, StyleSheet.Light.Raised);
        // The sets bring a floor of their own, so the platform of the plain stage is hidden.
        place.Parent!.Find("Platform")!.IsActive = false;
        Loading = ShowAsync(new(canvas.Node, StyleSheet.Dark), place);
    }

    private static async Task ShowAsync(Area page, Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var scenes = Sets(place);
        await scenes.LoadScene(sets[0].Name);
        var actor = await AvatarStage.EnterAsync(place, "male", "hair-0011-quiff_skin0000", "shirt-0001-tee_skin0001", "pants-0001-jeans_skin0000",
            "shoes-0001-sneakers_skin0000");
        // Added before the slider exists, so that the mouth can already respond when the first
        // value of the smile is set.
        actor.Moxari.Components!.Add(new AttrManagerAsset { Name = "Face", channelConfig = Mouth() }.CreateComponent(), notify: true);

        var camera = Camera.Main!;
        var places = new CameraFocusStates();
        // Reads the pose that the camera has now, so it must come before the film parts below can
        // move the camera.
        places.Add("Whole", new(camera.Node.Position, camera.Node.Rotation));
        // The direction leads from the camera to the point (0, 1.58, 0), on the axis of the stage
        // at the height of the face.
        places.Add("Face", new(new(0.5f, 1.6f, 2.4f), Rotation.Look(new(-0.5f, -0.02f, -2.4f))));
        var film = camera.Node.Add<AnimatedCameraState>();
        // Begins with the default state, so the camera doesn't follow the film camera until the
        // button is pressed.
        film.OnSceneSwitched(AnimatedCameraState.DefaultSceneId);
        camera.Node.Add<UpdateByProxyCamera>(set => set.ProxyCamera = new Node("Film").Add<FilmCamera>().Camera);
        var mirror = page.Free("Copy", 90, 160).Node.Add<RawImage>();
        mirror.Rect.Pin(new(0, 1), new(StyleSheet.Margin, -StyleSheet.TopInset));
        camera.Node.Add<Copy>(set => set.Shown = mirror);

        var bar = AvatarStage.Choices(page.Node.Get<Canvas>()!, page.Colors);
        var swapper = new AnimatorSwapper(new(film) { BodyAnimator = actor.Moxari.Animator });
        Choice("Scene", "landscape", [.. sets.Select(set => set.Name)], scenes.LoadScene);
        // Plays the first movement directly, because a Choice button counts from 0 and its first
        // tap leads to the second option. The first scene was loaded above for the same reason.
        await Act(movements[0]);
        Choice("Movement", "emoji_people", movements, Act);
        Choice("Camera", "cameraswitch", [.. places.Keys], name =>
        {
            if (places.TryGetCameraFocusPose(name, out var pose)) camera.Node.SetPlacement(pose.Position, pose.Rotation);
            return Task.CompletedTask;
        });
        // Switches by the present state of film and not by a flag of its own, so the button can't
        // get out of step with it.
        bar.IconButton("Film", "photo_camera").Clicked.Add(() => film.OnSceneSwitched(film.FollowingProxy ? AnimatedCameraState.DefaultSceneId : "Film"));
        var smile = page.Slider("Smile");
        smile.Node.Rect!.StandOnBottom(100, StyleSheet.Touch, StyleSheet.Margin);
        smile.Changed.Add(value => actor.Moxari.Animator!.SetFloat(Smile, value));
        // Comes after the handler is added, so that the change reaches the animator too.
        smile.Value = 0.5f;

        async Task Act(string movement)
        {
            var clip = await assets.LoadAssetAsync<AnimationClip>(movement);
            // The clip plays on after this method has ended, so its handle is given to the node of
            // the place rather than to a local.
            place.Borrow(clip);
            swapper.SwapAnimation(clip.Item!);
        }

        void Choice(string name, string symbol, string[] options, Func<string, Task> choose)
        {
            // Each call has its own counter, kept alive by the handler. With three options the
            // taps give 1, 2, 0, 1.
            var at = 0;
            bar.IconButton(name, symbol).Clicked.Add(() => choose(options[at = (at + 1) % options.Length]).Forget());
        }
    }

    private static AttrManagerChannelConfig Mouth() => new()
    {
        Name = "Mouth",
        channels = [new() { inputChannelName = Smile, drivenAttributes = [new() { outputChannelName = "mouthSmile", targetSubmeshes = ["headOnly_geo"] }] }],
    };

    private static SceneController Sets(Node place)
    {
        var scenes = new LocalSceneCollections();
        foreach (var set in sets)
        {
            // The address must equal SceneBackgroundAddress below, by which the background is
            // found. The set's boxes are made when the template runs its function, not here; each
            // function holds the set of its own pass of the loop.
            BuiltInResources.Add("Sets/" + set.Name, () => new Template(set.Name, root =>
            {
                // The floor is 0.1 thick with its middle at -0.05, so its top lies at 0. The wall
                // is 4.2 high around 2 and reaches from -0.1 to 4.1, which leaves no gap at the
                // floor.
                Wall(root, new(0, -0.05f, 0), new(6, 0.1f, 5), set.Floor);
                Wall(root, new(0, 2, -2), new(6, 4.2f, 0.1f), set.Wall);
            }));
            scenes.CollectionMetadata.Add(new()
            {
                SceneAddress = set.Name,
                SceneBackgroundAddress = "Sets/" + set.Name,
                sceneLightingJsonFile = new() { Text = Newtonsoft.Json.JsonConvert.SerializeObject(PlainStage.Lighting) },
                scenePostProcessingJsonFile = new() { Text = "{}" },
            });
        }
        var stage = SceneController.AddTo(new("Set", place.Parent));
        // Must run before LoadScene is called on the result. It takes the lighting controller that
        // is already below the stage, while the one for effects is made here.
        stage.Initialize(new SceneRuntimeDataProviderFromLocal(scenes), new ResourcesSceneBackgroundLoader(),
            place.Parent!.GetBelow<SceneLightingController>()!, new Node("Effects").Add<ScenePostProcessingController>());
        return stage;
    }

    private static void Wall(Node root, Vector3 middle, Vector3 size, int color)
    {
        var wall = new Node("Wall", root) { LocalPosition = middle, LocalScale = size }.Add<MeshRenderer>();
        wall.SetMesh(Mesh.CreateCube());
        wall.SharedMaterial = new(Shader.Get("Engine/Lit"));
        wall.SharedMaterial.SetColor("_Color", Color.FromRgb(color));
    }

    /// <summary>Goes around whoever acts.</summary>
    private sealed class FilmCamera : Component
    {
        public Camera Camera { get; private set; } = null!;

        protected override void OnCreated()
        {
            // Disabled, since it lends its pose and lens to the main camera and isn't meant to
            // draw a picture itself.
            Camera = Node.Add<Camera>(set => set.Enabled = false);
            Camera.FocalLength = 40;
        }

        protected override void OnUpdate()
        {
            // The angle swings between -0.7 and 0.7, about 40 degrees to either side, so the
            // camera goes to and fro on an arc of radius 3.6 and not full circle. The direction is
            // the reverse of the position, tilted a little down.
            var (sin, cos) = MathF.SinCos(MathF.Sin(Clock.Now) * 0.7f);
            Node.SetPlacement(new(3.6f * sin, 1.3f, 3.6f * cos), Rotation.Look(new(-sin, -0.1f, -cos)));
        }
    }

    /// <summary>Shows the last finished picture.</summary>
    private sealed class Copy : Component
    {
        private readonly PostPostProcessingCopyRenderFeature copy = new();

        public RawImage Shown { get; set; } = null!;

        /// <summary>
        /// Needs a Camera on the same node and replaces its whole Setup, so other features set
        /// there before would be lost.
        /// </summary>
        protected override void OnCreated() => Node.Get<Camera>()!.Setup = new() { Features = { copy } };

        protected override void OnUpdate()
        {
            // The copy is looked up anew at each update, because there may be none yet; until
            // there is one, the image stays hidden.
            Shown.Texture = Material.Globals.GetTexture(PropertyId.Of(PostPostProcessingCopyRenderFeature.CopiedTextureName));
            Shown.Enabled = Shown.Texture != null;
        }

        protected override void OnDestroyed() => copy.Dispose();
    }
}
