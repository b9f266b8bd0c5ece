/*
 * Hands both profile calls to one AccountOperations built with the service, and returns its tasks
 * as they are, so results, nulls and failures come straight from there. The account service may be
 * null.
 */
using Moxaris.Api.Graph;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Accounts;

/// <summary>The own profile, for an app that only shapes avatars.</summary>
public interface IPluroAppGQLService
{
    Task<UserProfile?> GetMyProfile();

    Task<UserProfile?> UpsertUserProfile(string? prefUsername, string? firstName, string? lastName, bool setDollName);
}

/// <inheritdoc/>
public sealed class PluroAppGQLService(OperationFileImporter operationFileImporter, IAccountService? accountService) : IPluroAppGQLService
{
    private readonly AccountOperations operations = new(operationFileImporter, accountService);

    public Task<UserProfile?> GetMyProfile() => operations.GetMyProfile();

    /// <summary>
    /// The four values become one input object under the same names, with nulls passed on.
    /// </summary>
    public Task<UserProfile?> UpsertUserProfile(string? prefUsername, string? firstName, string? lastName, bool setDollName) =>
        operations.UpsertUserProfile(new() { prefUsername = prefUsername, firstName = firstName, lastName = lastName, setDollName = setDollName });
}
