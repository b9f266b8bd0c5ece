using Moxaris.Closet;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;

namespace Moxaris.CustomWearables.Outfits;

public interface IUgcWearableDefinitionService
{
    /// <summary>The design that is stored under the id; null when there is none that can be read.</summary>
    Task<Document?> FetchAsync(string wearableId);
}

public sealed class UgcWearableDefinitionService(IWearableService wearableService) : IUgcWearableDefinitionService
{
    public async Task<Document?> FetchAsync(string wearableId)
    {
        if ((await wearableService.GetWearableByIdAsync(wearableId))?.WearableDefinition is not { Length: > 0 } text) return null;
        try
        {
            // The first one read takes longer than a frame has.
            return await Task.Run(() => JsonConvert.DeserializeObject<Document>(text));
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError($"[{nameof(UgcWearableDefinitionService)}] could not deserialize the wearable definition for ID {wearableId}.\n{exception}");
            return null;
        }
    }
}
