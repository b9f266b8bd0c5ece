using Moxaris.Components.Avatars;
using Moxaris.Engine.Resources;

namespace Moxaris.Stage;

public static class AvatarControllerFactory
{
    public const string TavrelUnifiedMoxariTemplatePath = "UnifiedMoxariInstance";

    /// <summary>The template of the stage's avatar. The body comes when one is made.</summary>
    internal static void Register() => BuiltInResources.Add(TavrelUnifiedMoxariTemplatePath, new Template(TavrelUnifiedMoxariTemplatePath, root =>
    {
        root.Add<AvatarController>();
        root.Add<MoxariAnimationController>();
        // It only tells where to look from; the stage's camera draws.
        new Node("animatedCamera", root) { LocalPosition = new(0, 0.95f, 3.6f), LocalEuler = new(0, 180, 0) }.Add<Camera>(camera =>
        {
            camera.Enabled = false;
            camera.IsPhysical = true;
            camera.SensorSize = new(25, 25);
            camera.GateFit = GateFit.Overscan;
            camera.FocalLength = 85;
        });
    }));

    /// <param name="avatarDefinition">Null for the defaults of the species.</param>
    /// <exception cref="InvalidOperationException">The body can't be had.</exception>
    public static async Task<IAvatarController> CreateUnifiedMoxari(string? avatarDefinition, Node? root)
    {
        var instance = BuiltInResources.Load<Node>(TavrelUnifiedMoxariTemplatePath)!.Copy(root, name: TavrelUnifiedMoxariTemplatePath);
        try
        {
            var controller = await AvatarsFactory.CreateUnifiedMoxariAsync(avatarDefinition, instance)
                ?? throw new InvalidOperationException("The avatar's body could not be made.");
            controller.Moxari.Disposed += () => instance.OrNull()?.Destroy();
            // People see what they put on.
            controller.UnequipSuppressingOutfitAssets = true;
            var avatar = instance.Get<AvatarController>()!;
            avatar.Initialize(controller);
            return avatar;
        }
        catch
        {
            instance.OrNull()?.Destroy();
            throw;
        }
    }
}
