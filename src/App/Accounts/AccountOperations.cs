using Moxaris.Api.Graph;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Accounts;

/// <summary>Sends GraphQL operations in the name of whoever is signed in.</summary>
internal sealed class AccountOperations
{
    private readonly IAccountService account;
    private readonly GraphQLConfig config;
    private readonly GraphQLClient client;

    public AccountOperations(OperationFileImporter operationFileImporter, IAccountService? accountService)
    {
        account = accountService
            ?? throw new ConsumerGraphQLServiceException("[ConsumerGQLService] Can't pass a null account service for consumer GraphQL service");
        config = new(new ConsumerApiPathResolver().GetApiBaseUrl(account.Environment));
        client = new(config, operationFileImporter);
    }

    public async Task<UserProfile?> GetMyProfile() =>
        (await Execute<GetMyProfileResponse>("GetMyProfile", OperationType.Query))?.getMyProfile;

    public async Task<UserProfile?> UpsertUserProfile(UpsertUserProfileInput profile)
    {
        if (await Reported.OrDefault<string>(async () => await account.GetUserId()) is not { } id) return null;
        profile.sub = id;
        profile.idempotencyKey = Guid.NewGuid().ToString();
        return (await Execute<UpsertUserProfileResponse>("UpsertUserProfile", OperationType.Mutation, profile))?.upsertUserProfile;
    }

    public async Task<TData?> Execute<TData>(string name, OperationType type, object? input = null) where TData : class
    {
        try
        {
            var query = client.FindQuery(name, type) ?? throw new ConsumerGraphQLServiceException($"[ConsumerGQLService] Cannot find {type}: {name}.");
            await account.UntilSignedIn();
            // They are renewed every now and then.
            config.AddCustomHeader("x-id-token", account.AuthIdToken!);
            config.AddCustomHeader("Authorization", "Bearer " + account.AuthAccessToken);
            var response = await client.Send<TData>(query.ToRequest(input == null ? null : new { input }))
                ?? throw new HttpRequestException($"[ConsumerGQLService] No answer to {name}.");
            if (response.Errors == null) return response.Data;
            foreach (var error in response.Errors) CrashReporter.LogError(error.Message);
        }
        catch (OperationCanceledException)
        {
            // The app was reloaded before anybody signed in.
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        return null;
    }
}
