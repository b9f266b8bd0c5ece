using Moxaris.Engine.Animation;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Components.Avatars;

/// <summary>Makes live avatars out of their definitions. Nobody is seen before they are dressed.</summary>
public static class AvatarsFactory
{
    /// <summary>Null for an unknown species.</summary>
    public static async Task<ISpeciesMoxariController?> CreateMoxariAsync(string species, string? definition, Node? parent = null, string lod = AssetLod.Default, AvatarsContext? context = null) =>
        species == MoxariSpecies.Unified ? await CreateUnifiedMoxariAsync(definition, parent, lod, context) : null;

    /// <summary>Without a definition the avatar has the defaults of its species. Null when the body can't be had.</summary>
    public static async Task<UnifiedMoxariController?> CreateUnifiedMoxariAsync(string? definition, Node? parent = null, string lod = AssetLod.Default, AvatarsContext? context = null)
    {
        if (await BodyMoxariFactory.CreateAsync(MoxariSpecies.Unified, parent, lod, context) is not { } moxari) return null;
        moxari.Renderer!.Enabled = false;
        var controller = await CreateUnifiedMoxariAsync(moxari, definition, context);
        if (controller != null) moxari.Renderer.Enabled = true;
        return controller;
    }

    /// <summary>Takes the avatar over. Null when that goes before all is done.</summary>
    public static async Task<UnifiedMoxariController?> CreateUnifiedMoxariAsync(IEditableMoxari moxari, string? definition, AvatarsContext? context = null)
    {
        var controller = new UnifiedMoxariController(moxari, context);
        try
        {
            // Each step has a frame of its own, so that none takes long.
            await Waits.NextFrame();
            if (!moxari.IsDisposed) await controller.InitializeAsync();
            await Waits.NextFrame();
            if (!moxari.IsDisposed && !string.IsNullOrEmpty(definition)) await controller.SetDefinitionAsync(definition);
            await controller.RebuildMoxariAsync();
            if (moxari.IsDisposed) return null;
            MoxariReference.Create(moxari, moxari.Root, disposeOnDestroy: false);
            EditableMoxariReference.Create(moxari, moxari.Root, disposeOnDestroy: false);
            SpeciesMoxariControllerReference.Create(controller, moxari.Root, disposeOnDestroy: true);
            return controller;
        }
        catch
        {
            controller.Dispose();
            throw;
        }
    }

    /// <summary>One that moves but can't be changed any more. Null when there is no telling the species, or no body.</summary>
    public static async Task<IMoxari?> CreateBakedMoxariAsync(string? definition, Node? parent = null, string lod = AssetLod.Default, bool pipelineBake = false, AvatarsContext? context = null)
    {
        using var live = await CreateHiddenAsync(definition, lod, context);
        return live == null ? null : await live.Moxari.BakeAsync(parent, pipelineBake);
    }

    /// <summary>The avatar in the first pose of the controller.</summary>
    /// <inheritdoc cref="CreateBakedMoxariAsync"/>
    public static async Task<IMoxariSnapshot?> CreateMoxariSnapshotAsync(string? definition, AnimatorController pose, Node? parent = null, bool pipelineBake = false,
        string lod = AssetLod.Default, AvatarsContext? context = null)
    {
        using var live = await CreateHiddenAsync(definition, lod, context);
        if (live == null) return null;
        live.Moxari.Animator!.Controller = pose;
        // The pose shows in the next frame.
        await Waits.NextFrame();
        await Waits.NextFrame();
        return await live.Moxari.TakeSnapshotAsync(parent, pipelineBake);
    }

    private static async Task<ISpeciesMoxariController?> CreateHiddenAsync(string? definition, string lod, AvatarsContext? context)
    {
        string? species = null;
        try
        {
            species = (string?)JObject.Parse(definition ?? "")["Species"];
        }
        catch (JsonException) { }
        if (string.IsNullOrEmpty(species))
        {
            CrashReporter.LogError("[AvatarsFactory] couldn't infer the species from the given definition");
            return null;
        }
        var controller = await CreateMoxariAsync(species, definition, null, lod, context);
        if (controller?.Moxari.Renderer is { } renderer) renderer.Enabled = false;
        return controller;
    }
}
