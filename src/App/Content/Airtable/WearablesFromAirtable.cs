/*
 * Reads the preset wearables and the wearable templates from the tables that people edit; both
 * classes only hand their base class the query that Wearables.All builds for their table.
 */
using Moxaris.Closet;
using Moxaris.Models;

namespace Moxaris.Content.Airtable;

public sealed class AvatarPresetWearableMetadataFromAirtable(
    CmsApiService cmsApiService, IClosetService closetService, IEnumerable<CmsRecordsFilter<AvatarPresetWearableMetadata>> filters)
    : PresetWearables(cmsApiService, closetService, filters, Wearables.All("avatar_static_wearables_cms"));

public sealed class AvatarUgcWearableTemplateMetadataFromAirtable(
    CmsApiService cmsApiService, IClosetService closetService, IEnumerable<CmsRecordsFilter<AvatarUgcWearableTemplateMetadata>> filters)
    : WearableTemplates(cmsApiService, closetService, filters, Wearables.All("avatar_ugcw_wearables_cms"));

file static class Wearables
{
    /// <summary>
    /// FIND gives the position of the row's subcategory in the joined names, from 1, or 0 when it
    /// isn't there, which AND takes as false.
    /// </summary>
    public static AirtableCmsFetchRequestParameters All(string tableId) =>
        new(tableId, $"AND({{Final Status}} = 'Active', FIND({{Subcategory}}, \"{WearableSubcategoriesHelper.GetAllSubcategoriesJoinedString()}\"))");
}
