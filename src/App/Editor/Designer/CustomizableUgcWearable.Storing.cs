using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.UGCW.Basic;

namespace Moxaris.Customization.Designer;

/// <summary>Its picture, and how it gets into the closet.</summary>
public sealed partial class CustomizableUgcWearable
{
    /// <summary>Ends when all that belongs to the design is there.</summary>
    public Task Settled { get; private set; } = Task.CompletedTask;

    /// <summary>Set while something may show on it that the user hasn't put on yet, such as a picture that they still move.</summary>
    public Func<bool>? HasLoosePart { get; set; }

    /// <summary>Whether the document has all that people see.</summary>
    public bool IsWhole => Settled.IsCompleted && HasLoosePart?.Invoke() != true;

    /// <summary>Something that belongs to the design is on its way, such as a picture that is being stored. Saving waits for it.</summary>
    public void WaitFor(Task part) => Settled = Task.WhenAll(Settled, CrashReporter.GuardAsync(() => part));

    /// <summary>The caller's own.</summary>
    public Task<IWearableRender> CreateWearableRender() => Designing.Renderer.RenderWearableAsync(Wearable);

    /// <inheritdoc cref="TakePicture"/>
    public Task<byte[]?> RenderIcon(IWearableRender render) => RenderIcon(Wearable, render);

    /// <inheritdoc cref="TakePicture"/>
    public Task<byte[]?> GetIconRenderAsByteArray() => TakePicture(Wearable);

    /// <returns>A picture file, or null when there is nothing to see.</returns>
    public static async Task<byte[]?> TakePicture(Wearable? design)
    {
        using var render = await Designing.Renderer.RenderWearableAsync(design);
        // It would stand where the avatar does.
        render.Root!.IsActive = false;
        return await RenderIcon(design, render);
    }

    /// <summary>Stores it under the id that it has. Something new gets one at the first try.</summary>
    /// <returns>Its id; empty when it isn't stored.</returns>
    public async Task<string> SaveWearableAsync()
    {
        // Until there is a picture, something else may have taken its place.
        var (design, id) = (Wearable!, WearableId ??= Guid.NewGuid().ToString());
        return await StoreAsync(design, await GetIconRenderAsByteArray(), id);
    }

    /// <summary>Stores a copy as something new.</summary>
    /// <param name="id">For whoever may have to try again.</param>
    /// <returns>Its id; empty when it isn't stored.</returns>
    public Task<string> DuplicateWearableAsync(Wearable wearableOrigin, byte[]? iconBytes, string? id = null) =>
        StoreAsync(wearableOrigin.DeepCopy(), iconBytes, id);

    /// <summary>Takes it out of the user's closet. Whoever else has taken it keeps it.</summary>
    public async Task<bool> DeleteWearableAsync(string wearableId)
    {
        var stored = await ServiceManager.Need<IWearableService>().GetWearableByIdAsync(wearableId);
        await ServiceManager.Need<IClosetService>().RemoveWearableFromCloset(wearableId, stored?.FullAssetName, stored?.CreatedBy);
        return true;
    }

    private static async Task<byte[]?> RenderIcon(Wearable? design, IWearableRender render)
    {
        if (ServiceManager.Need<WearableSkinIconService>().RenderSkinIcon(design?.TemplateId, render) is not { } picture) return null;
        using var icon = CreateRef.FromEngineObject(picture);
        return await ImageCodec.EncodePngAsync(picture);
    }

    private static async Task<string> StoreAsync(Wearable design, byte[]? icon, string? id)
    {
        if (icon == null)
        {
            CrashReporter.LogError($"Failed to create an icon of wearable {design.TemplateId}");
            return "";
        }
        design.TemplateId = Models.UgcTemplate.AddressOf(design.TemplateId);
        if (ServiceManager.TryGet<IAccountService>() is { } account) await account.RefreshUserToken();
        var isThriftable = FeatureManager.Instance!.IsFeatureEnabled(TavrelFeatureFlags.ThriftingM1);
        var stored = await ServiceManager.Need<IWearableService>().CreateWearableAsync(design, icon, id, isThriftable);
        if (!string.IsNullOrEmpty(stored)) return stored;
        CrashReporter.LogError($"Failed to save wearable {design.TemplateId}");
        return "";
    }
}
