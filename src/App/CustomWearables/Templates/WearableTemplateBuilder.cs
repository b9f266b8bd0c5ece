using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Models;

namespace Moxaris.CustomWearables;

/// <summary>Makes templates to design on out of those of the catalogues, each once. All their regions may have the same styles.</summary>
public sealed class WearableTemplateBuilder(IUgcTemplateDataService templates, IStyleAssetsService styleAssets, PatternTemplate patterns)
{
    /// <summary>Seconds that surfaces and patterns may take to be listed.</summary>
    private const float LibraryPatience = 3;

    private readonly Dictionary<string, WearableTemplate> built = [];

    private StyleTemplate Styles =>
        field ??= new() { MaterialVersion = MoxarisShaders.PluroShader!.Version, MaterialIds = styleAssets.MaterialIds, PatternTemplate = patterns };

    /// <inheritdoc cref="ITemplateService.GetWearableTemplateAsync(string?)"/>
    public async Task<WearableTemplate?> BuildAsync(string? templateId)
    {
        if (string.IsNullOrEmpty(templateId)) return null;
        // New designs begin with a surface. Without any one can still colour.
        await CrashReporter.GuardAsync(styleAssets.RefreshAsync).EndsWithin(LibraryPatience);
        var address = UgcTemplate.AddressOf(templateId);
        if (built.TryGetValue(address, out var known)) return known;
        if (await templates.FetchTemplateDataAsync(address) is not { } data) return null;
        // Somebody else may have been quicker.
        if (built.TryGetValue(address, out known)) return known;
        return built[address] = new()
        {
            TemplateId = UgcTemplate.IdOf(address),
            SplitTemplates = [.. data.Splits.Where(split => split.Elements.Count > 0).Select(Build)],
            IsBasic = data.IsBasic,
        };
    }

    private SplitTemplate Build(UgcTemplateSplitData split) => new([.. split.Elements.Select(element => element.ElementId)])
    {
        MaterialVersion = Styles.MaterialVersion,
        Name = split.Elements[0].PieceName,
        ElementRegionTemplates = split.Elements.ToDictionary(element => element.ElementId, element => Enumerable.Range(0, element.Regions)
            .Select(i => new RegionTemplate { RegionNumber = i + 1, Name = element.RegionNames.ElementAtOrDefault(i), StyleTemplate = Styles }).ToList()),
    };
}
