using Moxaris.CustomWearables.Model;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>Knows what can be designed on each template.</summary>
public interface ITemplateService
{
    /// <summary>Null when there is no such template, or when not all of it can be had now.</summary>
    /// <param name="ugcTemplateId">With or without the ending of its address.</param>
    Task<WearableTemplate?> GetWearableTemplateAsync(string? ugcTemplateId);

    /// <summary>Takes the reference over.</summary>
    /// <inheritdoc cref="GetWearableTemplateAsync(string?)"/>
    Task<WearableTemplate?> GetWearableTemplateAsync(Ref<UgcTemplate> ugcTemplate);
}
