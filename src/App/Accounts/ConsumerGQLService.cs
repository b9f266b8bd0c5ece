using Moxaris.Api.Graph;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Accounts;

/// <summary>
/// Profiles, and things that were bought. Whatever fails is reported and gives nothing. Calls may come before the
/// sign-in, and then wait for it.
/// </summary>
public interface IConsumerGQLService
{
    /// <summary>Finds somebody by name or by id; the other stays empty.</summary>
    Task<UserPublicProfile?> GetUserProfile(string? prefUsername, string? sub);

    /// <summary>The same for those who tell somebody who is gone from a failure: only without an answer it gives nothing.</summary>
    Task<GetUserProfileResponse?> FindUser(string? prefUsername, string? sub);

    Task<UserProfile?> GetMyProfile();

    Task<UserProfile?> UpsertUserProfile(string? prefUsername, string? firstName, string? lastName, string? bio, SocialAccounts? socialAccounts);

    /// <summary>Without an order, what changed last comes first.</summary>
    Task<ConsumerTypes.SearchNFTsResponse?> SearchNFTs(PaginationInput pagination, NftFilters? filters, NftSortType? sortBy = null);
}

/// <inheritdoc/>
public sealed class ConsumerGQLService(OperationFileImporter operationFileImporter, IAccountService? accountService) : IConsumerGQLService
{
    private readonly AccountOperations operations = new(operationFileImporter, accountService);

    public async Task<UserPublicProfile?> GetUserProfile(string? prefUsername, string? sub) =>
        (await FindUser(prefUsername, sub))?.getUserProfile;

    public Task<GetUserProfileResponse?> FindUser(string? prefUsername, string? sub) => operations.Execute<GetUserProfileResponse>(
        "GetUserProfile", OperationType.Query, new GetUserProfile { sub = sub, prefUsername = prefUsername });

    public Task<UserProfile?> GetMyProfile() => operations.GetMyProfile();

    public Task<UserProfile?> UpsertUserProfile(
        string? prefUsername, string? firstName, string? lastName, string? bio, SocialAccounts? socialAccounts) => operations.UpsertUserProfile(new()
        {
            prefUsername = prefUsername,
            firstName = firstName,
            lastName = lastName,
            bio = bio?.Trim() is { Length: > 0 } text ? text : null,
            socialAccounts = socialAccounts,
        });

    public async Task<ConsumerTypes.SearchNFTsResponse?> SearchNFTs(PaginationInput pagination, NftFilters? filters, NftSortType? sortBy = null) =>
        (await operations.Execute<Api.Graph.SearchNFTsResponse>("SearchNFTs", OperationType.Query, new SearchNfTsInput
        {
            @base = new() { pagination = pagination },
            filters = filters,
            sortBy = sortBy ?? NftSortType.UPDATED_AT_DESC,
        }))?.searchNFTs;
}
