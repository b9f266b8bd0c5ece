/*
 * Builds characters from small made-up slots, overlays, a race and DNA, and checks the merged
 * mesh, bones, shapes and materials. The constructor resets the frame loop and registers the
 * assets by way of Keep; a test then makes a character with Build and changes its clothes or
 * shapes. Builds are asynchronous and move on only while the loop is stepped, which Run does until
 * the task ends. Each slot is a single triangle, so the expected counts are multiples of three.
 */
using System.Diagnostics;
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Characters.Tests;

public sealed class CharacterTests : IDisposable
{
    private readonly PackageMaterial skin = Surface("_Skin");
    private readonly PackageMaterial cloth = Surface("_Cloth");
    private readonly Race race;
    private readonly DnaAsset dna;
    /// <summary>
    /// Holds a reference to each registered asset for as long as the test object lives, besides the
    /// entry in the index.
    /// </summary>
    private readonly List<EngineObject> kept = [];

    public CharacterTests()
    {
        // The loop is shared by the whole process, so whatever an earlier test left in it is
        // cleared before this one attaches.
        FrameLoop.Reset();
        FrameLoop.Attach();
        race = new()
        {
            Name = "test",
            TPose = new()
            {
                Name = "pose",
                Bones = [new("Position", null, Vector3.Zero, Quaternion.Identity, Vector3.One),
                    new("Hips", "Position", Vector3.UnitY, Quaternion.Identity, Vector3.One)],
                Human = new([]),
            },
            BaseRecipe = new() { Name = "base", Entries = [new("head", ["skin"]), new("body", ["skin"])] },
        };
        // At a value of 1, "tall" applies its shape in full and "small" takes 0.5 off the scale of
        // the hips, which leaves 0.5.
        dna = new()
        {
            Name = "dna",
            Entries = [new("tall", [new ShapeEffect("body_blendShape.tall")]), new("small", [new BoneEffect("Hips", new(-0.5f), Vector3.Zero)])],
        };
        Keep(new OverlayDataAsset { Name = "skin", Material = skin, Textures = [Texture.White] });
        Keep(new OverlayDataAsset { Name = "wool", Material = cloth, Textures = [null] });
        Keep(Slot("head", skin, "Hips", Shape("smile"), Shape("body_blendShape.tall")));
        Keep(Slot("body", skin, "Hips", Shape("smile"), Shape("breathe"), Shape("breathe/sway")));
        Keep(Slot("scarf", cloth, "ScarfEnd"));
    }

    public void Dispose() => FrameLoop.Reset();

    /// <summary>
    /// Head and body share a surface, so their two triangles become one submesh of six vertices.
    /// The shape "smile" exists in both: it moves vertex 0 of each slot, and the body's is shifted
    /// by the head's three vertices, hence 0 and 3. The shape driven by DNA is not offered on the
    /// renderer, nor is "breathe/sway" while "breathe" is unbaked.
    /// </summary>
    [Fact]
    public void Slots_of_one_surface_merge_and_shapes_of_one_name_become_one()
    {
        var character = Build();
        var mesh = character.Renderer!.Mesh!;
        Assert.Equal(6, mesh.Positions.Length);
        Assert.Single(mesh.Submeshes);
        Assert.Equal(["smile", "breathe"], mesh.BlendShapes.Select(shape => shape.Name));
        Assert.Equal([0, 3], mesh.BlendShapes[0].Vertices);
        Assert.Equal("_Skin", Assert.Single(character.GeneratedMaterials).Source.Name);
    }

    /// <summary>
    /// The scarf hides the body's only triangle, which leaves the head's in one submesh and the
    /// scarf's in another, three indices each. Renderer and hips must remain the same objects over
    /// a rebuild, since others may hold them. After taking it off, its bone is gone and both skin
    /// triangles are back, six indices in one submesh.
    /// </summary>
    [Fact]
    public void Clothes_bring_bones_and_take_them_along()
    {
        var character = Build();
        var (renderer, hips) = (character.Renderer, character.FindBone("Hips"));
        var scarf = new WardrobeRecipe
        {
            Name = "scarf",
            WardrobeSlot = "neck",
            Entries = [new("scarf", ["wool"])],
            Hides = [new("body", new HashSet<int> { 0 })],
        };
        character.Wear(scarf);
        Run(character.BuildAsync());
        Assert.Same(renderer, character.Renderer);
        Assert.Same(hips, character.FindBone("Hips"));
        Assert.Equal("Hips", character.FindBone("ScarfEnd")!.Parent!.Name);
        Assert.Equal([3, 3], character.Renderer!.Mesh!.Submeshes.Select(triangles => triangles.Length));

        character.TakeOff(scarf);
        Run(character.BuildAsync());
        Assert.Null(character.FindBone("ScarfEnd"));
        Assert.Equal(6, character.Renderer.Mesh!.Submeshes.Single().Length);
    }

    /// <summary>
    /// An unbaked weight of 0.5 reaches the renderer as 50 without a build. Baking "breathe"
    /// removes it from the list of shapes and lets its dependent "sway" appear under its short
    /// name. Vertex 0 is the head's, raised by "tall"; vertex 3 is the body's first, raised by
    /// "breathe". Both start at a height of 0 and end at 1, while "smile" stays a live shape and
    /// does not move them.
    /// </summary>
    [Fact]
    public void Unbaked_shapes_show_at_once_and_baked_ones_with_the_next_build()
    {
        var character = Build();
        character.Data.SetBlendShapeWeight("smile", 0.5f);
        Assert.Equal(50, character.Renderer!.GetWeight(0));
        character.Data.SetBlendShapeBaked("breathe", true);
        character.Data.SetBlendShapeWeight("breathe", 1);
        character.DnaSetters["tall"].Set(1);
        character.DnaSetters["small"].Set(1);
        Run(character.BuildAsync());
        var mesh = character.Renderer.Mesh!;
        Assert.Equal(["smile", "sway"], mesh.BlendShapes.Select(shape => shape.Name));
        Assert.Equal(50, character.Renderer.GetWeight(0));
        Assert.Equal(1, mesh.Positions[0].Y);
        Assert.Equal(1, mesh.Positions[3].Y);
        Assert.Equal(new Vector3(0.5f), character.FindBone("Hips")!.LocalScale);
    }

    /// <summary>
    /// Guards whatever a character carries over from one build to the next: after each step it must
    /// equal a fresh character with the same clothes and DNA. The order of the changes matters,
    /// since each starts from what the last one left.
    /// </summary>
    [Fact]
    public void After_each_change_the_mesh_is_that_of_a_new_character()
    {
        // Hat and bonnet go to the same wardrobe slot, so putting one on displaces the other. The
        // bonnet's bone bears the same name as the scarf's, so the bone must outlast the scarf
        // when only that is taken off.
        Keep(Slot("hat", cloth, "HatTop", Shape("smile"), Shape("body_blendShape.tall"), Shape("nod")));
        Keep(Slot("bonnet", skin, "ScarfEnd", Shape("nod")));
        var hiding = new HiddenTriangles("body", new HashSet<int> { 0 });
        var (scarf, hat, bonnet) = (Recipe("neck", "scarf"), Recipe("head", "hat", hiding), Recipe("head", "bonnet"));
        var character = Build();
        // Two of the changes bypass the wardrobe: one edits the hides of a recipe that is being
        // worn, the other registers a new "scarf" slot with another surface, bone and shape under
        // the old name. A build must notice both.
        foreach (var change in (Action[])
        [
            () => character.Wear(scarf), () => character.Wear(hat), () => character.Wear(bonnet), () => character.DnaSetters["tall"].Set(1),
            () => character.TakeOff(scarf), () => character.Wear(scarf), () => character.Wear(hat), () => hat.Hides = [],
            () => Keep(Slot("scarf", skin, "Hips", Shape("sway"))), () => character.TakeOff(hat),
        ])
        {
            change();
            Run(character.BuildAsync());
            var other = new Node("new").Add<Character>();
            other.ChangeRace(race, dna);
            other.DnaSetters["tall"].Set(character.DnaSetters["tall"].Value);
            foreach (var recipe in character.Wardrobe.Values) other.Wear(recipe);
            Run(other.BuildAsync());
            Assert.Equal(Describe(other), Describe(character));
        }

        static WardrobeRecipe Recipe(string wardrobeSlot, string slot, params HiddenTriangles[] hides) =>
            new() { Name = slot, WardrobeSlot = wardrobeSlot, Entries = [new(slot, ["wool"])], Hides = hides };

        // Turns what a build yields into text, so that two characters are compared by value. Bones
        // and materials go in by name, because the objects themselves differ between characters.
        static string Describe(Character character)
        {
            var (renderer, mesh) = (character.Renderer!, character.Renderer!.SharedMesh!);
            return JsonConvert.SerializeObject(new
            {
                mesh.Positions, mesh.Normals, mesh.Colors, mesh.Weights, mesh.BindPoses, mesh.Submeshes, mesh.BlendShapes, mesh.Bounds,
                Bones = renderer.Bones.Select(bone => bone.Name), Materials = character.GeneratedMaterials.Select(material => material.Source.Name),
            }, Formatting.Indented);
        }
    }

    /// <summary>
    /// The handler asks for two more builds while the first is reporting its update, and only then,
    /// or it would ask without end. Both requests must be met by a single build, so the updates
    /// come to two, not three. Two more steps give the replaced mesh time to be destroyed.
    /// </summary>
    [Fact]
    public void Requests_during_a_build_share_the_next_one_and_the_old_mesh_goes_a_frame_later()
    {
        var character = Build();
        var old = character.Renderer!.Mesh!;
        var updates = 0;
        Task[] later = [];
        character.CharacterUpdated += () =>
        {
            if (++updates == 1) later = [character.BuildAsync(), character.BuildAsync()];
        };
        Run(character.BuildAsync());
        Run(Task.WhenAll(later));
        Assert.Equal(2, updates);
        FrameLoop.Step();
        FrameLoop.Step();
        Assert.False(old.IsAlive());
        Assert.True(character.Renderer.Mesh.IsAlive());
    }

    private Character Build()
    {
        var character = new Node("avatar").Add<Character>();
        character.ChangeRace(race, dna);
        Run(character.BuildAsync());
        return character;
    }

    /// <summary>
    /// Steps the loop on this thread until the task is done, with a limit of two minutes so that a
    /// stuck build fails instead of hanging. The last call rethrows the build's own exception, not
    /// wrapped in an aggregate.
    /// </summary>
    private static void Run(Task task)
    {
        for (var watch = System.Diagnostics.Stopwatch.StartNew(); !task.IsCompleted && watch.Elapsed.TotalMinutes < 2; Thread.Sleep(1)) FrameLoop.Step();
        Assert.True(task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    private void Keep(EngineObject asset)
    {
        kept.Add(asset);
        AssetIndex.Add(asset);
    }

    private static PackageMaterial Surface(string name) =>
        new() { Name = name, Template = new(Shader.Get("Engine/Lit")), TextureProperties = ["_MainTex"] };

    /// <summary>
    /// Raises only the slot's first vertex, by one unit at full weight.
    /// </summary>
    private static BlendShape Shape(string name) => new(name, [0], [Vector3.UnitY]);

    /// <summary>
    /// One triangle, bound wholly to one bone. The bone hangs from the hips unless it is the hips,
    /// so a slot with another bone name extends the skeleton. The first vertex lies as far along Z
    /// as the name has letters, which lets a comparison tell most slots apart.
    /// </summary>
    private static SlotDataAsset Slot(string name, PackageMaterial material, string bone, params BlendShape[] shapes) => new()
    {
        Name = name,
        Material = material,
        MeshData = new()
        {
            Vertices = [new(0, 0, name.Length), Vector3.UnitY, Vector3.UnitX],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Tangents = new Vector4[3],
            Uv0 = new Vector2[3],
            Submeshes = [[0, 1, 2]],
            Bones = [new(bone, bone == "Hips" ? "Position" : "Hips", Vector3.UnitY, Quaternion.Identity, Vector3.One, Matrix4x4.CreateTranslation(0, -1, 0))],
            Weights = [.. Enumerable.Repeat(new BoneWeight(0, 0, 0, 0, new(1, 0, 0, 0)), 3)],
            BlendShapes = [.. shapes],
        },
    };
}
