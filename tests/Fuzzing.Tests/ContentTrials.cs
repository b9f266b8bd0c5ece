/*
 * Holds a whole catalogue in memory, damages one of its files in each trial and loads everything
 * through `AssetCatalogs` and `AssetLoader`. The constructor fills `good` once; each trial puts a
 * copy with one damaged file into `files`, from which `Fetch` reads. A second catalogue has to
 * load whatever is broken, and a character is built when the files it needs are whole. A trial
 * releases what it loaded before the next begins.
 */
using System.Numerics;
using System.Text;
using Moxaris.Characters;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests;
using Moxaris.Models;

namespace Moxaris.Fuzzing.Tests;

/// <summary>A small catalogue with an asset of each kind, one of whose files is damaged.</summary>
public class ContentTrials : EngineTest
{
    private readonly Dictionary<string, byte[]> good = [];
    private Dictionary<string, byte[]> files = [];

    public ContentTrials()
    {
        ContentTypes.Register();
        // The lambda looks at the field at each call, so a trial only has to replace `files`. A
        // path that a damaged catalogue makes up throws here.
        AssetCatalogs.Fetch = path => Task.FromResult(files[path]);
        var entries = new List<CatalogEntry>();
        Add("picture", "Texture", ImageCodec.EncodePng(new(2, 2)));
        Add("surface", "Material",
            Encoding.UTF8.GetBytes("""{"Shader":"Engine/Lit","Values":{"_Color":[1,0.5,0,1]},"Textures":{"_MainTex":"picture"}}"""), "picture");
        Add("cube", "Mesh", Written(file => MeshFile.Write(Mesh.CreateCube(), file)));
        Add("nod", "AnimationClip", Written(file => ClipFile.Write(Nod(), file)));
        Add("lamp", "Template", Encoding.UTF8.GetBytes(
            """{"Name":"lamp","Position":{"x":1},"Components":{"Moxaris.Engine.Graphics.Light":{"Intensity":2.5}},"Children":"""
                + """[{"Name":"bulb","Scale":{"x":1,"y":1,"z":1}}]}"""));
        Add("places", nameof(UtilityVectorContainer), Encoding.UTF8.GetBytes(
            """{"VectorName":"male","Version":"1","UtilMeshes":[{"UtilityMesh":3,"UMeshRegions":[{"Region":2,"UniquePoints":[{"x":1,"y":2,"z":3}]}]}]}"""));
        Add("body", nameof(BodyTypeContainer), Written(file => PackageFile.Write(file, Body())), "picture");
        Add("scarf", nameof(AssetContainer), Written(file => PackageFile.Write(file, Scarf())), "picture");
        // Comes after the last `Add`, since each one puts its entry into this list.
        good["catalogue"] = Encoding.UTF8.GetBytes(new CatalogFile { Entries = entries }.ToJson());
        good["other"] = Encoding.UTF8.GetBytes("""{"entries":[{"address":"whole","type":"Texture","path":"picture"}]}""");

        void Add(string address, string type, byte[] bytes, params string[] used)
        {
            // The address serves as the path too, and the label "all" lets a trial find and load
            // all entries at once.
            good[address] = bytes;
            entries.Add(new() { Address = address, Id = "id-" + address, Type = type, Path = address, Labels = ["all", type], Deps = used });
        }
    }

    public override void Dispose()
    {
        // Catalogues and `Fetch` are static and outlive this test, so reading from disk is put
        // back for others.
        AssetCatalogs.Clear();
        AssetCatalogs.Fetch = path => File.ReadAllBytesAsync(path);
        base.Dispose();
    }

    [Fact]
    public Task Damaged_content_is_left_out_and_all_else_works() => Trials.Run(damage =>
    {
        // "other" stays whole: it shows that one bad catalogue doesn't keep the next from loading.
        var broken = damage.Choose([.. good.Keys.Where(name => name != "other")]);
        // JSON starts with a brace and is damaged as text, the binary files as bytes.
        var isText = good[broken][0] == '{';
        // Only the dictionary is copied. The byte arrays are shared with `good`, and the damaged
        // one is replaced, not written to.
        files = new(good) { [broken] = isText ? Encoding.UTF8.GetBytes(damage.In(Encoding.UTF8.GetString(good[broken]))) : damage.In(good[broken]) };
        AssetCatalogs.Clear();
        Log.Clear();
        var catalogue = AssetCatalogs.LoadAsync("catalogue", "main");
        // Waits only for the end: a damaged catalogue may fail, and its error isn't thrown again.
        // The one of "other" is, by `GetResult`.
        Until(() => catalogue.IsCompleted);
        var other = AssetCatalogs.LoadAsync("other", "other");
        Until(() => other.IsCompleted);
        other.GetAwaiter().GetResult();
        Assert.Single(AssetCatalogs.Find("whole"));

        var body = AssetLoader.Load<BodyTypeContainer>("body");
        var scarf = AssetLoader.Load<AssetContainer>("scarf");
        var all = AssetLoader.LoadAll<object>(AssetCatalogs.Find("all"), releaseOnFailure: false);
        Until(() => body.IsDone && scarf.IsDone && all.IsDone);
        // The body needs its own file, the catalogue and the picture, so without one of these
        // there is nothing to build. A scarf that failed to load is no hindrance: the character
        // goes without it.
        if (broken is not ("picture" or "catalogue" or "body")) Build(body.Result!, scarf.Result);
        body.Release();
        scarf.Release();
        all.Release();
        Step();
    });

    /// <summary>Without the rest that others leave the machine: there are many trials.</summary>
    private static new void Until(Func<bool> isReached)
    {
        var begun = Environment.TickCount64;
        // The threshold of -1 keeps the spinner from sleeping a millisecond at a time, which would
        // add up over the trials. The limit of 60 s turns a load that hangs into a failure.
        for (var wait = default(SpinWait); !isReached(); wait.SpinOnce(sleep1Threshold: -1))
        {
            if (Environment.TickCount64 - begun > 60_000) throw new TimeoutException("It never ends.");
            Step();
        }
    }

    private static void Build(BodyTypeContainer body, AssetContainer? scarf)
    {
        // Recipes name slots and overlays by text only, so these have to be in the index before
        // the character is built.
        foreach (var asset in (EngineObject[])[.. body.Overlays, .. body.SlotDataAssets, .. scarf?.Overlays ?? [], .. scarf?.Slots ?? []])
            AssetIndex.Add(asset);
        var character = new Node("avatar").Add<Character>();
        character.ChangeRace(body.Race!, body.DnaAsset);
        if (scarf?.Recipe != null) character.Wear(scarf.Recipe);
        // Sets "smile" to be baked and gives it a weight, so the build has to work through the
        // blend shapes of the slots, which may come from a damaged file.
        character.Data.SetBlendShapeBaked("smile", true);
        character.Data.SetBlendShapeWeight("smile", 1);
        var build = character.BuildAsync();
        Until(() => build.IsCompleted);
        // Throws what went wrong in the build, which `IsCompleted` alone would hide.
        build.GetAwaiter().GetResult();
        Assert.NotEmpty(character.Renderer!.Mesh!.Positions);
        character.Node.Destroy();
    }

    private static byte[] Written(Action<Stream> write)
    {
        var file = new MemoryStream();
        write(file);
        return file.ToArray();
    }

    /// <summary>
    /// One track turns a bone, the other drives a blend shape, and an event lies halfway, so that
    /// the file holds each of these for the damage to hit.
    /// </summary>
    private static AnimationClip Nod() => new()
    {
        Name = "nod",
        Tracks =
        {
            ClipTrack.Rotation("Hips", (0, Quaternion.Identity), (1, Quaternion.CreateFromYawPitchRoll(0, 1, 0))),
            ClipTrack.Float("", TrackKind.BlendShape, "smile", (0, 0), (1, 100)),
        },
        Events = { new(0.5f, "Step") },
    };

    /// <summary>
    /// The parts find each other by name: the recipe names slot "torso" and overlay "skin", the
    /// slot hangs on the bone "Hips" of the pose, and the DNA drives the shape "smile" that `Slot`
    /// makes. A name changed in one place has to change in the others.
    /// </summary>
    private static CharacterPackage Body()
    {
        var skin = Surface("skin");
        return new()
        {
            Name = "body",
            Materials = [skin],
            Overlays = [new() { Name = "skin", Material = skin, Textures = [new(2, 2, "picture")] }],
            Slots = [Slot("torso", skin, "Hips", "Position")],
            Race = new()
            {
                Name = "unified",
                TPose = new()
                {
                    Name = "pose",
                    Bones = [new("Position", null, Vector3.Zero, Quaternion.Identity, Vector3.One),
                        new("Hips", "Position", Vector3.UnitY, Quaternion.Identity, Vector3.One)],
                    Human = new([new(HumanBone.Hips, "Hips")]),
                },
                BaseRecipe = new() { Name = "base", Entries = [new("torso", ["skin"])] },
            },
            Dna = new() { Name = "dna", Entries = [new("tall", [new ShapeEffect("smile")]), new("wide", [new BoneEffect("Hips", new(0.5f), Vector3.Zero)])] },
        };
    }

    /// <summary>
    /// Can be worn only on a body like that of `Body`: its bone hangs on "Hips", and its recipe
    /// hides a part of "torso". The suppressed slot "ties" is in neither package.
    /// </summary>
    private static CharacterPackage Scarf()
    {
        var wool = Surface("wool");
        return new()
        {
            Name = "scarf",
            Facts = new() { ["layer"] = "3", ["subcategory"] = "scarf" },
            Materials = [wool],
            Overlays = [new() { Name = "knit", Material = wool, Textures = [new(2, 2, "picture")], Tint = new(1, 0, 0) }],
            Slots = [Slot("scarf", wool, "ScarfEnd", "Hips")],
            Recipe = new()
            {
                Name = "scarf",
                WardrobeSlot = "neck",
                Entries = [new("scarf", ["knit"])],
                SuppressedSlots = ["ties"],
                Hides = [new("torso", new HashSet<int> { 0 })],
            },
        };
    }

    private static PackageMaterial Surface(string name) =>
        new() { Name = name, Template = new(Shader.Get("Engine/Lit")) { Name = name }, TextureProperties = ["_MainTex"] };

    /// <summary>
    /// Four vertices form two triangles, each a submesh of its own. Each array that goes by vertex
    /// needs four entries, and each blend shape as many offsets as indices. "smile" also brings
    /// normals and "smile/wide" doesn't, so both forms are in the file.
    /// </summary>
    private static SlotDataAsset Slot(string name, PackageMaterial material, string bone, string parent) => new()
    {
        Name = name,
        Material = material,
        MeshData = new()
        {
            Vertices = [Vector3.Zero, Vector3.UnitY, Vector3.UnitX, Vector3.One],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)],
            Tangents = new Vector4[4],
            Uv0 = new Vector2[4],
            Submeshes = [[0, 1, 2], [1, 2, 3]],
            Bones = [new(bone, parent, Vector3.UnitY, Quaternion.Identity, Vector3.One, Matrix4x4.Identity)],
            Weights = [.. Enumerable.Repeat(new BoneWeight(0, 0, 0, 0, new(1, 0, 0, 0)), 4)],
            BlendShapes = [new("smile", [0, 2], [Vector3.UnitY, Vector3.UnitX], [Vector3.UnitY, Vector3.UnitX]), new("smile/wide", [3], [Vector3.UnitY])],
        },
    };
}
