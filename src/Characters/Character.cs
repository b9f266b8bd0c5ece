using System.Numerics;
using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>A material of the current build, and its place in the renderer.</summary>
public readonly record struct GeneratedMaterial(PackageMaterial Source, int Index);

/// <summary>A DNA value of the current race.</summary>
public sealed class DnaSetter(DnaEntry entry)
{
    public string Name => entry.Name;

    public float Value { get; private set; } = entry.Neutral;

    /// <summary>From -1 to 1.</summary>
    internal float Amount => (Value - entry.Neutral) * 2;

    internal DnaEntry Entry => entry;

    /// <summary>Shows after the next build.</summary>
    public void Set(float value) => Value = value;
}

/// <summary>
/// Builds one skinned mesh from a race, its DNA and what is worn. Every edit only records what changed; a build reads
/// all names at once, joins the meshes on the pool and puts the result in place in one go.
/// </summary>
public sealed class Character : Component
{
    /// <summary>What was put on last comes last: a build keeps what is before it.</summary>
    private readonly OrderedDictionary<string, WardrobeRecipe> wardrobe = [];
    private readonly Dictionary<string, DnaSetter> dna = [];
    private readonly List<GeneratedMaterial> materials = [];
    private Skeleton? skeleton;
    private BuiltMesh? shown;
    private Completion? running;
    private Completion? waiting;

    public Race? Race { get; private set; }

    public CharacterData Data { get; private set; } = null!;

    /// <summary>The same object for the character's whole life; null before the first build.</summary>
    public SkinnedRenderer? Renderer { get; private set; }

    public IReadOnlyDictionary<string, DnaSetter> DnaSetters => dna;

    public IReadOnlyDictionary<string, WardrobeRecipe> Wardrobe => wardrobe;

    /// <summary>In the order of the renderer's materials.</summary>
    public IReadOnlyList<GeneratedMaterial> GeneratedMaterials => materials;

    /// <summary>Fires after <see cref="CharacterData.CharacterUpdated"/>.</summary>
    public event Action? CharacterUpdated;

    /// <summary>The setters may be others than before.</summary>
    public event Action? DnaUpdated;

    public Node? FindBone(string name) => skeleton?.Find(name);

    /// <summary>Keeps the values of all DNA that the new race has too.</summary>
    public void ChangeRace(Race race, DnaAsset? dnaAsset)
    {
        Race = race;
        var before = dna.Values.ToDictionary(setter => setter.Name, setter => setter.Value);
        dna.Clear();
        foreach (var entry in dnaAsset?.Entries ?? [])
        {
            var setter = dna[entry.Name] = new(entry);
            if (before.TryGetValue(entry.Name, out var value)) setter.Set(value);
        }
        DnaUpdated?.Invoke();
    }

    /// <summary>Puts the recipe into its wardrobe slot, in place of what was there.</summary>
    public void Wear(WardrobeRecipe recipe) => wardrobe[recipe.WardrobeSlot] = recipe;

    /// <summary>Empties the slot, but only if it holds this recipe.</summary>
    public void TakeOff(WardrobeRecipe recipe)
    {
        if (wardrobe.GetValueOrDefault(recipe.WardrobeSlot) == recipe) wardrobe.Remove(recipe.WardrobeSlot);
    }

    /// <summary>
    /// Shows everything recorded until now. Builds run one at a time; requests that come meanwhile share the next one.
    /// </summary>
    public async Task BuildAsync()
    {
        if (running != null)
        {
            await (waiting ??= new());
            return;
        }
        var build = running = new();
        try
        {
            await BuildOnceAsync();
            Finish(null);
        }
        catch (Exception exception)
        {
            Finish(exception);
            throw;
        }

        void Finish(Exception? failure)
        {
            running = null;
            if (failure == null) build.TrySetResult();
            else build.TrySetException(failure);
            if (waiting is not { } next) return;
            waiting = null;
            BuildForAsync(next).Forget();
        }
    }

    private async Task BuildForAsync(Completion next)
    {
        try
        {
            await BuildAsync();
            next.TrySetResult();
        }
        catch (Exception exception)
        {
            next.TrySetException(exception);
        }
    }

    protected override void OnCreated()
    {
        Data = Node.GetOrAdd<CharacterData>();
        Data.BlendShapeChanged += ShowBlendShape;
    }

    protected override void OnDestroyed()
    {
        Data.BlendShapeChanged -= ShowBlendShape;
        if (Renderer == null) return;
        foreach (var material in OwnMaterials()) material.Destroy();
        Renderer.SharedMesh?.Destroy();
    }

    private async Task BuildOnceAsync()
    {
        var race = Race ?? throw new InvalidOperationException("A character needs a race before it can be built.");
        // Another character may put other assets under the same names, so all are looked up before the first wait.
        var parts = Resolve(race);
        var amounts = ShapeAmounts();
        var boneChanges = BoneChanges();
        var former = shown;
        var built = await Task.Run(() => MeshAssembler.Assemble(parts, amounts, former));
        if (!this.IsAlive())
        {
            built.Mesh.DestroyImmediate();
            throw new OperationCanceledException("The character was destroyed while it was built.");
        }
        skeleton ??= new(Node);
        skeleton.Update(race.TPose, parts.Select(part => part.Slot.MeshData!), boneChanges);
        Show(built);
        shown = built;
        Data.NotifyUpdated();
        CharacterUpdated?.Invoke();
    }

    private List<ResolvedPart> Resolve(Race race)
    {
        var suppressed = wardrobe.Values.SelectMany(recipe => recipe.SuppressedSlots).ToHashSet();
        var worn = wardrobe.Values.Where(recipe => recipe.IsAlive() && !suppressed.Contains(recipe.WardrobeSlot)).ToList();
        var hides = worn.SelectMany(recipe => recipe.Hides).ToLookup(hide => hide.Slot, hide => hide.Triangles);
        var parts = new List<ResolvedPart>();
        foreach (var entry in race.BaseRecipe.Entries.Concat(worn.SelectMany(recipe => recipe.Entries)))
        {
            if (AssetIndex.Find<SlotDataAsset>(entry.Slot) is not { } slot)
            {
                Log.Warning($"[{nameof(Character)}] there is no slot \"{entry.Slot}\"");
                continue;
            }
            if (slot.MeshData == null) continue;
            var overlays = entry.Overlays.Select(AssetIndex.Find<OverlayDataAsset>).OfType<OverlayDataAsset>().ToArray();
            if (overlays.Length < entry.Overlays.Length) Log.Warning($"[{nameof(Character)}] the slot \"{entry.Slot}\" lacks an overlay");
            parts.Add(new(slot, overlays, [.. hides[slot.Name]]));
        }
        return parts;
    }

    private Dictionary<string, float> ShapeAmounts()
    {
        var amounts = Data.BlendShapes.Where(entry => entry.Value.IsBaked).ToDictionary(entry => entry.Key, entry => entry.Value.Weight);
        foreach (var setter in dna.Values)
            foreach (var effect in setter.Entry.Effects.OfType<ShapeEffect>())
                amounts[effect.BlendShape] = amounts.GetValueOrDefault(effect.BlendShape) + setter.Amount * effect.Amount;
        return amounts;
    }

    private Dictionary<string, (Vector3 Scale, Vector3 Offset)> BoneChanges()
    {
        var changes = new Dictionary<string, (Vector3 Scale, Vector3 Offset)>();
        foreach (var setter in dna.Values)
        {
            foreach (var effect in setter.Entry.Effects.OfType<BoneEffect>())
            {
                var (scale, offset) = changes.GetValueOrDefault(effect.Bone, (Vector3.One, Vector3.Zero));
                changes[effect.Bone] = (scale * (Vector3.One + effect.Scale * setter.Amount), offset + effect.Offset * setter.Amount);
            }
        }
        return changes;
    }

    private void Show(BuiltMesh built)
    {
        if (!Renderer.IsAlive())
        {
            Renderer = new Node("Body", Node).Add<SkinnedRenderer>();
        }
        var (oldMesh, oldMaterials) = (Renderer.SharedMesh, OwnMaterials());
        built.Mesh.Face = FindFace(built);
        Renderer.SharedMesh = built.Mesh;
        Renderer.Bones = [.. built.Bones.Select(bone => skeleton!.Find(bone.Name)!)];
        Renderer.SharedMaterials = [.. built.Surfaces.Select(surface => MakeMaterial(surface.Material, surface.Overlays))];
        materials.Clear();
        materials.AddRange(built.Surfaces.Select((surface, index) => new GeneratedMaterial(surface.Material, index)));
        foreach (var (name, record) in Data.BlendShapes) ShowBlendShape(name, record);
        ReleaseLater(oldMesh, oldMaterials).Forget();
    }

    /// <summary>In the middle of the head: the bone begins behind its lower end.</summary>
    private static Face? FindFace(BuiltMesh built)
    {
        var head = Array.FindIndex(built.Bones, bone => bone.Name == "Head");
        if (head < 0 || !Matrix4x4.Invert(built.Mesh.BindPoses[head], out var rest)) return null;
        return new(head, rest.Translation + new Vector3(0, 0.1f, 0.06f), 0.18f);
    }

    // Copies of the character still show them until they hear of the new build.
    private static async Task ReleaseLater(Mesh? mesh, Material[] materials)
    {
        await Waits.NextFrame();
        mesh?.Destroy();
        foreach (var material in materials) material.Destroy();
    }

    /// <summary>What the renderer shows, but for what belongs to others.</summary>
    private Material[] OwnMaterials() =>
        [.. Renderer!.SharedMaterials.OfType<Material>()
            .Except(materials.Where(generated => generated.Source.IsShownItself).Select(generated => generated.Source.Template))];

    private static Material MakeMaterial(PackageMaterial source, OverlayDataAsset[] overlays)
    {
        if (source.IsShownItself) return source.Template;
        var material = new Material(source.Template);
        foreach (var overlay in overlays)
        {
            for (var i = 0; i < source.TextureProperties.Length && i < overlay.Textures.Length; i++)
                if (overlay.Textures[i] is { } texture) material.SetTexture(source.TextureProperties[i], texture);
            if (overlay.Tint is { } tint && material.HasProperty("_Color")) material.SetColor("_Color", tint);
        }
        return material;
    }

    private void ShowBlendShape(string name, BlendShapeRecord record)
    {
        if (record.IsBaked || Renderer?.Mesh is not { } mesh) return;
        Renderer.SetWeight(mesh.FindBlendShape(name), record.Weight * 100);
    }
}
