using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Wallets and the pieces that can be minted, bought and given away. Each answer names a transaction that may still be running.</summary>
public interface IWalletApi : IApiAccessor
{
    WalletAsyncResponse? AddEdition(AddEditionInput? body);
    ApiResponse<WalletAsyncResponse> AddEditionWithHttpInfo(AddEditionInput? body);
    Task<WalletAsyncResponse?> AddEditionAsync(AddEditionInput? body);
    Task<ApiResponse<WalletAsyncResponse>> AddEditionAsyncWithHttpInfo(AddEditionInput? body);

    WalletAsyncResponse? CreateWallet(WalletCreate? body);
    ApiResponse<WalletAsyncResponse> CreateWalletWithHttpInfo(WalletCreate? body);
    Task<WalletAsyncResponse?> CreateWalletAsync(WalletCreate? body);
    Task<ApiResponse<WalletAsyncResponse>> CreateWalletAsyncWithHttpInfo(WalletCreate? body);

    WalletAsyncResponse? MintNft(MintNftInput? body, string? wearableId);
    ApiResponse<WalletAsyncResponse> MintNftWithHttpInfo(MintNftInput? body, string? wearableId);
    Task<WalletAsyncResponse?> MintNftAsync(MintNftInput? body, string? wearableId);
    Task<ApiResponse<WalletAsyncResponse>> MintNftAsyncWithHttpInfo(MintNftInput? body, string? wearableId);

    WalletAsyncResponse? PurchaseNfts(PurchaseNftInput? body, string? userId);
    ApiResponse<WalletAsyncResponse> PurchaseNftsWithHttpInfo(PurchaseNftInput? body, string? userId);
    Task<WalletAsyncResponse?> PurchaseNftsAsync(PurchaseNftInput? body, string? userId);
    Task<ApiResponse<WalletAsyncResponse>> PurchaseNftsAsyncWithHttpInfo(PurchaseNftInput? body, string? userId);

    WalletAsyncResponse? TransferNfts(PurchaseNftInput? body, string? userId, string? receiverId);
    ApiResponse<WalletAsyncResponse> TransferNftsWithHttpInfo(PurchaseNftInput? body, string? userId, string? receiverId);
    Task<WalletAsyncResponse?> TransferNftsAsync(PurchaseNftInput? body, string? userId, string? receiverId);
    Task<ApiResponse<WalletAsyncResponse>> TransferNftsAsyncWithHttpInfo(PurchaseNftInput? body, string? userId, string? receiverId);
}

/// <inheritdoc cref="IWalletApi"/>
public class WalletApi(Configuration? configuration = null) : RestApi(configuration), IWalletApi
{
    private static class Operations
    {
        public static readonly Operation<WalletAsyncResponse> AddEdition = new("POST /edition", "body", Credentials.WithoutKey);
        public static readonly Operation<WalletAsyncResponse> CreateWallet = new("POST /wallet", "body", Credentials.WithoutKey);
        public static readonly Operation<WalletAsyncResponse> MintNft =
            new("POST /edition/{wearableId}/mint", "body, wearableId", Credentials.WithoutKey);
        public static readonly Operation<WalletAsyncResponse> PurchaseNfts = new("POST /wallet/{userId}", "body, userId", Credentials.WithoutKey);
        public static readonly Operation<WalletAsyncResponse> TransferNfts =
            new("POST /wallet/{userId}/{receiverId}", "body, userId, receiverId", Credentials.WithoutKey);
    }

    public WalletAsyncResponse? AddEdition(AddEditionInput? body) => Call(Operations.AddEdition, body).Data;
    public ApiResponse<WalletAsyncResponse> AddEditionWithHttpInfo(AddEditionInput? body) => Call(Operations.AddEdition, body);
    public Task<WalletAsyncResponse?> AddEditionAsync(AddEditionInput? body) => Data(CallAsync(Operations.AddEdition, body));
    public Task<ApiResponse<WalletAsyncResponse>> AddEditionAsyncWithHttpInfo(AddEditionInput? body) => CallAsync(Operations.AddEdition, body);

    public WalletAsyncResponse? CreateWallet(WalletCreate? body) => Call(Operations.CreateWallet, body).Data;
    public ApiResponse<WalletAsyncResponse> CreateWalletWithHttpInfo(WalletCreate? body) => Call(Operations.CreateWallet, body);
    public Task<WalletAsyncResponse?> CreateWalletAsync(WalletCreate? body) => Data(CallAsync(Operations.CreateWallet, body));
    public Task<ApiResponse<WalletAsyncResponse>> CreateWalletAsyncWithHttpInfo(WalletCreate? body) => CallAsync(Operations.CreateWallet, body);

    public WalletAsyncResponse? MintNft(MintNftInput? body, string? wearableId) => Call(Operations.MintNft, body, wearableId).Data;
    public ApiResponse<WalletAsyncResponse> MintNftWithHttpInfo(MintNftInput? body, string? wearableId) => Call(Operations.MintNft, body, wearableId);
    public Task<WalletAsyncResponse?> MintNftAsync(MintNftInput? body, string? wearableId) => Data(CallAsync(Operations.MintNft, body, wearableId));
    public Task<ApiResponse<WalletAsyncResponse>> MintNftAsyncWithHttpInfo(MintNftInput? body, string? wearableId) =>
        CallAsync(Operations.MintNft, body, wearableId);

    public WalletAsyncResponse? PurchaseNfts(PurchaseNftInput? body, string? userId) => Call(Operations.PurchaseNfts, body, userId).Data;
    public ApiResponse<WalletAsyncResponse> PurchaseNftsWithHttpInfo(PurchaseNftInput? body, string? userId) =>
        Call(Operations.PurchaseNfts, body, userId);
    public Task<WalletAsyncResponse?> PurchaseNftsAsync(PurchaseNftInput? body, string? userId) =>
        Data(CallAsync(Operations.PurchaseNfts, body, userId));
    public Task<ApiResponse<WalletAsyncResponse>> PurchaseNftsAsyncWithHttpInfo(PurchaseNftInput? body, string? userId) =>
        CallAsync(Operations.PurchaseNfts, body, userId);

    public WalletAsyncResponse? TransferNfts(PurchaseNftInput? body, string? userId, string? receiverId) =>
        Call(Operations.TransferNfts, body, userId, receiverId).Data;
    public ApiResponse<WalletAsyncResponse> TransferNftsWithHttpInfo(PurchaseNftInput? body, string? userId, string? receiverId) =>
        Call(Operations.TransferNfts, body, userId, receiverId);
    public Task<WalletAsyncResponse?> TransferNftsAsync(PurchaseNftInput? body, string? userId, string? receiverId) =>
        Data(CallAsync(Operations.TransferNfts, body, userId, receiverId));
    public Task<ApiResponse<WalletAsyncResponse>> TransferNftsAsyncWithHttpInfo(PurchaseNftInput? body, string? userId, string? receiverId) =>
        CallAsync(Operations.TransferNfts, body, userId, receiverId);
}

/// <summary>One user's wallets and payment account.</summary>
public interface IWalletUserApi : IApiAccessor
{
    MessageResponse? CreateUserPayment(string? userId);
    ApiResponse<MessageResponse> CreateUserPaymentWithHttpInfo(string? userId);
    Task<MessageResponse?> CreateUserPaymentAsync(string? userId);
    Task<ApiResponse<MessageResponse>> CreateUserPaymentAsyncWithHttpInfo(string? userId);

    WalletDeleteResponse? DeleteUserWallet(string? userId, string? walletId);
    ApiResponse<WalletDeleteResponse> DeleteUserWalletWithHttpInfo(string? userId, string? walletId);
    Task<WalletDeleteResponse?> DeleteUserWalletAsync(string? userId, string? walletId);
    Task<ApiResponse<WalletDeleteResponse>> DeleteUserWalletAsyncWithHttpInfo(string? userId, string? walletId);

    WalletPaymentData? GetUserPayment(string? userId);
    ApiResponse<WalletPaymentData> GetUserPaymentWithHttpInfo(string? userId);
    Task<WalletPaymentData?> GetUserPaymentAsync(string? userId);
    Task<ApiResponse<WalletPaymentData>> GetUserPaymentAsyncWithHttpInfo(string? userId);

    WalletUserData? GetUserWallet(string? userId);
    ApiResponse<WalletUserData> GetUserWalletWithHttpInfo(string? userId);
    Task<WalletUserData?> GetUserWalletAsync(string? userId);
    Task<ApiResponse<WalletUserData>> GetUserWalletAsyncWithHttpInfo(string? userId);
}

/// <inheritdoc cref="IWalletUserApi"/>
public class WalletUserApi(Configuration? configuration = null) : RestApi(configuration), IWalletUserApi
{
    private static class Operations
    {
        public static readonly Operation<MessageResponse> CreateUserPayment = new("POST /user/{userId}/payment", "userId", Credentials.WithoutKey);
        public static readonly Operation<WalletDeleteResponse> DeleteUserWallet =
            new("DELETE /user/{userId}/{walletId}", "userId, walletId", Credentials.WithoutKey);
        public static readonly Operation<WalletPaymentData> GetUserPayment = new("GET /user/{userId}/payment", "userId", Credentials.WithoutKey);
        public static readonly Operation<WalletUserData> GetUserWallet = new("GET /user/{userId}/wallet", "userId", Credentials.WithoutKey);
    }

    public MessageResponse? CreateUserPayment(string? userId) => Call(Operations.CreateUserPayment, userId).Data;
    public ApiResponse<MessageResponse> CreateUserPaymentWithHttpInfo(string? userId) => Call(Operations.CreateUserPayment, userId);
    public Task<MessageResponse?> CreateUserPaymentAsync(string? userId) => Data(CallAsync(Operations.CreateUserPayment, userId));
    public Task<ApiResponse<MessageResponse>> CreateUserPaymentAsyncWithHttpInfo(string? userId) => CallAsync(Operations.CreateUserPayment, userId);

    public WalletDeleteResponse? DeleteUserWallet(string? userId, string? walletId) => Call(Operations.DeleteUserWallet, userId, walletId).Data;
    public ApiResponse<WalletDeleteResponse> DeleteUserWalletWithHttpInfo(string? userId, string? walletId) =>
        Call(Operations.DeleteUserWallet, userId, walletId);
    public Task<WalletDeleteResponse?> DeleteUserWalletAsync(string? userId, string? walletId) =>
        Data(CallAsync(Operations.DeleteUserWallet, userId, walletId));
    public Task<ApiResponse<WalletDeleteResponse>> DeleteUserWalletAsyncWithHttpInfo(string? userId, string? walletId) =>
        CallAsync(Operations.DeleteUserWallet, userId, walletId);

    public WalletPaymentData? GetUserPayment(string? userId) => Call(Operations.GetUserPayment, userId).Data;
    public ApiResponse<WalletPaymentData> GetUserPaymentWithHttpInfo(string? userId) => Call(Operations.GetUserPayment, userId);
    public Task<WalletPaymentData?> GetUserPaymentAsync(string? userId) => Data(CallAsync(Operations.GetUserPayment, userId));
    public Task<ApiResponse<WalletPaymentData>> GetUserPaymentAsyncWithHttpInfo(string? userId) => CallAsync(Operations.GetUserPayment, userId);

    public WalletUserData? GetUserWallet(string? userId) => Call(Operations.GetUserWallet, userId).Data;
    public ApiResponse<WalletUserData> GetUserWalletWithHttpInfo(string? userId) => Call(Operations.GetUserWallet, userId);
    public Task<WalletUserData?> GetUserWalletAsync(string? userId) => Data(CallAsync(Operations.GetUserWallet, userId));
    public Task<ApiResponse<WalletUserData>> GetUserWalletAsyncWithHttpInfo(string? userId) => CallAsync(Operations.GetUserWallet, userId);
}
