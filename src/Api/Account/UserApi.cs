using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The signed-in user's record.</summary>
public interface IUserApi : IApiAccessor
{
    void DeleteUser(string? userId, string? accessToken);
    ApiResponse<object> DeleteUserWithHttpInfo(string? userId, string? accessToken);
    Task DeleteUserAsync(string? userId, string? accessToken);
    Task<ApiResponse<object>> DeleteUserAsyncWithHttpInfo(string? userId, string? accessToken);

    User? GetUser();
    ApiResponse<User> GetUserWithHttpInfo();
    Task<User?> GetUserAsync();
    Task<ApiResponse<User>> GetUserAsyncWithHttpInfo();

    User? UpdateUser(UserUpdate? body, string? accessToken, string? userId);
    ApiResponse<User> UpdateUserWithHttpInfo(UserUpdate? body, string? accessToken, string? userId);
    Task<User?> UpdateUserAsync(UserUpdate? body, string? accessToken, string? userId);
    Task<ApiResponse<User>> UpdateUserAsyncWithHttpInfo(UserUpdate? body, string? accessToken, string? userId);

    string? UploadImage(UserImageUpload? body, string? userId);
    ApiResponse<string> UploadImageWithHttpInfo(UserImageUpload? body, string? userId);
    Task<string?> UploadImageAsync(UserImageUpload? body, string? userId);
    Task<ApiResponse<string>> UploadImageAsyncWithHttpInfo(UserImageUpload? body, string? userId);
}

/// <inheritdoc cref="IUserApi"/>
public class UserApi(Configuration? configuration = null) : RestApi(configuration), IUserApi
{
    private static class Operations
    {
        public static readonly Operation<object> DeleteUser = new("DELETE /user/{userId}?accessToken", "userId, accessToken");
        public static readonly Operation<User> GetUser = new("GET /user") { IsBrief = true };
        public static readonly Operation<User> UpdateUser = new("PATCH /user/{userId}/user?accessToken", "body, accessToken, userId") { IsBrief = true };
        public static readonly Operation<string> UploadImage = new("PATCH /user/{userId}", "body, userId");
    }

    public void DeleteUser(string? userId, string? accessToken) => Call(Operations.DeleteUser, userId, accessToken);
    public ApiResponse<object> DeleteUserWithHttpInfo(string? userId, string? accessToken) => Call(Operations.DeleteUser, userId, accessToken);
    public Task DeleteUserAsync(string? userId, string? accessToken) => CallAsync(Operations.DeleteUser, userId, accessToken);
    public Task<ApiResponse<object>> DeleteUserAsyncWithHttpInfo(string? userId, string? accessToken) =>
        CallAsync(Operations.DeleteUser, userId, accessToken);

    public User? GetUser() => Call(Operations.GetUser).Data;
    public ApiResponse<User> GetUserWithHttpInfo() => Call(Operations.GetUser);
    public Task<User?> GetUserAsync() => Data(CallAsync(Operations.GetUser));
    public Task<ApiResponse<User>> GetUserAsyncWithHttpInfo() => CallAsync(Operations.GetUser);

    public User? UpdateUser(UserUpdate? body, string? accessToken, string? userId) => Call(Operations.UpdateUser, body, accessToken, userId).Data;
    public ApiResponse<User> UpdateUserWithHttpInfo(UserUpdate? body, string? accessToken, string? userId) =>
        Call(Operations.UpdateUser, body, accessToken, userId);
    public Task<User?> UpdateUserAsync(UserUpdate? body, string? accessToken, string? userId) =>
        Data(CallAsync(Operations.UpdateUser, body, accessToken, userId));
    public Task<ApiResponse<User>> UpdateUserAsyncWithHttpInfo(UserUpdate? body, string? accessToken, string? userId) =>
        CallAsync(Operations.UpdateUser, body, accessToken, userId);

    public string? UploadImage(UserImageUpload? body, string? userId) => Call(Operations.UploadImage, body, userId).Data;
    public ApiResponse<string> UploadImageWithHttpInfo(UserImageUpload? body, string? userId) => Call(Operations.UploadImage, body, userId);
    public Task<string?> UploadImageAsync(UserImageUpload? body, string? userId) => Data(CallAsync(Operations.UploadImage, body, userId));
    public Task<ApiResponse<string>> UploadImageAsyncWithHttpInfo(UserImageUpload? body, string? userId) =>
        CallAsync(Operations.UploadImage, body, userId);
}
