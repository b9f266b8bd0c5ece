/*
 * Holds a user's design as a tree that is stored as JSON: a Wearable has splits, a split has
 * regions and projected textures, a region has a style, and a style may have a pattern. Each class
 * gives the base Model its hash, its comparison and its copying, and passes the same call down to
 * its children. A new field that people can see therefore belongs in ComputeHash, LooksLike and
 * CopyTo alike. Hashes are stored with designs, so what goes into them, and in which order, has to
 * stay. After reading, Style and Pattern replace numbers that can't be used.
 */
using System.Numerics;
using System.Runtime.Serialization;
using Moxaris.CustomWearables.Utils;
using Moxaris.Engine.Json;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Model;

// Stored with users' designs, so names, order and forms of the members are fixed.

/// <summary>Somebody's design of a piece of clothing, made on a template.</summary>
public sealed class Wearable : Model<Wearable>
{
    public const string CurrentVersion = "1-0-0";

    /// <summary>
    /// Required.Always makes Json.NET refuse a design in which the member is absent or null, both
    /// on reading and on writing.
    /// </summary>
    [JsonProperty(Required = Required.Always)] public string JsonVersion = CurrentVersion;

    [JsonProperty(Required = Required.Always)] public string TemplateId = "";

    /// <summary>
    /// A set, so order and duplicates don't count. LooksLike takes null and an empty set as the
    /// same.
    /// </summary>
    public HashSet<string>? Tags;

    /// <summary>One for each part of the garment.</summary>
    [JsonProperty("SplitElements", Required = Required.Always)] public List<Split>? Splits;

    public override int ComputeHash() =>
        HashingUtils.GetCombinedHashCode(JsonVersion, TemplateId, HashingUtils.GetCombinedHashCode(Tags), ModelUtils.ComputeModelsCollectionHash(Splits));

    protected override bool LooksLike(Wearable other) =>
        ModelUtils.AreEqual(JsonVersion, other.JsonVersion) && ModelUtils.AreEqual(TemplateId, other.TemplateId)
        && (Tags ?? []).SetEquals(other.Tags ?? []) && ModelUtils.AreEqual(Splits, other.Splits);

    /// <summary>The copy has the version of its own.</summary>
    protected override void CopyTo(Wearable destination)
    {
        // JsonVersion is left out on purpose: a new copy keeps CurrentVersion from its
        // initialiser, and a destination that is filled keeps the version it had.
        destination.TemplateId = TemplateId;
        // Reuses the destination's list and its splits. With 3 splits here and 5 there, the last
        // two go and the first three are refilled in place.
        Splits.DeepCopyList(ref destination.Splits);
        if (Tags == null)
        {
            destination.Tags = null;
            return;
        }
        // The set that is there is emptied and refilled, not replaced, so that those who hold it
        // see the new tags.
        destination.Tags ??= [];
        destination.Tags.Clear();
        destination.Tags.UnionWith(Tags);
    }
}

/// <summary>The form of one part of a garment, and how its regions look.</summary>
public sealed class Split : Model<Split>
{
    [JsonProperty(Required = Required.Always)] public string MaterialVersion = "";

    [JsonProperty(Required = Required.Always)] public string ElementId = "";

    /// <summary>
    /// Starts as null, so it has to be filled before the split is written: Json.NET throws on a
    /// null here.
    /// </summary>
    [JsonProperty(Required = Required.Always)] public List<Region>? Regions;

    public bool UseDefaultColors;

    public List<ProjectedTexture>? ProjectedTextures;

    public override int ComputeHash() =>
        HashingUtils.GetCombinedHashCode(MaterialVersion, ElementId, ModelUtils.ComputeModelsCollectionHash(Regions), UseDefaultColors,
            ProjectedTextures == null ? null : ModelUtils.ComputeModelsCollectionHash(ProjectedTextures));

    /// <summary>
    /// Regions and projected textures are compared in order, so the same regions in another order
    /// make another split.
    /// </summary>
    protected override bool LooksLike(Split other) =>
        ModelUtils.AreEqual(MaterialVersion, other.MaterialVersion) && ModelUtils.AreEqual(ElementId, other.ElementId)
            && ModelUtils.AreEqual(Regions, other.Regions)
        && UseDefaultColors == other.UseDefaultColors && ModelUtils.AreEqual(ProjectedTextures, other.ProjectedTextures);

    protected override void CopyTo(Split destination)
    {
        (destination.ElementId, destination.MaterialVersion, destination.UseDefaultColors) = (ElementId, MaterialVersion, UseDefaultColors);
        Regions.DeepCopyList(ref destination.Regions);
        ProjectedTextures.DeepCopyList(ref destination.ProjectedTextures);
    }
}

public sealed class Region : Model<Region>
{
    /// <summary>From 1 on.</summary>
    public int RegionNumber;

    public Style? Style;

    public override int ComputeHash() => HashingUtils.GetCombinedHashCode(RegionNumber, Style?.ComputeHash());

    /// <summary>
    /// A missing style equals only a missing style. ModelComparer takes null on either side, which
    /// a call on Style itself would not.
    /// </summary>
    protected override bool LooksLike(Region other) => RegionNumber == other.RegionNumber && ModelComparer.Instance.Equals(Style, other.Style);

    protected override void CopyTo(Region destination)
    {
        destination.RegionNumber = RegionNumber;
        // Null here makes the destination's style null, a missing one there is created, and one
        // that is there is filled and stays the same object.
        Style.DeepCopy(ref destination.Style);
    }
}

/// <summary>A colour on a material, and maybe a pattern on both.</summary>
public sealed class Style : Model<Style>
{
    [JsonProperty(Required = Required.Always)] public string MaterialVersion = "";

    [JsonConverter(typeof(JsonColorConverter))] public Color Color = Color.Black;

    /// <summary>
    /// The JSON name differs from the member's. The member may be renamed, the string in the
    /// attribute may not, or stored designs lose their surface.
    /// </summary>
    [JsonProperty("SurfaceTextureName")] public string? SurfaceTextureId = "";

    public float SurfaceScale = 1;

    public Pattern? Pattern;

    /// <summary>Equal styles have the same one. Users' libraries keep styles by it.</summary>
    [JsonIgnore] public string Id => $"{ComputeHash()}";

    /// <summary>
    /// Id is made of this number, so any change of what goes in gives styles in users' libraries
    /// another id.
    /// </summary>
    public override int ComputeHash() => HashingUtils.GetCombinedHashCode(MaterialVersion, Color, SurfaceTextureId, SurfaceScale, Pattern?.ComputeHash());

    /// <summary>
    /// The colour is compared with a tolerance, the scale exactly, and null and "" count as the
    /// same surface.
    /// </summary>
    protected override bool LooksLike(Style other) =>
        ModelUtils.AreEqual(MaterialVersion, other.MaterialVersion) && ModelUtils.AreEqual(Color, other.Color)
            && ModelUtils.AreEqual(SurfaceTextureId, other.SurfaceTextureId)
        && SurfaceScale == other.SurfaceScale && ModelComparer.Instance.Equals(Pattern, other.Pattern);

    protected override void CopyTo(Style destination)
    {
        (destination.MaterialVersion, destination.Color, destination.SurfaceTextureId, destination.SurfaceScale) =
            (MaterialVersion, Color, SurfaceTextureId, SurfaceScale);
        Pattern.DeepCopy(ref destination.Pattern);
    }

    /// <summary>
    /// Json.NET calls this once the members are filled. The pattern has a Mend of its own, so only
    /// the style's own number is looked at here.
    /// </summary>
    [OnDeserialized]
    private void Mend(StreamingContext _) => SurfaceScale = StoredNumbers.Or(SurfaceScale, 1);
}

/// <summary>
/// Stored designs hold these values, so a new kind takes a new number and none is renumbered.
/// </summary>
public enum PatternType : byte
{
    Textured = 0,
    Duotone = 1,

    /// <summary>Begins whole where one looks first on a region; its place, size and turn are counted from there. Small ones repeat.</summary>
    Picture = 2,
}

/// <summary>What is printed on a region.</summary>
public sealed class Pattern : Model<Pattern>
{
    /// <summary>Where the picture is when a user brought it.</summary>
    public string? TextureRemoteUrl = "";

    [JsonProperty("PatternType")] public PatternType Type;

    [JsonProperty("TextureName")] public string? TextureId = "";

    public float Scale = 1;

    [JsonConverter(typeof(JsonVector2Converter))] public Vector2 Offset;

    public float Rotation;

    public float Hue;

    public float Saturation = 1;

    public float Gain = 1;

    public float DuoContrast;

    [JsonConverter(typeof(JsonColorConverter))] public Color DuoColor1 = Color.Black;

    [JsonConverter(typeof(JsonColorConverter))] public Color DuoColor2 = Color.Black;

    /// <summary>Where the picture is doesn't count.</summary>
    public override int ComputeHash() =>
        HashingUtils.GetCombinedHashCode(Type, TextureId, Rotation, Scale, Offset, Hue, Saturation, Gain, DuoContrast, DuoColor1, DuoColor2);

    /// <summary>
    /// Offsets and colours may differ a little: two offsets 0.000001 apart have a squared distance
    /// of 1e-12, which is below 1e-10, so they are the same. The six numbers in Values must match
    /// exactly.
    /// </summary>
    protected override bool LooksLike(Pattern other) =>
        Type == other.Type && ModelUtils.AreEqual(TextureId, other.TextureId) && Values == other.Values && ModelUtils.AreEqual(Offset, other.Offset)
        && ModelUtils.AreEqual(DuoColor1, other.DuoColor1) && ModelUtils.AreEqual(DuoColor2, other.DuoColor2);

    /// <summary>Where the picture is stays behind: who needs it finds it by the id.</summary>
    protected override void CopyTo(Pattern destination)
    {
        (destination.Type, destination.TextureId, destination.Offset) = (Type, TextureId, Offset);
        (destination.DuoColor1, destination.DuoColor2, destination.Values) = (DuoColor1, DuoColor2, Values);
    }

    /// <summary>
    /// Gathers the plain numbers, so that comparing and copying can't miss one that the other has.
    /// Getter and setter must list them in the same order, or copying would swap them. ComputeHash
    /// names them itself, in an order of its own.
    /// </summary>
    private (float, float, float, float, float, float) Values
    {
        get => (Scale, Rotation, Hue, Saturation, Gain, DuoContrast);
        set => (Scale, Rotation, Hue, Saturation, Gain, DuoContrast) = value;
    }

    [OnDeserialized]
    private void Mend(StreamingContext _)
    {
        (Scale, Rotation, Hue) = (StoredNumbers.Or(Scale, 1), StoredNumbers.Or(Rotation, 0), StoredNumbers.Or(Hue, 0));
        (Saturation, Gain, DuoContrast) = (StoredNumbers.Or(Saturation, 1), StoredNumbers.Or(Gain, 1), StoredNumbers.Or(DuoContrast, 0));
        // Each axis is mended alone: an offset of (NaN, 0.25) becomes (0, 0.25).
        Offset = new(StoredNumbers.Or(Offset.X, 0), StoredNumbers.Or(Offset.Y, 0));
    }
}

/// <summary>
/// Or keeps a number from -1000 to 1000, both ends and zero included. Everything else becomes the
/// usual value: 1000.5 and the infinities are too large, and NaN fails every comparison, which is
/// why the test asks what is allowed and not what is too large.
/// </summary>
file static class StoredNumbers
{
    /// <summary>Far beyond the end of any slider.</summary>
    private const float Largest = 1000;

    /// <summary>What no editor can have written is damage, and would blacken the cloth.</summary>
    public static float Or(float stored, float usual) => Math.Abs(stored) <= Largest ? stored : usual;
}

/// <summary>A picture that stands on a garment once.</summary>
public sealed class ProjectedTexture : Model<ProjectedTexture>
{
    public string? TextureRemoteUrl = "";
    public string? TextureId = "";
    public string? MaterialPropertyName = "";
    public string? ProjectionRemoteUrl = "";
    public string? ProjectionId = "";

    /// <summary>
    /// LooksLike pairs these by position and the hash takes them in this order, so a new member
    /// goes at the end and into CopyTo as well.
    /// </summary>
    private string?[] Values => [TextureRemoteUrl, TextureId, MaterialPropertyName, ProjectionRemoteUrl, ProjectionId];

    public override int ComputeHash() => HashingUtils.GetCombinedHashCode(Values);

    /// <summary>
    /// Unlike in Pattern, the remote addresses count here, and CopyTo takes them along.
    /// </summary>
    protected override bool LooksLike(ProjectedTexture other) => Values.Zip(other.Values).All(pair => ModelUtils.AreEqual(pair.First, pair.Second));

    protected override void CopyTo(ProjectedTexture destination)
    {
        destination.TextureRemoteUrl = TextureRemoteUrl;
        destination.TextureId = TextureId;
        destination.MaterialPropertyName = MaterialPropertyName;
        destination.ProjectionRemoteUrl = ProjectionRemoteUrl;
        destination.ProjectionId = ProjectionId;
    }
}
