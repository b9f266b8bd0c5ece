/*
 * Registers a template node with all components of an avatar and makes avatars by copying it.
 * CreateAsync copies the template under the parent, waits a frame, loads the species through the
 * given or the default context and lets the copy initialize itself with it. Only an avatar that
 * passes all of this is returned; otherwise the copy is destroyed.
 */
using Moxaris.Characters;
using Moxaris.Characters.EyeAim;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Avatars;

/// <summary>Makes avatars out of the one template.</summary>
public static class BodyMoxariFactory
{
    public const string BodyMoxariTemplateResourcesPath = "Avatars/BodyMoxari";

    /// <summary>
    /// Runs before CreateAsync first looks the template up. Reading the path constant alone does
    /// not trigger it.
    /// </summary>
    static BodyMoxariFactory() => BuiltInResources.Add(BodyMoxariTemplateResourcesPath, new Template("Moxari", root =>
    {
        root.Add<Animator>();
        root.Add<Character>();
        root.Add<BodyMoxari>(set => set.componentAssets = [new SnapToGroundAsset { Name = "SnapToGround" }]);
        root.Add<EyeContact>();
        _ = new Node(EyeContact.TargetName, root);
        // Has to stay last, so that the eye target added above gets the layer too.
        root.SetLayerRecursive(Layers.Avatar);
    }));

    /// <summary>Null when the species can't be loaded or shown; nothing is left in the scene then.</summary>
    public static async Task<BodyMoxari?> CreateAsync(string? species, Node? parent, string lod = AssetLod.Default, AvatarsContext? context = null)
    {
        if (BuiltInResources.Load<Node>(BodyMoxariTemplateResourcesPath) is not { } template)
        {
            CrashReporter.LogError(
                $"[BodyMoxariFactory] the avatar template could not be loaded from the built-in resources\nPath: {BodyMoxariTemplateResourcesPath}");
            return null;
        }
        var node = template.Copy(parent, name: template.Name);
        // Stays null on each way out that is not a success, exceptions included; the finally block
        // goes by it.
        BodyMoxari? made = null;
        try
        {
            if (node.Get<BodyMoxari>() is not { } moxari)
            {
                CrashReporter.LogError("[BodyMoxariFactory] the avatar template holds no BodyMoxari component");
                return null;
            }
            await Waits.NextFrame();
            // Without any context this throws to the caller instead of returning null, and the
            // copy is still removed.
            context ??= DefaultAvatarsContext.Instance ?? throw new InvalidOperationException("There is no avatars context yet.");
            var speciesAsset = await context.SpeciesLoader.LoadAsync(species, lod);
            if (!speciesAsset.IsAlive)
            {
                CrashReporter.LogError("[BodyMoxariFactory] couldn't load the species asset for the species " + species);
                return null;
            }
            // Its place may have gone meanwhile.
            if (!node.IsAlive()) speciesAsset.Dispose();
            else if (await moxari.TryInitializeAsync(lod, speciesAsset)) made = moxari;
            // No reference is released here after a refusal, since TryInitializeAsync has taken it
            // over by then.
            return made;
        }
        finally
        {
            // A failed initialization may have destroyed the node already through Dispose, hence
            // the second check.
            if (made == null && node.IsAlive()) node.Destroy();
        }
    }
}
