/*
 * Declares the HTTP operations on wallets, editions and payment accounts, all with
 * Credentials.WithoutKey. IWalletApi holds the POST calls that start a transaction and answer with
 * its id in a WalletAsyncResponse; IWalletUserApi works on one user's wallets and payment account
 * and answers directly, without a transaction id.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Wallets and the pieces that can be minted, bought and given away. Each answer names a transaction that may still be running.</summary>
public partial interface IWalletApi : IApiAccessor
{
    [Operation("POST /edition", Credentials.WithoutKey)]
    WalletAsyncResponse? AddEdition(AddEditionInput? body);

    [Operation("POST /wallet", Credentials.WithoutKey)]
    WalletAsyncResponse? CreateWallet(WalletCreate? body);

    [Operation("POST /edition/{wearableId}/mint", Credentials.WithoutKey)]
    WalletAsyncResponse? MintNft(MintNftInput? body, string? wearableId);

    /// <summary>
    /// Shares verb and body type with TransferNfts; only the receiver's id at the end of the path
    /// tells the two apart.
    /// </summary>
    [Operation("POST /wallet/{userId}", Credentials.WithoutKey)]
    WalletAsyncResponse? PurchaseNfts(PurchaseNftInput? body, string? userId);

    /// <summary>
    /// The user comes before the receiver, as in the path; both are strings, so the compiler won't
    /// notice a swap.
    /// </summary>
    [Operation("POST /wallet/{userId}/{receiverId}", Credentials.WithoutKey)]
    WalletAsyncResponse? TransferNfts(PurchaseNftInput? body, string? userId, string? receiverId);
}

/// <inheritdoc cref="IWalletApi"/>
public partial class WalletApi(Configuration? configuration = null) : RestApi(configuration), IWalletApi;

/// <summary>One user's wallets and payment account.</summary>
public partial interface IWalletUserApi : IApiAccessor
{
    [Operation("POST /user/{userId}/payment", Credentials.WithoutKey)]
    MessageResponse? CreateUserPayment(string? userId);

    [Operation("DELETE /user/{userId}/{walletId}", Credentials.WithoutKey)]
    WalletDeleteResponse? DeleteUserWallet(string? userId, string? walletId);

    /// <summary>
    /// Reads at the path that CreateUserPayment posts to; only the verb differs.
    /// </summary>
    [Operation("GET /user/{userId}/payment", Credentials.WithoutKey)]
    WalletPaymentData? GetUserPayment(string? userId);

    [Operation("GET /user/{userId}/wallet", Credentials.WithoutKey)]
    WalletUserData? GetUserWallet(string? userId);
}

/// <inheritdoc cref="IWalletUserApi"/>
public partial class WalletUserApi(Configuration? configuration = null) : RestApi(configuration), IWalletUserApi;
