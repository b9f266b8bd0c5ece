/*
 * Lets callers name a shader property by an enum value, and a region by its index, where the
 * material wants an id or a name. Each method turns the enum value into an id with one of the two
 * IdOf methods and hands the rest to the material. The ids are made on first use and kept in two
 * static maps that all materials share. These are plain dictionaries without a lock, so calls must
 * not overlap on several threads. Texture offset and scale take one step more, from the id back to
 * the name.
 */
using System.Numerics;

namespace Moxaris.Components.Shaders;

/// <summary>The properties of clothes with regions by their kind, and not by name. Regions are counted from 0; one that there isn't is ignored.</summary>
public static class PluroShaderMaterialExtensions
{
    /// <summary>
    /// RegionPropertyNameMap needs exactly this many dictionaries, and PluroMaterial sizes its
    /// regions by it. Names in the shader run from _Area1 to _Area4 accordingly.
    /// </summary>
    public const int MaxRegions = 4;

    /// <summary>
    /// Ids of the properties that the cloth has once. Filled by IdOf, and never emptied.
    /// </summary>
    private static readonly Dictionary<PluroShaderProperty, int> PropertyNameMap = [];
    /// <summary>
    /// One dictionary for each region, found by its index, because the same property has another id
    /// in each region.
    /// </summary>
    private static readonly Dictionary<PluroShaderRegionProperty, int>[] RegionPropertyNameMap = [[], [], [], []];

    /// <summary>
    /// The pattern for properties of the whole cloth: CustomColors is looked up as _CustomColors.
    /// </summary>
    public static float GetFloat(this Material material, PluroShaderProperty property) => material.GetFloat(IdOf(property));

    /// <summary>
    /// The pattern for properties of a region: MaterialScale at index 0 is looked up as
    /// _Area1MaterialScale.
    /// </summary>
    public static float GetFloat(this Material material, PluroShaderRegionProperty property, int regionIndex) => material.GetFloat(IdOf(property, regionIndex));

    public static void SetFloat(this Material material, PluroShaderProperty property, float value) => material.SetFloat(IdOf(property), value);

    /// <summary>
    /// Index -1 or 4 doesn't throw here: IdOf gives 0 for it, and the material gets that id.
    /// </summary>
    public static void SetFloat(this Material material, PluroShaderRegionProperty property, int regionIndex, float value) =>
        material.SetFloat(IdOf(property, regionIndex), value);

    public static int GetInt(this Material material, PluroShaderProperty property) => material.GetInt(IdOf(property));

    public static int GetInt(this Material material, PluroShaderRegionProperty property, int regionIndex) => material.GetInt(IdOf(property, regionIndex));

    /// <summary>
    /// Stored as a float, which holds whole numbers exactly only up to 16,777,216 without gaps;
    /// 16,777,217 would become 16,777,216.
    /// </summary>
    public static void SetInt(this Material material, PluroShaderProperty property, int value) => material.SetFloat(IdOf(property), value);

    /// <summary>
    /// Goes through SetFloat like the one for the whole cloth, with the same limit on large
    /// numbers.
    /// </summary>
    public static void SetInt(this Material material, PluroShaderRegionProperty property, int regionIndex, int value) =>
        material.SetFloat(IdOf(property, regionIndex), value);

    public static Color GetColor(this Material material, PluroShaderProperty property) => material.GetColor(IdOf(property));

    public static Color GetColor(this Material material, PluroShaderRegionProperty property, int regionIndex) => material.GetColor(IdOf(property, regionIndex));

    public static void SetColor(this Material material, PluroShaderProperty property, Color value) => material.SetColor(IdOf(property), value);

    /// <summary>
    /// PluroMaterial writes the colour of a style here. It has an effect on the cloth only while
    /// CustomColors isn't 0.
    /// </summary>
    public static void SetColor(this Material material, PluroShaderRegionProperty property, int regionIndex, Color value) =>
        material.SetColor(IdOf(property, regionIndex), value);

    public static Vector4 GetVector(this Material material, PluroShaderProperty property) => material.GetVector(IdOf(property));

    public static Vector4 GetVector(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetVector(IdOf(property, regionIndex));

    public static void SetVector(this Material material, PluroShaderProperty property, Vector4 value) => material.SetVector(IdOf(property), value);

    /// <summary>
    /// Values with fewer parts are padded by the caller: PluroMaterial puts a pattern's offset into
    /// x and y and leaves z and w at 0.
    /// </summary>
    public static void SetVector(this Material material, PluroShaderRegionProperty property, int regionIndex, Vector4 value) =>
        material.SetVector(IdOf(property, regionIndex), value);

    public static Matrix4x4 GetMatrix(this Material material, PluroShaderProperty property) => material.GetMatrix(IdOf(property));

    public static Matrix4x4 GetMatrix(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetMatrix(IdOf(property, regionIndex));

    public static void SetMatrix(this Material material, PluroShaderProperty property, Matrix4x4 value) => material.SetMatrix(IdOf(property), value);

    public static void SetMatrix(this Material material, PluroShaderRegionProperty property, int regionIndex, Matrix4x4 value) =>
        material.SetMatrix(IdOf(property, regionIndex), value);

    /// <summary>
    /// Hands out the material's texture without taking a reference to it, so whoever loaded it must
    /// keep it loaded.
    /// </summary>
    public static Texture? GetTexture(this Material material, PluroShaderProperty property) => material.GetTexture(IdOf(property));

    public static Texture? GetTexture(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetTexture(IdOf(property, regionIndex));

    /// <summary>
    /// Null empties the place, as PluroMaterial does to take a projected picture off.
    /// </summary>
    public static void SetTexture(this Material material, PluroShaderProperty property, Texture? value) => material.SetTexture(IdOf(property), value);

    /// <summary>
    /// The material gets the bare texture and no Ref. The caller has to hold its reference for as
    /// long as the texture is shown, and set null or another texture when it lets go.
    /// </summary>
    public static void SetTexture(this Material material, PluroShaderRegionProperty property, int regionIndex, Texture? value) =>
        material.SetTexture(IdOf(property, regionIndex), value);

    /// <summary>
    /// The element chooses which part of the render texture is bound, such as its colour or its
    /// depth.
    /// </summary>
    public static void SetTexture(this Material material, PluroShaderProperty property, RenderTexture value, RenderTextureSubElement element) =>
        material.SetTexture(IdOf(property), value, element);

    public static void SetTexture(this Material material, PluroShaderRegionProperty property, int regionIndex, RenderTexture value,
        RenderTextureSubElement element) => material.SetTexture(IdOf(property, regionIndex), value, element);

    public static void SetBuffer(this Material material, PluroShaderProperty property, GraphicsBuffer value) => material.SetBuffer(IdOf(property), value);

    /// <summary>
    /// As with textures, only the buffer itself is passed on; releasing it remains with the caller.
    /// </summary>
    public static void SetBuffer(this Material material, PluroShaderRegionProperty property, int regionIndex, GraphicsBuffer value) =>
        material.SetBuffer(IdOf(property, regionIndex), value);

    /// <summary>
    /// Offset and size mark the part of the buffer to bind. They are passed on unchecked by this
    /// method, so they must fit the buffer.
    /// </summary>
    public static void SetConstantBuffer(this Material material, PluroShaderProperty property, GraphicsBuffer value, int offset, int size) =>
        material.SetConstantBuffer(IdOf(property), value, offset, size);

    public static void SetConstantBuffer(this Material material, PluroShaderRegionProperty property, int regionIndex,
        GraphicsBuffer value, int offset, int size) => material.SetConstantBuffer(IdOf(property, regionIndex), value, offset, size);

    /// <summary>
    /// Returns the array that GetArray gives. The overload with a list suits callers who read often
    /// and want to keep one list.
    /// </summary>
    public static float[] GetFloatArray(this Material material, PluroShaderProperty property) => material.GetArray<float>(IdOf(property));

    public static float[] GetFloatArray(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetArray<float>(IdOf(property, regionIndex));

    /// <summary>
    /// Replaces what the list held, so its length afterwards is that of the material's array.
    /// </summary>
    public static void GetFloatArray(this Material material, PluroShaderProperty property, List<float> values) =>
        Fill(values, material.GetArray<float>(IdOf(property)));

    public static void GetFloatArray(this Material material, PluroShaderRegionProperty property, int regionIndex, List<float> values) =>
        Fill(values, material.GetArray<float>(IdOf(property, regionIndex)));

    /// <summary>
    /// The sequence goes to the material as it is; this method neither counts nor copies it.
    /// </summary>
    public static void SetFloatArray(this Material material, PluroShaderProperty property, IEnumerable<float> values) =>
        material.SetArray(IdOf(property), values);

    public static void SetFloatArray(this Material material, PluroShaderRegionProperty property, int regionIndex, IEnumerable<float> values) =>
        material.SetArray(IdOf(property, regionIndex), values);

    public static Color[] GetColorArray(this Material material, PluroShaderProperty property) => material.GetArray<Color>(IdOf(property));

    public static Color[] GetColorArray(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetArray<Color>(IdOf(property, regionIndex));

    public static void GetColorArray(this Material material, PluroShaderProperty property, List<Color> values) =>
        Fill(values, material.GetArray<Color>(IdOf(property)));

    /// <summary>
    /// The region's array is read first and the list emptied afterwards, inside Fill.
    /// </summary>
    public static void GetColorArray(this Material material, PluroShaderRegionProperty property, int regionIndex, List<Color> values) =>
        Fill(values, material.GetArray<Color>(IdOf(property, regionIndex)));

    public static void SetColorArray(this Material material, PluroShaderProperty property, IEnumerable<Color> values) =>
        material.SetArray(IdOf(property), values);

    public static void SetColorArray(this Material material, PluroShaderRegionProperty property, int regionIndex, IEnumerable<Color> values) =>
        material.SetArray(IdOf(property, regionIndex), values);

    public static Vector4[] GetVectorArray(this Material material, PluroShaderProperty property) => material.GetArray<Vector4>(IdOf(property));

    public static Vector4[] GetVectorArray(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetArray<Vector4>(IdOf(property, regionIndex));

    public static void GetVectorArray(this Material material, PluroShaderProperty property, List<Vector4> values) =>
        Fill(values, material.GetArray<Vector4>(IdOf(property)));

    public static void GetVectorArray(this Material material, PluroShaderRegionProperty property, int regionIndex, List<Vector4> values) =>
        Fill(values, material.GetArray<Vector4>(IdOf(property, regionIndex)));

    public static void SetVectorArray(this Material material, PluroShaderProperty property, IEnumerable<Vector4> values) =>
        material.SetArray(IdOf(property), values);

    /// <summary>
    /// Sets the array of one region only. The same values for all four need four calls, with
    /// indexes 0 to 3.
    /// </summary>
    public static void SetVectorArray(this Material material, PluroShaderRegionProperty property, int regionIndex, IEnumerable<Vector4> values) =>
        material.SetArray(IdOf(property, regionIndex), values);

    public static Matrix4x4[] GetMatrixArray(this Material material, PluroShaderProperty property) => material.GetArray<Matrix4x4>(IdOf(property));

    public static Matrix4x4[] GetMatrixArray(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetArray<Matrix4x4>(IdOf(property, regionIndex));

    public static void GetMatrixArray(this Material material, PluroShaderProperty property, List<Matrix4x4> values) =>
        Fill(values, material.GetArray<Matrix4x4>(IdOf(property)));

    /// <summary>
    /// The list is the caller's and must not be null, since Fill clears it at once.
    /// </summary>
    public static void GetMatrixArray(this Material material, PluroShaderRegionProperty property, int regionIndex, List<Matrix4x4> values) =>
        Fill(values, material.GetArray<Matrix4x4>(IdOf(property, regionIndex)));

    public static void SetMatrixArray(this Material material, PluroShaderProperty property, IEnumerable<Matrix4x4> values) =>
        material.SetArray(IdOf(property), values);

    public static void SetMatrixArray(this Material material, PluroShaderRegionProperty property, int regionIndex, IEnumerable<Matrix4x4> values) =>
        material.SetArray(IdOf(property, regionIndex), values);

    /// <summary>
    /// The material keeps offset and scale together under the texture's name, so the id is turned
    /// back into the name and one half of the result is taken.
    /// </summary>
    public static Vector2 GetTextureOffset(this Material material, PluroShaderProperty property) =>
        material.GetTextureTransform(PropertyId.NameOf(IdOf(property))).Offset;

    public static Vector2 GetTextureOffset(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex))).Offset;

    /// <summary>
    /// Both halves can only be written together, so the present scale is read and written back.
    /// With scale (2, 2), setting the offset (0.5, 0) leaves (2, 2) and (0.5, 0).
    /// </summary>
    public static void SetTextureOffset(this Material material, PluroShaderProperty property, Vector2 value) =>
        material.SetTextureTransform(PropertyId.NameOf(IdOf(property)), material.GetTextureTransform(PropertyId.NameOf(IdOf(property))).Scale, value);

    /// <summary>
    /// The name is looked up twice with the same region index. Reading the scale from another
    /// region would carry that one's scale over.
    /// </summary>
    public static void SetTextureOffset(this Material material, PluroShaderRegionProperty property, int regionIndex, Vector2 value) =>
        material.SetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex)),
            material.GetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex))).Scale, value);

    public static Vector2 GetTextureScale(this Material material, PluroShaderProperty property) =>
        material.GetTextureTransform(PropertyId.NameOf(IdOf(property))).Scale;

    public static Vector2 GetTextureScale(this Material material, PluroShaderRegionProperty property, int regionIndex) =>
        material.GetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex))).Scale;

    /// <summary>
    /// The counterpart of SetTextureOffset: here the offset is read and kept. Mind the order of the
    /// arguments, scale before offset.
    /// </summary>
    public static void SetTextureScale(this Material material, PluroShaderProperty property, Vector2 value) =>
        material.SetTextureTransform(PropertyId.NameOf(IdOf(property)), value, material.GetTextureTransform(PropertyId.NameOf(IdOf(property))).Offset);

    /// <summary>
    /// Setting scale and offset one after the other works in either order, as each call keeps the
    /// other half.
    /// </summary>
    public static void SetTextureScale(this Material material, PluroShaderRegionProperty property, int regionIndex, Vector2 value) =>
        material.SetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex)), value,
            material.GetTextureTransform(PropertyId.NameOf(IdOf(property, regionIndex))).Offset);

    /// <summary>
    /// The name is an underscore and the enum member's own name, so renaming a member changes which
    /// shader property it reaches. The assignment both stores the new id and is the result, and
    /// later calls find it without building the string.
    /// </summary>
    private static int IdOf(PluroShaderProperty property) =>
        PropertyNameMap.TryGetValue(property, out var id) ? id : PropertyNameMap[property] = PropertyId.Of($"_{property}");

    /// <summary>
    /// Turns a property and a region index into an id, such as Color at index 0 into that of
    /// _Area1Color and PatternScale at index 3 into that of _Area4PatternScale.
    /// </summary>
    private static int IdOf(PluroShaderRegionProperty property, int regionIndex)
    {
        // Must come before the array is indexed, which would throw otherwise. The 0 isn't stored
        // in a map.
        if (regionIndex is < 0 or >= MaxRegions) return 0;
        var ids = RegionPropertyNameMap[regionIndex];
        // The shader counts its areas from 1, hence the + 1. Without it, every region would reach
        // its neighbour's properties.
        return ids.TryGetValue(property, out var id) ? id : ids[property] = PropertyId.Of($"_Area{regionIndex + 1}{property}");
    }

    /// <summary>
    /// Shared by the getters that fill a caller's list. The same list object stays in use, so other
    /// holders of it see the new values.
    /// </summary>
    private static void Fill<T>(List<T> list, T[] values)
    {
        // Without this, a second read would append: three old and three new values would make six.
        list.Clear();
        list.AddRange(values);
    }
}
