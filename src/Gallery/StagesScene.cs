/*
 * Plays avatars through the scenes of looks, with lighting, fog and effects read from JSON rows.
 * Build makes the lights, camera and buttons, and StartAsync then opens the assets and shows a
 * scene, a person and a movement, in that order. ShowAsync, DressAsync and PlayAsync each replace
 * one of the three and leave the others as they are. They share the fields, so the loaded assets,
 * the current person and the camera carry over from one choice to the next.
 */
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Ui.Look;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Gallery;

/// <summary>A person in the scenes of looks, with their light and effects. The buttons show the next scene, movement and person.</summary>
public sealed class StagesScene : GalleryScene
{
    /// <summary>
    /// Set by StartAsync before anything is shown. ShowAsync and PlayAsync can't run without it,
    /// which is why the buttons stay hidden until the start is over.
    /// </summary>
    private IAssetsService assets = null!;
    private Light[] lights = [];
    private Node world = null!;
    private PostVolume effects = null!;
    private Camera camera = null!;
    /// <summary>
    /// Both nodes own what was loaded for them by borrowing its references, and are destroyed when
    /// the next scene or movement takes over.
    /// </summary>
    private Node? background, movement;
    private IEditableMoxari? person;

    public override float PictureAfter => 1.2f;

    public override void Build(Canvas canvas)
    {
        world = new("World");
        lights = [.. Enumerable.Range(0, 5).Select(i => new Node($"Light{i}", world).Add<Light>())];
        effects = world.Add<PostVolume>();
        // Faces back towards the origin from z = 3.6. A focal length of 85 on a 25 by 25 sensor
        // sees 2 · atan(12.5 / 85), about 16.7 degrees, before the gate fit is applied.
        camera = new Node("animatedCamera", world) { LocalPosition = new(0, 0.95f, 3.6f), LocalEuler = new(0, 180, 0) }.Add<Camera>();
        (camera.IsMain, camera.HasPostProcessing, camera.IsPhysical, camera.SensorSize, camera.GateFit, camera.FocalLength) = (true, true, true, new(25, 25), GateFit.Overscan, 85);

        var bar = new Area(canvas.Node, Look.Dark).Row("Choices", 0, alignment: ChildAlignment.MiddleCenter);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.SizeDelta, bar.Rect.AnchoredPosition) = (Vector2.Zero, Vector2.UnitX, new(0, 44), new(0, 46));
        var (scenes, collections) = (Rows("scenes_cms"), Rows("animation_collections_cms"));
        // The first argument after the count has to name the entry that StartAsync shows, or the
        // first tap would repeat or skip one. Scenes start at the last row, so the first tap wraps
        // round to row 0.
        Choice("Scene", "ImageFilterHdr", scenes.Length, scenes.Length - 1, i => ShowAsync(scenes[i]));
        Choice("Movement", "DanceBallroom", collections.Length, 0, i => PlayAsync(collections[i]));
        Choice("Person", "AccountSwitch", People.All.Count, 0, DressAsync);
        bar.Rect.Node.IsActive = false;
        Loading = StartAsync();
        Loading.Forget();

        async Task StartAsync()
        {
            assets = await BuiltContent.OpenAsync();
            await ShowAsync(scenes[^1]);
            // The person comes before the movement, because PlayAsync gives its controller only to
            // somebody who is already there.
            await DressAsync(0);
            if (collections.Length > 0) await PlayAsync(collections[0]);
            bar.Rect.Node.IsActive = true;
        }

        void Choice(string name, string symbol, int count, int first, Func<int, Task> choose)
        {
            // Each call has its own position, captured by its button. It moves on at the tap and
            // not when the loading ends.
            var at = first;
            bar.IconButton(name, symbol).Clicked.Add(() => choose(at = (at + 1) % count).Forget());
        }
    }

    private async Task ShowAsync(JToken row)
    {
        // Loaded before the old background goes, so the old scene stays in sight while this one
        // waits.
        var scene = await assets.LoadAssetAsync<LooksScenesContainer>($"{row["asset_address"]}_container");
        background?.Destroy();
        background = scene.Item!.ObjectTemplate!.Make(world);
        background.Borrow(scene);
        // The column holds JSON as text inside the JSON row, so it is turned into a string and
        // parsed once more. The post-processing below is read the same way.
        var lighting = JsonConvert.DeserializeObject<SceneLighting>($"{row["scenelighting"]}")!;
        // Zip stops at the shorter side, so at most five light settings of a scene are used.
        foreach (var (light, settings) in lights.Zip(lighting.SceneLights)) light.SetWithSceneLight(settings, world, camera.Node, world);
        if (lighting.EnvironmentLighting is { } ambient)
            (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground) = (ambient.AmbientSkyColor, ambient.AmbientEquatorColor, ambient.AmbientGroundColor);
        if (lighting.Fog is { } fog)
        {
            // The mode in the row counts only when fog is enabled. Otherwise None overrules it, so
            // that the fog of the scene before doesn't stay.
            Atmosphere.Fog = fog.FogEnabled ? (FogKind)fog.FogMode : FogKind.None;
            (Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd, Atmosphere.FogDensity) = (fog.FogColor, fog.FogStartDistance, fog.FogEndDistance, fog.FogDensity);
        }
        effects.Settings = JsonConvert.DeserializeObject<ScenePostProcessing>($"{row["scenepostprocessing"]}")!;
    }

    private async Task DressAsync(int who)
    {
        var next = (await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[who].SerializeDefinition(), world))?.Moxari;
        // When no avatar or no animator comes back, the present person and the camera stay
        // untouched.
        if (next?.Animator is not { } animator) return;
        // The new person takes over the running movement. The first one has nobody to take it from
        // and gets it from PlayAsync.
        if (person != null) animator.Controller = person.Animator!.Controller;
        // The clips move the camera as well.
        camera.Node.SetParent(animator.Node, keepWorldPlacement: false);
        // By now the camera hangs on the new person's animator, so it doesn't go away with the old
        // one.
        if (person != null)
        {
            // It is gone only at the end of the frame.
            person.Root.IsActive = false;
            person.Dispose();
        }
        person = next;
    }

    private async Task PlayAsync(JToken row)
    {
        // The addresses are separated by commas. WhenAll keeps their order, whichever clip is
        // loaded first, and that is the order they play in.
        var clips = await Task.WhenAll($"{row["asset_addresses_in_use"]}".Split(',').Select(address => assets.LoadAssetAsync<AnimationClip>(address)));
        var montage = new AnimatorController { Name = $"{row["collection"]}" };
        // Joins the clips into a ring: with three, 0 leads to 1, 1 to 2, and 2 back to 0. Each
        // plays to its end (ExitTime 1) and changes over without a blend (Duration 0).
        for (var i = 0; i < clips.Length; i++)
            montage.AddState($"{i}", clips[i].Item).Transitions.Add(new($"{(i + 1) % clips.Length}") { ExitTime = 1, Duration = 0 });
        // A ring of one would only lead to itself, so a single clip gets a plain controller
        // instead.
        if (clips.Length == 1) montage = AnimatorController.Of(clips[0].Item!);
        if (person?.Animator is { } animator) animator.Controller = montage;
        // Only after the new controller is in place, so that the person isn't still playing clips
        // whose holder is gone.
        movement?.Destroy();
        movement = new("Movement", world);
        movement.Borrow(clips.Select(clip => (Ref)clip));
    }

    /// <summary>
    /// Reads a table as an array of rows, or gives an empty one when its file isn't there. The "is
    /// var file" always matches and only names the path for the two uses after it.
    /// </summary>
    private static JToken[] Rows(string table) =>
        Path.Combine(ContentTree.Folder, "rows", table + ".json") is var file && File.Exists(file) ? [.. JArray.Parse(File.ReadAllText(file))] : [];
}
