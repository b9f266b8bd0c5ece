using Moxaris.Assets;
using Moxaris.Engine.Assets;

namespace Moxaris.CustomWearables.Service;

/// <summary>The surfaces and patterns that come with the app, by id.</summary>
public static class StyleTextures
{
    public static IAssetsProvider<Texture> Materials(IAssetsService assetsService) =>
        new LabeledAssetsProvider<Texture>(assetsService, ["ugcwmaterial"], MergingMode.Intersection);

    public static IAssetsProvider<Texture> Patterns(IAssetsService assetsService) =>
        new LabeledAssetsProvider<Texture>(assetsService, ["ugcwpattern"], MergingMode.Intersection);
}
