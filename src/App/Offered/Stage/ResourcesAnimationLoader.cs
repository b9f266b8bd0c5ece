/*
 * Loads clips by their address within a fixed folder, so "Walk" is looked up as "Animations/Walk".
 */
using Moxaris.Assets;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>Clips that the program brings along.</summary>
public sealed class ResourcesAnimationLoader : IAnimationLoader
{
    private const string AnimationLibraryPath = "Animations/";

    public Task<Ref<AnimationClip>> LoadAnimationClip(string assetAddress) =>
        ResourcesUtility.LoadAssetAsync<AnimationClip>(AnimationLibraryPath + assetAddress);
}
