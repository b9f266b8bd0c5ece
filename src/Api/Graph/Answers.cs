/*
 * Wraps each operation's result in a class with one property, because GraphQL puts a result in the
 * data object under the name of its field. The property names copy those field names, so renaming
 * one breaks the match. The ConsumerTypes prefix matters too: without it, SearchNFTsResponse would
 * mean the wrapper itself.
 */
namespace Moxaris.Api.Graph;

// What the data of each operation's answer is read into. The records inside often have the same names.
public sealed class GetUserProfileResponse { public ConsumerTypes.UserPublicProfile? getUserProfile { get; set; } }
/// <summary>
/// One's own profile is the full UserProfile; GetUserProfileResponse holds a UserPublicProfile,
/// which has no email or phone number.
/// </summary>
public sealed class GetMyProfileResponse { public ConsumerTypes.UserProfile? getMyProfile { get; set; } }
public sealed class UpsertUserProfileResponse { public ConsumerTypes.UserProfile? upsertUserProfile { get; set; } }
public sealed class SearchNFTsResponse { public ConsumerTypes.SearchNFTsResponse? searchNFTs { get; set; } }
public sealed class SearchExperiencesResponse { public ConsumerTypes.SearchExperiencesResponse? searchExperiences { get; set; } }
public sealed class SearchLocationsResponse { public ConsumerTypes.SearchLocationsResponse? searchLocations { get; set; } }
public sealed class SearchLocationExperiencesResponse { public ConsumerTypes.SearchLocationExperiencesResponse? searchLocationExperiences { get; set; } }
public sealed class SearchExperienceBuildsResponse { public ConsumerTypes.SearchExperienceBuildsResponse? searchExperienceBuilds { get; set; } }
public sealed class UpsertExperienceBuildResponse { public ConsumerTypes.UpsertExperienceBuildResponse? upsertExperienceBuild { get; set; } }
public sealed class RegisterLocationResponse { public ConsumerTypes.RegisterLocationResponse? registerLocation { get; set; } }
public sealed class DeleteLocationResponse { public ConsumerTypes.DeleteLocationResponse? deleteLocation { get; set; } }
