/*
 * Carries a user's traits both ways, with one trait type for the update and the answer, so traits
 * that were read can go into an update unchanged.
 */
using Moxaris.Services.Client;

namespace Moxaris.SDKServices.Model;

public class UserTraitsUpdateTraits(string? name = null, UserTraitsUpdateTraits.SizeEnum? size = null) : ApiModel<UserTraitsUpdateTraits>
{
    public string? Name { get; set; } = name;
    public SizeEnum? Size { get; set; } = size;

    public enum SizeEnum
    {
        /// <summary>
        /// Starts at 1, so 0 is no size; a trait without a size has null.
        /// </summary>
        S = 1,
        M,
        L,
    }
}

public class UserTraitsUpdate(List<UserTraitsUpdateTraits>? traits = null) : ApiModel<UserTraitsUpdate>
{
    public List<UserTraitsUpdateTraits>? Traits { get; set; } = traits;
}

public class UserTraitsGetResponse(List<UserTraitsUpdateTraits>? traits = null) : ApiModel<UserTraitsGetResponse>
{
    public List<UserTraitsUpdateTraits>? Traits { get; set; } = traits;
}
