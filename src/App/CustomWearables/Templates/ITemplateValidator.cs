using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Service;

/// <summary>
/// Mends what doesn't fit its template, in place. With sub-models what lies below is mended too; else it is only made
/// where it is missing. Without a model or a template nothing happens.
/// </summary>
public interface ITemplateValidator
{
    void ValidateWearable(Wearable? wearable, WearableTemplate? template, bool validateSubModels);

    void ValidateSplit(Split? split, SplitTemplate? template, bool validateSubModels);

    void ValidateRegion(Region? region, RegionTemplate? template, bool validateSubModels);

    void ValidateStyle(Style? style, StyleTemplate? template, bool validateSubModels);

    void ValidatePattern(Pattern? pattern, PatternTemplate? template);

    Style CreateDefaultStyle();

    Pattern CreateDefaultPattern();
}
