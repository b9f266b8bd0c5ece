/*
 * Gives out wearable templates through one builder for each IStyleAssetsService instance. The
 * table compares keys by identity and holds them weakly, so a new service instance gets its own
 * builder, and an old one can be collected along with its builder.
 */
using System.Runtime.CompilerServices;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;

namespace Moxaris.Customization.Designer;

/// <summary>The templates as the designer offers them.</summary>
public static class UgcWearableTemplateFactory
{
    // One for each start of the services.
    private static readonly ConditionalWeakTable<IStyleAssetsService, WearableTemplateBuilder> builders = [];

    /// <inheritdoc cref="ITemplateService.GetWearableTemplateAsync(string?)"/>
    public static Task<WearableTemplate?> GetWearableTemplateAsync(string? ugcTemplateId) =>
        builders.GetValue(ServiceManager.Need<IStyleAssetsService>(),
            styles => new(ServiceManager.Need<IUgcTemplateDataService>(), styles, PatternTemplateFactory.CreateDefaultPatternTemplate(styles)))
            .BuildAsync(ugcTemplateId);
}

/// <summary>What patterns may be.</summary>
public static class PatternTemplateFactory
{
    /// <summary>
    /// Called when a builder is made, so later requests on the same service reuse that pattern
    /// template.
    /// </summary>
    public static PatternTemplate CreateDefaultPatternTemplate(IStyleAssetsService styleAssets) => TemplateService.PatternsOf(styleAssets);
}
