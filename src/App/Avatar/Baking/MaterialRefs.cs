namespace Moxaris.Components.Shaders;

/// <summary>References to all materials of a renderer.</summary>
internal static class MaterialRefs
{
    /// <summary>Makes one after the other. Each place of the result belongs to the material in that place.</summary>
    public static async Task<Ref<Material>[]> Each(IEnumerable<Material?>? materials, Func<Material?, Task<Ref<Material>>> make)
    {
        var made = new List<Ref<Material>>();
        try
        {
            foreach (var material in materials ?? []) made.Add(await make(material));
        }
        catch
        {
            made.ForEach(reference => reference.Dispose());
            throw;
        }
        return [.. made];
    }

    /// <summary>One reference that owns all of them. Places without a material hold null.</summary>
    public static Ref<Material?[]> Join(Ref<Material>[] references) =>
        CreateRef.FromDependentResource(references.Select(reference => reference.Item).ToArray(), references.Select(reference => (Ref)reference));
}
